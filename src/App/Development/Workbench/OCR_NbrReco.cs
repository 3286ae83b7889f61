using System.Globalization;
using Autofac;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Reads what the recorders directly below it have taken down, tells the digit and keeps each drawing as a sample.</summary>
public sealed class OCR_NbrReco : Component
{
    public const string SampleFolder = "AcquiredWithDigitRecorder";
    public const int NoStrokes = -2, NoDigit = -1;

    public event Action? ResetEvent;

    /// <summary>How the drawing was read, if it was, and the box round its strokes on the screen.</summary>
    public event Action<NbrRecoOneModel?, Box>? OnFoundEvent;

    public bool m_SaveOnline = true, m_UseMorphing;

    NbrRecoMgr m_Reco = null!;
    (int, int) windowSize;

    public static SceneDefinition Definition { get; } = new("Handwriting", static scope =>
    {
        var reader = new OCR_NbrReco { m_UseMorphing = true };
        var morph = new MorphFeatures { m_Finder = reader, m_Color = Teal, m_FinishedColor = Colour.FromHex("2A8BD0") };
        return Workbench.Screen($"Write a digit on a chest and wait a second. Each is kept in the data folder, in {SampleFolder}.",
            Column(
                Row(Pad(), Pad()).Gap(0.8f).With(reader, morph, FtpMgr.FromSettings(scope.Resolve<Resources>(), scope.Resolve<HttpClient>())),
                Button("Again", reader.ResetAllWritter)).Gap(0.4f).Align(0.5f, 0.5f));

        static SceneObject Pad()
        {
            var (chest, digit) = (Workbench.Chest(5), new Label());
            return Column(Heading(digit, 1).High(1.3f), chest).With(new DigitRecorder { areaToWrite = chest.Get<Rect>(), displayText = digit });
        }
    });

    protected override void OnCreated()
    {
        m_Reco = new();
        foreach (var recorder in Owner.Children.Select(static child => child.Get<DigitRecorder>()).OfType<DigitRecorder>())
        {
            recorder.EndDrawEvent += LanchRecognitionAndSaveResult;
            ResetEvent += recorder.Reset;
        }
    }

    protected override void OnStarted() => BeginAnew();

    // Samples are taken in pixels: in a window of another size their ink would lie beside the chests.
    protected override void OnFrame()
    {
        if (windowSize != (World.Screen.Width, World.Screen.Height))
            BeginAnew();
    }

    void BeginAnew()
    {
        windowSize = (World.Screen.Width, World.Screen.Height);
        ResetAllWritter();
    }

    public void ResetAllWritter() => ResetEvent?.Invoke();

    /// <summary>The digit, or why there is none. The strokes are left as the recogniser wants them: resized and centred.</summary>
    public int Recognition(List<List<Vector2>> strokes, out NbrRecoOneModel? model)
    {
        model = null;
        if (strokes.Count == 0)
            return NoStrokes;
        LLPntUtil.ResizeAndCenterLLP(strokes, NbrRecoMgr.DrawingSize);
        m_Reco.AnalyseLLPnt(strokes);
        if (m_Reco.Winner is not { } prototype)
            return NoDigit;
        model = m_Reco.m_MaxHypoKRM;
        return prototype.GetNum();
    }

    public void SavePoint(List<List<Vector2>> strokes, int value, List<long> penDown, List<long> penUp)
    {
        var name = value.ToString(CultureInfo.InvariantCulture);
        var sample = new NbrRecoFile.Info(isWrittenNow: true)
        {
            m_LLPnt = strokes,
            m_LetterFound = value >= 0,
            m_NameLetterFound = name,
            m_NameLetterTarget = name,
            m_ReadabilityTarget = 1,
            m_TimeDrawingStrokeInTicks = penDown,
            m_TimeBetweenStrokeInTicks = penUp,
        };
        new NbrRecoFile().SaveInfo(Path.Combine(World.Application.DataFolder, SampleFolder), sample, absolute: true);
    }

    void LanchRecognitionAndSaveResult(List<List<Vector2>> strokes, List<long> penDown, List<long> penUp, TextMesh? display)
    {
        var box = LLPntUtil.GetBoundingBox(strokes);
        var value = Recognition(strokes, out var model);
        display?.Text = value < 0 ? "X" : value.ToString(CultureInfo.InvariantCulture);
        if (m_UseMorphing)
            OnFoundEvent?.Invoke(model, box);
        if (m_SaveOnline && value != NoStrokes)
            SavePoint(strokes, value, penDown, penUp);
    }
}

/// <summary>Lets the strokes that were read spring into the clean digit, where they were written.</summary>
public sealed class MorphFeatures : Component
{
    public required OCR_NbrReco m_Finder;
    public float m_Duration = 1;
    public Colour m_Color = Colour.White, m_FinishedColor = Colour.White;
    public bool m_Display;

    readonly List<List<NbrRecoPnt>> strokes = [];
    NbrMorphMgr morph = null!;

    protected override void OnStarted()
    {
        morph = new();
        m_Finder.OnFoundEvent += StartMorph;
        m_Finder.ResetEvent += EndMorph;
    }

    protected override void OnFrame()
    {
        morph.ManualUpdate();
        if (!m_Display)
            return;
        strokes.Clear();
        foreach (var feature in morph.m_MorphedFeatures)
            strokes.Add(feature.m_LPnt);
        NbrRecoGUIDraw.DrawInk(strokes, static point => Camera.Main.ScreenToWorld(point.m_Pnt).AsVector2(), morph.IsMorphing ? m_Color : m_FinishedColor);
    }

    /// <summary>Without a model there is nothing to show, not even the digit before.</summary>
    public void StartMorph(NbrRecoOneModel? model, Box bounds)
    {
        m_Display = model != null;
        if (m_Display)
            morph.StartMorph(model, bounds.Min.X, bounds.Min.Y, bounds.Width, bounds.Height, m_Duration);
    }

    public void EndMorph() => m_Display = false;
}
