using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>The items of the packer and the loose ones of a place fly to their counter in four waves.</summary>
public abstract class ActionGatherAll(ApplePacker? packer) : ActionScripted
{
    const int Waves = 4;
    const float WaveSeconds = 0.35f;

    protected readonly ApplePacker? m_Packer = packer;

    protected abstract IEnumerable<ItemBase> LooseItems();

    protected override ActionBase Write()
    {
        BkBasket.Inst?.AskToOpen();
        List<ItemBase> items = [.. m_Packer?.m_LItem ?? [], .. LooseItems()];
        items.Shuffle();
        return Together(items.Select(Call));
    }

    // Until its turn an item stays with its maker or the packer, so that a save in between still knows it.
    static ActionSerie Call(ItemBase item, int place)
    {
        var keeper = item.m_ParentGenerator;
        return InTurn(Pause(place % Waves * WaveSeconds + Chance.Between(0, WaveSeconds)), Do(() => Send(item, keeper)));
    }

    static void Send(ItemBase item, GeneratorBase? keeper)
    {
        if (!item.isAlive() || item.m_AlreadyClicked || item.m_ParentGenerator != keeper)
            return; // the child was quicker
        item.LeaveGenerator();
        item.Owner.Scale = Vector3.One;
        item.SendToBasket();
    }
}
