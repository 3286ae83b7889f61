using static Quillfen.Tallyvale.HouseElementState;

namespace Quillfen.Tallyvale;

public enum HouseElementState { Closed, Open, OpenNubo, OpenNuboMole, OpenMole }

/// <summary>One thing in a house: not there yet, standing at its place, or being used.</summary>
public sealed class HouseElement : Component
{
    /// <summary>The thing itself.</summary>
    public required SceneObject element;

    /// <summary>Who uses it, and the mole beside it; not every thing has them.</summary>
    public SceneObject? nubo, mole;

    /// <summary>The picture of the Nubo shows the thing too, in its hands.</summary>
    public bool nuboHidesElement;

    HouseElementState stateOld;

    public HouseElementState State { get; set; }

    // At once, or a gift that nobody has bought would show for a frame. And what moved has stopped while it was hidden.
    protected override void OnEnabled() => ShowState();

    protected override void OnStarted()
    {
        if (element.Get<BoxCollider>() is { } touch && element.GetBelow<Sprite>(includeInactive: true)?.LocalBounds is { } picture)
            (touch.Size, touch.Centre) = (picture.Size, new(picture.Centre, 0));
    }

    protected override void OnFrame()
    {
        if (State != stateOld)
            ShowState();
    }

    public bool HasNubo() => nubo != null;

    /// <summary>Shows or hides a part, together with all that sounds, flies and moves in it.</summary>
    public static void SetActive(SceneObject? part, bool active)
    {
        if (part == null)
            return;
        // Hiding ends them by itself, and what is hidden is not found.
        part.Active = active;
        part.GetAllBelow<AudioSource>().ForEach(static sound => sound.Play());
        part.GetAllBelow<ParticleSystem>().ForEach(static effect => effect.Play());
        part.GetAllBelow<Animator>().ForEach(static motion => motion.SetTrigger("loop"));
    }

    void ShowState()
    {
        SetActive(element, State == Open || State != Closed && !nuboHidesElement);
        SetActive(nubo, State is OpenNubo or OpenNuboMole);
        SetActive(mole, State is OpenNuboMole or OpenMole);
        stateOld = State;
    }
}
