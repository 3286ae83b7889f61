using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The apples of the packer and the ripe ones of all trees fly to their counter in four waves; then the basket opens.</summary>
public sealed class ActionAccountantWizard(ApplePacker? packer, GeneratorManager generatorManager) : ActionSerie
{
    const int Waves = 4;
    const float WaveSeconds = 0.35f, PauseBeforeBasket = 1.4f;

    public override void StartAction()
    {
        BkBasket.Inst?.AskToOpen();
        List<ItemBase> items = [.. packer?.m_LItem ?? [], .. generatorManager.GetLItemToCollect()];
        items.Shuffle();
        var flights = new ActionParallel();
        foreach (var (i, item) in items.Index())
        {
            var keeper = item.m_ParentGenerator;
            var flight = new ActionSerie();
            flight.AddAction(new ActionWait(i % Waves * WaveSeconds + Chance.Between(0, WaveSeconds)));
            flight.AddAction(new ActionDelegate { StartActionEvent = () => Send(item, keeper) });
            flights.AddAction(flight);
        }
        AddAction(flights);
        AddAction(new ActionWait(PauseBeforeBasket));
        AddAction(new ActionDelegate { StartActionEvent = OpenBasket });
        base.StartAction();
    }

    // Until its turn an item stays with its tree or the packer, so that a save in between still knows it.
    static void Send(ItemBase item, GeneratorBase? keeper)
    {
        if (!item.isAlive() || keeper?.m_LItem.Contains(item) != true)
            return; // the child was quicker
        keeper.ItemIsLeaving(item);
        item.m_ParentGenerator = null;
        item.Owner.LocalScale = Vector3.One;
        item.SendToBasket();
    }

    static void OpenBasket()
    {
        if (BkBasket.Inst is not { m_IsOpen: false } basket || BkCounterMgr.Of(Model.Apple).GetTotalUnknown() == 0)
            return;
        basket.SetCurrentModel(Model.Apple);
        basket.OpenForAddition(BkBasket.VisuMode.ShowCard, BkBasket.GuideMode.FullyGuided, null);
    }
}
