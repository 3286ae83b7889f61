/*
 * Checks when the status of a profile reaches its storage and how it counts play time. Changes are
 * counted through OnDataChanged, and FixedStep is called by hand, 50 times for a second of play.
 */
using Quillfen.Tallyvale.Core;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public class ProfileStatusTests
{
    [Fact]
    public void A_new_stage_is_stored_at_once_and_the_play_time_with_the_next_save()
    {
        var storage = new FileBaseDataStorage(new ObjectFileStorer(new JsonSerializor(), "never written"));
        var changes = 0;
        storage.OnDataChanged += _ => changes++;
        var status = new ProfileStatusManager(storage);

        status.SetCurrentStageChoice(ScTreasure.StageChoice.Apple); // where every child begins
        // Choosing the stage that is already set is no change, so no event is raised and no key
        // appears.
        Assert.Equal((0, false), (changes, storage.HasKey("Status")));
        status.SetCurrentStageChoice(ScTreasure.StageChoice.Fish);
        Assert.Equal(1, changes);

        for (var i = 0; i < 50; i++)
            status.FixedStep();
        Assert.Equal(1, status.Status.m_PlayerTotalTime, 0.0001f);
        status.Load();
        Assert.Equal((ScTreasure.StageChoice.Fish, 1), (status.Status.m_CurrentStageChoice, MathF.Round(status.Status.m_PlayerTotalTime)));
    }

    [Fact]
    public void Play_time_goes_on_counting_after_hundreds_of_hours()
    {
        // At 720000 seconds neighbouring float values lie 0.0625 apart. A step of 0.02 is less
        // than half of that, so adding it straight to a float would leave the sum unchanged.
        const float before = 200 * 3600;
        var storage = new FileBaseDataStorage(new ObjectFileStorer(new JsonSerializor(), "never written"));
        storage.Set(ProfileStatusManager.StorageKey, new ProfileStatusManager.StatusInfo { m_PlayerTotalTime = before });
        var status = new ProfileStatusManager(storage);

        for (var i = 0; i < 500; i++)
            status.FixedStep();

        Assert.Equal(before + 10, status.Status.m_PlayerTotalTime, 0.1f);
    }
}
