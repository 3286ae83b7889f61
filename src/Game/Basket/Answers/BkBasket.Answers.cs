using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.BkTrayBase;

namespace Quillfen.Tallyvale;

// The result, digit by digit. With items a full chest asks for its digit to be traced; with cards the child writes freehand,
// and is helped first by the voice and then by the tutor.
public sealed partial class BkBasket
{
    const int FalseAnswersBeforeTutor = 3;

    /// <summary>For so many seconds a child who is being helped cannot be wrong again.</summary>
    const float ListeningTime = 6;

    const float TutorDelay = 0.25f;

    public BkDrawReco m_DrawReco = null!;

    /// <summary>The chests and machines in the order in which they are asked, and a writing area for each.</summary>
    public List<BkTrayBase> m_LTrayOrderForWriting = [];
    public List<BkDrawLetter> m_ADrawLetter = [];

    /// <summary>By column: whether its digit has been given.</summary>
    public bool[] m_LLetterComplete = [];

    /// <summary>The place in the order of the answer that is awaited; after the last one, their number.</summary>
    public int m_CurrentOrderForWritting;

    /// <summary>It is open, and a digit of the result is still missing.</summary>
    public bool IsAsking => m_IsOpen && GetNbLetterDrawned() < m_LLetterComplete.Length;

    public bool IsTracing => m_ADrawLetter.Exists(static area => area.IsWaiting);

    internal BkTrayBase? CurrentSlot => m_CurrentOrderForWritting < m_LTrayOrderForWriting.Count ? m_LTrayOrderForWriting[m_CurrentOrderForWritting] : null;

    public int GetNbLetterDrawned() => m_LLetterComplete.AsSpan().Count(true);

    public int GetNextTrayToWrite() =>
        m_LTrayOrderForWriting.TakeWhile(static slot => slot.m_AnswerState is not (AnswerState.WaitForReco or AnswerState.WaitForRecoHelp)).Count();

    /// <summary>The column of the first chest from this place of the order on.</summary>
    public int GetCurrentCollumnToWrite(int index) => m_LTrayOrderForWriting.Skip(index).OfType<BkTrayChest>().FirstOrDefault()?.columnPower ?? 0;

    public BkDrawLetter? FindDrawLetterAssociatedToTray(BkTrayBase slot) => m_ADrawLetter.Find(area => area.m_LinkedTray == slot);

    public void PrepareOrderOfAnswer()
    {
        CloseWritingAreas();
        m_LTrayOrderForWriting = BkBasketFunc.ComputeOrderOfAnswer(this);
        m_ADrawLetter = m_LTrayOrderForWriting.ConvertAll(static slot => new BkDrawLetter(slot));
        foreach (var slot in m_LTrayOrderForWriting)
            (slot.m_AnswerState, slot.m_NbFalseAnswer) = (AnswerState.WaitForReco, 0);
        m_CurrentOrderForWritting = 0;
        if (m_VisuMode == VisuMode.ShowCard)
            m_DrawReco.Start();
    }

    void CloseWritingAreas()
    {
        foreach (var area in m_ADrawLetter)
        {
            area.m_LinkedTray.DoShine(false);
            area.GetTransform().DestroyNow();
        }
        m_ADrawLetter = [];
        m_DrawReco.Clear();
    }

    void UpdateAnswers()
    {
        UpdateDrawing();
        if (m_VisuMode == VisuMode.ShowCard && IsAsking)
            UpdateWriting();
        UpdateShowParticleForWriting();
    }

    public void UpdateDrawing()
    {
        foreach (var area in m_ADrawLetter)
        {
            if (area.m_LinkedTray is BkTrayChest chest)
                UpdateChest(chest, area);
            else
                UpdateMachine((BkTransfo2)area.m_LinkedTray, area);
            area.Update();
        }
    }

    void UpdateChest(BkTrayChest chest, BkDrawLetter area)
    {
        if (m_LLetterComplete[chest.columnPower])
            return;
        if (area.m_State == BkDrawLetter.State.Complete || IsTester)
            HasFoundGoodLetterOnChest(chest, chest.m_GoalValue);
        else if (area.m_State == BkDrawLetter.State.NotVisible && m_VisuMode == VisuMode.ShowElt
            && chest.m_State is BkTrayChest.State.Opened or BkTrayChest.State.Full && ChestHasToBeClosed(chest))
        {
            chest.OpenChest(false);
            area.StartDrawAreaDelayed(m_CurrentModel.GetColor(), TutorDelay);
        }
    }

    // With items the area stays complete, so whatever the machine makes later comes out without another "1".
    void UpdateMachine(BkTransfo2 machine, BkDrawLetter area)
    {
        if (area.m_State == BkDrawLetter.State.NotVisible && machine.ContainsSomething() && IsOpen())
        {
            machine.SetOnOff(false);
            area.StartDrawAreaDelayed(m_CurrentModel.GetColor(), delay: 0);
        }
        else if (area.m_State == BkDrawLetter.State.Complete && m_VisuMode == VisuMode.ShowCard)
            HasFoundGoodLetterOnTransfo(machine, 1);
        else if (area.m_State == BkDrawLetter.State.Complete)
        {
            machine.EjectPack();
            machine.Eject10Item();
        }
    }

    /// <summary>With guidance each chest closes as soon as it is full; without, none before all are.</summary>
    public bool ChestHasToBeClosed(BkTrayChest chest) => m_GuideMode == GuideMode.FullyGuided ? chest.ComputeIsFull() : ComputeAllChestHaveToBeClosed();

    public bool ComputeAllChestHaveToBeClosed() => m_LTrayOrderForWriting.TrueForAll(static slot => slot is not BkTrayChest chest || chest.ComputeIsFull());

    public void UpdateWriting()
    {
        if (m_DrawReco.Update())
            foreach (var reading in m_DrawReco.m_LRecoInfo)
                HasFoundLetter(reading);
        foreach (var area in m_ADrawLetter)
            if (area.m_LinkedTray is { m_AnswerState: AnswerState.WaitForReco, m_NbFalseAnswer: >= FalseAnswersBeforeTutor }
                && BkBasketFunc.m_DoVisualForSayColumnOperation_HasSaidEnd)
                Help(area);
    }

    void Help(BkDrawLetter area)
    {
        // Without guidance every machine is asked, also one that has nothing to exchange.
        if (area.m_LinkedTray is BkTransfo2 machine && ExpectedOn(machine) == 0)
        {
            MarkDone(machine);
            return;
        }
        // A zero has nothing to lend: in a row of them the help begins at the highest.
        while (area.m_LinkedTray is BkTransfo2 lower && !CanExchange(lower) && m_Level.m_TransfoMgr.GetTransfoSup(lower.m_ColumnPowerHigh) is { } higher)
            area = FindDrawLetterAssociatedToTray(higher)!;
        if (area.m_LinkedTray.m_AnswerState != AnswerState.WaitForReco)
            return;
        area.m_LinkedTray.m_AnswerState = AnswerState.WaitForRecoHelp;
        area.StartDrawAreaDelayed(m_CurrentModel.GetColor(), TutorDelay);
    }

    /// <summary>A glow shows where to write: where the tutor waits, and with cards where the next answer belongs.</summary>
    public void UpdateShowParticleForWriting()
    {
        var awaited = m_VisuMode == VisuMode.ShowCard && IsAsking && !IsTracing ? CurrentSlot : null;
        foreach (var area in m_ADrawLetter)
            area.m_LinkedTray.DoShine(area.IsWaiting || area.m_LinkedTray == awaited);
    }

    public void HasFoundLetter(BkDrawReco.RecoInfo reading)
    {
        // A reading comes seconds after its ink, and the answer may have been given meanwhile.
        if (!IsAsking || reading.m_Tray.m_AnswerState == AnswerState.Done)
            return;
        if (reading.m_Tray is BkTransfo2 machine)
            HasFoundLetterInTransfo(machine, reading.m_Value);
        else
            HasFoundLetterInChest((BkTrayChest)reading.m_Tray, reading.m_Value);
    }

    public void HasFoundLetterInChest(BkTrayChest chest, int digit)
    {
        if (digit == chest.m_GoalValue)
            HasFoundGoodLetterOnChest(chest, digit);
        else
            AddFalseAnswer();
    }

    public void HasFoundLetterInTransfo(BkTransfo2 machine, int value)
    {
        if (value == ExpectedOn(machine))
        {
            HasFoundGoodLetterOnTransfo(machine, value);
            return;
        }
        Log.Info($"Lettre transfo erronée: {value}  Au lieu de : 1");
        AddFalseAnswer();
    }

    public void HasFoundGoodLetterOnChest(BkTrayChest chest, int digit)
    {
        CreateCardOnChest(chest, digit);
        m_LLetterComplete[chest.columnPower] = true;
        if (!IsAsking)
            CreateFinalAction();
        else if (m_VisuMode == VisuMode.ShowCard && chest.m_AnswerState == AnswerState.WaitForReco) // the tutor has said it itself
            BkBasketFunc.SayAnswer(digit * BkMathFunc.GetValueOfColumn(chest.columnPower));
        MarkDone(chest);
    }

    public void HasFoundGoodLetterOnTransfo(BkTransfo2 machine, int value)
    {
        if (CurrentIsAddition())
            CreateCardOnTransfoForAddition(machine, value);
        else if (CanExchange(machine))
            CreateCardOnTransfoForSubtraction(machine);
        else
        {
            RefuseBorrow(machine);
            return;
        }
        if (machine.m_AnswerState == AnswerState.WaitForReco)
            BkBasketFunc.SayAnswer(BkMathFunc.GetValueOfColumn(machine.m_ColumnPowerHigh));
        MarkDone(machine);
        // Who stumbled over the machine is told the solution of the chest sooner. A tutor who is due stays so.
        if (CurrentSlot is { m_NbFalseAnswer: < FalseAnswersBeforeTutor } next)
            next.m_NbFalseAnswer = Math.Min(machine.m_NbFalseAnswer, 1);
    }

    /// <summary>Counts against the answer that is awaited, wherever the child wrote. The second time the voice tells the solution too.</summary>
    public void AddFalseAnswer()
    {
        var isListening = !BkBasketFunc.m_DoVisualForSayColumnOperation_HasSaidEnd
            && Clock.Time < BkBasketFunc.m_DoVisualForSayColumnOperation_StartTime + ListeningTime;
        if (isListening || CurrentSlot is not { } slot)
            return;
        slot.m_NbFalseAnswer++;
        var column = GetCurrentCollumnToWrite(m_CurrentOrderForWritting);
        BkBasketFunc.SayColumnOperation(this, column, m_LTrayOrderForWriting, m_CurrentOrderForWritting, saySolution: slot.m_NbFalseAnswer > 1);
    }

    /// <summary>A zero has nothing to lend before it has borrowed itself. The machine waits again.</summary>
    void RefuseBorrow(BkTransfo2 machine)
    {
        machine.HighTray.DoNoNoFx();
        SoundMgr.PlaySoundOnCam(Sounds.RecoUnknown, 0.2f);
        if (machine.m_AnswerState != AnswerState.WaitForRecoHelp)
            return;
        (machine.m_AnswerState, machine.m_NbFalseAnswer) = (AnswerState.WaitForReco, 0);
        FindDrawLetterAssociatedToTray(machine)?.Close();
    }

    void MarkDone(BkTrayBase slot)
    {
        slot.m_AnswerState = AnswerState.Done;
        FindDrawLetterAssociatedToTray(slot)?.Close();
        m_ButtonVisuMode.SetVisible(false);
        m_CurrentOrderForWritting = GetNextTrayToWrite();
    }

    bool CanExchange(BkTransfo2 machine) => CurrentIsAddition() || machine.HighTray.itemManager.CountNbItem() > 0 || machine.HighTray.carryHasAddedTen;

    int ExpectedOn(BkTransfo2 machine) => m_Level.GetGoalTransfo(machine.m_ColumnPowerLow, CurrentIsAddition());

    // The cards that show what has been answered.

    /// <summary>At this scale for each unit of a chest a card covers the lid.</summary>
    const float CardScale = 1.1388888f;

    /// <summary>The card of each column's chest, then that of each machine.</summary>
    public SceneObject?[] m_LTemporaryCard = [];

    public void CreateCardOnChest(BkTrayChest chest, int digit)
    {
        chest.SetLetterWritten();
        var card = CardManager.Inst!.CreateWhiteCard(digit, m_CurrentModel.GetColor(), inBasket: true);
        LayOn(chest, card);
        m_LTemporaryCard[chest.columnPower]?.Destroy();
        m_LTemporaryCard[chest.columnPower] = card;
    }

    public void CreateCardOnTransfoForAddition(BkTransfo2 machine, int value) =>
        m_LTemporaryCard[GetNbCollumn() + machine.m_ColumnPowerLow] = machine.CreateCardOnTransfo(m_CurrentModel.GetColor(), value);

    public void CreateCardOnTransfoForSubtraction(BkTransfo2 machine) => MActionManager.Add(new ActionTransfoSubtraction(m_Level, machine));

    public void CreateFinalAction() => MActionManager.Add(ActionBasketFinal.CreateFinalAction(this));

    void PrepareCards() => (m_LTemporaryCard, m_LLetterComplete) = (new SceneObject?[2 * GetNbCollumn() - 1], new bool[GetNbCollumn()]);

    void FitAnswers()
    {
        // Once all are there, they are on their way to the counter.
        if (!IsAsking)
            return;
        foreach (var area in m_ADrawLetter)
        {
            area.Fit();
            if (area.m_LinkedTray is BkTrayChest chest && m_LTemporaryCard[chest.columnPower] is { } card)
                LayOn(chest, card);
        }
    }

    static void LayOn(BkTrayChest chest, SceneObject card) =>
        (card.LocalPosition, card.LocalScale) = (chest.LocalCentre, new(new Vector2(CardScale * chest.ExternSide), 1));
}
