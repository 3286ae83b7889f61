using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>A machine with ten places behind its glass: when the tenth item arrives, it throws out one that is worth ten.</summary>
public sealed class ApplePacker : GeneratorBase
{
    public const int Capacity = 10;

    /// <summary>How large items are behind the glass.</summary>
    public const float ItemScale = 0.5f;

    const float RingRadius = 0.5f, ShakeSeconds = 3;

    static readonly Vector2 ringCentre = new(0.07f, 1.05f), slowestThrow = new(-12, 2.7f), fastestThrow = new(-10.8f, 3.3f);

    /// <summary>What it packs.</summary>
    public Model resource = Model.Apple;

    /// <summary>Depth of the items in it: before its body, behind its glass.</summary>
    public float m_ItemZ = -0.02f;

    /// <summary>It rattles and rests in turns; the present turn began at <see cref="m_StartTime"/> and lasts so many seconds.</summary>
    public bool m_IsMoving;

    public double m_StartTime;
    public float m_StateLength = 8;

    /// <summary>Items on their way in, the first one first.</summary>
    readonly List<ItemBase> arriving = [];

    readonly List<ItemBase> thrownTens = [];

    /// <summary>The items in it, and those on their way.</summary>
    public int Quantity => m_LItem.Count + arriving.Count;

    /// <summary>The tens that it has thrown out and the child has not yet gathered.</summary>
    public IEnumerable<ItemBase> LyingTens => thrownTens.Where(IsLying);

    public bool HasLyingTens => thrownTens.Exists(IsLying);

    /// <summary>Where items fly to before they take their place.</summary>
    public Vector3 Entrance => new(ringCentre, m_ItemZ);

    protected override void OnStarted()
    {
        base.OnStarted();
        m_StartTime = Clock.Time;
    }

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        if (m_Logic.m_State != State.Opened)
            return;
        if (Clock.Time - m_StartTime > m_StateLength)
            BeginNextTurn();
        m_GOOpened?.LocalAngles = new(0, 0, m_IsMoving ? Chance.Whole(-4, 4) : 0);
    }

    public float GetItemZ() => m_ItemZ;

    /// <summary>Takes an item over and flies it in.</summary>
    public void CreateActionGoToPacker(ItemBase item)
    {
        item.LeaveForPacker();
        item.Owner.SetParent(Owner);
        arriving.Add(item);
        MActionManager.Add(new ActionGoToApplePacker(this, item));
    }

    /// <summary>Drops a new item in from above, to bring back a saved one.</summary>
    public void ManualCreateOne() =>
        CreateActionGoToPacker(ModelBank.GetModel(resource).CreateItem(Owner, Entrance + 2 * Vector3.UnitY, 0, ItemBase.ModelType.Positiv));

    public void ThrowTen()
    {
        var tube = Owner.Child("Opened/PackerTube").LocalPosition;
        var ten = ModelBank.GetModel(resource).CreateItem(Owner, new(-tube.X, tube.Y, tube.Z + m_ItemZ), 1, ItemBase.ModelType.Positiv);
        ten.ThrowIt(slowestThrow, fastestThrow);
        thrownTens.RemoveAll(static gathered => !gathered.isAlive());
        thrownTens.Add(ten);
    }

    /// <summary>The place that an item on its way will have: nine on a ring, the tenth in the middle.</summary>
    public Vector3 PlaceFor(ItemBase item) => Place(m_LItem.Count + arriving.IndexOf(item));

    /// <summary>An item has come to the end of its way, or is gone.</summary>
    public void AddOneItem(ItemBase item)
    {
        if (!arriving.Remove(item) || !item.isAlive())
            return;
        item.m_ParentGenerator = this;
        item.Owner.SetParent(m_GOOpened ?? Owner, Keep.LocalPlace);
        m_LItem.Add(item);
        // All of them, since the accountant may have left gaps.
        for (var i = 0; i < m_LItem.Count; i++)
            m_LItem[i].SetLocalPos(Place(i));
        if (m_LItem.Count == Capacity)
            MakeTen();
    }

    static bool IsLying(ItemBase ten) => ten.isAlive() && !ten.m_AlreadyClicked;

    Vector3 Place(int index) => Entrance + new Vector3(BkHandFunc.PosInWheel(index % Capacity, Capacity, RingRadius), 0);

    void MakeTen()
    {
        ThrowTen();
        foreach (var item in m_LItem)
            item.Destroy();
        m_LItem.Clear();
        SoundMgr.PlaySoundOnCam(Sounds.TransfoDoTen);
        m_GOOpened?.Get<Animator>()?.SetTrigger("Ten");
        m_GOOpened?.GetBelow<ParticleSystem>()?.Play();
    }

    /// <summary>It makes no noise while the child counts.</summary>
    void BeginNextTurn()
    {
        m_IsMoving = !m_IsMoving;
        var isHeard = m_IsMoving && BkBasket.Inst is not { m_IsOpen: true };
        (m_StartTime, m_StateLength) = (Clock.Time, isHeard ? ShakeSeconds : Chance.Between(3, 6));
        if (isHeard)
            SoundMgr.PlaySoundOnCam(Sounds.Packer, 0.2f);
    }
}
