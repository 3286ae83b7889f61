using System.Globalization;
using static Vexo.NumberSentenceToSpeech.NumberSentenceToSpeechConfig;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Finds the clip of each word in the folders of the present language, its regional variant first, or on the web.</summary>
public sealed class NumberSentenceAudioClipProvider(Resources resources, string webAddress) : INumberSentenceAudioClipProvider
{
    const string Root = "Sound/Numbers/";
    const int DownloadSeconds = 10, LargestClip = 1 << 20;

    string resourcesDir = "", twoLetterISOLanguageName = "";
    string[] baseFiles = [], winFiles = [], liaisonFiles = [], mathOperationFiles = [], sharedSfxFiles = [];
    string languageRegion1 = "", languageRegion2 = "";
    List<string>[] nuboVoicesPerNumber = NoVoices();

    public Task<string> InitializeLanguage(CultureInfo culture)
    {
        LoadFileLists(culture);
        if (baseFiles.Length > 0)
            return Task.FromResult(twoLetterISOLanguageName);
        LoadFileLists(new("en"));
        return Task.FromException<string>(new InitializeLanguageException(
            $"no language resources found for language with culture:{culture.Name}. Defaulting to english"));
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
        twoLetterISOLanguageName = culture.TwoLetterISOLanguageName;
        resourcesDir = Root + twoLetterISOLanguageName;
        baseFiles = LoadFolderIndex($"{resourcesDir}/BASE");
        winFiles = LoadFolderIndex($"{resourcesDir}/WIN");
        liaisonFiles = LoadFolderIndex($"{resourcesDir}/LIAISON");
        mathOperationFiles = LoadFolderIndex($"{resourcesDir}/MATH");
        sharedSfxFiles = LoadFolderIndex($"{Root}int");

        nuboVoicesPerNumber = NoVoices();
        foreach (var name in LoadFolderIndex($"{resourcesDir}/NUBOS"))
            nuboVoicesPerNumber[int.Parse(name.AsSpan(5, 2), CultureInfo.InvariantCulture)].Add($"{resourcesDir}/NUBOS/{name}");
    }

    static List<string>[] NoVoices() => [.. Enumerable.Range(0, 11).Select(static _ => new List<string>())];

    string[] LoadFolderIndex(string folder) =>
        resources.Text($"{folder}/List")?.Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries) ?? [];

    public bool HasAudioClipForNumber(NumberInfo word, SupportedLanguage language)
    {
        if (word.IsWait)
            return true;
        if (resourcesDir == "")
            Log.Error("language not initialized or StartLanguage() called without await so the initialization is still in progress");
        var path = IsOnWeb(word, language) ? $"{webAddress}/App/family/audios/{twoLetterISOLanguageName}/{word.Name}" : FindPath(word);
        word.Path = path ?? word.Path;
        return path != null;
    }

    static bool IsOnWeb(NumberInfo word, SupportedLanguage language) => language.assetsSource == LanguageAssetsSource.CatalogPlusWeb
        && int.TryParse(word.Name, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) && number > 100;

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

    public List<string> GetTutorialVoiceoverResourcePaths() =>
    [
        $"{resourcesDir}/WORDS/SLICE THE NUBO WITH YOUR FINGER",
        $"{resourcesDir}/WORDS/THE NUBO IS HUNGRY",
        $"{resourcesDir}/WORDS/TRADE COINS FOR THIS PRIZE",
        $"{resourcesDir}/WORDS/YOU NEED MORE COINS TO SELECT THIS PRIZE",
    ];

    public async Task<NumberSentencePlaybackData> LoadAudioClipsForSentence(NumberSentencePlaybackData sentence)
    {
        var spoken = sentence.Words.Where(static word => word.Path != "");
        await Task.WhenAll(spoken.Select(word => word.IsWebAsset ? LoadWebAudio(word, sentence) : LoadAudioClipResourceOrCatalog(word, sentence)));
        return sentence;
    }

    // Both enter the path before they wait, so that a word that comes twice is loaded once.
    async Task LoadAudioClipResourceOrCatalog(NumberInfo word, NumberSentencePlaybackData sentence)
    {
        if (sentence.LoadedCatalogAudio.TryAdd(word.Path, null))
            sentence.LoadedCatalogAudio[word.Path] = await LoadAudioClip(word.Path);
    }

    async Task LoadWebAudio(NumberInfo word, NumberSentencePlaybackData sentence)
    {
        if (!sentence.LoadedWebAudio.TryAdd(word.Path, null))
            return;
        var download = new WebRequest("GET", word.Path) { Timeout = DownloadSeconds, AnswerLimit = LargestClip };
        await download.Send(sentence.PlaybackCancellationTokenSource.Token);
        var clip = await Task.Run(() => AudioClip.FromMpeg(word.Name, download.Data));
        sentence.LoadedWebAudio[word.Path] = clip;
        await clip.Load();
    }

    public async Task<AudioClip> LoadAudioClip(string path)
    {
        var clip = resources.Clip(path) ?? throw new AudioClipLoadException($"no resource with that name:{path}");
        await clip.Load();
        return clip;
    }

    public void UnloadAudioClip(AudioClip clip) => clip.Unload();

    public void UnloadSentenceAudioClips(NumberSentencePlaybackData sentence)
    {
        foreach (var clip in sentence.LoadedWebAudio.Values.Concat(sentence.LoadedCatalogAudio.Values))
            clip?.Unload();
        sentence.LoadedWebAudio.Clear();
        sentence.LoadedCatalogAudio.Clear();
        sentence.PlaybackCancellationTokenSource.Dispose();
        sentence.Words.Clear();
        sentence.ClipSource = null;
    }
}
