using Quillfen.Commands;

namespace Quillfen.Tallyvale.Tests;

public sealed class SessionTests
{
    [Fact]
    public void The_first_session_of_a_run_begins_in_the_games_menu_and_later_ones_in_the_game()
    {
        using var room = new Classroom();
        var (ann, bo) = (room.Add("Ann"), room.Add("Bo"));

        room.Play(ann);
        Assert.Equal((SceneNames.MainMenu, ann), (room.Scene, ProfileContextManager.Instance!.Profile));

        AppContextLayerHelper.implementation!.GoToParentArea();
        room.WaitFor(AccountScenes.MainMenu);
        Assert.Null(room.Sessions.GetCurrent());
        Assert.Null(ProfileContextManager.Instance);

        room.Play(bo);
        Assert.Equal((SceneNames.Treasure, bo), (room.Scene, ProfileContextManager.Instance!.Profile));
        Assert.Equal(bo, room.Resolve<IProfileSession>().Profile);
    }

    [Fact]
    public void Who_leaves_the_game_plays_until_it_is_saved_and_a_second_press_changes_nothing()
    {
        using var room = new Classroom();
        var ann = room.Add("Ann");
        room.Play(ann);
        var scenes = new List<string>();
        using var loaded = room.Game.World.Scenes.Loaded.Subscribe(scene => scenes.Add(scene.Name));

        for (var press = 0; press < 2; press++)
        {
            AppContextLayerHelper.implementation!.GoToParentArea();
            room.Game.Run(0.1);
            Assert.True(room.Sessions.IsPlaying(ann));
        }
        room.WaitFor(AccountScenes.MainMenu);
        room.Game.Run(3);

        Assert.Equal([AccountScenes.MainMenu], scenes);
        Assert.Null(room.Sessions.GetCurrent());
    }

    [Fact]
    public void A_game_that_is_opened_without_any_profile_is_played_by_a_stand_in()
    {
        using var room = new Classroom();

        room.Open(SceneNames.MainMenu);

        var player = room.Sessions.GetCurrent()!.Profile;
        Assert.Equal(("auto", "Auto", false), (player.Id, player.Nickname, player.IsOnline()));
        Assert.Empty(room.Profiles);
    }

    [Fact]
    public void A_scene_that_fails_to_load_leaves_the_screen_uncovered()
    {
        var nowhere = new LoadSceneCommand("Nowhere");
        using var room = new Classroom(install: builder =>
            builder.RegisterInstance(new ProfileSessionCommandManager.Session.Settings { start = nowhere, reload = nowhere, quit = nowhere }));
        room.Game.ExpectFault("Nowhere");

        Assert.Throws<SceneLoadException>(() => room.Play(room.Add("Ann")));

        Assert.False(room.IsCovered);
    }

    [Fact]
    public void Only_a_session_that_plays_can_be_reloaded_or_quit()
    {
        using var room = new Classroom();
        var session = room.Sessions.GetOrCreate(room.Add("Ann"));

        foreach (var step in new[] { session.Reload, session.Quit })
            Assert.StartsWith("no play session for profile", Assert.Throws<InvalidOperationException>(() => room.Finish(step())).Message);
    }
}
