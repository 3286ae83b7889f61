using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>One word to speak, or a pause: "WAIT0.25" rests for a quarter of a second.</summary>
public sealed class NumberInfo : IEquatable<NumberInfo>
{
    const string Wait = "WAIT";

    public NumberInfo(string name, Option option)
    {
        Name = name;
        Option = option;
        if (!name.Contains(Wait, StringComparison.OrdinalIgnoreCase))
            return;
        Name = Wait;
        if (float.TryParse(name.AsSpan(Wait.Length), NumberStyles.Number, CultureInfo.InvariantCulture, out var length))
            WaitLength = length;
    }

    public string Name { get; }
    public Option Option { get; }

    /// <summary>In seconds.</summary>
    public float WaitLength { get; } = 1;

    /// <summary>Where the clip lies, once one is found: a resource, or an address on the web.</summary>
    public string Path { get; set; } = "";

    public bool IsWait => Name == Wait;
    public bool IsWebAsset => WebRequest.IsSafeAddress(Path);

    public bool Equals(NumberInfo? other) => other != null && Name == other.Name && Option == other.Option;
    public override bool Equals(object? obj) => Equals(obj as NumberInfo);
    public override int GetHashCode() => Name.GetHashCode(StringComparison.Ordinal) * 397 ^ (int)Option;
    public override string ToString() => $"Name: {Name}, Option: {Option}";
}
