using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

public enum HouseState { Teasing, WaitingForBuilding, Building, WaitingForOpening, Closed, Open }

/// <summary>What is seen of one house: its site, or the house with its wall, or its rooms with the wall faded away.</summary>
public sealed partial class House : Component
{
    const float Volume = 0.4f, FadeSeconds = 1.5f, CheerSeconds = 2, VisitingDistance = 5;

    /// <summary>The building, with its wall and all its things.</summary>
    public required SceneObject house;

    /// <summary>The pictures of each state, up to those of the closed house.</summary>
    public required SparePictures[] looks;

    HouseState houseStateOld;
    List<Sprite> wallSprites = [];
    List<ParticleSystem> wallEffects = [];

    /// <summary>The builders have been paid, and cheer before they begin: on a busy computer until the scaffold can be seen whole.</summary>
    bool toBuild;
    Task scaffoldPictures = Task.CompletedTask;

    bool initialized;

    /// <summary>Seconds of that cheering; later those that the Nubos have spent at their place.</summary>
    float elapsed;

    /// <summary>What is written here is shown in the next frame.</summary>
    public HouseState HouseState { get; set; }

    public bool Visible { get; set; }
    public string HappyElementSound { get; init; } = Sounds.NubosCheer;
    public required SceneObject Wall { get; init; }
    public required HouseGenerator Generator { get; init; }
    public required HouseMole Mole { get; init; }
    public required ParticleSystem Explosion { get; init; }

    /// <summary>Candies lie below it, and at its height.</summary>
    public required SceneObject OutsideGround { get; init; }

    public string HouseName => Owner.Name;
    public HouseName HouseNameEnum => Enum.Parse<HouseName>(HouseName);

    /// <summary>The child stands before it.</summary>
    public bool IsVisited => Visible && Owner.IsActiveInScene && Math.Abs(Owner.Position.X - Camera.Main.Owner.Position.X) < VisitingDistance;

    bool IsBuilt => HouseState >= HouseState.Closed;

    protected override void OnEnabled()
    {
        if (initialized)
            UpdateHouseStateStart(animate: false);
    }

    protected override void OnStarted()
    {
        (wallSprites, wallEffects) = (Wall.GetAllBelow<Sprite>(includeInactive: true), Wall.GetAllBelow<ParticleSystem>(includeInactive: true));
        FindElements();
        HouseProgressionManager.Inst?.RegisterHouse(this);
        UpdateHouseStateStart(animate: false);
        var sight = Owner.GetBelow<VisibilityDispatcher>()!;
        sight.onBecameVisible += () => OnSightChanged(visible: true);
        sight.onBecameInvisible += () => OnSightChanged(visible: false);
        initialized = true;
    }

    protected override void OnFrame()
    {
        if (HouseState != houseStateOld)
            UpdateHouseStateStart(animate: Visible);
        else if (toBuild && (elapsed += Clock.Delta) >= CheerSeconds && scaffoldPictures.IsCompleted)
            (Generator.State, toBuild) = (HouseGeneratorState.Building, false);
        if (validated)
            UpdateElements();
    }

    protected override void OnDisabled()
    {
        if (HouseState == HouseState.Open)
            HouseState = HouseState.Closed;
    }

    public static HouseGeneratorState GetGeneratorState(HouseState state) => state switch
    {
        HouseState.Teasing => HouseGeneratorState.Teasing,
        HouseState.WaitingForBuilding => HouseGeneratorState.WaitingForBuilding,
        HouseState.Building => HouseGeneratorState.Building,
        HouseState.WaitingForOpening => HouseGeneratorState.WaitingForOpening,
        _ => HouseGeneratorState.None,
    };

    /// <summary>A house is heard only by a child who can see it.</summary>
    public void Play(string sound)
    {
        if (Visible)
            SoundMgr.PlaySoundOnCam(sound, Volume);
    }

    public void UpdateHouseStateStart(HouseState state, bool animate)
    {
        HouseState = state;
        UpdateHouseStateStart(animate);
    }

    public void UpdateHouseStateStart(bool animate)
    {
        house.Active = Mole.Owner.Active = IsBuilt;
        toBuild = animate && HouseState == HouseState.Building;
        if (toBuild)
        {
            elapsed = 0;
            Play(HappyElementSound);
        }
        Generator.State = toBuild ? HouseGeneratorState.WaitingForBuilding : GetGeneratorState(HouseState);
        Generator.Cheer(toBuild);
        if (animate && IsBuilt)
            Play(Sounds.Door);
        ShowWall(HouseState != HouseState.Open, animate);
        KeepPictures();
        if (toBuild)
        {
            Generator.AutoGauge.Init();
            scaffoldPictures = World.Pictures.Ready(Generator.Scaffold, LifeToken);
        }
        houseStateOld = HouseState;
    }

    void ShowWall(bool shown, bool animate)
    {
        StopRoutines();
        var goal = shown ? 1 : 0;
        foreach (var sprite in wallSprites)
            if (animate && IsBuilt && sprite.Alpha != goal)
                Run(AnimationUtils.Fade(sprite, sprite.Alpha, goal, Math.Abs(goal - sprite.Alpha) * FadeSeconds, deactivateOnInvisible: true));
            else
                (sprite.Alpha, sprite.Owner.Active) = (goal, shown);
        foreach (var effect in wallEffects)
            effect.Owner.Active = shown;
        Wall.Get<Animator>()!.SetBool("Open", !shown);
        Wall.Get<Collider>()!.Enabled = HouseState == HouseState.Closed;
    }

    /// <summary>Each state has pictures as large as the screen: only those of this one and the next are made.</summary>
    void KeepPictures()
    {
        var now = Math.Min((int)HouseState, looks.Length - 1);
        for (var i = 0; i < looks.Length; i++)
            looks[i].AreWanted = i == now || i == now + 1 || toBuild && i == now - 1;
        if (Visible)
            World.Pictures.MakeInAdvance(Owner, LifeToken);
    }

    // The door falls shut when nobody looks.
    void OnSightChanged(bool visible)
    {
        Visible = visible;
        if (HouseState == HouseState.Open && Owner.IsActiveInScene)
            UpdateHouseStateStart(HouseState.Closed, animate: false);
        else if (visible)
            KeepPictures();
    }
}
