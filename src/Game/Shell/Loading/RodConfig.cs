namespace Quillfen.Tallyvale;

/// <summary>Says how a thing is to be made and where.</summary>
public interface IConfig
{
    string? TemplateName { get; set; }
    string? RootObject { get; set; }
    Vector3 Position { get; set; }
}

/// <summary>Takes its look from a record.</summary>
public interface IConfigurable
{
    bool CanConfig(IConfig config);
    void Configure(IConfig config);
    IConfig GetConfig();
}

public sealed class RodConfig : IConfig
{
    public string? TemplateName { get; set; } = "Rod";
    public string? RootObject { get; set; } = "";
    public Vector3 Position { get; set; }
    public int Value { get; set; } = 1;
    public int TenPow { get; set; }
    public float Alpha { get; set; } = 1;
    public bool SquareHead { get; set; }
}

/// <summary>Nothing in the game uses this class. What <see cref="RodSprite"/> does with it is unused, too.</summary>
public sealed class NumConfig : IConfig
{
    public string? TemplateName { get; set; }
    public string? RootObject { get; set; }
    public Vector3 Position { get; set; }
    public int Value { get; set; }
    public int TenPower { get; set; }
    public bool Fold { get; set; }
    public List<int> SubValue { get; set; } = [];
    public int FullValue { get; set; }
}
