using Quillfen.Tallyvale.Actions;

namespace Quillfen.Tallyvale;

/// <summary>For five apples he calls in all ripe ones, as long as there are any.</summary>
public sealed class AppleAccountant() : Accountant(5, Model.Apple)
{
    static ApplePacker? Packer => AppleToolManager.Inst?.m_Packer;

    GeneratorManager? Trees => Owner.GetAbove<GeneratorManager>();

    protected override bool HasWork => Trees?.CountProductionToCollect() > 0 || Packer?.m_LItem.Count > 0;

    protected override ActionBase Gather() => new ActionAccountantWizard(Packer, Trees!);
}

/// <summary>Calls in the apples of the packer and the ripe ones of all trees.</summary>
public sealed class ActionAccountantWizard(ApplePacker? packer, GeneratorManager generatorManager) : ActionGatherAll(packer)
{
    protected override IEnumerable<ItemBase> LooseItems() => generatorManager.GetLItemToCollect();
}
