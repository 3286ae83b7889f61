namespace Quillfen.Tallyvale.Core.Gauge;

/// <summary>Builds a progress bar under its object and lets the owner set its fill, seconds and colour.</summary>
public sealed class AutoGauge : Component
{
    // As the template's middle part is drawn: this much wider when full, and this far to the left when empty.
    const float FullStretch = 11.5f, EmptyX = -1.465f;

    /// <summary>What the bar is a copy of; without one, the game's usual gauge.</summary>
    public Template? m_Template;

    /// <summary>For gauges that cannot be tapped and show no number.</summary>
    public bool IsFisher;

    SceneObject? m_Left, m_Middle, m_Right;
    TextMesh? m_Num;
    int? shownSeconds;

    protected override void OnStarted() => Init();

    /// <summary>Whoever wants its pictures in advance calls this before it starts.</summary>
    public void Init()
    {
        if (m_Left != null)
            return;
        m_Template ??= World.Resources.Template("JaugePref");
        var bar = m_Template!.Copy(Owner);
        bar.Get<Gauge>()!.IsFisher = IsFisher;
        m_Left = bar.FindAnywhere("MiniJauge2");
        m_Middle = bar.FindAnywhere("MiniJauge3");
        m_Right = bar.FindAnywhere("MiniJauge4");
        m_Num = bar.FindAnywhere("Num")?.Get<TextMesh>();
    }

    /// <summary>Fills the bar up to a share from 0 to 1.</summary>
    public void SetPercent(float percent)
    {
        if (m_Left == null || m_Middle == null || m_Right == null)
            return;
        m_Left.Active = m_Middle.Active = percent > 0;
        m_Right.Active = percent >= 1;
        var fill = Math.Clamp(percent, 0, 1);
        m_Middle.LocalPosition = m_Middle.LocalPosition with { X = EmptyX * (1 - fill) };
        m_Middle.LocalScale = m_Middle.LocalScale with { X = FullStretch * fill };
    }

    public void SetTimer(float seconds)
    {
        var whole = (int)MathF.Ceiling(seconds);
        // PERF: owners tell the time in every frame, and a new text is garbage.
        if (m_Num != null && whole != shownSeconds)
            (m_Num.Text, shownSeconds) = ($"{whole}", whole);
    }

    public void SetJaugeColor(Colour colour)
    {
        foreach (var part in (ReadOnlySpan<SceneObject?>)[m_Left, m_Middle, m_Right])
            if (part?.Get<Sprite>() is { } sprite)
                sprite.Colour = colour;
    }
}
