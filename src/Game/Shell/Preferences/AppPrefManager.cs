using System.Globalization;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Sound;
using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>Keeps the language and the volume of the music for all profiles.</summary>
public sealed class AppPrefManager(IFullDataStorage dataStorage, TextManager textManager) : IInitializable, IDisposable
{
    public const float MusicDefaultVolume = 0.4f;
    internal const string LanguageKey = "CurrentLanguage", SubLanguageKey = "CurrentSubLanguage", VolumeKey = "MusicVolume";
    const string None = "None";

    public float musicVolume = MusicDefaultVolume;

    public event Action? onLanguageChanged;

    public TextManager.Language CurrentLanguage { get; set; }
    public TextManager.SubLanguage CurrentSubLanguage { get; set; }

    public void Initialize()
    {
        Load();
        textManager.appPrefManager = this;
        SoundMgr.appPrefManager = this;
    }

    public void Load()
    {
        SetCurrentLanguage(dataStorage.GetString(LanguageKey, None)!);
        SetCurrentSubLanguage(dataStorage.GetString(SubLanguageKey, None)!);
        var stored = dataStorage.GetString(VolumeKey, null);
        musicVolume = float.TryParse(stored, CultureInfo.InvariantCulture, out var volume) && volume is >= 0 and <= 1 ? volume : MusicDefaultVolume;
    }

    public void Save()
    {
        dataStorage.SetString(LanguageKey, CurrentLanguage.ToString());
        dataStorage.SetString(SubLanguageKey, CurrentSubLanguage.ToString());
        dataStorage.SetString(VolumeKey, musicVolume.ToString(CultureInfo.InvariantCulture));
    }

    public void SetCurrentLanguage(TextManager.Language language, TextManager.SubLanguage subLanguage)
    {
        if (language == CurrentLanguage && subLanguage == CurrentSubLanguage)
            return;
        (CurrentLanguage, CurrentSubLanguage) = (language, subLanguage);
        Save();
        onLanguageChanged?.Invoke();
    }

    /// <summary>Takes a stored name; "None" stands for the language of the device.</summary>
    public void SetCurrentLanguage(string name)
    {
        if (name == None)
            name = TextManager.SystemLanguage?.ToString() ?? name;
        foreach (var language in Enum.GetValues<TextManager.Language>())
            if (language.ToString() == name && textManager.IsPresent(language))
            {
                CurrentLanguage = language;
                return;
            }
        SetCurrentLanguage(TextManager.Language.English, TextManager.SubLanguage.None);
    }

    public void SetCurrentSubLanguage(string name) =>
        CurrentSubLanguage = Array.Find(Enum.GetValues<TextManager.SubLanguage>(), value => value.ToString() == name);

    public void SetMusicVolume(float volume, bool doSave)
    {
        musicVolume = volume;
        if (doSave)
            Save();
    }

    public void Dispose()
    {
        if (SoundMgr.appPrefManager == this)
            SoundMgr.appPrefManager = null;
    }
}
