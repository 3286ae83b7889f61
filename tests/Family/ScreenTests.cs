/*
 * Holds separate checks of the parts that screens are built from: a delayed loading step, the
 * cover over a scene change, safe margins, the choice of a first language, translated words and
 * the splitting of long log texts. Those that depend on time run the household's game for
 * fractions of a second and look just before and just after the expected moment.
 */
using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale.Tests;

public sealed class ScreenTests : IDisposable
{
    readonly Household home = new(scene: Household.EmptyScene);

    public void Dispose() => home.Dispose();

    /// <summary>
    /// With a delay of 1 the screen is hidden at 0.9 seconds and visible at 1.1. The second
    /// Complete must not notify the subscriber again.
    /// </summary>
    [Fact]
    public void A_step_shows_after_its_delay_and_tells_once_that_it_is_done()
    {
        var step = new LoadingScreenViewController { delay = 1 };
        home.Game.Add(step.Build());
        var told = 0;
        step.Launch(home.Manager).Subscribe(_ => told++);

        home.Game.Run(0.9);
        Assert.False(step.Screen!.Visible);
        home.Game.Run(0.2);
        Assert.True(step.Screen.Visible);
        step.Complete();
        step.Complete();

        Assert.Equal((1, false), (told, step.Screen.Visible));
    }

    /// <summary>
    /// Success, cancellation and a real failure all remove the cover, but only the failure is
    /// logged.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData(typeof(OperationCanceledException))]
    [InlineData(typeof(IOException))]
    public void The_cover_lies_over_the_work_and_goes_however_that_ends(Type? failure)
    {
        home.Game.ExpectFault(nameof(IOException));
        var wasCovered = false;
        SceneTransitioner.Start(() =>
        {
            // Looked at from inside the work, which must not begin before the cover is fully
            // opaque.
            wasCovered = home.Game.World.Modals.Top?.Get<ControlGroup>() is { Alpha: 1 };
            return failure == null ? Task.CompletedTask : Task.FromException((Exception)Activator.CreateInstance(failure)!);
        });

        home.Game.Run(0.6);
        Assert.NotNull(home.Game.World.Scenes.Find<SceneTransitioner>());
        home.Game.Run(0.2);

        Assert.True(wasCovered);
        Assert.Null(home.Game.World.Scenes.Find<SceneTransitioner>());
        Assert.Equal(failure == typeof(IOException), home.Logged(nameof(IOException)));
    }

    [Fact]
    public void A_panel_keeps_clear_of_a_notch_and_of_its_own_margins()
    {
        home.Game.World.Screen.Resize(2000, 1000);
        home.Game.World.Screen.Hidden = new(Left: 125, Top: 0, Right: 0, Bottom: 0);
        var area = new UISafeArea { Left = 20, Top = 30, Bottom = 40 };
        home.Game.Add(FullScreen(Stack().With(area)));
        home.Game.Step();

        // The larger of notch and margin counts, not their sum: 125 and 20 give 125 on the left, 0
        // and 30 give 30 at the top.
        Assert.Equal([125, 30, 0, 40], new[] { area.GetLeft(), area.GetTop(), area.GetRight(), area.GetBottom() }.Select(static inset => MathF.Round(inset)));
    }

    /// <summary>
    /// A relative of the device's language beats English, even from another region. Chinese is the
    /// exception: "zh" is taken only where "en" is missing. With neither there is no answer.
    /// </summary>
    [Theory]
    [InlineData("pt-PT", "en pt-BR", "pt-BR")]
    [InlineData("pt-BR", "en pt", "pt")]
    [InlineData("pt-BR", "en pt-PT", "pt-PT")]
    [InlineData("nn-NO", "en nb", "nb")]
    [InlineData("zh-CN", "en zh", "en")]
    [InlineData("zh-CN", "fr zh", "zh")]
    [InlineData("zh-CN", "fr", null)]
    public void The_screens_begin_in_the_locale_nearest_to_the_devices_language(string device, string available, string? expected)
    {
        home.Language = device;
        home.Restart();
        Assert.Equal(expected, new ZumloFamilySystemLocaleSelector().GetStartupLocale(available.Split(' ')));
    }

    [Fact]
    public void Words_follow_their_argument_and_the_language()
    {
        var words = new LocalizeText("account_log_out", "pia");
        home.Game.Add(FullScreen(Widgets.Paragraph(words)));
        words.UpdateArgument("paul");
        // Changed after the argument, so the new text has to keep "paul" and not fall back to
        // "pia".
        LocalizationSettings.Instance.SelectedLocale = "nl";

        Assert.Equal("Uitloggen\npaul", words.Text.Text);
        Assert.Null(home.Manager.LocalizeText("no such key"));
    }

    /// <summary>
    /// A piece holds at most 1000 characters. An empty text still gives one empty piece, while 2000
    /// leaves no empty piece behind.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 0 })]
    [InlineData(2000, new[] { 1000, 1000 })]
    [InlineData(2500, new[] { 1000, 1000, 500 })]
    public void A_long_text_is_logged_in_pieces(int length, int[] expected)
    {
        List<int> pieces = [];
        LogSplitUtility.Log(new('x', length), piece => pieces.Add(piece.Length));
        Assert.Equal(expected, pieces);
    }
}
