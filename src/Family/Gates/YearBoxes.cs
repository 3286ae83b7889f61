namespace Zumlo.Family;

/// <summary>Shows a field as one box for each digit. The box that comes next glows.</summary>
sealed class YearBoxes(int count) : Component
{
    static readonly Colour leaf = Colour.FromHex("2B5634");

    readonly (Image Box, Label Digit)[] places = [.. Enumerable.Range(0, count).Select(static _ => (new Image(Art + "code-box"), new Label()))];
    (string Text, bool IsFocused)? shown;

    public SceneObject Build(TextField field) =>
        Row(places.Select(static place => Picture(place.Box).Holding(Paragraph(place.Digit, 0.62f, leaf).Sized(0.74f, 0.82f).At(0, 0.02f))))
            .Gap(-0.16f).With(new Hitbox(), field, this);

    public void Shake() => Get<Rect>()?.Shake();

    protected override void OnLateFrame()
    {
        if (Get<TextField>() is not { } field || shown == (field.Text, field.IsFocused))
            return;
        shown = (field.Text, field.IsFocused);
        for (var i = 0; i < count; i++)
        {
            var isFilled = i < field.Text.Length;
            places[i].Digit.Text = isFilled ? field.Text[i..(i + 1)] : "";
            places[i].Box.Picture = Art + (isFilled ? "code-box-filled" : i == field.Text.Length && field.IsFocused ? "code-box-selected" : "code-box");
        }
    }
}
