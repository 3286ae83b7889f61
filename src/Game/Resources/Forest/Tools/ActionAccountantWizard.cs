using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>The apples of the packer and the ripe ones of all trees fly to their counter in four waves; then the basket opens.</summary>
public sealed class ActionAccountantWizard(ApplePacker? packer, GeneratorManager generatorManager) : ActionScripted
{
    const int Waves = 4;
    const float WaveSeconds = 0.35f, PauseBeforeBasket = 1.4f;

    protected override ActionBase Write()
    {
        BkBasket.Inst?.AskToOpen();
        List<ItemBase> items = [.. packer?.m_LItem ?? [], .. generatorManager.GetLItemToCollect()];
        items.Shuffle();
        return InTurn(Together(items.Select(Call)), Pause(PauseBeforeBasket), Do(OpenBasket));
    }

    // Until its turn an item stays with its tree or the packer, so that a save in between still knows it.
    static ActionSerie Call(ItemBase item, int place)
    {
        var keeper = item.m_ParentGenerator;
        return InTurn(Pause(place % Waves * WaveSeconds + Chance.Between(0, WaveSeconds)), Do(() => Send(item, keeper)));
    }

    static void Send(ItemBase item, GeneratorBase? keeper)
    {
        if (!item.isAlive() || item.m_ParentGenerator != keeper)
            return; // the child was quicker
        item.LeaveGenerator();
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
