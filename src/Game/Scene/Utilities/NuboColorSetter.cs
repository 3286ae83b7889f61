using System.Globalization;

namespace Quillfen.Tallyvale.Utilities;

/// <summary>Gives a written number the colour of its character.</summary>
public sealed class NuboColorSetter : Component
{
    protected override void OnStarted()
    {
        var text = Get<TextMesh>()!;
        text.Colour = NuboMgr.GetNuboColor(int.Parse(text.Text, CultureInfo.InvariantCulture));
    }
}
