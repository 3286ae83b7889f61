using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A child of the second level, who knows the way to the music house.</summary>
public abstract class HouseGame : IDisposable
{
    protected const HouseName Music = HouseName.House2;

    private protected readonly Child child = Child.At(level: 1);

    protected HeadlessGame Game => child.Game;
    protected static HouseController Home => HouseSteps.Home(Music);
    protected static House House => Home.House;
    protected static int Gathered => BkCounterMgr.Of(Model.Candy).GetTotalUnknown();

    /// <summary>The thing at which Nubos are seen.</summary>
    protected static string NubosAt(House house) => Assert.Single(house.elements, static thing => thing.nubo is { IsActiveInScene: true }).Owner.Name;

    protected static string SecondsOn(AutoGauge gauge) => gauge.Owner.GetBelow<Gauge>()!.text!.Text;

    /// <summary>It stands before the music house, which has come so far.</summary>
    protected void Begin(HouseControllerState state, int giftsOpened = 0)
    {
        Home.Resume(state, giftsOpened, default);
        child.Visit(Music);
    }

    public void Dispose()
    {
        child.Dispose();
        GC.SuppressFinalize(this);
    }
}
