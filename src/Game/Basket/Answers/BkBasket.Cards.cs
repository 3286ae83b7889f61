namespace Quillfen.Tallyvale;

// The cards that show what has been answered.
public sealed partial class BkBasket
{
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
