using static Quillfen.Tallyvale.Core.Animation.AnimationUtils;
using static Quillfen.Tallyvale.Maths.InterpolateFct.Equations;

namespace Quillfen.Tallyvale;

// Unwrapping: of the house, of its gifts, and the candies that they bring.
public sealed partial class HouseController
{
    /// <summary>How much nearer than its place a present flies.</summary>
    const float FlightLift = 3;

    /// <summary>Candies stay so near to the door that a narrow window shows them all, also at the end of the forest.</summary>
    const float CandyReach = 5;

    static readonly Vector2 VExploseMin = new(-5, 10), VExploseMax = new(5, 12);

    readonly List<CandyItem> candies = [];
    readonly LyingRow row = new();

    /// <summary>The candies of the gift that is being opened have yet to fly.</summary>
    bool generateCandies;

    Routine? handingOver;

    /// <summary>Without those that are on their way to the counter, which has them already.</summary>
    public IEnumerable<CandyItem> LyingCandies => candies.Where(static candy => candy.isAlive() && candy.CanBeCollected());

    public void OnClicked_OpenHouseGift()
    {
        House.Explosion.Owner.Active = true;
        House.Explosion.Play();
        Construction.PlayUnwrapping();
        State = HouseControllerState.Chill;
        ScTreasure.Inst?.SaveSoon();
    }

    public void OnClicked_OpenHouseElementGift()
    {
        if (handingOver is { IsRunning: true })
            return;
        moleListener = false;
        if (IsSkipping)
            OpenGift();
        else // not on the house, which is hidden when the child walks away
            handingOver = HouseProgressionManager.Inst!.Run(HandOver());
    }

    public void GenerateCandies(int count)
    {
        for (var i = 0; i < count; i++)
            candies.Add(GenerateCandy());
    }

    CandyItem GenerateCandy()
    {
        var ground = House.OutsideGround;
        var start = ground.ToLocal(House.HappyElement.Owner.Position) with { Z = 0 };
        var candy = (CandyItem)ModelBank.GetModel(Model.Candy).CreateItem(ground, start, 0, ItemBase.ModelType.Positiv);
        candy.reach = CandyReach;
        candy.ThrowIt(VExploseMin, VExploseMax, ground.Position.Y);
        return candy;
    }

    IEnumerator<Wait?> HandOver()
    {
        var (mole, place) = (House.Mole, House.GetElement(NextGift.m_HouseElementName)!.Owner);
        (mole.State, mole.pushPresent, House.HouseState) = (HouseMoleState.Closed, false, HouseState.Open);
        yield return Wait.Seconds(0.5f);
        House.Play(Sounds.PackerCreateTen);
        while (!mole.pushPresent)
            yield return null;
        mole.pushPresent = false;

        var present = mole.presentTemplate.Copy(place.Parent);
        (present.Scale, present.Position) = (mole.Present.Scale, mole.Present.Position - FlightLift * Vector3.UnitZ);
        House.Play(Sounds.MoveDecor1);
        var (start, end) = (present.LocalPosition, place.LocalPosition - FlightLift * Vector3.UnitZ);
        var peak = end with { X = (start.X + end.X) / 2, Y = Math.Max(start.Y, end.Y) + Chance.Between(2, 3) };
        HouseProgressionManager.Inst!.Run(Move(present, start, peak, 0.5f, CubicEaseOut, ExpoEaseOut));
        yield return Wait.For(HouseProgressionManager.Inst.Run(Move(0.45f, present, peak, end, 0.5f, BackEaseOut, CubicEaseOut)));

        var clouds = present.Child("Clouds").Get<ParticleSystem>()!;
        clouds.Play();
        present.Get<Sprite>()!.Enabled = false;
        yield return Wait.Seconds(0.3f);
        House.Play(Sounds.GiftOpening);
        OpenGift();
        present.Destroy(clouds.StartLifetime + 0.5f);
    }

    void OpenGift()
    {
        State = HouseControllerState.OpeningGift;
        ElementDealIndex++;
        ScTreasure.Inst?.SaveSoon();
    }

    void Feast()
    {
        if (generateCandies && Seconds > CandyTime)
        {
            GenerateCandies(Chance.Whole(OpenedGift.m_MinCandies, OpenedGift.m_MaxCandies));
            generateCandies = false;
        }
        if (Seconds > TryingTime && House.NuboState != HouseNuboState.Static && House.GetElement(OpenedGift.m_HouseElementName)!.HasNubo())
            (House.SetNuboElement, House.NuboState) = (OpenedGift.m_HouseElementName, HouseNuboState.Static);
        if (Seconds > FeastTime)
            State = HouseControllerState.Chill;
    }

    void KeepCandies()
    {
        candies.RemoveAll(static candy => !candy.isAlive());
        var ground = House.OutsideGround.Position;
        foreach (var candy in candies)
            candy.YGround = ground.Y;
        row.Spread(candies, ground, ground.X - CandyReach, ground.X + CandyReach);
        if (candies.Count > 0)
            ShowCounter(Model.Candy);
    }
}
