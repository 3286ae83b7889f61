using System.Globalization;

namespace Zumlo.Family;

/// <summary>Lets through whoever can read which colour and shape to tap. Every wrong tap mixes them anew.</summary>
public sealed class ParentGateView : View
{
    public sealed record ColorChoice(Colour color, LocalizedString label);
    public sealed record ShapeChoice(string shape, LocalizedString label);

    const float InstructionSize = 0.34f, Emphasis = 1.2f;

    // Told apart with every kind of colour blindness: change none of them by eye.
    readonly ColorChoice[] colors =
        [Named("white", "FFFDF2"), Named("yellow", "FFD02A"), Named("green", "52CC85"), Named("red", "CC2929"), Named("blue", "2A5FDA"), Named("black", "241E30")];

    // One for each button. All shapes are white, so with two hearts "the white heart" would fit both.
    readonly ShapeChoice[] shapes = [Named("circle"), Named("square"), Named("triangle"), Named("star"), Named("heart"), Named("moon")];

    readonly ParentGateButton[] buttons = [new(), new(), new(), new(), new(), new()];
    readonly Button closeButton = new();
    readonly LocalizeText instruction = new();
    readonly LocalizedString instructionLabel = new("gate_instruction");

    ColorChoice? colorChoice;
    ShapeChoice? shapeChoice;
    object?[] arguments = new object?[2];
    int retries;
    ZumloFamilyManager? zumlo;

    public event Action? OnInstructionAchieved;
    public event Action? OnClose;

    public SceneObject Build()
    {
        Caption words = instruction;
        words.Label.IsMarkup = true;
        var centeredContent = Grid(3, buttons.Select(static button => button.Build())).Gap(0.11f, 0.1f).Named("Buttons").At(0, -0.72f);
        return Overlay(GardenGate.Build(words, InstructionSize, closeButton, centeredContent)).Named("ParentGate").Fading(this);
    }

    public void ToggleCloseButton(bool shown) => closeButton.Owner.Active = shown;

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (visible)
            NewChallenge();
        return base.SetVisibleAnimation(visible);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        zumlo = World.Scenes.Find<ZumloFamilyManager>();
        closeButton.Clicked.Where(_ => Visible).Subscribe(this, _ => OnClose?.Invoke());
        foreach (var button in buttons)
            button.OnClick += OnTapped;
        if (Visible)
            NewChallenge();
    }

    protected override void OnDestroyed() => ForgetChallenge();

    static ColorChoice Named(string name, string hex) => new(Colour.FromHex(hex), new($"color_{name}"));
    static ShapeChoice Named(string name) => new($"family/gates/shape-{name}", new($"shape_{name}"));

    void NewChallenge()
    {
        ForgetChallenge();
        colors.Shuffle();
        shapes.Shuffle();
        for (var i = 0; i < buttons.Length; i++)
            (buttons[i].Color, buttons[i].Shape) = (colors[i % colors.Length].color, shapes[i % shapes.Length].shape);

        var right = buttons.GetRandomElement();
        colorChoice = colors.First(choice => choice.color == right.Color);
        shapeChoice = shapes.First(choice => choice.shape == right.Shape);
        colorChoice.label.StringChanged += OnColorName;
        shapeChoice.label.StringChanged += OnShapeName;
    }

    void ForgetChallenge()
    {
        colorChoice?.label.StringChanged -= OnColorName;
        shapeChoice?.label.StringChanged -= OnShapeName;
        instructionLabel.StringChanged -= instruction.UpdateString;
        (colorChoice, shapeChoice, arguments) = (null, null, new object?[2]);
    }

    void OnColorName(string name) => SetArgument(0, name);
    void OnShapeName(string name) => SetArgument(1, name);

    void SetArgument(int place, string name)
    {
        arguments[place] = string.Create(CultureInfo.InvariantCulture, $"<size={100 * InstructionSize * Emphasis:0.#}><b>{name.ToUpperInvariant()}</b></size>");
        if (arguments.Contains(null))
            return;
        instructionLabel.Arguments = arguments;
        instructionLabel.StringChanged -= instruction.UpdateString;
        instructionLabel.StringChanged += instruction.UpdateString;
    }

    void OnTapped(ParentGateButton tapped)
    {
        if (!Visible || colorChoice == null || shapeChoice == null)
            return;
        if (tapped.Shape == shapeChoice.shape && tapped.Color == colorChoice.color)
        {
            ForgetChallenge();
            retries = 0;
            OnInstructionAchieved?.Invoke();
            return;
        }
        retries++;
        zumlo?.Analytics.LogEvent("Parental Gate Retry", new()
        {
            ["retries:"] = retries.ToString(CultureInfo.InvariantCulture),
            ["requested_shape"] = Path.GetFileName(shapeChoice.shape),
            ["wrongly_chosen_shape"] = Path.GetFileName(tapped.Shape ?? ""),
        });
        NewChallenge();
    }
}
