namespace Quillfen.AccountServices;

/// <summary>The few sounds of the account screens.</summary>
public static class AccountSounds
{
    public const string Leaf = "Sound/INTRO_Profil_Appear";
    public const string Launch = "Sound/INTRO_Clic_open";
    public const string Remove = "Sound/INTRO_Clic_negative";

    /// <summary>Plays a sound to its end, even if the scene goes.</summary>
    public static void Play(string sound, float volume = 0.5f)
    {
        var world = World.Current;
        if (world.Resources.Clip(sound) is { } clip)
            world.Scenes.Lasting.Add(new(clip.Name) { new AudioSource { Clip = clip, Volume = volume, PlaysWhenEnabled = true } }).Destroy(clip.Length);
        else
            Log.Error($"{sound} : does not exist");
    }
}
