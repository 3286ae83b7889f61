using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>Takes ink on its collider. When the pen rests, the digit is named and springs into its clean shape.</summary>
sealed class WritingPad : Touchable
{
    // Seconds.
    const float RestBeforeReading = 0.75f, MorphLength = 1, CleanDigitStays = 1;

    /// <summary>From one point of the ink to the next, in world units.</summary>
    const float Step = 0.1f;

    static readonly Colour ink = Colour.FromHex("2A8BD0");

    readonly TextMesh title;
    readonly NbrRecoMgr recogniser = new();
    readonly NbrMorphMgr morph;
    List<List<Vector2>> strokes = [];
    List<List<NbrRecoPnt>> morphing = [];
    float lastWritten;

    public WritingPad(TextMesh title) => (this.title, morph) = (title, new());

    Vector2 Pen => Camera.Main.ScreenToWorld(GetMyTouchPosition().AsVector2()).AsVector2();

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        morphing.Clear();
        strokes.Add([Pen]);
        lastWritten = Clock.Time;
    }

    public override void OnTouchOver()
    {
        base.OnTouchOver();
        if (strokes is [.., var stroke] && Vector2.Distance(stroke[^1], Pen) > Step)
            stroke.Add(Pen);
        lastWritten = Clock.Time;
    }

    public override void ManualUpdate()
    {
        if (strokes.Count > 0 && Clock.Time - lastWritten > RestBeforeReading)
            Read();
        if (morphing.Count > 0 && morph.ManualUpdate())
            morphing.Clear();
        NbrRecoGUIDraw.DrawInk(strokes, ink);
        NbrRecoGUIDraw.DrawInk(morphing, static point => point.m_Pnt, ink);
    }

    void Read()
    {
        var (drawing, box) = (strokes, LLPntUtil.GetBoundingBox(strokes));
        strokes = [];
        LLPntUtil.ResizeAndCenterLLP(drawing, NbrRecoMgr.DrawingSize);
        recogniser.AnalyseLLPnt(drawing);
        if (recogniser.Winner is not { } prototype)
        {
            title.Text = "No digit";
            SoundMgr.PlaySoundOnCam(Sounds.RecoUnknown, 0.2f);
            return;
        }
        title.Text = $"{(prototype.m_IsInverted ? "Mirrored " : "")}{prototype.GetNum()}, read as \"{prototype.m_Name}\"";
        ProfileContextManager.Instance?.NumberSentenceToSpeechPlayer.PlayNumber(prototype.GetNum(), Option.BASE);
        morph.StartMorph(recogniser.m_MaxHypoKRM, box.Min.X, box.Min.Y, box.Width, box.Height, MorphLength, CleanDigitStays);
        morphing = morph.m_MorphedFeatures.ConvertAll(static feature => feature.m_LPnt);
    }
}
