using Autofac;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.NbrDrawMgr;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A child traces digits on an area of a chest's size, which hangs on a camera somewhere in the world.</summary>
public sealed class TracingTests : IDisposable
{
    const float Chest = 3.167f, SmallChest = 1.9f, TinyChest = 1.3f;

    readonly HeadlessGame game = new(static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance(), ContentFolder.Find());
    readonly NotingVoice voice = new();
    readonly NbrDrawMgr area = TracingArea.Build().Get<NbrDrawMgr>()!;
    bool usesFinger;

    public TracingTests()
    {
        SoundTemplates.Define(game.World.Resources);
        ProfileContextManager.Instance = new(null!, null!, null!, null!, null!, voice);
        area.Owner.LocalPosition = new(2, -3, 10);
        area.Owner.LocalScale = new(Chest, Chest, 1);
        game.Add(new("Main Camera", 40, 7, -20) { new Camera(), area.Owner });
    }

    public void Dispose()
    {
        game.Dispose();
        ProfileContextManager.Instance = null;
    }

    bool HandIsSeen => area.m_HandTuto!.GetBelow<Sprite>() is { Alpha: > 0 };
    bool PenSounds => game.World.Scenes.FindAll<AudioSource>().Exists(static source => source.Loop);
    Vector2 Marker => area.GOFingerHead.LocalPosition.AsVector2();

    [Theory]
    [InlineData(false, 1280, 720, Chest, 1)]
    [InlineData(false, 640, 480, Chest, 3)]
    [InlineData(false, 3840, 2160, SmallChest, 3)]
    [InlineData(true, 1280, 720, SmallChest, 1)]
    [InlineData(true, 2560, 1080, Chest, 3)]
    [InlineData(true, 960, 720, TinyChest, 1)]
    public void A_sloppy_trace_in_the_right_order_finishes_every_glyph(bool finger, int width, int height, float size, int pointsPerFrame)
    {
        usesFinger = finger;
        game.World.Screen.Resize(width, height);
        area.Owner.LocalScale = new(size, size, 1);
        var unfinished = new List<string>();
        foreach (var glyph in NbDrawLetterBk.Glyphs)
            for (var attempt = 0; attempt < 8; attempt++)
            {
                Teach(glyph);
                // Too small, beside the line, and shaky.
                var aside = 0.04f * new Vector2(MathF.Cos(attempt * MathF.Tau / 8), MathF.Sin(attempt * MathF.Tau / 8));
                foreach (var stroke in area.m_CurrentLetter.m_LStroke)
                    Draw(stroke.m_LPntSpline
                        .Where((_, i) => i % pointsPerFrame == 0).Append(stroke.m_LPntSpline[^1])
                        .Select(point => 0.92f * point + aside + new Vector2(Chance.Between(-0.02f, 0.02f), Chance.Between(-0.02f, 0.02f))));
                if (!area.PlayerHasFinishedDrawing())
                    unfinished.Add($"{glyph} stops at {Marker}");
            }

        Assert.Empty(unfinished);
    }

    [Fact]
    public void Neither_a_scribble_nor_the_wrong_way_round_finishes_a_glyph()
    {
        foreach (var glyph in NbDrawLetterBk.Glyphs)
        {
            Teach(glyph);
            Draw(Enumerable.Range(0, 12).Select(static i => new Vector2(i % 2 == 0 ? -0.4f : 0.4f, -0.4f + 0.07f * i)));
            Assert.True(area.GetState() == State.Finger, $"scribbled {glyph}");

            Teach(glyph);
            Draw(Points().Reverse());
            Assert.True(area.GetState() == State.Finger, $"reversed {glyph}");
        }
    }

    [Theory]
    [InlineData(SmallChest)]
    [InlineData(TinyChest)]
    public void A_straight_line_finishes_nothing_but_a_one_however_small_the_chest(float size)
    {
        area.Owner.LocalScale = new(size, size, 1);
        area.m_Tutor_Speed = 100;
        var random = new Random(5);
        foreach (var glyph in NbDrawLetterBk.Glyphs.Where(static name => name[0] != '1'))
            for (var attempt = 0; attempt < 60; attempt++)
            {
                Teach(glyph);
                var (start, end) = (Points().First() + 0.5f * Somewhere(), Somewhere());
                Draw(Enumerable.Range(0, 5).Select(i => Vector2.Lerp(start, end, i / 4f)));
                Assert.True(area.GetState() == State.Finger, $"{glyph} from {start} to {end}");
            }

        Vector2 Somewhere() => new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
    }

    [Theory]
    [InlineData(0.36f, false)]
    [InlineData(0.30f, true)]
    [InlineData(-0.98f, true)]
    public void A_point_is_reached_from_a_third_of_the_tolerance_before_it_to_all_of_it_beyond(float before, bool reached)
    {
        Teach("1");
        Draw(Points().Take(1));
        var awaited = Marker;

        Draw([awaited + new Vector2(0, before * 0.5f / Chest)]);

        Assert.Equal(reached, Marker != awaited);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(8, 0)]
    [InlineData(8, 2)]
    public void A_palm_on_the_field_does_not_take_the_marker_from_the_finger(int before, double pause)
    {
        usesFinger = true;
        Teach("3");
        Draw(Points().Take(before), lifts: false);
        game.Run(pause);
        var palm = Camera.Main.WorldToScreen(area.Owner.Position);
        game.World.Input.ReportTouch(2, TouchPhase.Began, palm);
        game.Run(0.2);
        game.World.Input.ReportTouch(2, TouchPhase.Moved, palm + Vector2.One);

        Draw(Points().Skip(before));

        Assert.True(area.PlayerHasFinishedDrawing());
    }

    [Fact]
    public void The_last_point_bursts_speaks_the_value_once_and_completes_half_a_second_later()
    {
        Teach("3", value: 30);
        Draw(Points().Take(9), lifts: false);
        Assert.True(PenSounds);
        game.Run(1.1);
        Assert.False(PenSounds);
        Lift();

        Draw(Points().Skip(8), lifts: false);
        Assert.Equal((State.Explosion, false, false), (area.GetState(), area.IsComplete(), PenSounds));
        Assert.NotNull(area.GODirectory.GetBelow<ParticleSystem>());
        game.Run(0.55);
        Assert.Equal((State.Empty, true), (area.GetState(), area.IsComplete()));
        Assert.Equal([30], voice.Spoken);
        game.Run(1);
        Assert.Empty(area.Owner.GetAllBelow<Visual>());
    }

    [Theory]
    [InlineData(4, false, true)]
    [InlineData(4, true, true)]
    [InlineData(5, false, false)]
    public void Lifting_the_finger_shortly_before_the_end_is_enough(int left, bool overtakesTutor, bool finishes)
    {
        area.m_DistToFingerInScreenPercent = 0.01f;
        Teach("1");
        if (overtakesTutor)
        {
            area.m_Tutor_Speed = 0.1f;
            area.StartTutor();
            game.Step();
        }
        Draw(Points().SkipLast(left));

        Assert.Equal(finishes, area.PlayerHasFinishedDrawing());
        Assert.Empty(voice.Spoken);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_last_of_the_way_counts_also_where_it_lies_between_two_slow_frames(bool finger)
    {
        usesFinger = finger;
        Teach("1");
        Draw(Points().SkipLast(8), lifts: false);

        var end = Camera.Main.WorldToScreen(area.Owner.ToWorld(new(Points().Last(), 0)));
        if (finger)
            game.World.Input.ReportTouch(1, TouchPhase.Ended, end);
        else
            game.World.Input.MoveMouse(end);
        game.Release();

        Assert.True(area.PlayerHasFinishedDrawing());
    }

    [Fact]
    public void A_glyph_without_a_gap_is_finished_when_the_finger_lifts()
    {
        foreach (var glyph in NbDrawLetterBk.Glyphs)
        {
            Teach(glyph);
            Draw(Points().TakeWhile(_ => !area.GetLPnt().TrueForAll(IsRed)));
            Assert.True(area.PlayerHasFinishedDrawing(), $"{glyph} waits at {Marker}");
        }

        bool IsRed(Vector3 place) => area.GODirectory.Children.Any(bead => bead.Name == "FingerTrail(Clone)" && Vector3.Distance(bead.Position, place) < 0.04f * Chest);
    }

    [Theory]
    [InlineData(1, 1, 1.1)]
    [InlineData(2, 2, 0.6)]
    public void The_tutor_lays_every_bead_in_its_time_however_often_it_is_stepped(float speed, int stepsPerFrame, double seconds)
    {
        area.m_Tutor_Speed = speed;
        area.SetLetter(NbDrawLetterBk.GetLetter_LL("4bis"), Colour.Black);
        area.StartTutor();
        var frames = 0;
        for (; !area.IsAnimTutorFinished(); frames++)
        {
            game.Step();
            if (stepsPerFrame == 2)
                area.ManualUpdate();
        }

        Assert.Equal(seconds, frames * HeadlessGame.FrameLength, 0.06);
        Assert.Equal(Points().Distinct().Select(point => area.Owner.ToWorld(new(point, -3))), area.GetLPnt());
    }

    [Fact]
    public void A_child_may_overtake_the_tutor_but_not_start_before_it()
    {
        area.m_Tutor_Speed = 0.1f;
        area.SetLetter(NbDrawLetterBk.GetLetter_LL("1"), Colour.Black);
        area.StartPreTutor();
        Draw(Points());
        Assert.Equal(State.PreTutor, area.GetState());

        area.StartTutor();
        game.Step();
        Draw([Points().First(), Points().Last()]);
        Assert.Equal((State.Explosion, false), (area.GetState(), area.IsAnimTutorFinished()));
    }

    [Theory]
    [InlineData(0.8, false)]
    [InlineData(0.8, true)]
    [InlineData(4.0, true)]
    public void An_interrupted_digit_leaves_nothing_to_the_next(double seconds, bool hidden)
    {
        area.SetLetter(NbDrawLetterBk.GetLetter_LL("4bis"), Colour.Black);
        area.StartTutor();
        game.Step();
        Draw(Points().Take(8));
        game.Run(seconds);
        if (hidden)
        {
            area.Owner.Active = false;
            area.Owner.Active = true;
        }
        else
            area.SetLetter(NbDrawLetterBk.GetLetter_LL("1"), Colour.Black);
        game.Step();
        Assert.Equal(State.Empty, area.GetState());
        Assert.Empty(area.Owner.GetAllBelow<Visual>());

        Teach("1");
        Assert.Equal((Points().First(), Points().Count()), (Marker, area.GetLPnt().Count));
        Assert.Single(area.Owner.GetAllBelow<NbrDrawTutoHand>());
    }

    [Fact]
    public void A_hand_shows_the_way_to_a_child_who_hesitates_and_goes_when_it_begins()
    {
        Teach("7bis");
        game.Run(1.9);
        Assert.False(HandIsSeen);
        game.Run(0.4);
        Assert.True(HandIsSeen);
        game.RunUntil(() => !HandIsSeen, atMost: 3);
        Assert.True(Vector2.Distance(area.m_HandTuto!.LocalPosition.AsVector2(), Points().Last()) < 0.11f);

        game.Run(3.5);
        Assert.False(HandIsSeen);
        game.RunUntil(() => HandIsSeen, atMost: 3.5);
        game.Run(0.7);
        Draw(Points().Take(1), lifts: false);
        game.Run(0.4);
        Assert.False(HandIsSeen);
        Assert.Throws<TimeoutException>(() => game.RunUntil(() => HandIsSeen));
    }

    [Fact]
    public void A_digit_without_strokes_shuts_nobody_in()
    {
        area.SetLetter(new(), Colour.Black);
        area.StartTutor();

        game.RunUntil(area.IsComplete, atMost: 1);
    }

    void Teach(string glyph, int value = Silent)
    {
        area.SetLetter(NbDrawLetterBk.GetLetter_LL(glyph), Colour.Black, value);
        area.StartTutor();
        game.RunUntil(area.IsAnimTutorFinished);
    }

    IEnumerable<Vector2> Points() => area.m_CurrentLetter.m_LStroke.SelectMany(static stroke => stroke.m_LPntSpline);

    /// <summary>One point of the letter's space in each frame.</summary>
    void Draw(IEnumerable<Vector2> points, bool lifts = true)
    {
        var input = game.World.Input;
        foreach (var point in points)
        {
            var place = Camera.Main.WorldToScreen(area.Owner.ToWorld(new(point, 0)));
            if (usesFinger)
                input.ReportTouch(1, input.Touches.All(static touch => touch.Id != 1) ? TouchPhase.Began : TouchPhase.Moved, place);
            else
            {
                input.MoveMouse(place);
                input.PressMouse();
            }
            game.Step();
        }
        if (lifts)
            Lift();
    }

    void Lift()
    {
        if (usesFinger)
            game.World.Input.ReportTouch(1, TouchPhase.Ended, game.World.Input.Touches[0].Position);
        game.Release();
    }
}
