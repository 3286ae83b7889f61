namespace Quillfen.Tallyvale;

/// <summary>Records the strokes of one digit, in screen pixels, and how long each took. A second of rest ends the digit.</summary>
public sealed class DigitRecorder : Component
{
    const float Rest = 1;

    /// <summary>The strokes, how long the pen was down for each, how long it was up between them, and where to tell the result.</summary>
    public event Action<List<List<Vector2>>, List<long>, List<long>, TextMesh?>? EndDrawEvent;

    /// <summary>Outside it the pointer is ignored.</summary>
    public Rect? areaToWrite;

    public TextMesh? displayText;

    /// <summary>Pixels that the pen must have moved to leave a point: when it is lifted, and while it writes.</summary>
    public float minDistUp = 5, minDistContinuous = 20;

    readonly List<List<Vector2>> m_LLPUnsaved = [];
    readonly List<long> m_LTimeBetweenStrokeInTicks = [], m_LTimeDrawingStrokeInTicks = [];
    bool m_isWritting;
    Colour m_color;
    double strokeBegan, lastWritten;

    public IReadOnlyList<IReadOnlyList<Vector2>> LLP => m_LLPUnsaved;

    protected override void OnStarted()
    {
        var ground = Camera.Main.Background ?? Colour.White;
        m_color = new(1 - ground.R, 1 - ground.G, 1 - ground.B);
    }

    protected override void OnFrame()
    {
        if (!m_isWritting)
            return;
        var pointer = World.Input.Primary;
        if (areaToWrite?.Bounds.Contains(Camera.Main.ScreenToWorld(pointer.Position).AsVector2()) != false)
            Follow(pointer);
        NbrRecoGUIDraw.DrawInk(LLP, static pixel => Camera.Main.ScreenToWorld(pixel).AsVector2(), m_color);
        if (m_LLPUnsaved.Count == 0 || Clock.Time - lastWritten < Rest)
            return;
        m_isWritting = false;
        m_LTimeDrawingStrokeInTicks.Add(Ticks(lastWritten - strokeBegan));
        EndDrawEvent?.Invoke(m_LLPUnsaved, m_LTimeDrawingStrokeInTicks, m_LTimeBetweenStrokeInTicks, displayText);
    }

    public void Reset()
    {
        m_LLPUnsaved.Clear();
        m_LTimeBetweenStrokeInTicks.Clear();
        m_LTimeDrawingStrokeInTicks.Clear();
        displayText?.Text = "";
        m_isWritting = true;
    }

    void Follow(PointerState pointer)
    {
        if (pointer.Pressed)
            BeginStroke(pointer.Position);
        if (m_LLPUnsaved is not [.., var stroke] || !(pointer.Held || pointer.Released))
            return;
        if (Vector2.Distance(pointer.Position, stroke[^1]) > (pointer.Held ? minDistContinuous : minDistUp))
            stroke.Add(pointer.Position);
        lastWritten = Clock.Time;
    }

    void BeginStroke(Vector2 point)
    {
        if (m_LLPUnsaved.Count > 0)
        {
            m_LTimeDrawingStrokeInTicks.Add(Ticks(lastWritten - strokeBegan));
            m_LTimeBetweenStrokeInTicks.Add(Ticks(Clock.Time - lastWritten));
        }
        m_LLPUnsaved.Add([point]);
        strokeBegan = lastWritten = Clock.Time;
    }

    static long Ticks(double seconds) => TimeSpan.FromSeconds(seconds).Ticks;
}
