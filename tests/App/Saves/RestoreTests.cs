/*
 * Checks that nothing saved is dropped between the record, the live objects and the next record.
 * The rich game is first sent through unchanged, then once for each member name with all values of
 * that name altered. Lost does the round trip: it imports the record into a starting scene,
 * exports a new one and returns the paths whose values differ. Members in the exempt table are
 * left out, but they must still occur in the file.
 */
using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Gives every member that a rich game saves today another value, and looks whether the next game still has it.</summary>
public sealed class RestoreTests : IDisposable
{
    /// <summary>All other members must come back.</summary>
    static readonly (string Reason, string[] Members)[] exempt =
    [
        ("Each record writes the class and the version that it has now.", ["$type", "m_DataVersion"]),
        ("The record itself goes on with them: no object of the game holds them.",
            ["m_PlayerTotalTime", "m_SlotIsOpen", "m_PlayerName", "m_CurrentStageChoice", "m_SaveHasBeenInited"]),
        ("Every file has them, and nobody reads them any more.",
            ["m_StonesLeft", "m_StoneStrokesSustained", "firstTime", "aubergineDiamond", "stateOld", "elementIndexOld", "candiesOld"]),
        ("They say whose record it is.", ["m_Key", "name"]),
        ("True once the house has taken its record over.", ["initialized"]),
        ("No dealer of today has a second deal: PayingTests has one who does.", ["m_CurrentDeal"]),
        ("A stretch is finished when nothing of it is left, and a rock that is whole has no stones beside it.", ["finished", "exploded", "nbStonesLeft"]),
    ];

    readonly SavedGames saves = new();
    readonly JsonSerializor form = new();

    public void Dispose()
    {
        saves.Leave();
        saves.Dispose();
    }

    [Fact]
    public void Every_member_that_is_saved_comes_back()
    {
        var rich = (JObject)Damage.Parse(RichGame.Save(saves));
        // Values are grouped by member name across all records, so one round trip tests a member
        // in every place where it occurs.
        var members = rich.Descendants().OfType<JValue>().ToLookup(NameOf);
        foreach (var (_, names) in exempt)
            Assert.All(names, name => Assert.True(members.Contains(name), $"{name} is saved no more."));
        // An empty list or record has no values to change, so its members would go untested
        // without notice.
        Assert.All(rich.Descendants().Where(static one => one is JArray or JObject).GroupBy(NameOf),
            static list => Assert.True(list.Any(static one => one.HasValues), $"{list.Key} is always empty: let {nameof(RichGame)} fill it."));
        var restored = members.Where(static member => !exempt.Any(one => one.Members.Contains(member.Key))).ToList();

        // The unchanged round trip comes first and finds values that do not come back even as they
        // were.
        var lost = Lost(rich, restored.SelectMany(static places => places)).ToList();
        foreach (var places in restored)
        {
            // A fresh clone for each name keeps the changes apart, so a loss points to the member
            // that was changed.
            var changed = (JObject)rich.DeepClone();
            foreach (var place in places)
                Change((JValue)changed.SelectToken(place.Path)!);
            lost.AddRange(Lost(changed, places));
        }

        Assert.True(lost.Count == 0, "The next game does not have:\n" + string.Join('\n', lost.Distinct()));
    }

    /// <summary>Hands the record to a scene that is about to start, and has it written down again at once.</summary>
    IEnumerable<string> Lost(JObject saved, IEnumerable<JValue> places)
    {
        saves.Leave();
        saves.Game.Load(SceneNames.Treasure);
        // The import has to happen at this step of the start, when the scene exists but has not
        // yet begun to play.
        saves.Game.RunUntil(static () => ScTreasure.Inst is { m_InitializationStep: 1 });
        var content = form.Deserialize<DataPersistenceObjectModel>(saved.ToString())!;
        ScTresureExtension.ImportDataToObj(ScTreasure.Inst!.m_Logic, (PersistantData_Treasure)content.GetData()[ProfileStatusManager.StorageKey]!);
        // The export goes into a new record that takes the place of the loaded one. Otherwise
        // values that no live object took over would seem to have come back.
        var record = new ProfileStatusManager.StatusInfo();
        record.ExportObjToData(ScTreasure.Inst);
        content.GetData()[ProfileStatusManager.StorageKey] = record;

        var restored = Damage.Parse(form.Serialize(content));
        // A path that is missing afterwards gives null, which differs from any saved token and
        // counts as lost.
        return places.Select(static place => place.Path).Where(path => !JToken.DeepEquals(restored.SelectToken(path), saved.SelectToken(path)));
    }

    /// <summary>
    /// Items of a list take the name of the member that holds it, through any depth of nesting.
    /// </summary>
    static string NameOf(JToken value) => value.Parent is JProperty member ? member.Name : NameOf(value.Parent!);

    /// <summary>
    /// Time spans are tried before dates, because a text such as 00:01:00 can also be read as a
    /// date. It becomes 00:01:01, a plain text abc becomes abcx, and null becomes x.
    /// </summary>
    static void Change(JValue value) => value.Value = value.Type switch
    {
        JTokenType.Integer => (long)value + 1,
        JTokenType.Float => (double)value + 1,
        JTokenType.Boolean => !(bool)value,
        _ when TimeSpan.TryParse((string?)value, out var time) => (time + TimeSpan.FromSeconds(1)).ToString(),
        _ when DateTimeOffset.TryParse((string?)value, out var date) => date.AddDays(1).ToString("O"),
        _ => value + "x",
    };
}
