namespace Quillfen.Tallyvale;

public sealed class PersistantData_GoldStage : GoldStage.Save;
