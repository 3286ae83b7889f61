using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Transitions;
using Quillfen.Transitions.NuboWall;
using Color = Microsoft.Xna.Framework.Color;

namespace Quillfen.Tallyvale.Tests;

public sealed class RendererTests(Easel easel) : IClassFixture<Easel>
{
    [Fact]
    public Task The_short_cuts_give_the_picture_that_plain_drawing_gives() => easel.Use(device =>
    {
        using var game = Forest();
        using var renderer = new Renderer(device, game.World);
        // Over the landscape: things of all sizes, so from several pages, mirrored, turned, tinted and cut by the window's edge.
        string[] pictures = ["nubos/nubo-1", "nubos/nubo-2-happy", "ui/ui-close", "screens/gate/zone-window"];
        var chance = new Random(2);
        var middle = Camera.Main.Owner.Position;
        for (var i = 0; i < 240; i++)
        {
            var sprite = new Sprite(pictures[i % 40 == 0 ? 3 : i % 3]) { FlipX = i % 5 == 0, FlipY = i % 7 == 0, Colour = new(1, i % 2, 1, i % 4 == 1 ? 0.5f : 1) };
            var (x, y) = (middle.X - 10 * chance.NextSingle(), middle.Y + 11 * chance.NextSingle() - 5.5f);
            game.Add(new("Thing", x, y, -10 - chance.NextSingle(), scale: 0.3f + 0.2f * (i % 4)) { sprite }).LocalAngles = new(0, 0, i % 11 == 0 ? i : 0);
        }
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown);

        var quick = PixelsOf(device);
        new PlainPainter(device, game.World).DrawWorld();
        var plain = PixelsOf(device);

        Assert.True(plain.Distinct().Count() > 1000, "There is nothing to compare.");
        // The two ways round differently, and may disagree about a pixel whose middle lies on an edge.
        var wrong = quick.Zip(plain).Count(static pair => Vector3.Distance(pair.First.ToVector3().ToNumerics(), pair.Second.ToVector3().ToNumerics()) > 12 / 255f);
        Assert.True(wrong < 20, $"{wrong} pixels differ.");
    });

    [Fact]
    public Task A_stretched_picture_keeps_its_borders_and_its_pixels_also_where_it_is_cut_and_faded() => easel.Use(device =>
    {
        var content = Directory.CreateTempSubdirectory("signs-");
        File.WriteAllText(Path.Combine(content.CreateSubdirectory("art").FullName, "sign.svg"),
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="-50 -50 100 100"><path fill="red" d="M-50-50H50V50H-50Z"/><path fill="blue" d="M-30-30H30V30H-30Z"/></svg>""");
        using var game = new HeadlessGame(contentFolder: content.FullName);
        using var renderer = new Renderer(device, game.World);
        game.World.Screen.Resize(Easel.Width, Easel.Height);
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Add(new("Ground", z: 1) { new StretchedSprite("sign", new(12, 9), 25) { Colour = new(1, 0, 0.2f) } });
        game.Add(Layouts.Stack(Sign()).With(new Mask()).Sized(2, 1).At(-3, 0));
        game.Add(Sign().With(new ControlGroup { Alpha = 0.5f }).At(3, 0));
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown && Clock.Frame > 1);
        var pixels = PixelsOf(device);
        content.Delete(recursive: true);

        (float X, float Y, int Red, int Blue)[] expected =
        [
            (-5.9f, 0, 255, 0), (-5.7f, 4.2f, 0, 51), (0, 4.4f, 255, 0),
            (-2.1f, 0.4f, 0, 255), (-1.95f, 0, 0, 51), (-3, -0.55f, 0, 51), (-1.6f, 0, 0, 51),
            (3, 0, 0, 153), (4.4f, 0, 127, 25),
        ];
        Assert.All(expected, point =>
        {
            var place = Camera.Main.WorldToScreen(new(point.X, point.Y, 0));
            var pixel = pixels[(Easel.Height - (int)place.Y) * Easel.Width + (int)place.X];
            Assert.InRange(Math.Abs(pixel.R - point.Red) + Math.Abs(pixel.B - point.Blue), 0, 4);
        });
        Assert.Single(game.World.Pictures.Find("sign").Rasters);

        static SceneObject Sign() => Layouts.Stack().With(new Panel("sign", 25)).Sized(3, 2);
    });

    [Fact]
    public Task Pages_that_are_half_empty_count_whole() => easel.Use(device =>
    {
        using var game = new HeadlessGame();
        using var pixels = new PixelStore(device);
        var view = new Viewpoint(Matrix3x2.CreateScale(100), 100, new(Easel.Width, Easel.Height));
        var toPixels = Matrix3x2.CreateScale(100) * Matrix3x2.CreateTranslation(view.Size / 2);

        // Only two of these fit side by side, and a third of each page stays empty.
        for (var drawn = 0; drawn < 0.8 * pixels.Budget; drawn += 342 * 70)
            pixels.Choose(new PixelPicture(342, 70) { Pixels = [.. Enumerable.Repeat(Colour.White, 342 * 70)] }, view, toPixels, out _);
        Assert.True(pixels.Held > pixels.Budget);
        for (var frame = 0; frame < 70; frame++)
            pixels.BeginFrame();

        Assert.InRange(pixels.Held, 0.9 * pixels.Budget, pixels.Budget);
    });

    [Fact]
    public Task A_zoomed_landscape_is_never_missing_and_gets_the_pixels_that_suit_it_at_rest() => easel.Use(device =>
    {
        using var island = new SeenPicture(device, "MapStage: Container");
        Assert.True(SpinWait.SpinUntil(() => island.Look(102).IsReady, TimeSpan.FromMinutes(1)));

        Assert.Equal(102, island.Look(60).Scale, tolerance: 1f);
        Assert.True(SpinWait.SpinUntil(() => island.Look(60) is (72, true), TimeSpan.FromMinutes(1)));

        island.Pixels.Zooming();
        Assert.Equal((72, true), island.Look(140));
        Assert.DoesNotContain(island.Picture.Rasters, raster => raster.Scale > 140);
        Assert.True(SpinWait.SpinUntil(() => island.Look(140) is (144, true), TimeSpan.FromMinutes(1)));
    });

    [Fact]
    public Task A_camera_that_comes_near_and_goes_back_needs_no_new_pixels() => easel.Use(device =>
    {
        using var game = Forest();
        using var renderer = new Renderer(device, game.World);
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown);
        var trees = game.World.Pictures.Find("forest/forest-3-trees");

        var sizes = new HashSet<float>();
        for (var frame = 0; frame <= 60; frame++)
        {
            Camera.Main.HalfHeight = 5 - 1.2f * MathF.Sin(MathF.PI * frame / 60);
            game.Step();
            renderer.Draw();
            sizes.UnionWith(trees.Rasters.Select(static raster => raster.Scale));
        }

        Assert.Single(sizes);
    });

    [Fact]
    public Task The_map_glides_to_a_new_place_without_a_hole() => easel.Use(device =>
    {
        using var game = Forest();
        using var renderer = new Renderer(device, game.World);
        var map = ShowMap(game, renderer);
        var start = map.container.LocalPosition;

        map.StageChoice = ScTreasure.StageChoice.Stone;
        DrawUntil(game, renderer, () =>
        {
            Thread.Sleep(50); // the game's clock must not outrun a busy machine
            return map.container.LocalPosition != start;
        });

        for (var frame = 0; frame < 60; frame++)
        {
            Assert.True(game.World.Pictures.AreShown, $"Something is missing {frame} frames after the start.");
            game.Step();
            renderer.Draw();
        }
    });

    [Fact]
    public Task The_clouds_come_once_the_map_has_set_out_for_the_place_that_was_tapped() => easel.Use(device =>
    {
        using var game = Forest();
        using var renderer = new Renderer(device, game.World);
        var map = ShowMap(game, renderer);
        var start = map.container.LocalPosition;

        ScTreasure.Inst!.MapBubbleManager!.NavigateToSubStage(ScTreasure.StageChoice.Stone, ScTreasure.StageChoice.Stone, focus: default, force: true);
        DrawUntil(game, renderer, () => Transition.IsPlayingCloudsTransition);

        Assert.NotEqual(start, map.container.LocalPosition);
    });

    [Fact]
    public Task The_wall_of_numbers_opens_onto_a_place_without_a_hole() => easel.Use(device =>
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        using var renderer = new Renderer(device, game.World);
        game.World.Screen.Resize(Easel.Width, Easel.Height);
        game.Add(new("Camera", z: -20) { new Camera() });
        game.World.Scenes.Define(new("Next", static _ => [new("Camera", z: -20) { new Camera() }, new("Land") { new Sprite("MapStage: Container") }]));

        _ = new SceneTransitioner(new() { template = NuboTransitioner.Template }).Transition(_ => game.World.Scenes.Load("Next"));
        DrawUntil(game, renderer, () =>
        {
            Thread.Sleep(50); // the game's clock must not outrun a busy machine
            return game.World.Scenes.FindObject("Land") != null && game.World.Scenes.FindObject("Wall")!.Children[0].LocalPosition.Y < -Camera.Main.HalfHeight;
        });

        Assert.True(game.World.Pictures.AreShown);
    });

    [Fact]
    public Task A_button_that_was_shrunk_to_nothing_pops_up_with_a_picture() => easel.Use(device =>
    {
        using var button = new SeenPicture(device, "ui/ui-close");
        Assert.True(SpinWait.SpinUntil(() => button.Look(0).IsReady, TimeSpan.FromMinutes(1)));

        for (var frame = 0; frame < 60; frame++)
            button.Look(0);
        button.Pixels.FreeUnseenSoon(); // another place is shown
        for (var frame = 0; frame < 60; frame++)
        {
            button.Look(0);
            Thread.Sleep(1);
        }

        Assert.InRange(button.Look(72).Scale, 36, 72);
    });

    [Fact]
    public Task A_lid_whose_pictures_have_yet_to_be_made_opens_without_a_hole() => easel.Use(device =>
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        using var renderer = new Renderer(device, game.World);
        BoardTemplates.Define(game.World.Resources);
        game.World.Screen.Resize(Easel.Width, Easel.Height);
        game.Add(new("Camera", z: -20) { new Camera() });
        var lid = BoardTemplates.Find(BoardTemplates.Chest).Copy().Get<BkSlotBox>()!;
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown);

        lid.Open(true);
        game.Run(1); // without drawing none of them comes
        lid.Open(false);
        game.Run(0.5);
        Assert.True(lid.IsClosedAndNotMoving());

        lid.Open(true);
        DrawUntil(game, renderer, () =>
        {
            Assert.True(game.World.Pictures.AreShown);
            return !lid.m_IsMoving;
        });
        Assert.True(lid.m_ASprite[^1].Active);
    });

    [Fact]
    public Task Memory_is_given_back_behind_the_clouds_and_never_during_play() => easel.Use(device =>
    {
        using var game = Forest();
        using var renderer = new Renderer(device, game.World);
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown);
        var (before, frames) = (SpareMemory.TimesGivenBack, 0);

        Camera.Main.HalfHeight /= 2; // all pixels are made anew
        DrawUntil(game, renderer, () => game.World.Pictures.AreShown && ++frames > 30);
        Assert.Equal(before, SpareMemory.TimesGivenBack);

        Transition.GoTo(ScTreasure.StageChoice.Map);
        DrawUntil(game, renderer, () => SpareMemory.TimesGivenBack > before);
        Assert.All(Transition.Inst!.NuageTab, static cloud => Assert.True(cloud.Owner.Active));
    });

    static HeadlessGame Forest()
    {
        var game = new HeadlessGame(static builder => new AppContextScriptableInstaller().InstallBindings(builder, SceneNames.Treasure), ContentFolder.Find());
        GameScenes.Define(game.World);
        game.World.Screen.Resize(Easel.Width, Easel.Height);
        game.Load(SceneNames.Treasure);
        game.RunUntil(static () => ScTreasure.Inst is { m_GameIsStarted: true, m_ImageHideStart.Active: false });
        return game;
    }

    /// <summary>With the cave in its middle.</summary>
    static MapStage ShowMap(HeadlessGame game, Renderer renderer)
    {
        ScTreasure.Inst!.m_TutoGlobal.m_MapVisitCounter = 9;
        Transition.GoTo(ScTreasure.StageChoice.Map);
        var map = ScTreasure.Inst.GetStage<MapStage>()!;
        map.Focus(ScTreasure.StageChoice.Diamond);
        DrawUntil(game, renderer, () => map.Owner.IsActiveInScene && !Transition.IsPlayingCloudsTransition && game.World.Pictures.AreShown);
        return map;
    }

    static void DrawUntil(HeadlessGame game, Renderer renderer, Func<bool> isDone)
    {
        var patience = Stopwatch.StartNew();
        do
        {
            Assert.True(patience.Elapsed.TotalSeconds < 120, "The pictures do not come.");
            game.Step();
            renderer.Draw();
        }
        while (!isDone());
    }

    static Color[] PixelsOf(GraphicsDevice device)
    {
        var pixels = new Color[Easel.Width * Easel.Height];
        device.GetBackBufferData(pixels);
        return pixels;
    }

    /// <summary>One picture in the middle of the window, frame after frame.</summary>
    sealed class SeenPicture : IDisposable
    {
        readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
        readonly Viewpoint view = new(Matrix3x2.CreateScale(72), 72, new(1280, 720));

        public SeenPicture(GraphicsDevice device, string name) => (Pixels, Picture) = (new(device), game.World.Pictures.Find(name));

        public PixelStore Pixels { get; }
        public Picture Picture { get; }

        public (float Scale, bool IsReady) Look(float scale)
        {
            Pixels.BeginFrame();
            return (Pixels.Choose(Picture, view, Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(view.Size / 2), out var isReady).Scale, isReady);
        }

        public void Dispose()
        {
            Pixels.Dispose();
            game.Dispose();
        }
    }
}
