using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Tests.Service;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The developers' scenes for handwriting, imaging, sound and signing in.</summary>
public sealed class WorkbenchTests : IDisposable
{
    readonly HeadlessGame game;

    public WorkbenchTests()
    {
        var launch = Launch.From([], ContentFolder.Find());
        game = new(launch.Install, ContentFolder.Find());
        launch.DefineScenes(game.World);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_written_digit_is_read_kept_and_read_again_from_its_file_and_a_scribble_morphs_into_nothing()
    {
        Open("Handwriting");
        var (pads, morph) = (game.World.Scenes.FindAll<DigitRecorder>(), game.World.Scenes.Find<MorphFeatures>()!);

        foreach (var stroke in NbDrawLetterBk.GetLetter(4, spacing: 0.02f).m_LStroke)
        {
            Draw(stroke.m_LPntSpline.Select(point => new Vector3(pads[0].areaToWrite!.Bounds.Centre + 4.5f * point, 0)));
            game.Run(0.4);
        }
        game.Run(1);
        var sample = new NbrRecoFile.Info(false);
        sample.Parse(File.ReadAllText(Assert.Single(FileSystemUtil.GetFiles(Path.Combine(game.World.Application.DataFolder, OCR_NbrReco.SampleFolder)))));

        Assert.Equal(("4", "", true), (pads[0].displayText!.Text, pads[1].displayText!.Text, morph.m_Display));
        Assert.Equal(0.4, TimeSpan.FromTicks(Assert.Single(sample.m_TimeBetweenStrokeInTicks)).TotalSeconds, 0.05);
        Assert.Equal((2, "4"), (sample.m_TimeDrawingStrokeInTicks.Count, sample.m_NameLetterTarget));
        Assert.Equal(4, morph.m_Finder.Recognition(sample.m_LLPnt, out _));

        var middle = new Vector3(pads[1].areaToWrite!.Bounds.Centre, 0);
        game.Drag(middle - Vector3.UnitX, middle + Vector3.UnitX);
        game.Run(1.1);
        Assert.Equal(("X", false), (pads[1].displayText!.Text, morph.m_Display));
    }

    [Fact]
    public void A_template_is_loaded_changed_saved_and_traced()
    {
        Open("Templates");
        var editor = ScDrawNumber.m_Inst!;
        ClickPanel(new(16, 20));
        var (loaded, zero) = (editor.m_LetterDraw.m_LStroke[0].m_LPntFrame, new NbrDrawLetter { m_Name = "0" });
        game.Click("SaveLines");
        zero.LoadLPnt();
        Assert.All(loaded.Zip(zero.m_LStroke[0].m_LPntFrame), static point => Assert.InRange(Vector2.Distance(NbrDrawLetter.PntInfoToWorld(point.First), point.Second), 0, 1e-4f));

        game.Click("ClearLines");
        foreach (var point in (Vector2[])[new(58, 158), new(198, 158)])
            ClickPanel(editor.RDrawingPannel.Min + point);
        game.Click("SaveLines");
        game.Click("Play");
        game.RunUntil(() => editor.m_State == ScDrawNumber.State.Play);

        Open("Tracing");
        var area = game.World.Scenes.Find<NbrDrawMgr>()!;
        Enter(0, "zero");
        Assert.Equal(NbrDrawMgr.State.Empty, area.GetState());
        Enter(0, "0");
        game.RunUntil(area.IsAnimTutorFinished);
        Draw(Enumerable.Range(-20, 41).Select(step => area.Owner.ToWorld(new(step / 100f, 0, 0))));
        game.RunUntil(() => game.Lines.Any(static line => line.Text == "Finished"));

        Open("Imaging");
        Assert.Equal(TextManager.Language.English, Autofac.ResolutionExtensions.Resolve<AppPrefManager>(game.World.Scope).CurrentLanguage);

        void ClickPanel(Vector2 point) => game.Tap(Camera.Main.ScreenToWorld(editor.ToScreen(point)));
    }

    [Fact]
    public void A_sign_in_is_tried_by_hand_and_its_token_stays_out_of_the_log()
    {
        var service = TestService.Fresh();
        Open("SignIn");
        (string Field, string Text)[] addresses =
        [
            ("Page", service.OAuth.AuthorizationEndpoint), ("Token", service.OAuth.TokenEndpoint),
            ("Revoke", service.OAuth.RevokeEndpoint), ("Redirect", OAuthServer.OwnRedirectUri()),
        ];
        foreach (var (field, text) in addresses)
            game.Find<TextField>($"{field} field").Text = text;

        foreach (var button in new[] { "Sign in", "Cancel", "Sign in" })
            game.Click(button);
        Assert.Equal(2, game.OpenedPages.Count);
        game.Await(OAuthServer.Pick(game.OpenedPages[1], "mia"));
        game.WaitFor(() => Said("Token : ") == 1);
        game.Click("Renew");
        game.WaitFor(() => Said("Token : ") == 2);
        game.Click("Give back");
        game.WaitFor(() => Said("TokenRevoked : True") == 1);

        Assert.Empty(service.SecretsIn(string.Join('\n', game.Lines)));

        int Said(string start) => game.Lines.Count(line => line.Text.StartsWith(start, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("Looked up", 9)]
    [InlineData("Held", 8)]
    public void Each_press_plays_the_next_sound_of_its_kind(string button, int sounds)
    {
        Open("SoundMemory");
        var speaker = game.World.Scenes.Find<Vexo.Core.AudioClipMemoryTest>()!.Get<AudioSource>()!;
        HashSet<AudioClip?> heard = [];
        for (var press = 0; press <= sounds; press++)
        {
            game.Click(button);
            Assert.True(speaker.IsPlaying);
            heard.Add(speaker.Clip);
        }
        Assert.Equal(sounds, heard.Count);
    }

    [Fact]
    public void Every_scene_says_how_it_is_used_and_fits_a_narrow_window()
    {
        game.World.Screen.Resize(960, 720);
        foreach (var scene in DevelopmentScenes.All)
        {
            Open(scene.Name);
            Assert.True(game.World.Scenes.FindAll<Label>().Exists(static label => label.Owner.Name == "Usage"), scene.Name);
            Assert.True(game.Misfits() is [], string.Join('\n', game.Misfits()));
        }
    }

    [Theory]
    [InlineData(8, 8, false, true)]
    [InlineData(5, 8, false, false)]
    [InlineData(5, -3, true, false)]
    [InlineData(int.MaxValue, 1, true, false)]
    public void The_basket_opens_only_for_a_sum_that_can_be_answered(int first, int second, bool adds, bool opens)
    {
        Open("Basket");
        ScBasketTest.Inst!.OpenBasket(first, second, adds, showNumber: false, BkBasket.GuideMode.FullyGuided);
        game.Run(3);
        Assert.Equal((opens, !opens), (BkBasket.Inst!.m_IsOpen, ScBasketTest.Inst.m_BasketLauncher!.Owner.Active));
    }

    [Fact]
    public void A_mere_dot_is_no_digit_and_its_sample_can_be_read()
    {
        Open("Handwriting");
        game.Tap(game.World.Scenes.Find<DigitRecorder>()!.areaToWrite!.Owner);
        game.Run(1.2);
        var sample = new NbrRecoFile.Info(isWrittenNow: false);
        sample.Parse(NbrRecoFile.ReadTxtInFile(NbrRecoFile.m_LastSavedFileName));
        Assert.Equal(("-1", new Vector2(-2, 10)), (sample.m_NameLetterFound, Assert.Single(Assert.Single(sample.m_LLPnt))));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 2)]
    [InlineData(2, 1)]
    public void Strokes_that_are_no_lines_leave_a_template_that_can_be_traced(int pointsOfFirst, int pointsOfSecond)
    {
        Open("Templates");
        var editor = ScDrawNumber.m_Inst!;
        game.Tap(Camera.Main.ScreenToWorld(editor.ToScreen(new(16, 20))));
        game.Click("ClearLines");
        foreach (var points in (int[])[pointsOfFirst, pointsOfSecond])
        {
            for (var i = 0; i < points; i++)
                game.Tap(Camera.Main.ScreenToWorld(editor.ToScreen(editor.RDrawingPannel.Min + new Vector2(58 + 140 * i, 158))));
            game.Click("NextLine");
        }
        game.Click("SaveLines");
        game.Click("Play");
        game.RunUntil(() => editor.m_State != ScDrawNumber.State.PlayStart);

        Open("Tracing");
        var area = game.World.Scenes.Find<NbrDrawMgr>()!;
        Enter(0, "0");
        game.RunUntil(area.IsAnimTutorFinished);
        game.Run(8);
        if (pointsOfFirst + pointsOfSecond == 0)
            Assert.NotEmpty(area.GetLPnt());
        else
        {
            Draw(Enumerable.Range(-20, 41).Select(step => area.Owner.ToWorld(new(step / 100f, 0, 0))));
            game.RunUntil(area.IsComplete);
        }
    }

    [Fact]
    public void The_imaging_demo_finds_the_frame_and_each_dark_spot()
    {
        var grid = new SgSignal<Colour>(60, 40);
        grid.SetAll(Colour.White);
        grid.SetDisk(new(18, 20), 3, Colour.Black);
        grid.SetDisk(new(42, 20), 3, Colour.Black);

        game.Add(new("Sample") { new SgSignalSample(new(60, 40) { Pixels = grid.GetData() }) });
        game.Step();

        Assert.Contains(game.Lines, static line => line.Text == "Number of regions in image : 3");
    }

    [Fact]
    public void The_speech_scene_goes_round_the_four_signs_and_is_heard()
    {
        Open("Speech");
        Enter(0, "12");
        Enter(1, "none");
        Enter(1, "4");

        foreach (var sentence in (string[])["12 PLUS 4 16", "12 MINUS 4 8", "12 MULTIPLIED 4 48", "12 DIVIDED 4 3", "12 PLUS 4 16"])
        {
            Assert.Contains(sentence, game.Texts());
            game.Click("Again");
        }
        game.RunUntil(() => game.World.Scenes.FindAll<AudioSource>().Exists(static source => source.IsPlaying));
    }

    [Fact]
    public void A_pool_lends_what_came_back_before_it_grows()
    {
        var made = 0;
        var pool = new ObjectPool(new("Bead", static _ => new("Bead")), 2, 3, _ => made++);
        var (first, second) = (pool.Instantiate(), pool.Instantiate(Vector3.One));
        pool.Release(first);

        Assert.Same(first, pool.Instantiate());
        pool.Instantiate();

        Assert.Equal((2, 6, 3, Vector3.One), (made, first.Parent!.Children.Count, first.Parent.Children.Count(static bead => bead.Active), second.Position));
    }

    void Open(string scene)
    {
        game.Load(scene);
        game.Run(0.5);
    }

    void Enter(int field, string text)
    {
        var box = game.World.Scenes.FindAll<TextField>()[field];
        box.Text = "";
        game.TypeInto(box, text);
        game.Strike(Key.Enter);
    }

    void Draw(IEnumerable<Vector3> way)
    {
        foreach (var place in way)
            game.Press(place);
        game.Release();
    }
}
