using Vexo.Glocalization.Plugin;

namespace Vexo.Glocalization;

/// <summary>
/// For a picture or a font that differs between languages. A localizer writes it into these members, and they pass it on to the
/// sprite or text on this object. Those know only paths, which a localizer would take for texts. Nothing in the game uses this class.
/// </summary>
public sealed class LocalizedLook : Component
{
    public SpriteAsset? Picture { get; set => Get<Sprite>()?.Picture = (field = value)?.Path; }
    public FontAsset? Font { get; set => Get<TextMesh>()?.Font = (field = value)?.Path; }
    public MeshFontAsset? MeshFont { get; set => Get<TextMesh>()?.Font = (field = value)?.Path; }
}
