using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Tuto;
using Quillfen.Tallyvale.Tuto.Action;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class HintTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly SceneObject hand = HintHand.Build();
    readonly SceneObject apple = new("Apple", x: 3) { new BoxCollider() };
    readonly TutoClicPosition_AppleOnTree onTree = new();
    readonly TutoClicPosition_AppleOnFloor onFloor = new();
    readonly TutoClicListPosition_Counting counting = new();

    public HintTests()
    {
        game.Add(new("Camera", z: -20) { new Camera(), hand });
        game.Add(apple);
        game.Add(new("Hints")
        {
            new TutoManager { m_Hand = hand },
            new SceneObject("OnTree") { onTree },
            new SceneObject("OnFloor") { onFloor },
            new SceneObject("Counting") { counting },
        });
    }

    public void Dispose() => game.Dispose();

    Animator HandAnimator => hand.Get<Animator>()!;

    [Fact]
    public void The_hand_comes_after_ten_seconds_taps_twice_leaves_and_comes_again()
    {
        onTree.SetTarget(apple);
        game.Run(10);
        Assert.False(hand.Active);
        game.Run(0.1);
        Assert.True(hand.Active);

        var presses = 0;
        for (var wasDown = false; onTree.isLaunched; game.Step())
        {
            var isDown = HandAnimator.CurrentState == "Down";
            if (isDown && !wasDown)
            {
                presses++;
                Assert.Equal(3, hand.Position.X, 0.01f);
            }
            wasDown = isDown;
        }
        Assert.Equal(2, presses);
        Assert.Null(hand.Get<GUIAnchorForceFollowTransform>());
        game.Run(7.9);
        Assert.False(onTree.isLaunched);
        game.Run(0.2);
        Assert.True(onTree.isLaunched);
    }

    [Fact]
    public void A_gesture_must_have_been_possible_for_eight_seconds_without_a_break()
    {
        onTree.SetTarget(apple);
        game.Run(9);
        apple.Active = false;
        game.Step();
        apple.Active = true;
        game.Run(7.9);
        Assert.False(onTree.isLaunched);
        game.Run(0.2);
        Assert.True(onTree.isLaunched);
    }

    [Fact]
    public void A_hint_understood_while_the_hand_presses_frees_the_hand_and_never_returns()
    {
        onTree.SetTarget(apple);
        game.RunUntil(() => HandAnimator.CurrentState == "Down", atMost: 60);
        onTree.SetUnderstood(true);
        Assert.False(hand.Active);
        onTree.SetUnderstood(false); // there is no way back
        game.Run(30);
        Assert.Equal((false, null), (hand.Active, hand.Get<GUIAnchorForceFollowTransform>()));

        // The hand is as good as new for the next hint.
        onFloor.SetTarget(apple);
        game.RunUntil(() => onFloor.isLaunched, atMost: 60);
        game.Step(3);
        Assert.NotEqual("Down", HandAnimator.CurrentState);
        Assert.InRange(hand.Position.X, -4, 0);
    }

    [Fact]
    public void Two_hints_never_share_the_hand_but_take_turns()
    {
        onTree.SetTarget(apple);
        counting.SetTarget(apple);
        counting.SetTarget(apple);
        Assert.Single(counting.m_TargetToClic);
        var chest = game.Add(new("TrayChest(Clone)", x: -3));
        counting.SetTarget(chest);

        var visits = new List<TutoBase>();
        TutoBase? last = null;
        for (var i = 0; i < 6 * TutoBase.IdleTime * 60; i++)
        {
            game.Step();
            Assert.False(onTree.isLaunched && counting.isLaunched);
            TutoBase? shown = onTree.isLaunched ? onTree : counting.isLaunched ? counting : null;
            if (shown != null && shown != last)
                visits.Add(shown);
            last = shown;
        }
        Assert.Equal([onTree, counting, onTree, counting], visits.Take(4));
        chest.DestroyNow();
        Assert.False(counting.IsLaunchable());
        Assert.Single(counting.m_TargetToClic);
    }

    [Fact]
    public void A_dragging_hand_moves_from_target_to_target_with_its_finger_down()
    {
        counting.SetTarget(apple);
        counting.SetTarget(game.Add(new("TrayChest(Clone)", x: -3)));
        game.RunUntil(() => HandAnimator.CurrentState == "Down", atMost: 60);
        Assert.Equal(3, hand.Position.X, 0.01f);
        game.RunUntil(() => hand.Position.X < -2.99f, atMost: 1);
        Assert.Equal("Down", HandAnimator.CurrentState);
        game.RunUntil(() => HandAnimator.CurrentState == "Invisible");
        game.RunUntil(() => !counting.isLaunched, atMost: 0.1);
    }

    [Fact]
    public void A_hand_sets_out_from_where_it_is_when_its_turn_comes()
    {
        game.Step();
        var move = new ActionTutoMove(hand, new(10, 0, 0));
        hand.Position = new(5, 0, 0);
        onTree.MActManager.Add(move);
        game.Run(0.25);
        Assert.Equal(7.5f, hand.Position.X, 0.2f);
        game.Run(0.3);
        Assert.Equal(10, hand.Position.X);
    }

    [Fact]
    public void The_first_living_target_stays()
    {
        onTree.SetTarget(apple);
        var other = game.Add(new("Other"));
        onTree.SetTarget(other);
        Assert.Equal(apple, onTree.m_TargetToClic);
        apple.DestroyNow();
        Assert.False(onTree.IsLaunchable());
        onTree.SetTarget(other);
        Assert.Equal(other, onTree.m_TargetToClic);
    }

    [Fact]
    public void Apples_on_the_ground_are_explained_after_those_on_the_tree()
    {
        game.Step();
        onFloor.SetTarget(apple);
        Assert.False(onFloor.IsLaunchable());
        onTree.SetUnderstood(true);
        Assert.True(onFloor.IsLaunchable());
    }

    [Fact]
    public void What_was_understood_is_not_explained_in_the_next_run_either()
    {
        GameRecordNames.Enter();
        game.Step();
        onTree.SetUnderstood(true);
        var (files, content) = (new JsonSerializor(), new DataPersistenceObjectModel());
        var record = new ProfileStatusManager.StatusInfo();
        record.m_DataTutoMgr.ExportObjToData(TutoManager.Instance!);
        content.GetData()["Status"] = record;
        var saved = (PersistantData_Treasure)files.Deserialize<DataPersistenceObjectModel>(files.Serialize(content))!.GetData()["Status"]!;

        var nextTime = TutoManager.Instance!.m_TutoClicPosition_AppleOnTree = new();
        game.Add(new("Next run") { nextTime });
        TutoMgr_Extension.ImportDataToObj(TutoManager.Instance, saved.m_DataTutoMgr);
        Assert.Equal((true, false, false), (nextTime.GetUnderstood(), onFloor.GetUnderstood(), counting.GetUnderstood()));
    }

    [Fact]
    public void Steps_register_once_and_are_found_by_their_class()
    {
        game.Step();
        var manager = TutoManager.Instance!;
        Assert.Equal(onTree, manager.GetTuto<TutoClicPosition_AppleOnTree>());
        Assert.Null(manager.GetTuto<TutoClicPosition>());
        manager.Register(onTree);
        manager.Unregister(onTree);
        manager.Unregister(onTree);
        Assert.Equal(["TutoBase 'OnTree' already registered", "TutoBase 'OnTree' not registered"],
            game.Lines.Where(line => line.Level == LogLevel.Warning).Select(line => line.Text));
    }
}
