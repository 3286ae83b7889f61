namespace Quillfen.Tallyvale;

/// <summary>Makes the voices of further bundles known, so that their clips are found like those of the game.</summary>
public sealed class NumberSenteceToSpeechCatalogLoader(Engine.Resources resources)
{
    public Task<bool> LoadNumberSentenceToSpeechCatalog()
    {
        var path = Path.Combine(resources.ContentFolder ?? "", "NumberSentenceToSpeech", "VoiceBundleCatalogs", "Android", "catalog.json");
        var isLoaded = resources.AddCatalog(path);
        if (isLoaded)
            Log.Info("success loading external catalog");
        else
            Log.Error($"error loading external catalog at path:{path}");
        return Task.FromResult(isLoaded);
    }
}
