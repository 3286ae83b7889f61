using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

public sealed class SavingTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("saves-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void What_was_played_is_there_again_after_the_window_was_closed()
    {
        using (var run = new GameRun(folder))
        {
            run.Play();
            ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Map);
            ScTreasure.Inst.m_TutoGlobal.m_MapVisitCounter = 7;
            run.Game.Run(5);
            run.Close();

            var file = JObject.Parse(File.ReadAllText(run.ProfileFile));
            Assert.Equal(["Status"], ((JObject)file["_data"]!).Properties().Select(static one => one.Name));
        }
        using (var run = new GameRun(folder))
        {
            run.Play();
            Assert.Equal(ScTreasure.StageChoice.Map, ScTreasure.Inst!.GetCurrentStage());
            Assert.Equal(7, ScTreasure.Inst.m_TutoGlobal.m_MapVisitCounter);
            Assert.InRange(run.Record.m_PlayerTotalTime, 5, 60);
        }
    }
}
