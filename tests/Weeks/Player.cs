using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Quillfen.Tallyvale.Tests;

/// <summary>How far a game has come: of two that are as rich, the one that was played longer is further.</summary>
public readonly record struct Progress(float Wealth, float Seconds)
{
    /// <summary>By a second or less the game itself tells no difference after a year of play.</summary>
    public bool IsBehind(Progress other) => Wealth < other.Wealth || Wealth == other.Wealth && Seconds < other.Seconds - 1;

    public Progress Or(Progress other) => IsBehind(other) ? other : this;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Wealth} coins after {Seconds:0.0} s");
}

/// <summary>A game as it lies somewhere. It bears the mark of whoever has played it last.</summary>
public sealed record SavedGame(string Place, string Mark, Progress Progress)
{
    public static SavedGame Read(string place, string text)
    {
        var status = JObject.Parse(text)["_data"]?[ProfileStatusManager.StorageKey];
        return new(place, (string?)status?["m_PlayerName"] ?? "", new((float?)status?["m_DataBkCounterMgr"]?["m_maxCashEverHeld"] ?? 0, (float?)status?["m_PlayerTotalTime"] ?? 0));
    }

    public override string ToString() => $"{Progress} {Place}";
}

/// <summary>Somebody who plays, and what must be true of the games under that name.</summary>
/// <param name="id">The profile's.</param>
/// <param name="name">For the diary.</param>
/// <param name="secondsBefore">How long the child has played before the story begins.</param>
public sealed class Player(string id, string name, float secondsBefore = 0)
{
    /// <summary>Seconds, after which a float hardly counts on.</summary>
    public const float ManyDays = 600_000;

    public string Id { get; } = id;
    public string Name => name;
    public float SecondsBefore => secondsBefore;

    /// <summary>Stands in every game that is played under this name.</summary>
    public string Mark { get; set; } = id;

    /// <summary>The mark of the game without a name that this child was given.</summary>
    public string? Heirloom { get; set; }

    /// <summary>The best game that was ever saved.</summary>
    public Progress Furthest { get; set; }

    /// <summary>What only the running game knows: a power cut may take it.</summary>
    public Progress Unsaved { get; set; }
}
