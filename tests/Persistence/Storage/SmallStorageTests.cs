/*
 * Covers two small storages, one that writes texts to the game's preferences under a prefix and
 * one that keeps objects in memory, and the safe reads that work on top of a storage. Safe reads
 * take a callback for storing a replacement, and the tests check when it is used.
 */
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class SmallStorageTests
{
    [Fact]
    public void Preferences_keep_texts_behind_a_prefix_and_remember_the_keys()
    {
        using var game = new HeadlessGame();
        var storage = new DataPersistence("P/");
        storage.SetString("a", "1");
        storage.SetString("b", "2");
        storage.SetString("a", "3");

        // Reads the file through an object of its own, so the texts must be there without any call
        // to save.
        var preferences = new Preferences(Path.Combine(game.World.Application.DataFolder, "preferences.json"));
        // "a" was set twice but is listed once, in its first place.
        Assert.Equal(("3", "a+b"), (preferences.Get("P/a"), preferences.Get("P/KEYS_DATA")));
        storage = new("P/");
        Assert.Equal(["a", "b"], storage.GetAllKeys());
        Assert.False(new DataPersistence("Q/").HasKey("a"));

        storage.DeleteKey("a");
        // Deleting an unknown key neither throws nor harms the list.
        storage.DeleteKey("missing");
        Assert.Equal(["b"], new DataPersistence("P/").GetAllKeys());
    }

    [Fact]
    public void Memory_gives_any_value_as_a_text()
    {
        using var storage = new MemoryDataStorage();
        storage.SetString("text", "one");
        storage.Set("number", 42);
        Assert.Equal(("one", "42", "none"), (storage.GetString("text", null), storage.GetString("number", null), storage.GetString("missing", "none")));
        // GetString turns the number into a text, but Get only casts, and an int is no string.
        Assert.Throws<InvalidCastException>(() => storage.Get<string>("number"));
    }

    sealed class Notes
    {
        public string text = "new";
    }

    /// <summary>
    /// A null and a value of another class both count as no record: the read returns false and puts
    /// a new Notes in their place.
    /// </summary>
    [Theory]
    [InlineData("good", "kept", true)]
    [InlineData("null", "new", false)]
    [InlineData("other", "new", false)]
    public void A_safe_read_replaces_what_is_no_record_and_tells(string key, string expected, bool good)
    {
        using var storage = new MemoryDataStorage();
        storage.Set("good", new Notes { text = "kept" });
        storage.Set("null", null);
        storage.Set("other", 42);

        Assert.Equal(good, storage.TryGetSafe<Notes>(key, out var notes, storage.Set));
        Assert.Equal(expected, notes.text);
        // The caller holds the stored object itself, whether it was found or just made.
        Assert.Same(notes, storage.Get(key));
    }

    [Fact]
    public void A_missing_record_is_made_but_not_stored()
    {
        using var storage = new MemoryDataStorage();
        // The callback is passed but not used here: only a bad value under an existing key is
        // replaced.
        Assert.Equal("new", storage.GetOrCreateSafe<Notes>("missing", storage.Set).text);
        Assert.False(storage.HasKey("missing"));
        Assert.Throws<KeyNotFoundException>(() => storage.GetSafe<Notes>("missing"));
    }
}
