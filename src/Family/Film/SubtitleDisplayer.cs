namespace Zumlo.Family;

/// <summary>Shows the words that belong to the film's time.</summary>
public sealed class SubtitleDisplayer : Component
{
    /// <summary>A file comes from outside. Nobody could read more letters than these, and setting them would stall the film.</summary>
    const int LongestText = 300;

    const float Width = 10.5f;

    readonly Label textField = new();
    VTTParser? parser;
    VTTSubtitleBlock? currentSubtitle;

    public SceneObject Build() => Stack(
        Stack().Named("Ground").With(new Panel("family/video/video-subtitle", 34) { Enabled = false }, new SubtitlesBackgroundBox(textField, Width)).At(0, 0),
        Paragraph(textField, 0.4f, Colour.White).Sized(Width, 1.1f).At(0, 0).Hidden()
    ).Named("Subtitles").With(this);

    public void LoadFromString(string text) => (parser = new()).LoadFromString(text);

    public void LoadFromResoucesPath(string path) => (parser = new()).LoadFromResoucesPath(path);

    public void UpdateForTime(double elapsed)
    {
        var block = parser?.GetForTime(elapsed);
        if (block == currentSubtitle)
            return;
        currentSubtitle = block;
        textField.Font = FamilyLook.Font;
        textField.Text = block is { Text.Length: <= LongestText } ? block.Text : "";
        textField.Owner.Active = textField.Text != "";
    }
}

/// <summary>The dark ground behind a subtitle, as large as its words.</summary>
/// <param name="initialWidth">The room that the words have.</param>
public sealed class SubtitlesBackgroundBox(Label textbox, float initialWidth) : Component
{
    /// <summary>In world units.</summary>
    const float horizontalPadding = 0.9f, verticalPadding = 0.36f;

    const float fontSizeRatio = 1.2f;

    string textLastFrame = "";

    // Late, so that ground and words come in the same picture.
    protected override void OnLateFrame()
    {
        var isShown = Get<Panel>()!.Enabled = textbox.Owner.Active;
        if (textbox.Text == textLastFrame)
            return;
        textLastFrame = textbox.Text;
        if (!isShown)
            return;
        World.Layouts.Update();
        var width = textbox.LineCount == 1 ? Math.Min(initialWidth, textbox.PreferredWidth) : initialWidth;
        Owner.Sized(width + horizontalPadding, fontSizeRatio * textbox.FittedSize * textbox.LineCount + verticalPadding);
    }
}
