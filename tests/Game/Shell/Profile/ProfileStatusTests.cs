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
        Assert.Equal((0, false), (changes, storage.HasKey("Status")));
        status.SetCurrentStageChoice(ScTreasure.StageChoice.Fish);
        Assert.Equal(1, changes);

        for (var i = 0; i < 50; i++)
            status.FixedStep();
        Assert.Equal(1, status.Status.m_PlayerTotalTime, 0.0001f);
        status.Load();
        Assert.Equal((ScTreasure.StageChoice.Fish, 1), (status.Status.m_CurrentStageChoice, MathF.Round(status.Status.m_PlayerTotalTime)));
    }
}
