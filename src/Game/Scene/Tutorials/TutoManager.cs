using Quillfen.Tallyvale.Core.UI;

/// <summary>Knows the hints of the scene and owns the one hand that they share.</summary>
[HookOrder(-50)] // hints take the hand when they start
public sealed class TutoManager : Component
{
    public static TutoManager? Instance;

    public readonly List<TutoBase> tutos = [];
    public required SceneObject m_Hand;

    public TutoClicPosition_Back? m_TutoClicPosition_Back;
    public TutoClicPosition_AppleOnTree? m_TutoClicPosition_AppleOnTree;
    public TutoClicPosition_AppleOnFloor? m_TutoClicPosition_AppleOnFloor;
    public TutoClicPosition_OpenCountingPanel? m_TutoClicPosition_OpenCountingPanel;
    public TutoClicListPosition_Counting? m_TutoClicListPosition_Counting;
    public TutoClicListPosition_Exchange? m_TutoClicListPosition_Exchange;

    /// <summary>Those that the game record remembers.</summary>
    public IEnumerable<TutoBase> NamedSteps => new TutoBase?[]
    {
        m_TutoClicPosition_Back, m_TutoClicPosition_OpenCountingPanel, m_TutoClicPosition_AppleOnTree,
        m_TutoClicPosition_AppleOnFloor, m_TutoClicListPosition_Counting,
    }.OfType<TutoBase>();

    /// <summary>No gesture is being shown.</summary>
    public bool IsHandFree => !tutos.Exists(static tuto => tuto.isLaunched);

    protected override void OnStarted()
    {
        Instance = this;
        m_TutoClicPosition_Back = Owner.GetBelow<TutoClicPosition_Back>();
        m_TutoClicPosition_AppleOnTree = Owner.GetBelow<TutoClicPosition_AppleOnTree>();
        m_TutoClicPosition_AppleOnFloor = Owner.GetBelow<TutoClicPosition_AppleOnFloor>();
        m_TutoClicPosition_OpenCountingPanel = Owner.GetBelow<TutoClicPosition_OpenCountingPanel>();
        m_TutoClicListPosition_Counting = Owner.GetBelow<TutoClicListPosition_Counting>();
        m_TutoClicListPosition_Exchange = Owner.GetBelow<TutoClicListPosition_Exchange>();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    public void Register(TutoBase tuto)
    {
        if (tutos.Contains(tuto))
            Log.Warning($"TutoBase '{tuto.Owner.Name}' already registered");
        else
            tutos.Add(tuto);
    }

    public void Unregister(TutoBase tuto)
    {
        if (!tutos.Remove(tuto))
            Log.Warning($"TutoBase '{tuto.Owner.Name}' not registered");
    }

    /// <summary>The first hint of exactly this class.</summary>
    public T? GetTuto<T>() where T : TutoBase => tutos.Find(static tuto => tuto.GetType() == typeof(T)) as T;

    /// <summary>Puts the hints off: the child goes to another stage, and what the hand points at is left behind.</summary>
    public void ResetAllTuto()
    {
        foreach (var step in NamedSteps)
            step.ResetLastClicTime();
        tutos.Find(static tuto => tuto.isLaunched)?.LeaveHand();
    }

    /// <summary>Hides the hand and lets go of whatever it presses or follows.</summary>
    public void PutHandAway()
    {
        if (!m_Hand.IsAlive)
            return;
        m_Hand.Get<GUIAnchorForceFollowTransform>()?.Destroy();
        m_Hand.Get<Animator>()?.SetBool("Drag", false);
        m_Hand.Active = false;
    }
}
