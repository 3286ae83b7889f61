using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Counts the knocks on a closed house for the child to see. After enough of them the Nubos open and say hello.</summary>
public sealed class HouseKnocker : Component
{
    /// <summary>Seconds after the last knock: the Nubos cheer, and they go back to what they did.</summary>
    const float CheerTime = 1.5f, WelcomeTime = 5;

    /// <summary>Before all of the forest, and just behind the basket.</summary>
    const float NumberDepth = -8.5f;

    /// <summary>How far the numbers reach to each side of the first and above it, with their paper.</summary>
    const float Aside = 3, Above = 2;

    const int NumbersWithOwnColour = 10;

    public int knockTarget = 5;

    /// <summary>Seconds from the first knock in which the others must come.</summary>
    public float knockingDuration = 4;

    public required Template knockTextTemplate;

    /// <summary>Spreads from where the wall was touched.</summary>
    public required ParticleSystem ring;

    public Colour knockTextColor = new(1, 0, 0);

    readonly List<HouseKnockText> knockTexts = [];
    int knockCounter;
    bool knocking, welcoming;
    float elapsed;
    HouseNuboState nuboStateBeforeWelcoming;
    Vector3 firstKnockPosition;

    public string WelcomingSound { get; init; } = Sounds.NubosCheer;

    House House => Get<House>()!;

    protected override void OnStarted() => House.Wall.Get<Touchable>()!.OnTouchUpEvent += OnHouseClicked;

    protected override void OnFrame()
    {
        if (knocking && (elapsed += Clock.Delta) >= knockingDuration)
        {
            knockTexts.ForEach(static number => number.Destroy());
            ResetKnock();
        }
    }

    protected override void OnDisabled()
    {
        ResetKnock();
        FinishWelcoming();
    }

    public float GetCurrentRatio() => World.Screen.Shape;

    public void OnHouseClicked(Touchable touchable)
    {
        if (touchable.IsTap)
            ProcessKnock(Camera.Main.ScreenToWorld(touchable.PressedAt));
    }

    public void ProcessKnock(Vector3 position)
    {
        if (House.HouseState != HouseState.Closed)
            return;
        knocking = true;
        var count = ++knockCounter;
        SoundMgr.PlaySoundOnCam(Sounds.OneOf(Sounds.Knock));
        House.Wall.Get<Animator>()!.SetTrigger("Knock");
        ring.Owner.Position = position with { Z = ring.Owner.Position.Z };
        ring.Play();

        if (count == 1)
            firstKnockPosition = WithRoomForAll(position.X, position.Y + 1);
        var place = firstKnockPosition;
        if (count > 1)
        {
            // The numbers fan out to the right and to the left of the first, each before the one before.
            var side = count % 2 == 0 ? 1 : -1;
            place += count * new Vector3(side * Chance.Between(0.4f, 0.5f), Chance.Between(-0.25f, 0.25f), -0.05f);
        }
        var number = knockTextTemplate.Copy(House.Wall).Get<HouseKnockText>()!;
        number.Owner.Position = place;
        number.SetColor(count <= NumbersWithOwnColour ? NuboMgr.GetNuboColor(count) : knockTextColor);
        number.SetNumber(count);
        number.SetNextState(KnockTextState.Fading, knockingDuration - elapsed);
        knockTexts.Add(number);
        if (count >= knockTarget)
            StartWelcoming();
    }

    /// <summary>The nearest place from which all numbers are seen: the counters would cover them.</summary>
    static Vector3 WithRoomForAll(float x, float y)
    {
        var view = Camera.Main.View;
        y = Math.Min(y, view.Max.Y - Above);
        var left = BkCounterMgr.Inst?.RightEdgeBetween(y - Above, y + Above) ?? view.Min.X;
        return new(Math.Clamp(x, left + Aside, view.Max.X - Aside), y, NumberDepth);
    }

    public void ResetKnock()
    {
        (knocking, elapsed, knockCounter) = (false, 0, 0);
        knockTexts.Clear();
    }

    public void StartWelcoming()
    {
        FinishWelcoming();
        (welcoming, nuboStateBeforeWelcoming) = (true, House.NuboState);
        knockTexts.ForEach(static number => number.SetState(KnockTextState.Success, 1));
        ResetKnock();
        Run(Welcome());
    }

    public void FinishWelcoming()
    {
        if (!welcoming)
            return;
        StopRoutines();
        welcoming = false;
        // Unless a gift has given them something else to do meanwhile.
        if (House.NuboState is HouseNuboState.Idle or HouseNuboState.Happy)
            House.NuboState = nuboStateBeforeWelcoming;
    }

    IEnumerator<Wait?> Welcome()
    {
        (House.HouseState, House.NuboState) = (HouseState.Open, HouseNuboState.Idle);
        yield return Wait.Seconds(CheerTime);
        House.NuboState = HouseNuboState.Happy;
        House.Play(WelcomingSound);
        yield return Wait.Seconds(WelcomeTime - CheerTime);
        FinishWelcoming();
    }
}
