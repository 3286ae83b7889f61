using System.Globalization;

namespace Quillfen.Tallyvale.Utilities;

/// <summary>Gives a written number the colour of its character. Nothing in the game uses this class. Who writes such a number asks <see cref="NuboMgr"/>.</summary>
public sealed class NuboColorSetter : Component
{
    protected override void OnStarted()
    {
        var text = Get<TextMesh>()!;
        text.Colour = NuboMgr.GetNuboColor(int.Parse(text.Text, CultureInfo.InvariantCulture));
    }
}
