using Quillfen.Tallyvale.Actions;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>A borrow with cards: the higher digit becomes one less, and a "1" travels from it through the machine to the lower digit.</summary>
public sealed class ActionTransfoSubtraction(BkLevel level, BkTransfo2 machine) : ActionScripted
{
    /// <summary>Seconds for each half of the way, and for the old digit to fade.</summary>
    const float m_Duration = 0.8f, FadeLength = 2;

    readonly BkTray m_Tray = machine.HighTray, lowTray = machine.LowTray;
    SceneObject oldCard = null!, GOTheOne = null!;
    List<Sprite> ASprite_OldCard = [], ASprite_TheOne = [];
    double StartTime;

    protected override ActionBase Write()
    {
        (m_Tray.carryHasBeenUsed, lowTray.carryHasAddedTen) = (true, true);
        (oldCard, m_Tray.cardObject) = (m_Tray.cardObject!, null);
        oldCard.LocalPosition -= Vector3.UnitZ;
        var left = (m_Tray.itemManager.CountNbItem() + 9) % 10;
        m_Tray.ChangeCardTo(m_Tray.carryHasAddedTen && left != 9 ? left + 10 : left);

        GOTheOne = m_Tray.CreateCard(1);
        (ASprite_OldCard, ASprite_TheOne, StartTime) = (oldCard.GetAllBelow<Sprite>(), GOTheOne.GetAllBelow<Sprite>(), Clock.Time);
        CrossFade();

        var (start, hatch) = (oldCard.LocalPosition, machine.GetLocalPos() - Vector3.UnitZ);
        var end = lowTray.LocalCentre with { X = lowTray.LocalCentre.X - level.GetCollumnWidth() / 6, Z = hatch.Z };
        return InTurn(
            Travel(start, hatch, machine.CardScale, Equations.BackEaseIn, Equations.QuadEaseInOut),
            Travel(hatch, end, 0.9f * m_Tray.trayObject.LocalScale, Equations.QuadEaseInOut, Equations.BackEaseIn),
            Do(Arrive));
    }

    public override bool Update_LL()
    {
        CrossFade();
        return base.Update_LL();
    }

    ActionParallel Travel(Vector3 from, Vector3 to, Vector3 scale, Equations x, Equations y)
    {
        GOTheOne.LocalPosition = GOTheOne.LocalPosition with { Z = to.Z - 0.1f };
        return Together(new ActionGoTo(GOTheOne, from, to, m_Duration, x, y), new ActionScaleObject(GOTheOne, Equations.QuadEaseOut, scale, m_Duration));
    }

    void CrossFade()
    {
        var share = Math.Min(1, (float)(Clock.Time - StartTime) / FadeLength);
        foreach (var sprite in ASprite_OldCard)
            sprite.Alpha = 1 - share;
        foreach (var sprite in ASprite_TheOne)
            sprite.Alpha = share;
    }

    void Arrive()
    {
        oldCard.Destroy();
        GOTheOne.Destroy();
        AddTenToLowCard();
    }

    // A quick child has borrowed from this digit already. If it was a zero, it shows its 9 by now.
    void AddTenToLowCard()
    {
        var count = lowTray.itemManager.CountNbItem();
        if (!lowTray.carryHasBeenUsed)
            lowTray.ChangeCardTo(count + 10);
        else if (count != 0)
            lowTray.ChangeCardTo(count + 9);
    }
}
