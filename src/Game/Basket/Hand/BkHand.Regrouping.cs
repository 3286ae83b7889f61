using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

// Exchanges in the hand itself, for a lesson without machines.
public sealed partial class BkHand
{
    /// <summary>Each full ten of the held items becomes one item of this higher column; the others are put down.</summary>
    public void ChangeHandToSup(int column)
    {
        var tens = m_LItem.Count / 10;
        Exchange(given: 10 * tens, got: tens, column);
        m_CurrentColumn++;
    }

    /// <summary>Breaks one held item into ten of this lower column, or all of them if the hand has no limit.</summary>
    public void ChangeHandToInf(int column)
    {
        if (m_LItem.Count == 0)
            return;
        var broken = basket.m_PrefMgr.m_MaxInHand == BkPrefMgr.MaxInHand.NoLimit ? m_LItem.Count : 1;
        foreach (var item in m_LItem[broken..])
            item.SetPos(item.GetPos() with { X = Machines.GetLeftTransfoInf().X });
        Exchange(given: broken, got: 10 * broken, column);
        m_CurrentColumn--;
    }

    void Exchange(int given, int got, int column)
    {
        SoundMgr.PlaySoundOnCam("FX/cut", 0.4f);
        foreach (var item in m_LItem[..given])
            item.Destroy();
        m_LItem.RemoveRange(0, given);
        ReleaseLItem();
        m_LCompatibleTray = Trays.FindLCompatibleTray(Trays.FindTray(m_HandPos.X, m_HandPos.Y));
        for (var i = 0; i < got; i++)
            Take(basket.CreateItem(m_HandPos - basket.GetPosition(), column, ItemBase.ModelType.Positiv));
    }
}
