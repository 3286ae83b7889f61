using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>Keeps its crown full of apples: where one is picked, another grows.</summary>
public sealed class AppleTree : GeneratorBase
{
    public int LastSourceUsed = -1;

    /// <summary>The record holds saved apples, which the live ones have yet to become.</summary>
    public bool m_loading;

    public bool m_JustOpened;

    public override void SetInfoToGenerator(Logic line)
    {
        base.SetInfoToGenerator(line);
        m_Logic.m_AppleGrowingDelay = line.m_AppleGrowingDelay;
    }

    public override void LogicUpdate(TimeSpan elapsed)
    {
        base.LogicUpdate(elapsed);
        if (m_loading)
            RestoreApples();
        else
            RecordApples();
    }

    // The counter has it at once, so the record must not wait for the next step.
    public override void ItemIsLeaving(ItemBase item)
    {
        base.ItemIsLeaving(item);
        RecordApples();
    }

    // A game saved just after a pick knows one apple less than the tree bears.
    void RestoreApples()
    {
        m_loading = false;
        for (var i = 0; i < Math.Min(m_LItem.Count, m_Logic.m_AppleTicks.Count); i++)
        {
            var apple = (AppleItem)m_LItem[i];
            apple.m_StateLength = new(m_Logic.m_AppleTicks[i]);
            if (i < m_Logic.m_AppleStates.Count)
                apple.StartState(m_Logic.m_AppleStates[i]);
        }
    }

    void RecordApples()
    {
        m_Logic.m_AppleTicks.Clear();
        m_Logic.m_AppleStates.Clear();
        foreach (var item in m_LItem)
        {
            var apple = (AppleItem)item;
            m_Logic.m_AppleTicks.Add(apple.m_StateLength.Ticks);
            m_Logic.m_AppleStates.Add(apple.m_State);
        }
    }

    public override void StartStateOpened()
    {
        base.StartStateOpened();
        m_JustOpened = true;
        SoundMgr.PlaySoundOnCam(Sounds.GiftOpening, 0.4f);
    }

    // A tree comes out of its box with ripe apples.
    public override void GenerateToMax(int ripe)
    {
        base.GenerateToMax(m_JustOpened ? 1 : ripe);
        m_JustOpened = false;
    }

    public override void GenerateOneItem(int ripe)
    {
        m_Logic.m_StateLength = TimeSpan.Zero;
        LastSourceUsed = DrawTwig();
        var source = m_ASource[LastSourceUsed];
        var apple = (AppleItem)ModelBank.GetModel(Model.Apple).CreateItem(source.Owner, source.GetNewItemLocalPosition(), 0, ItemBase.ModelType.Positiv);
        TutoManager.Instance?.m_TutoClicPosition_AppleOnTree?.SetTarget(apple.Owner);
        apple.Owner.LocalScale = Vector3.One; // as large as its twig says, not as on a tray
        apple.m_ParentGenerator = this;
        apple.m_AppleGrowingDelay = m_Logic.m_AppleGrowingDelay / AppleGeneratorManager.m_AppleGrowingDelayAccelerator;
        apple.StartState(ripe != 0 ? AppleItem.State.OnTree : AppleItem.State.Growing);
        m_LItem.Add(apple);
    }

    int DrawTwig()
    {
        var drawn = DrawSource(LastSourceUsed);
        // A child counts what it sees: no apple hides behind another while a twig is bare.
        for (var passed = 0; passed < m_ASource.Length && BearsApple(m_ASource[drawn]); passed++)
            drawn = (drawn + 1) % m_ASource.Length;
        return drawn;
    }

    bool BearsApple(GeneratorSource source) => m_LItem.Exists(apple => apple.Owner.Parent == source.Owner);
}
