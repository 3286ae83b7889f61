/*
 * Shows the flip book that belongs to the guide's mood and lets him speak when he is tapped.
 * OnStarted collects the flip books from the children of Character. Others write State or call
 * HoldDiamond; OnFrame then notices that state differs from stateOld, and UpdateState switches the
 * flip books and tells the animator.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>
/// Each name except None is also the name of a child under Character, so the two must be renamed
/// together.
/// </summary>
public enum DiamondAubergineState { None, Idle, IdleFrontal, Happy, VeryHappy, HoldDiamond }

/// <summary>The guide of the cave: he names the price, holds each new diamond until the child touches it, and cheers.</summary>
public sealed class DiamondAubergine : Component
{
    /// <summary>Seconds after which he changes his pose while nothing happens.</summary>
    const float PoseSeconds = 6;

    /// <summary>Of the decoration, whose passengers cheer with him.</summary>
    public required Animator animator;

    public required SceneObject diamondContainer, bubbleContainer;

    /// <summary>Around the diamond that he holds.</summary>
    public required DrawnEffect sparkle;

    readonly Dictionary<DiamondAubergineState, SpriteAnimation> animationStates = [];
    /// <summary>
    /// stateOld begins as None, so the first frame already finds a change and shows Idle.
    /// </summary>
    DiamondAubergineState state = DiamondAubergineState.Idle, stateOld;
    float elapsed;
    AudioSource? voice;

    /// <summary>His mood; a new one shows in the next frame.</summary>
    public DiamondAubergineState State { get => state; set => state = value; }

    public SceneObject DiamondContainer => diamondContainer;
    public SceneObject BubbleContainer => bubbleContainer;
    public float Elapsed => elapsed;

    protected override void OnStarted()
    {
        foreach (var mood in Enum.GetValues<DiamondAubergineState>().Except([DiamondAubergineState.None]))
            if (Owner.Find($"Character/{mood}")?.Get<SpriteAnimation>() is { } flipBook)
                animationStates[mood] = flipBook;
            else
                Log.Error($"Mission sprite animation component {mood}");
        Get<Touchable>()!.OnTouchUpEvent += guide =>
        {
            if (guide.IsTap)
                Speak();
        };
    }

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState();
        elapsed += Clock.Delta;
        // Both idle moods wait the full time, since the pattern takes them together. Past 6
        // seconds Idle turns to IdleFrontal, and UpdateState sets elapsed back to 0 in the next
        // frame. Other moods stay until somebody writes a new one.
        if (elapsed > PoseSeconds && state is DiamondAubergineState.Idle or DiamondAubergineState.IdleFrontal)
            state = state == DiamondAubergineState.Idle ? DiamondAubergineState.IdleFrontal : DiamondAubergineState.Idle;
    }

    public SpriteAnimation? GetSpriteAnimation(DiamondAubergineState mood) => animationStates.GetValueOrDefault(mood);

    public void HoldDiamond()
    {
        state = DiamondAubergineState.HoldDiamond;
        // Rewound and held at its first frame until ThrowDiamond lets it run, once, because loop
        // is off.
        if (GetSpriteAnimation(state) is { } hands)
            (hands.Frame, hands.loop, hands.play) = (0, false, false);
        sparkle.Play();
    }

    /// <summary>
    /// The state remains HoldDiamond; the next mood has to be set separately.
    /// </summary>
    public void ThrowDiamond()
    {
        GetSpriteAnimation(DiamondAubergineState.HoldDiamond)?.play = true;
        sparkle.Stop();
    }

    void UpdateState()
    {
        (stateOld, elapsed) = (state, 0);
        foreach (var (mood, flipBook) in animationStates)
            flipBook.Owner.Active = mood == state;
        // Written at every change of mood, so leaving VeryHappy also takes the flag back.
        animator.SetBool("AubergineVeryHappy", state == DiamondAubergineState.VeryHappy);
    }

    void Speak()
    {
        // A tap while he is still speaking is ignored. With no voice yet, or one that has ended,
        // he starts anew.
        if (voice is not { IsAlive: true, IsPlaying: true })
            voice = SoundMgr.PlaySoundOnCam(state switch
            {
                DiamondAubergineState.Happy or DiamondAubergineState.VeryHappy => Sounds.GuideCheers,
                DiamondAubergineState.HoldDiamond => Sounds.GuideHolds,
                _ => Sounds.OneOf(Sounds.GuideIdle),
            });
    }
}
