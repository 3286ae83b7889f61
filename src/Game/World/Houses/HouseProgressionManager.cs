namespace Quillfen.Tallyvale;

/// <summary>Knows the houses of the world and how far each is built.</summary>
public sealed partial class HouseProgressionManager : Component
{
    public static HouseProgressionManager? Inst;

    public readonly Save save = new();

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public void LogicUpdate(TimeSpan elapsed) { }

    public void LoadDataToSave(Save record) => save.TakeValues(record);
}
