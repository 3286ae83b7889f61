/*
 * Pins down the rules of the profile manager: what it refuses, what it tells its listeners and in
 * which order, how it takes over a stored state, and how a profile's records survive a trip
 * through JSON. Each test gets a fresh manager with room for two profiles, which mia and tom fill
 * exactly.
 */
using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class ProfileManagerTests
{
    readonly ProfileManager manager = new(2);
    readonly Profile mia = new("mia", "Mia"), tom = new("tom", "Tom");

    sealed class Badge : IProfileMetadata
    {
        public string colour = "red";
        public bool Equals(IProfileMetadata? other) => other is Badge badge && badge.colour == colour;
    }

    sealed class States : List<ProfileManagerState>, IObserver<ProfileManagerState>
    {
        public void OnNext(ProfileManagerState value) => Add(value);
        public void OnCompleted() { }
        public void OnError(Exception error) { }
    }

    [Fact]
    public void Each_refusal_names_the_profile_and_changes_nothing()
    {
        AssertRefused("Profile(mia, Mia) has not been added", () => manager.Remove(mia));
        AssertRefused("Profile(mia, Mia) not added", () => manager.Update(mia));
        AssertRefused("Profile(mia, Mia) not added", () => manager.Current = mia);
        manager.Add(mia);
        // The id alone makes a duplicate: another nickname under "mia" is refused too.
        AssertRefused("Profile(mia, other) has already been added", () => manager.Add(new Profile("mia", "other")));
        manager.Add(tom);
        // With two of two places taken, room is checked before duplicates, so even a profile
        // already in the list gets the message about capacity.
        AssertRefused("Profile(mia, Mia) would provoke an excess of capacity", () => manager.Add(mia));
        Assert.Equal([mia, tom], manager.ToArray());

        void AssertRefused(string message, Action act)
        {
            // Listens only during the refused call, since the successful Add calls between the
            // refusals do raise onState.
            manager.onState += Fail;
            Assert.Equal(message, Assert.Throws<ProfileException>(act).Message);
            manager.onState -= Fail;
        }
        static void Fail(ProfileManagerState _) => Assert.Fail("Something changed.");
    }

    [Fact]
    public void Every_change_is_told_to_its_event_and_then_as_a_whole_list()
    {
        var told = new List<string>();
        var states = new States();
        manager.onAdded += profile => told.Add($"added {profile.Id}");
        manager.onRemoved += profile => told.Add($"removed {profile.Id}");
        manager.onUpdated += profile => told.Add($"updated {profile.Id}");
        manager.onSelected += profile => told.Add($"selected {profile.Id}");
        manager.onState += state => told.Add($"{state.profiles.Count}, {state.current}");
        using var subscription = manager.Subscribe(states);
        manager.Subscribe(states); // already there: hears nothing new

        manager.AddAndSelect(mia);
        // Selecting the profile that is already current tells nothing: "selected mia" is expected
        // once.
        manager.Current = mia;
        manager.Update(mia);
        // Removal makes Current null, but the state keeps the id ("0, mia"), so adding mia again
        // makes her current without a "selected" event. Clear forgets the id as well and raises
        // only onState.
        manager.Remove(mia);
        Assert.Null(manager.Current);
        manager.Add(mia);
        Assert.Equal(mia, manager.Current);
        manager.Clear();

        Assert.Equal(["added mia", "1, ", "selected mia", "1, mia", "updated mia", "1, mia", "removed mia", "0, mia", "added mia", "1, mia", "0, "], told);
        // Seven states for six onState events: the first 0 is the list as it stood when the
        // observer subscribed.
        Assert.Equal([0, 1, 1, 1, 0, 1, 0], states.Select(static state => state.profiles.Count));
        subscription.Dispose();
        manager.Add(tom);
        Assert.Equal(7, states.Count);
    }

    /// <summary>
    /// Too small a capacity grows beyond what is stored: 20 becomes 40 for 25 profiles and 0
    /// becomes 4 for 3, while 5 has room for 3 and stays.
    /// </summary>
    [Theory]
    [InlineData(20, 25, 40)]
    [InlineData(0, 3, 4)]
    [InlineData(5, 3, 5)]
    public void A_stored_list_is_never_cut(int capacity, int stored, int expected)
    {
        var roomy = new ProfileManager(capacity);
        roomy.SetState(new() { profiles = [.. Enumerable.Range(0, stored).Select(static i => new Profile($"{i}", ""))], current = "1" });
        Assert.Equal((stored, expected, "1"), (roomy.Count, roomy.Capacity, roomy.Current!.Id));
    }

    [Fact]
    public void A_stored_profile_keeps_the_records_that_this_release_knows()
    {
        // The name given here is the part after the comma in the $type tag below.
        RecordRegister.Records.Enter("Tests", typeof(Badge));
        mia.GetOrCreate<Badge>().colour = "blue";
        manager.Add(mia);
        var files = new EngineJsonSerializor();

        var stored = files.Serialize(manager.GetState());
        const string badge = """{"$type":"Quillfen.Tallyvale.Tests.ProfileManagerTests+Badge, Tests","colour":"blue"}""";
        Assert.Equal($$"""{"profiles":[{"id":"mia","nickname":"Mia","data":[{{badge}}]}],"current":"","capacity":0}""", stored);

        Assert.Equal("blue", files.Deserialize<ProfileManagerState>(stored)!.profiles[0].Get<Badge>()!.colour);
        // Renaming the class in the text makes its tag unknown: that record is dropped, and the
        // profile itself still loads.
        Assert.Empty(files.Deserialize<ProfileManagerState>(stored.Replace("Badge", "Medal"))!.profiles[0].Metadata);
    }
}
