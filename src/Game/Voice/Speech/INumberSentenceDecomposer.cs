using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Turns a sentence into the words that are recorded.</summary>
public interface INumberSentenceDecomposer
{
    /// <summary>Returns the code of the language that is spoken from now on.</summary>
    Task<string> InitializeLanguage(CultureInfo culture);

    /// <summary>All words but the last run on into the next one; a time of day is spoken as such throughout.</summary>
    List<NumberInfo> DecomposeSentenceIntoNumberInfos(List<string> numberSentence, Option endingStyle);
}
