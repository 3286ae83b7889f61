namespace Quillfen.Tallyvale.Tests;

public sealed class SafeFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("files-").FullName;
    string FilePath => Path.Combine(folder, "data", "one.txt");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Stops the program at one of its steps: a write ends half-way, a copy leaves half a file, a move does nothing.</summary>
    sealed class DyingDisk(int stepsToLive) : IDisk
    {
        readonly Disk disk = new();

        public void Write(string path, Action<TextWriter> write) =>
            Do(() => disk.Write(path, write), () => File.WriteAllText(path, "ha"));

        public void Copy(string from, string to) => Do(() => disk.Copy(from, to), () => File.WriteAllText(to, "ha"));

        public void Move(string from, string to) => Do(() => disk.Move(from, to), () => { });

        public void Delete(string path) => Do(() => disk.Delete(path), () => { });

        void Do(Action step, Action half)
        {
            if (stepsToLive-- > 0)
            {
                step();
                return;
            }
            half();
            throw new OperationCanceledException("The program was killed.");
        }
    }

    /// <summary>Another program has the file open, and Windows lets nobody replace it.</summary>
    sealed class HeldDisk(string held, Exception refusal) : IDisk
    {
        readonly Disk disk = new();

        public bool LetsGo { get; set; }

        public void Write(string path, Action<TextWriter> write) => disk.Write(path, write);

        public void Copy(string from, string to) => disk.Copy(from, to);

        public void Move(string from, string to)
        {
            if (!LetsGo && (from == held || to == held))
                throw refusal;
            disk.Move(from, to);
        }

        public void Delete(string path) => disk.Delete(path);
    }

    /// <summary>It is full, or was mounted so that nobody writes on it.</summary>
    sealed class ReadOnlyDisk : IDisk
    {
        public void Write(string path, Action<TextWriter> write) => throw new IOException("The disk is read-only.");
        public void Copy(string from, string to) => throw new IOException("The disk is read-only.");
        public void Move(string from, string to) => throw new IOException("The disk is read-only.");
        public void Delete(string path) => throw new IOException("The disk is read-only.");
    }

    /// <summary>Calls with a disk that dies after 0, 1, 2 ... steps, until everything gets through.</summary>
    void InterruptEverywhere(Action prepare, Action<SafeFile> use, Action check)
    {
        for (var steps = 0; ; steps++)
        {
            prepare();
            try
            {
                use(new(FilePath, new DyingDisk(steps)));
                Assert.True(steps > 1);
                return;
            }
            catch (OperationCanceledException)
            {
                check();
            }
        }
    }

    static string Parse(TextReader text) => text.ReadToEnd() switch
    {
        "old text" => "old text",
        "new text" => "new text",
        "newest text" => "newest text",
        _ => throw new InvalidDataException("This is no whole text."),
    };

    string Read() => new SafeFile(FilePath).Read(Parse);

    void Write(string content) => new SafeFile(FilePath).Write(text => text.Write(content));

    [Fact]
    public void An_interrupted_write_leaves_the_old_text_or_the_new_one() => InterruptEverywhere(
        prepare: () => Write("old text"),
        use: static file => file.Write(static text => text.Write("new text")),
        check: () =>
        {
            Assert.EndsWith(" text", Read());
            Write("new text");
            Assert.Equal("new text", Read());
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_text_that_takes_the_place_of_another_is_in_one_of_the_two_files_at_every_moment(bool waitsBeside)
    {
        var other = new SafeFile(Path.Combine(folder, "data", "other.txt"));
        InterruptEverywhere(
            prepare: () =>
            {
                other.Write(static text => text.Write("old text"));
                Write("new text");
                new SafeFile(FilePath, waitsBeside ? new HeldDisk(FilePath, new IOException()) : null).Write(static text => text.Write("newest text"));
            },
            use: file => file.MoveTo(other),
            check: () => Assert.Equal(("newest text", "old text"), (Read(), other.Read(Parse))));
        Assert.Equal((false, "newest text"), (new SafeFile(FilePath).Exists, other.Read(Parse)));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_the_last_good_copy_read_even_after_an_interruption() => InterruptEverywhere(
        prepare: () =>
        {
            Write("old text");
            Write("new text");
            File.WriteAllText(FilePath, "damaged");
        },
        use: static file => Assert.Equal("old text", file.Read(Parse)),
        check: () =>
        {
            Assert.Equal("old text", Read());
            Assert.Contains(Directory.GetFiles(Path.GetDirectoryName(FilePath)!, "*.damaged*"), static aside => File.ReadAllText(aside) == "damaged");
        });

    public static TheoryData<Exception> Refusals => [new IOException("It is used by another process."), new UnauthorizedAccessException("Access is denied.")];

    [Theory, MemberData(nameof(Refusals))]
    public void A_text_is_not_lost_while_another_program_holds_the_one_before(Exception refusal)
    {
        Write("old text");
        var held = new SafeFile(FilePath, new HeldDisk(FilePath, refusal));

        foreach (var text in (string[])["new text", "newest text"])
        {
            held.Write(writer => writer.Write(text));
            Assert.Equal(text, held.Read(Parse));
        }

        Assert.Equal("newest text", Read());
        Assert.Equal(["newest text", "old text"], Texts("*").Order());
        Assert.Equal("newest text", File.ReadAllText(FilePath));
    }

    [Fact]
    public void A_text_that_waits_for_its_place_is_replaced_whole_or_not_at_all() => InterruptEverywhere(
        prepare: () =>
        {
            Write("old text");
            File.WriteAllText(FilePath + ".new", "new text");
        },
        use: static file => file.Write(static text => text.Write("newest text")),
        check: () => Assert.StartsWith("new", Read()));

    [Fact]
    public void A_text_that_was_left_half_written_goes_and_the_good_one_is_read_even_where_nothing_can_go()
    {
        Write("old text");
        File.WriteAllText(FilePath + ".new", "ne");

        Assert.Equal("old text", new SafeFile(FilePath, new ReadOnlyDisk()).Read(Parse));
        Assert.Equal("old text", Read());

        Assert.Equal(["old text"], Texts("*"));
    }

    [Fact]
    public void The_very_first_text_is_there_too_when_it_could_not_get_its_place()
    {
        new SafeFile(FilePath, new HeldDisk(FilePath, new IOException())).Write(static text => text.Write("new text"));

        Assert.True(new SafeFile(FilePath).Exists);
        Assert.Equal("new text", Read());
    }

    [Fact]
    public void What_waits_for_its_place_goes_with_the_file()
    {
        foreach (var remove in (Action<SafeFile>[])[static file => file.Delete(), static file => file.DeleteWithoutTrace(), static file => file.PutAside()])
        {
            Write("old text");
            File.WriteAllText(FilePath + ".new", "new text");

            remove(new(FilePath));

            Assert.False(new SafeFile(FilePath).Exists);
        }
        Assert.Equal(["new text", "old text"], Texts("*.damaged*").Order());
    }

    [Theory]
    [InlineData(false, "new text")]
    [InlineData(true, "old text")]
    public void A_file_that_is_put_aside_is_kept_and_never_read_again(bool isOnlyCopyLeft, string kept)
    {
        Write("old text");
        Write("new text");
        if (isOnlyCopyLeft)
            File.Delete(FilePath);

        new SafeFile(FilePath).PutAside();

        Assert.False(new SafeFile(FilePath).Exists);
        Assert.Equal(kept, File.ReadAllText(FilePath + ".damaged"));
    }

    [Fact]
    public void A_damaged_file_without_a_copy_fails_once_and_is_never_overwritten()
    {
        Write("old text");
        File.WriteAllText(FilePath, "damaged");

        Assert.Throws<InvalidDataException>(Read);
        Assert.Throws<FileNotFoundException>(Read);
        Write("new text");

        Assert.Equal("new text", Read());
        Assert.Equal("damaged", File.ReadAllText(FilePath + ".damaged"));
    }

    [Fact]
    public void Each_text_is_kept_aside_once_and_of_too_many_the_oldest_and_the_newest_stay()
    {
        for (var i = 0; i < 30; i++)
        {
            Write($"{i / 2}");
            new SafeFile(FilePath).KeepAside("a test");
        }

        Assert.Equal([0, .. Enumerable.Range(6, 9)], Texts("*.damaged*").Select(int.Parse).Order());
    }

    [Fact]
    public void A_file_that_could_not_be_kept_aside_is_not_replaced_before_it_is()
    {
        Write("old text");
        var file = new SafeFile(FilePath);
        var obstacle = Directory.CreateDirectory(FilePath + ".damaged");
        file.KeepAside("a test");
        Assert.ThrowsAny<IOException>(() => file.Write(static text => text.Write("new text")));

        obstacle.Delete();
        file.Write(static text => text.Write("new text"));

        Assert.Equal(["old text"], Texts("*.damaged*"));
    }

    [Fact]
    public void A_write_without_trace_leaves_the_new_text_alone_and_loses_nothing_when_it_is_interrupted()
    {
        InterruptEverywhere(
            prepare: () =>
            {
                Write("old text");
                Write("old text");
                new SafeFile(FilePath).KeepAside("a test");
            },
            use: static file => file.WriteWithoutTrace(static text => text.Write("new text")),
            check: () => Assert.EndsWith(" text", Read()));

        Assert.Equal(["new text", "new text"], Texts("*"));
    }

    [Fact]
    public void What_could_not_be_written_without_trace_leaves_none_at_the_next_write()
    {
        Write("old text");
        var disk = new HeldDisk(FilePath, new IOException());
        var file = new SafeFile(FilePath, disk);
        Assert.Throws<IOException>(() => file.WriteWithoutTrace(static text => text.Write("new text")));

        disk.LetsGo = true;
        file.Write(static text => text.Write("newest text"));

        Assert.Equal(["newest text", "newest text"], Texts("*"));
    }

    IEnumerable<string> Texts(string pattern) => Directory.GetFiles(Path.GetDirectoryName(FilePath)!, pattern).Select(File.ReadAllText);

    [Fact]
    public void Preferences_survive_a_restart_and_a_damaged_file()
    {
        new Preferences(FilePath).Set("music", "0.5");
        Assert.Equal("0.5", new Preferences(FilePath).Get("music"));

        File.WriteAllText(FilePath, "{\"music\"");
        var preferences = new Preferences(FilePath);
        Assert.False(preferences.Has("music"));
        preferences.Set("music", "0.7");
        Assert.Equal("0.7", new Preferences(FilePath).Get("music"));
    }
}
