using System.Globalization;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

/// <summary>The order in which a board asks for its answers, and the spoken help with one column.</summary>
public static class BkBasketFunc
{
    /// <summary>Column by column from the units on: the machines that the column needs, then its chest.</summary>
    public static List<BkTrayBase> ComputeOrderOfAnswer(BkBasket basket)
    {
        var (level, order) = (basket.GetLevel(), new List<BkTrayBase>());
        for (var column = 0; column < basket.GetNbCollumn(); column++)
        {
            var machines = basket.GetGuideMode() != GuideMode.FullyGuided ? 1
                : basket.CurrentIsAddition() ? Math.Min(1, level.GetGoalTransfo(column, isAddition: true))
                : CountBorrows(level, column);
            for (var above = machines - 1; above >= 0; above--)
                if (level.m_TransfoMgr.GetTransfoSup(column + above) is { } machine)
                    order.Add(machine);
            order.Add(level.m_TrayMgr.GetChest(column));
        }
        return order;
    }

    /// <summary>How many machines are still to be answered before the next chest.</summary>
    public static int CountTransfo(List<BkTrayBase> order, int index) => order.Skip(index).TakeWhile(static slot => slot is BkTransfo2).Count();

    /// <summary>A zero has nothing to lend, so a borrow climbs over all zeros to its left. Those need no borrow of their own afterwards.</summary>
    static int CountBorrows(BkLevel level, int column)
    {
        if (column > 0 && IsZero(column) && MustBorrow(column - 1))
            return 0;
        var count = 0;
        while (column + count < level.m_TrayMgr.m_NbColumn && MustBorrow(column + count) && (count == 0 || IsZero(column + count)))
            count++;
        return count;

        bool IsZero(int place) => level.GetOriginalNumber(place, 0, perColumn: false) == 0;
        bool MustBorrow(int place) => level.GetGoalTransfo(place, isAddition: false) > 0;
    }

    // After a false answer the voice reckons the column aloud, and what it speaks of hops.

    const string Plus = "PLUS", Minus = "MINUS", Breath = "WAIT0.25";

    public static int m_LastSentenceID = -1;
    public static double m_DoVisualForSayColumnOperation_StartTime;

    /// <summary>Also true when nothing could be said: help must never wait for a voice that is not there.</summary>
    public static bool m_DoVisualForSayColumnOperation_HasSaidEnd =>
        m_LastSentenceID < 0 || Voice is not { } voice
        || !voice.IsPlayingSentence(m_LastSentenceID) && voice.CountRemainingWordsToPlayInSentence(m_LastSentenceID) == 0;

    /// <summary>Says nothing while the last such sentence is still being spoken.</summary>
    public static void SayColumnOperation(BkBasket basket, int column, List<BkTrayBase> order, int index, bool saySolution)
    {
        if (!m_DoVisualForSayColumnOperation_HasSaidEnd)
            return;
        var sentence = ColumnOperation(basket, column, CountTransfo(order, index), saySolution);
        m_DoVisualForSayColumnOperation_StartTime = Clock.Time;
        m_LastSentenceID = Voice?.PlayAfterOthers(sentence.ConvertAll(static word => word.Text), Option.BASE, word => DoVisualForSayColumnOperation(sentence, word)) ?? -1;
    }

    /// <summary>Whoever has answered needs no more explaining: the help ends with its present word. No word is ever broken off.</summary>
    public static void SayAnswer(int value)
    {
        if (Voice is not { } voice)
            return;
        voice.ReplaceEndWithNewSequence(m_LastSentenceID, voice.CountRemainingWordsToPlayInSentence(m_LastSentenceID), []);
        voice.PlayAfterOthers(value, Option.WIN);
    }

    public static void SayColumnRetenue(BkBasket basket, int column)
    {
        if (basket.GetLevel().GetGoalTransfo(column, isAddition: true) is > 0 and var carries)
            Voice?.PlayAfterOthers(carries, Option.BASE);
    }

    public static void DoVisualForTransfo(int column) => Inst?.GetLevel().m_TransfoMgr.GetTransfoSup(column)?.DoBounceFx();
    public static void DoVisualForTray(int column, int line) => Inst?.GetLevel().m_TrayMgr.GetTray(column, line)?.DoBounceFx();

    internal static void Forget() => m_LastSentenceID = -1;

    static void DoVisualForSayColumnOperation(List<Word> sentence, int index)
    {
        if (index < sentence.Count)
            foreach (var place in sentence[index].Meant)
                place?.DoBounceFx();
    }

    static List<Word> ColumnOperation(BkBasket basket, int column, int machinesAhead, bool saySolution)
    {
        var level = basket.GetLevel();
        var sentence = basket.CurrentIsAddition()
            ? Addition(level, column, perColumn: basket.GetVisuMode() == VisuMode.ShowElt, saySolution)
            : Subtraction(level, column, machinesAhead, saySolution);
        // The last word points to where the answer belongs.
        BkTrayBase? carry = basket.CurrentIsAddition() ? level.m_TransfoMgr.GetTransfoSup(column) : null;
        sentence[^1] = new(sentence[^1].Text, carry, level.m_TrayMgr.GetChest(column));
        return sentence;
    }

    static List<Word> Addition(BkLevel level, int column, bool perColumn, bool saySolution)
    {
        var (upper, lower) = (level.m_TrayMgr[column, 0], level.m_TrayMgr[column, 1]);
        var carry = column > 0 ? level.GetGoalTransfo(column - 1, isAddition: true) : 0;
        var (first, second) = (upper.itemManager.CountNbItemSigned(), level.GetOriginalNumber(column, 1, perColumn));
        List<Word> sentence = carry > 0 ? [new(carry, level.m_TransfoMgr.GetTransfoInf(column)), new(Plus)] : [];
        sentence.AddRange(new(first, upper), new(Plus), new(second, lower), new(Breath));
        if (saySolution)
            sentence.Add(new(carry + first + second));
        return sentence;
    }

    static List<Word> Subtraction(BkLevel level, int column, int machinesAhead, bool saySolution)
    {
        var (upper, lower) = (level.m_TrayMgr[column, 0], level.m_TrayMgr[column, 1]);
        var lenders = column == level.m_TrayMgr.m_NbColumn - 1 ? 0 : machinesAhead > 1 ? machinesAhead : level.GetGoalTransfo(column, isAddition: false);
        var borrowed = lenders > 0 ? BkMathFunc.GetValueOfColumn(lenders) : 0;
        var lent = column > 0 ? level.GetGoalTransfo(column - 1, isAddition: false) : 0;
        var (first, second) = (upper.itemManager.CountNbItemSigned() + borrowed - lent, -lower.itemManager.CountNbItemSigned());
        List<Word> sentence =
        [
            new(first, [upper, .. Enumerable.Range(column, lenders).Select(level.m_TransfoMgr.GetTransfoSup)]),
            new(Minus), new(second, lower), new(Breath),
        ];
        if (saySolution && machinesAhead == 0)
            sentence.Add(new(first - second));
        return sentence;
    }

    /// <summary>One word of the help, and the places of the board that hop while it is said.</summary>
    sealed record Word(string Text, params BkTrayBase?[] Meant)
    {
        public Word(int number, params BkTrayBase?[] meant) : this(number.ToString(CultureInfo.InvariantCulture), meant) { }
    }
}
