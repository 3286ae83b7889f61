/*
 * Pins down the text that each serializer writes and what it accepts when reading. Polymorphic
 * values carry a $type tag, and only classes entered in RecordRegister may be named there; classes
 * used as dictionary keys have a register of their own. The constructor enters the test classes
 * and collects log lines, which the failure test searches for leaked content.
 */
using Newtonsoft.Json;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class StoredFormTests : IDisposable
{
    abstract class Animal
    {
        int legs = 4; // private state of a base class is state too
        public int Legs { get => legs; set => legs = value; }
    }

    sealed class Hen : Animal
    {
        /// <summary>
        /// The private setter is no obstacle for JsonSerializor, which writes and restores Name;
        /// the app-wide form holds fields only and leaves it out.
        /// </summary>
        public string Name { get; private set; } = "";
        public static Hen Called(string name) => new() { Name = name, Legs = 2 };
        public string Sentence => $"{Name} has {Legs} legs";
    }

    /// <summary>
    /// Deliberately not entered in any register: it stands for a class that must be refused.
    /// </summary>
    sealed class Fox : Animal;

    sealed class Yard
    {
        public List<Animal> animals = [];
        public Dictionary<Type, int> feathers = [];
        [NonSerialized] public int visitors;
    }

    readonly List<LogLine> lines = [];

    public StoredFormTests()
    {
        Log.Written += lines.Add;
        RecordRegister.Records.Enter("Farm", typeof(Hen), typeof(Yard));
        RecordRegister.Keys.Enter("Farm", typeof(Hen));
    }

    /// <summary>
    /// The event is static, so without this the list would go on collecting lines from later tests.
    /// A new delegate for the same list and method equals the one added, so it is found and
    /// removed.
    /// </summary>
    public void Dispose() => Log.Written -= lines.Add;

    const string Tag = "Quillfen.Tallyvale.Tests.StoredFormTests+";

    [Fact]
    public void Profile_files_hold_all_state_and_a_type_tag_only_where_it_is_needed()
    {
        var json = new JsonSerializor();
        var yard = new Yard { animals = [Hen.Called("Berta")], feathers = { [typeof(Hen)] = 900 }, visitors = 3 };

        var text = json.Serialize(yard);

        // Only the hen is tagged, because the list declares Animal; the yard itself is exactly the
        // type asked for. The base class's private legs is there, while visitors and the computed
        // Sentence are not.
        Assert.Equal($$$"""{"animals":[{"$type":"{{{Tag}}}Hen, Farm","legs":2,"Name":"Berta"}],"feathers":{"{{{Tag}}}Hen, Farm":900}}""", text);
        var back = json.Deserialize<Yard>(text)!;
        Assert.Equal("Berta has 2 legs", Assert.IsType<Hen>(back.animals[0]).Sentence);
        Assert.Equal(900, back.feathers[typeof(Hen)]);
    }

    [Fact]
    public void A_text_can_bring_only_entered_records_to_life()
    {
        var json = new JsonSerializor();
        // Three ways to ask for a forbidden class: a class not entered under a name that is, the
        // same class by its real assembly name, and a class of the framework.
        foreach (var tag in new[] { $"{Tag}Fox, Farm", typeof(Fox).AssemblyQualifiedName!, "System.IO.FileInfo, System.Private.CoreLib" })
            Assert.Throws<JsonSerializationException>(() => json.Deserialize<Yard>($$$"""{"animals":[{"$type":"{{{tag}}}"}]}"""));
        Assert.Throws<InvalidOperationException>(() => json.Serialize(new Yard { animals = [new Fox()] }));
    }

    [Fact]
    public void An_unknown_class_as_a_key_is_left_out()
    {
        // The unknown key has a nested object as its value, though the dictionary holds numbers.
        // The reader must skip it whole to arrive at the hen behind it.
        var yard = new JsonSerializor().Deserialize<Yard>($$$"""{"feathers":{"Old.Duck, Farm":{"many":[1,2]},"{{{Tag}}}Hen, Farm":900}}""")!;
        Assert.Equal([typeof(Hen)], yard.feathers.Keys);
    }

    /// <summary>
    /// Fails in three ways: a text where a list is due, a text that breaks off, and extra text
    /// after a complete object.
    /// </summary>
    [Theory]
    [InlineData("""{"animals":"secret-token"}""")]
    [InlineData("""{"feathers":7,"secret-token""")]
    [InlineData("""{} secret-token""")]
    public void A_failed_read_tells_its_place_and_never_the_text(string text)
    {
        var failure = Assert.Throws<JsonSerializationException>(() => new JsonSerializor().Deserialize<Yard>(text));
        var line = Assert.Single(lines).ToString();
        Assert.Contains($"Deserialization exception : Data : {text.Length} characters", line);
        // Joining the exception as a string covers its inner exceptions too, not just its message.
        Assert.DoesNotContain("secret", line + failure);
    }

    [Fact]
    public void The_app_wide_form_keeps_classes_and_turns_unknown_ones_into_nothing()
    {
        var json = new EngineJsonSerializor();
        var text = json.Serialize(new Yard { animals = [Hen.Called("Berta")] });

        // The dictionary is missing as well: this form leaves out feathers along with Name.
        Assert.Equal($$$"""{"animals":[{"$type":"{{{Tag}}}Hen, Farm","legs":2}]}""", text);
        Assert.Equal(2, Assert.IsType<Hen>(json.Deserialize<Yard>(text)!.animals[0]).Legs);
        // The unknown tag costs the element but not its place: the list still has one entry, which
        // is null.
        Assert.Null(Assert.Single(json.Deserialize<Yard>(text.Replace("Hen", "Duck"))!.animals));
    }

    [Fact]
    public void The_binary_form_gives_back_what_it_took()
    {
        var binary = new BsonSerializor();
        Assert.Equal([3, 4], binary.Deserialize<Dictionary<string, int[]>>(binary.Serialize(new Dictionary<string, int[]> { ["a"] = [3, 4] }))!["a"]);
    }

    [Theory]
    [InlineData("2026-05-04T09:00:00Z")]
    [InlineData("2026-05-04T09:00:00.25Z")]
    public void A_time_comes_back_from_its_text_as_universal_time(string text)
    {
        var time = JsonSerializationUtils.FromStringUTC(text);
        // Goes through local time first, so the text must come out in universal time whatever the
        // machine's time zone. The fraction is written only where there is one.
        Assert.Equal((DateTimeKind.Utc, 9, text), (time.Kind, time.Hour, JsonSerializationUtils.ToStringUTC(time.ToLocalTime())));
    }
}
