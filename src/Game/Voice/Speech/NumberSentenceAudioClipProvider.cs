using System.Globalization;
using Quillfen.Engine;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Finds the clip of each word in the folders of the present language, its regional variant first.</summary>
public sealed class NumberSentenceAudioClipProvider(Resources resources) : INumberSentenceAudioClipProvider
{
    const string Root = "Sound/Numbers/";

    string resourcesDir = "";
    string[] baseFiles = [], winFiles = [], liaisonFiles = [], mathOperationFiles = [], sharedSfxFiles = [];
    string languageRegion1 = "", languageRegion2 = "";
    readonly List<string>[] nuboVoicesPerNumber = [.. Enumerable.Range(0, 11).Select(static _ => new List<string>())];

    public string InitializeLanguage(CultureInfo culture)
    {
        LoadFileLists(culture);
        if (baseFiles.Length > 0)
            return culture.TwoLetterISOLanguageName;
        LoadFileLists(new("en"));
        throw new InitializeLanguageException($"no language resources found for language with culture:{culture.Name}. Defaulting to english");
    }

    void LoadFileLists(CultureInfo culture)
    {
        (languageRegion1, languageRegion2) = culture.Name switch
        {
            "fr-BE" => ("B", ""),
            "fr-CH" => ("S", "B"),
            "nb-NO" or "nn-NO" => ("ALT", ""),
            _ => ("", ""),
        };
        resourcesDir = Root + culture.TwoLetterISOLanguageName;
        baseFiles = LoadFolderIndex($"{resourcesDir}/BASE");
        winFiles = LoadFolderIndex($"{resourcesDir}/WIN");
        liaisonFiles = LoadFolderIndex($"{resourcesDir}/LIAISON");
        mathOperationFiles = LoadFolderIndex($"{resourcesDir}/MATH");
        sharedSfxFiles = LoadFolderIndex($"{Root}int");

        foreach (var voices in nuboVoicesPerNumber)
            voices.Clear();
        foreach (var name in LoadFolderIndex($"{resourcesDir}/NUBOS"))
            nuboVoicesPerNumber[int.Parse(name.AsSpan(5, 2), CultureInfo.InvariantCulture)].Add($"{resourcesDir}/NUBOS/{name}");
    }

    string[] LoadFolderIndex(string folder) =>
        resources.Text($"{folder}/List")?.Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries) ?? [];

    public bool HasAudioClipForNumber(NumberInfo word)
    {
        if (word.IsWait)
            return true;
        var path = FindPath(word);
        word.Path = path ?? word.Path;
        return path != null;
    }

    string? FindPath(NumberInfo word)
    {
        var name = word.Name;
        if (mathOperationFiles.Contains(name))
            return $"{resourcesDir}/MATH/{name}";
        if (sharedSfxFiles.Contains(name))
            return $"{resourcesDir}/int/{name}";
        var ending = word.Option switch
        {
            Option.WIN => FindVariant(winFiles, name, " WIN"),
            Option.LIAISON => FindVariant(liaisonFiles, name, " LIAISON"),
            _ => null,
        };
        if (ending != null)
            return $"{resourcesDir}/{word.Option}/{ending}";
        return FindVariant(baseFiles, name, "") is { } plain ? $"{resourcesDir}/BASE/{plain}" : null;
    }

    string? FindVariant(string[] files, string name, string ending)
    {
        if (languageRegion1 != "" && files.Contains($"{name} {languageRegion1}{ending}"))
            return $"{name} {languageRegion1}{ending}";
        if (languageRegion2 != "" && files.Contains($"{name} {languageRegion2}{ending}"))
            return $"{name} {languageRegion2}{ending}";
        return files.Contains(name + ending) ? name + ending : null;
    }

    public IReadOnlyList<string> GetNubosReactionsResoucePaths(int number) => nuboVoicesPerNumber[number];

    public async Task LoadAudioClipsForSentence(NumberSentencePlaybackData sentence)
    {
        var loads = new List<Task>();
        foreach (var word in sentence.Words)
            if (!word.IsWait && !sentence.LoadedCatalogAudio.ContainsKey(word.Path))
            {
                var clip = resources.Clip(word.Path) ?? throw new AudioClipLoadException($"no resource with that name:{word.Path}");
                sentence.LoadedCatalogAudio[word.Path] = clip;
                loads.Add(clip.Load());
            }
        await Task.WhenAll(loads);
    }

    public void UnloadSentenceAudioClips(NumberSentencePlaybackData sentence)
    {
        foreach (var clip in sentence.LoadedCatalogAudio.Values)
            clip.Unload();
        sentence.LoadedCatalogAudio.Clear();
    }
}
