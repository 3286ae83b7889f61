using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>
/// The editor of tracing templates: key points are clicked over the picture of a glyph, played in a tracing area, and saved.
/// Its two panels are measured in pixels of a template, from their upper left corner, however large the window shows them.
/// </summary>
public sealed class ScDrawNumber : Component
{
    public enum State { Edit, PlayStart, Play, PlayWin }

    const int InRow = 4, MarkerSize = 32;

    /// <summary>So many pixels of a template fill the height of the window.</summary>
    const float WindowHeight = 400;

    public static ScDrawNumber? m_Inst;

    public required TextMesh TMCurrentName;
    public required NbrDrawMgr m_ScriptDrawArea;

    /// <summary>Size of a thumbnail, and how many times larger the drawing panel is.</summary>
    public int sizex = 32, sizey, CurrentFactor = 8;

    public int CurrentDrawing = -1, CurrentLineWritten;
    public Box RButtonPannel, RDrawingPannel;
    public State m_State;

    /// <summary>Its key points are pixels of the template, as they are saved.</summary>
    public readonly NbrDrawLetter m_LetterDraw = new();

    readonly IReadOnlyList<string> AllDrawingsName = NbDrawLetterBk.Glyphs;
    IReadOnlyList<Picture> AllDrawings = [];
    Picture TexturePnt = Engine.Picture.Nothing;

    public static SceneDefinition Definition { get; } = new("Templates", static _ =>
    {
        var (name, area) = (new Label(), TracingArea.Build());
        return Workbench.Screen("Choose a glyph and click the key points of its strokes, one on each corner. Saved ones are traced in the scene Tracing.",
            Column(
                Heading(name).Named("DrawingName").High(0.7f),
                Workbench.Chest(3.2f, area),
                Key("Play", new BT_Play()), Key("NextLine", new BT_NextLine()), Key("ClearLines", new BT_ClearLines()), Key("SaveLines", new BT_SaveLines()))
                .Gap(0.08f).Wide(3.3f).Align(1, 1).With(new ScDrawNumber { TMCurrentName = name, m_ScriptDrawArea = area.Get<NbrDrawMgr>()! }));

        static SceneObject Key(string name, EditorButton action) => Button(new Button(), name).Wide(3).Named(name).With(action);
    });

    bool HasLine => m_LetterDraw.GetNbSplinePnt() > 0;
    float Zoom => World.Screen.Height / WindowHeight;

    protected override void OnStarted()
    {
        m_Inst = this;
        Workbench.UseSavedTemplates(World);
        (AllDrawings, TexturePnt) = ([.. AllDrawingsName.Select(name => World.Pictures.Find($"Drawing/{name}"))], World.Pictures.Find("RecoNumber/etoile"));
        sizey = (int)(sizex * AllDrawings[0].Bounds.Height / AllDrawings[0].Bounds.Width);
        RButtonPannel = new(default, new(InRow * sizex, sizey * ((AllDrawings.Count - 1) / InRow + 1)));
        RDrawingPannel = new(new(InRow * sizex, 0), new((InRow + CurrentFactor) * sizex, CurrentFactor * sizey));
        var spacing = NbrDrawLetter.UsualSpacing * NbrDrawLetter.PixelsPerUnit;
        m_LetterDraw.SetLengthBetweenPoint(spacing, spacing);
    }

    protected override void OnFrame()
    {
        var pointer = World.Input.Primary;
        if (pointer.Pressed)
            Press(new Vector2(pointer.Position.X, World.Screen.Height - pointer.Position.Y) / Zoom);
        if (m_State == State.PlayStart && m_ScriptDrawArea.IsAnimTutorFinished())
            m_State = State.Play;
        Draw();
    }

    protected override void OnDestroyed() => m_Inst = null;

    public void ClearLines()
    {
        m_LetterDraw.ClearLStroke();
        (CurrentLineWritten, m_State) = (0, State.Edit);
    }

    public void NextLine() => CurrentLineWritten = 1 - CurrentLineWritten;

    /// <summary>Not without a line: that would put nothing in the place of the game's own template.</summary>
    public void SaveLines()
    {
        if (HasLine)
            m_LetterDraw.SaveLPnt();
    }

    public void StartPlay()
    {
        if (!HasLine)
            return;
        var (letter, blue) = (new NbrDrawLetter(), new Colour(0, 0, 1));
        CopyStrokes(m_LetterDraw, letter, NbrDrawLetter.PntInfoToWorld);
        m_State = State.PlayStart;
        m_ScriptDrawArea.SetLetter(letter, blue);
        m_ScriptDrawArea.StartTutor();
    }

    /// <summary>Where a point of the panels lies on the screen.</summary>
    public Vector2 ToScreen(Vector2 point) => new(Zoom * point.X, World.Screen.Height - Zoom * point.Y);

    void Press(Vector2 point)
    {
        if (m_State != State.PlayStart && RButtonPannel.Contains(point))
            Select((int)(point.X / sizex) + InRow * (int)(point.Y / sizey));
        else if (m_State == State.Edit && CurrentDrawing >= 0 && RDrawingPannel.Contains(point))
            m_LetterDraw.AddPnt(Vector2.Round(point - RDrawingPannel.Min), CurrentLineWritten);
    }

    void Select(int index)
    {
        if (index >= AllDrawings.Count)
            return;
        ClearLines();
        CurrentDrawing = index;
        TMCurrentName.Text = m_LetterDraw.m_Name = AllDrawingsName[index];
        var saved = new NbrDrawLetter { m_Name = m_LetterDraw.m_Name };
        saved.LoadLPnt();
        CopyStrokes(saved, m_LetterDraw, NbrDrawLetter.WorldToPntInfo);
    }

    static void CopyStrokes(NbrDrawLetter from, NbrDrawLetter to, Func<Vector2, Vector2> convert)
    {
        foreach (var (number, stroke) in from.m_LStroke.Index())
            foreach (var point in stroke.m_LPntFrame)
                to.AddPnt(convert(point), number);
    }

    void Draw()
    {
        var thumbnail = new Vector2(sizex, sizey);
        for (var i = 0; i < AllDrawings.Count; i++)
            DrawGlyph(i, Box.Around(thumbnail * new Vector2(i % InRow + 0.5f, i / InRow + 0.5f), thumbnail - Vector2.One));
        if (CurrentDrawing < 0)
            return;
        DrawGlyph(CurrentDrawing, RDrawingPannel);
        if (m_State != State.Edit)
            return;
        foreach (var stroke in m_LetterDraw.m_LStroke)
            foreach (var point in stroke.m_LPntFrame)
                World.Screen.Overlay.Picture(TexturePnt, ToScreen(RDrawingPannel.Min + point), new(MarkerSize));
    }

    void DrawGlyph(int index, Box place)
    {
        World.Screen.Overlay.Rectangle(ToScreen(place.Centre), Zoom * place.Size, Colour.White);
        World.Screen.Overlay.Picture(AllDrawings[index], ToScreen(place.Centre), Zoom * place.Size, Colour.Black);
    }
}

/// <summary>Lies beside a button of the template editor, and acts as soon as that is pressed.</summary>
public abstract class EditorButton(Action<ScDrawNumber> act) : Component
{
    protected override void OnStarted() => Get<Button>()!.PointerDown.Subscribe(this, _ => act(ScDrawNumber.m_Inst!));
}

public sealed class BT_ClearLines() : EditorButton(static editor => editor.ClearLines());
public sealed class BT_NextLine() : EditorButton(static editor => editor.NextLine());
public sealed class BT_Play() : EditorButton(static editor => editor.StartPlay());
public sealed class BT_SaveLines() : EditorButton(static editor => editor.SaveLines());
