namespace Quillfen.Tallyvale;

/// <summary>Holds the one model of each resource.</summary>
public static class ModelBank
{
    public static readonly List<ModelBase> models = [];

    public static void Create() { }
}
