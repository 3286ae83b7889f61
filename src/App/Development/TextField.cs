namespace Quillfen.Tallyvale;

/// <summary>Makes the text beside it one to type into: a click on its collider begins, a click elsewhere ends.</summary>
sealed class TextField : Component
{
    bool isChosen;

    public string Text { get; set; } = "";

    protected override void OnFrame()
    {
        if (World.Input.MousePressed)
            isChosen = World.Physics.HitOnScreen(World.Input.MousePosition)?.Owner == Owner;
        if (isChosen)
            Text += World.Input.TypedText;
        if (isChosen && Text != "" && World.Input.WasPressed(Key.Backspace))
            Text = Text[..^1];
        Get<TextMesh>()!.Text = isChosen ? Text + "|" : Text == "" ? "..." : Text;
    }
}
