namespace Vexo.NumberSentenceToSpeech;

/// <summary>How a word ends: alone, as a result that was found, running on into the next word, as a sign, as a time of day.</summary>
public enum Option { BASE, WIN, LIAISON, MATH, TIME }
