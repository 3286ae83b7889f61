/*
 * Tries every value from Damage.All in two stages, because starting a game is slow. Read only
 * loads the damaged file through the storer and sorts the result into an Outcome, with checks that
 * fit it. Pack then puts a selection of the damages together where they cannot hide one another,
 * and Trouble starts a game with each such set and plays on for a day. If a set fails, its damages
 * are played one by one to find the guilty ones.
 */
using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Vexo.Persistence;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Puts bad values into every member that a rich game saves today.</summary>
public sealed class EveryMemberTests : IDisposable
{
    /// <summary>
    /// Refused means that the file was replaced by its copy, Mended that it was used but its text
    /// put aside, and Valid that it was taken without either. Absent is a member left out of a file
    /// that was not replaced.
    /// </summary>
    enum Outcome { Refused, Absent, Mended, Valid }

    readonly SavedGames saves = new();
    readonly JsonSerializor form = new();
    readonly string good;
    readonly JObject rich;

    public EveryMemberTests()
    {
        good = RichGame.Save(saves);
        // Damage.Parse leaves dates as texts, so that values can be compared as they were written.
        rich = (JObject)Damage.Parse(good);
        saves.Leave();
        Game.ExpectFault(""); // they are looked for game by game, to tell which damage is to blame
    }

    HeadlessGame Game => saves.Game;

    public void Dispose()
    {
        saves.Leave();
        saves.Dispose();
    }

    [Fact]
    public void Whatever_a_member_holds_the_original_is_kept_and_the_child_plays_on()
    {
        // The grouping below relies on Damage.All giving one and the same Places array to all
        // values of a member, as arrays are compared by reference. If 0 to 13 and 40 are valid for
        // a member, only 0 and 40 are played.
        var outcomes = Damage.All(rich).Select(damage => (damage, outcome: Read(damage))).ToList();

        // Starting a game takes long. Of values that end alike one is played, of valid ones the two ends, and many members at once.
        var played = outcomes.Where(one => one.outcome != Outcome.Refused || one.damage.Value == "null" && rich.SelectToken(one.damage.Places[0]) is JContainer)
            .GroupBy(static one => (one.damage.Places, one.outcome), static one => one.damage)
            .SelectMany(static alike => alike.Key.outcome == Outcome.Valid
                ? new[] { alike.MinBy(static damage => damage.Number)!, alike.MaxBy(static damage => damage.Number)! }.Distinct()
                : alike.Take(1));
        foreach (var together in Pack(played))
            if (Trouble(together) is { } trouble)
            {
                // A set can fail although each damage passes alone. Then the whole set is reported
                // with its trouble.
                var alone = together.Select(damage => (damage, trouble: Trouble([damage]))).Where(static one => one.trouble != null).ToList();
                Assert.Fail(alone.Count > 0 ? string.Join('\n', alone) : $"{string.Join(", ", together)}: {trouble}");
            }
    }

    /// <summary>Reads the damaged file, beside which a good copy lies.</summary>
    Outcome Read(Damage damage)
    {
        var text = Damage.Apply(rich, damage);
        saves.Lay(text, good);

        // Loading may itself replace the file and put texts aside, which is what the next step
        // looks at.
        var content = new ObjectFileStorer(form, saves.File).LoadObject<DataPersistenceObjectModel>()!;

        // The order counts: a replaced file is Refused whatever the damage was, and a missing
        // member is Absent whether or not the text was put aside.
        var outcome = File.ReadAllText(saves.File) != text ? Outcome.Refused
            : damage.Value == Damage.Absent ? Outcome.Absent
            : saves.Aside.Count > 0 ? Outcome.Mended
            : Outcome.Valid;
        // A valid value has to come out again when written, and a number must also lie within ten
        // thousand millions: 2147483647 may pass, 9223372036854775807 and NaN may not.
        Assert.True(outcome switch
        {
            Outcome.Refused => saves.Aside.Contains(text) && File.ReadAllText(saves.File) == good,
            Outcome.Mended => saves.Aside.Contains(text) && !RecordCheck.Mend(content).LacksParts,
            Outcome.Valid => damage.IsIn(Damage.Parse(form.Serialize(content))) && damage.Number is null or (> -1e10f and < 1e10f),
            _ => true,
        }, $"{damage} is read as {outcome}, and the original is lost or the value trusted.");
        return outcome;
    }

    List<List<Damage>> Pack(IEnumerable<Damage> damages)
    {
        var games = new List<(List<Damage> Damages, HashSet<JToken> Taken)>();
        foreach (var damage in damages)
        {
            // Two numbers of one record both reach that record and so go into different games,
            // while numbers of separate records can share one.
            var reach = damage.Places.SelectMany(place => ReachOf(rich.SelectToken(place)!)).ToList();
            var game = games.Find(other => !other.Taken.Overlaps(reach));
            // Find gives the default pair when every game overlaps, and a new game is opened. The
            // set compares tokens by identity, so equal values in different places do not clash.
            if (game == default)
                games.Add(game = ([], new(ReferenceEqualityComparer.Instance)));
            game.Damages.Add(damage);
            game.Taken.UnionWith(reach);
        }
        return games.ConvertAll(static game => game.Damages);
    }

    /// <summary>What a damage could hide: a part all that is in it, a value the other values of its record.</summary>
    static IEnumerable<JToken> ReachOf(JToken token) => token switch
    {
        JContainer part => part.DescendantsAndSelf(),
        { Parent: JProperty { Name: "$type" or "m_SaveHasBeenInited", Parent: { } record } } => record.DescendantsAndSelf(),
        _ => [token, token.Ancestors().First(static above => above is JObject)],
    };

    string? Trouble(List<Damage> damages)
    {
        // Leaves the former game before the lines are counted, so that what it logs on its way out
        // is not blamed on these damages.
        saves.Leave();
        var logged = Game.Lines.Count;
        var failure = Record.Exception(() =>
        {
            // No copy is laid here, so a refused file has nothing to fall back on. A logged fault
            // is reported before an exception.
            saves.Begin(Damage.Apply(rich, damages));
            saves.VisitAllStages();
            PlayOn();
        });
        // An import may complain of a producer that it misses.
        return Game.Lines.Skip(logged).FirstOrDefault(static line => line.Level == LogLevel.Fault && line.Exception?.Message.Contains("is null for key") != true)?.ToString()
            ?? failure?.ToString();
    }

    /// <summary>The next day the child gathers an apple, opens the basket and leaves.</summary>
    void PlayOn()
    {
        ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Apple);
        var (trees, counter) = (AppleStage.Inst!.generatorManager!, BkCounterMgr.Of(Model.Apple));
        // The damage may have left no tree open, and then there would be no apple to gather.
        if (trees.GetNbGeneratorInState(State.Opened) == 0)
            trees.m_LGenerator[0].StartStateOpened();
        Game.Step(2);
        Game.WallClock.Advance(TimeSpan.FromDays(1));
        Game.Step(2);

        // After a day an open tree offers all its items, and at least one: with an empty list the
        // expected count is 1, with three items it is 3.
        Assert.All(trees.m_LGenerator.Where(static tree => tree.m_Logic.m_State == State.Opened),
            static tree => Assert.Equal(Math.Max(1, tree.m_LItem.Count), tree.CountItemToCollect()));
        var apple = trees.GetLItemToCollect()[0];
        apple.LeaveGenerator();
        apple.SendToBasket();
        BkBasket.Inst!.OpenForAddition(BkBasket.VisuMode.ShowElt, BkBasket.GuideMode.FullyGuided, null);
        Game.Step(2);
        ScTreasure.Inst.UpdateMaxCashEverHeld();
        saves.Write();

        Assert.True(Pupil.Basket.m_IsOpen && counter.GetTotalUnknown() > 0);
        // The nullable cast turns a missing member into null, which fails the comparison with the
        // live total.
        Assert.Equal(counter.GetTotalUnknown(), (int?)JObject.Parse(File.ReadAllText(saves.File)).SelectToken("_data.Status..m_LDataCounter.Apple.m_TotalUnknown"));
    }
}
