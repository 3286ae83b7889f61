namespace Quillfen.AccountServices;

/// <summary>The line that tells who is signed in, and how the cloud is doing.</summary>
public sealed class LoginAccessUserView : View
{
    readonly LocalizedText explanation = new("Quillfen.StatusMenu.LoggedOutExplanation");
    readonly Label userName = new() { Wraps = true };

    public event Action? onActioned;

    public LoginAccessStatusView Status { get; } = new();
    public string Explanation { get => explanation.Label.Text; set => explanation.Label.Text = value; }
    public bool ExplanationEnabled { get => explanation.Label.Enabled; set => explanation.Label.Enabled = value; }
    public string UserName { get => userName.Text; set => userName.Text = value; }

    /// <summary>A plate with a face at its left end.</summary>
    public static SceneObject Plate(SceneObject face, SceneObject words) => Stack(
        words.Margin(new(1.05f, 0.06f, 0.3f, 0.08f)),
        face.Sized(1.1f, 1.1f).Pin(0, 0.5f, new(0.36f, 0))
    ).With(new Panel("family/status/status-line", new(56, 0, 56, 0), air: 0.08f)).High(0.84f);

    /// <param name="opensMenu">Whether it can be pressed.</param>
    public SceneObject Build(SceneObject face, bool opensMenu = false)
    {
        var line = Plate(face, Stack(Text(userName, 0.34f), Text(explanation, 0.34f, QuietInk)).Pad(new(0, 0, 0.5f, 0))).Named("User Line").With(this)
            .Holding(Status.Build().Sized(1.1f, 1.1f).Pin(1, 0.5f, new(-0.3f, 0.04f)));
        return opensMenu ? line.As(new Button(Act), inFocus: new(-0.12f, -0.08f, -0.04f, -0.08f)) : line; // face and jar stick out
    }

    void Act()
    {
        onActioned?.Invoke();
        Owner.Punch();
    }
}

/// <summary>A firefly in a jar. It hovers while something is at work.</summary>
public sealed class LoginAccessStatusView : View
{
    public enum ViewState { None = 0, Ok = 1, Error = 2, Progress = 3 }

    readonly Image jar = new("family/status/status-none");

    public ViewState State
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public SceneObject Build() => Picture(jar).Named("Status").With(this);

    protected override void OnFrame() => Owner.LocalAngles = new(0, 0, State == ViewState.Progress ? 8 * (float)Math.Sin(5 * Clock.Time) : 0);

    public void Refresh() => jar.Picture = $"family/status/status-{State}".ToLowerInvariant();
}
