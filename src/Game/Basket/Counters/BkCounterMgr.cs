namespace Quillfen.Tallyvale;

/// <summary>Holds the counter of each resource, and keeps the visible ones in one column along the edge of the basket.</summary>
public sealed class BkCounterMgr
{
    const float m_YPerCounter = 1, SlotHeight = 1.2f * m_YPerCounter, EdgeInset = 0.45f, Depth = -0.1f;

    /// <summary>How far above the lower edge of the screen the last counter stands at least.</summary>
    const float LowestPlace = 0.6f;

    public static BkCounterMgr? Inst;

    /// <summary>In the order of <see cref="Model"/>; empty places until the basket has started.</summary>
    public readonly BkCounter?[] m_ACounter = new BkCounter?[ModelUtility.GetNbModel()];

    readonly List<BkCounter> m_LPushHideCounters = [];

    public BkCounterMgr() => Inst = this;

    /// <summary>The highest worth in coins that the child ever held.</summary>
    public float MaxCashEverHeld { get; set; }

    IEnumerable<BkCounter> Counters => m_ACounter.OfType<BkCounter>();

    /// <summary>The counter of a resource, for those who cannot do without it.</summary>
    public static BkCounter Of(Model model) =>
        Inst?.GetCounter(model) ?? throw new InvalidOperationException($"There is no counter for {model}: the scene needs a basket that has started.");

    public void CreateCounters(SceneObject parent, float panelWidth)
    {
        var template = parent.World.Resources.Template(CounterTemplate.Path)
            ?? throw new InvalidOperationException($"Define {nameof(CounterTemplate)} before the basket starts.");
        for (var i = 0; i < m_ACounter.Length; i++)
        {
            var thing = template.Copy(parent);
            thing.Name = $"Counter{(Model)i}";
            thing.LocalPosition = new(0, Camera.Main.HalfHeight - m_YPerCounter * (i + 2), Depth);
            var counter = m_ACounter[i] = thing.Get<BkCounter>()!;
            counter.SetModel(ModelBank.GetModel(i));
            counter.PostLoad();
        }
        var diamonds = GetCounter(Model.Diamond)!;
        diamonds.SetBackgroundColor(Colour.FromHex("441E5C"));
        diamonds.SetTextColor(Colour.FromHex("FFFF4B"));
        FollowPanelWidth(panelWidth);
        SetSelectedCounter(Model.Apple);
    }

    /// <summary>Keeps the counters on the right edge of a panel that grows and shrinks with the window.</summary>
    public void FollowPanelWidth(float panelWidth)
    {
        foreach (var counter in m_ACounter)
            counter?.Owner.LocalPosition = counter.Owner.LocalPosition with { X = panelWidth / 2 - EdgeInset };
    }

    /// <summary>Diamonds first, then the others in their order; hidden ones leave no gap. More than the screen holds move closer together.</summary>
    public void PositionVisibleCounters()
    {
        if (ScTreasure.Inst is not { } root)
            return;
        var y = Camera.Main.HalfHeight - m_YPerCounter - (root.GetCurrentStage() == ScTreasure.StageChoice.Map ? SlotHeight : 0);
        var gaps = Math.Max(1, Counters.Count(static counter => counter.m_IsVisible) - 1);
        var step = Math.Min(SlotHeight, (y + Camera.Main.HalfHeight - LowestPlace) / gaps);
        var diamonds = GetCounter(Model.Diamond);
        foreach (var counter in Counters.Where(counter => counter.m_IsVisible || counter == diamonds).OrderBy(counter => counter != diamonds))
        {
            counter.Owner.LocalPosition = counter.Owner.LocalPosition with { Y = y };
            counter.slotHeight = step;
            if (counter.m_IsVisible)
                y -= step;
        }
    }

    public void SetSelectedCounter(Model model)
    {
        foreach (var counter in Counters)
            counter.SetSelectedCounter(counter == GetCounter(model));
    }

    public BkCounter? GetCounter(Model model) => (int)model < m_ACounter.Length ? m_ACounter[(int)model] : null;

    public int GetNbItem(Model model) => GetCounter(model)?.GetNb() ?? 0;

    public int GetNbUnknownItem(Model model) => GetCounter(model)?.GetTotalUnknown() ?? 0;

    /// <summary>Restores a counter; one without a record stays as it is.</summary>
    public void SetCounter(Model model, PersistantData_BkCounter? record)
    {
        if (record == null || GetCounter(model) is not { } counter)
            return;
        counter.m_Logic.CopyFrom(record);
        counter.PostLoad();
    }

    /// <summary>How far to the right the counters reach between two heights of the world, if any is seen there.</summary>
    public float? RightEdgeBetween(float bottom, float top)
    {
        foreach (var counter in m_ACounter)
            if (counter is { m_IsVisible: true, Owner.Position: var place } && place.Y + SlotHeight / 2 > bottom && place.Y - SlotHeight / 2 < top)
                return place.X + CounterTemplate.Reach;
        return null;
    }

    public bool IsCounterVisible(Model model) => GetCounter(model) is { m_IsVisible: true };

    /// <summary>A counter that a push has hidden does not show before the pop.</summary>
    public void SetCounterVisible(Model model, bool visible)
    {
        var counter = GetCounter(model) ?? throw new InvalidOperationException($"Counter for {model} is null and visible {visible}");
        if (!visible)
            m_LPushHideCounters.Remove(counter);
        counter.SetVisible(visible && !m_LPushHideCounters.Contains(counter));
        PositionVisibleCounters();
    }

    public void HideAllCounters()
    {
        foreach (var counter in Counters)
            counter.SetVisible(false);
    }

    /// <summary>Leaves what is of use everywhere, as far as the child has any: coins, bees and candy.</summary>
    public void HideAlmostAllCounters()
    {
        HideAllCounters();
        foreach (var model in (ReadOnlySpan<Model>)[Model.Coin, Model.Bees, Model.Candy])
            if (GetNbItem(model) + GetNbUnknownItem(model) > 0)
                GetCounter(model)!.SetVisible(true);
        PositionVisibleCounters();
    }

    /// <summary>Hides the visible counters until the pop.</summary>
    public void PushHideAllCounters()
    {
        m_LPushHideCounters.Clear();
        m_LPushHideCounters.AddRange(Counters.Where(static counter => counter.m_IsVisible));
        HideAllCounters();
    }

    public void PopHideAllCounters()
    {
        foreach (var counter in m_LPushHideCounters)
            counter.SetVisible(true);
        m_LPushHideCounters.Clear();
        PositionVisibleCounters();
    }

    public bool HasPushCounters() => m_LPushHideCounters.Count > 0;
}
