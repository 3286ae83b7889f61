namespace Quillfen.Tallyvale;

/// <summary>Owns the fishermen, and offers the next one to a child who has some coins.</summary>
public sealed class FishGeneratorManager : GeneratorManager
{
    public const string Table = "FishGeneratorMgr";

    protected override void OnStarted()
    {
        base.OnStarted();
        // A fisherman that a saved game does not know is then as in a new one.
        DecodeCSV(Table);
    }

    public override bool TestGeneratorApparition() => BkCounterMgr.Inst?.GetNbItem(Model.Coin) > 1 && base.TestGeneratorApparition();
}
