namespace Quillfen.Tallyvale;

public sealed class PersistantData_FishStage : FishStage.Logic;
