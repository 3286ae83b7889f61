using Quillfen.Tallyvale.Localization;

namespace Quillfen.Tallyvale;

/// <summary>Shows the flag of the present language.</summary>
public sealed class PresentFlag(AppPrefManager preferences) : Component
{
    protected override void OnCreated() => Refresh();

    protected override void OnFrame() => Refresh();

    void Refresh() => Get<Sprite>()!.Picture = BT_Language.FlagOf(preferences.CurrentLanguage);
}

/// <summary>Shows whether there is music.</summary>
public sealed class MusicSign(AppPrefManager preferences) : Component
{
    protected override void OnCreated() => Refresh();

    protected override void OnFrame() => Refresh();

    void Refresh() => Get<Sprite>()!.Picture = preferences.musicVolume > 0 ? "screens/menu/menu-music" : "screens/menu/menu-music-off";
}
