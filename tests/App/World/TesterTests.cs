using Quillfen.Tallyvale.Core;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Tests.Child;

namespace Quillfen.Tallyvale.Tests;

public sealed class TesterTests
{
    [Theory]
    [InlineData(true, 3.2, true)]
    [InlineData(true, 2.8, false)]
    [InlineData(false, 5, false)]
    public void Only_a_testers_long_press_fills_the_counters_and_the_constellation(bool isTester, double seconds, bool fills)
    {
        using var child = At(level: 1);
        Inst!.m_SpecialModeVexo = isTester;

        var ceiling = Map.Owner.GetBelow<MapDiamondSubStage>()!.Ceiling;
        child.LookAt(ceiling);
        Hold(ceiling);
        Assert.All([Model.Apple, Model.Fish, Model.Diamond], model => Assert.Equal(fills, Owns(model) >= 2000));

        child.Game.Run(3);
        child.GoTo(StageChoice.Diamond);
        Hold(Cave.aubergine.Owner);
        Assert.Equal((fills ? Cave.constellation!.diamonds.Count : 0, 0), (Cave.constellation!.achieved, Progress.achieved));

        void Hold(SceneObject thing)
        {
            child.Game.Press(Middle(thing));
            child.Game.Run(seconds);
            child.Game.Release();
        }
    }
}
