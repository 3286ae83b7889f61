using Quillfen.Transitions;
using Zumlo.Profiles.Synchronization.State;
using static Quillfen.AccountServices.SceneCustomizationContainer;

namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class SceneHelperTests : IDisposable
{
    readonly Classroom room = new();

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData(true, true, false)]
    [InlineData(true, false, true)]
    [InlineData(false, true, true)]
    public void A_newer_game_in_the_cloud_takes_the_place_of_a_listed_scene(bool isPlaying, bool isSettled, bool loads)
    {
        var ann = room.Add("Ann");
        var conflict = new ProfileStateSynchronizationException(ann, "playing");
        var cloud = new ScriptedCloud { Trouble = conflict, TroubleAfterwards = isSettled ? null : conflict };
        using var sessions = new ProfileSessionManagerStub(room.Profiles);
        if (isPlaying)
            room.Finish(sessions.Start(ann));
        var loader = new SceneContextLoaderSynchronizerTransitioner(new([new(AccountScenes.ProfileManagement)], []),
            room.Game.World.Scope.Resolve<ISceneContextLoader>(), room.Resolve<ITransitioner>(), new ProfileSynchronizerManager(cloud), sessions);

        room.Finish(loader.LoadSceneAsync(AccountScenes.ProfileManagement));

        Assert.Equal((loads, !loads), (room.Scene == AccountScenes.ProfileManagement, room.Logged("restoring a newer version")));
        Assert.Equal(isPlaying, sessions.IsPlaying(ann));
    }

    [Theory]
    [InlineData(SiblingIndexMode.First, 5, "XAB")]
    [InlineData(SiblingIndexMode.Last, 0, "ABX")]
    [InlineData(SiblingIndexMode.Index, 1, "AXB")]
    [InlineData(SiblingIndexMode.Index, -3, "XAB")]
    [InlineData(SiblingIndexMode.Index, int.MaxValue, "ABX")]
    public void A_custom_element_goes_into_every_place_with_its_anchor(SiblingIndexMode mode, int index, string order)
    {
        var element = new SceneCustomElement { template = new("X", static _ => new("X")), siblingIndexMode = mode, SiblingIndex = index };
        SceneCustomContainer[] places = [Place(AnchorPosition.UpperLeft), Place(AnchorPosition.LowerRight), Place(AnchorPosition.UpperLeft)];

        room.Game.Add(new("Customizer") { new SceneCustomizationContainer([element]) { Containers = places } });
        room.Game.Step();

        Assert.Equal([order, "AB", order], places.Select(static place => string.Concat(place.transform.Children.Select(static child => child.Name[0]))));

        SceneCustomContainer Place(AnchorPosition anchor) => new(room.Game.Add(new("Place") { new SceneObject("A"), new SceneObject("B") }), anchor);
    }

    [Fact]
    public void Coordinated_labels_take_the_size_of_the_tightest()
    {
        Label[] labels = [new("Yes"), new("Certainly not"), new("Perhaps")];
        room.Game.Add(Layouts.FullScreen(Layouts.Row(labels.Select(static label => Widgets.Text(label).Sized(4, 1)))).With(new UITextCoordinatedScaler(labels)));

        room.Game.Step(4);

        Assert.All(labels, label => Assert.Equal(labels[1].FittedSize, label.FittedSize, 0.02f));
        Assert.InRange(labels[1].TextSize.X, 3.5f, 4.05f);
    }
}
