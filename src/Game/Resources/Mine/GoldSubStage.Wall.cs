using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

// What chance puts on the wall of a level: nuggets, loose rocks, beams and torches.
public partial class GoldSubStage
{
    const float XMin = -4, XMax = 4, YMin = -3, YMax = 3;
    const float GoldDepth = -2, NearestRock = -4, FarthestRock = -1.5f;

    /// <summary>When all rocks go at once, only one in so many throws its shards: there would be nothing to see but dust.</summary>
    const int RocksPerBurst = 8;

    static readonly Colour farRock = Colour.FromHex("9E8FB8");

    /// <summary>Of the wall and of the rock around it; the levels take them in turn.</summary>
    static readonly (string Wall, string Rock)[] tints = [("FFFFFF", "FFFFFF"), ("E4D6FF", "DCD0FF"), ("FFD9DC", "F6D2E0"), ("D6F0EA", "D2E4F2"), ("FFF0C4", "F4E2CC")];

    /// <summary>Parent of nuggets and rocks.</summary>
    public required SceneObject elements;

    public readonly List<GoldItem> goldItems = [];
    public readonly List<GoldDigRock> goldDigRocks = [];

    int nbGolds, nbRocks;
    bool populated;

    /// <summary>Without those that fly to the counter, which has them already.</summary>
    public int GoldOnWall => goldItems.Count(static gold => gold.m_State == GoldItem.State.OnWall);

    public int RocksOnWall => goldDigRocks.Count(static rock => rock.state == GoldDigRock.State.OnWall);

    public void Paint(int level)
    {
        var (wall, rock) = tints[level % tints.Length];
        Owner.Child("Wall").Get<Sprite>()!.Colour = Colour.FromHex(wall);
        Owner.Child("Rock").Get<Sprite>()!.Colour = Colour.FromHex(rock);
    }

    public void InitializeElements(int nbGold, int nbRock, int cost, Model costModel, int duration) =>
        (nbGolds, nbRocks, diggingDoorCost, diggingDoorCostModel, diggingDoorDuration) = (nbGold, nbRock, cost, costModel, duration);

    public void GenerateElements(int nbGold, int nbRock, int cost, Model costModel, int duration)
    {
        InitializeElements(nbGold, nbRock, cost, costModel, duration);
        GenerateElements();
    }

    public void GenerateElements()
    {
        CleanElements();
        for (var i = 0; i < nbGolds; i++)
        {
            var place = new Vector3(Chance.Between(XMin + 1.5f, XMax - 1.5f), Chance.Between(YMin + 2, YMax - 1), GoldDepth);
            var gold = (GoldItem)ModelBank.GetModel(Model.Gold).CreateItem(elements, place, 0, ItemBase.ModelType.Positiv);
            gold.StickInWall();
            goldItems.Add(gold);
        }
        for (var i = 0; i < nbRocks; i++)
        {
            var nearness = Chance.Between(0, 1);
            var rock = GoldDigRock.CreateInstance(elements, new(Chance.Between(XMin, XMax), Chance.Between(YMin, YMax), float.Lerp(FarthestRock, NearestRock, nearness)));
            rock.picture.Colour = Colour.Mix(farRock, Colour.White, nearness); // so the pile looks deep
            goldDigRocks.Add(rock);
        }
        populated = true;
    }

    public void CleanElements()
    {
        goldItems.ForEach(static gold => gold.Destroy());
        goldDigRocks.ForEach(static rock => rock.Owner.Destroy());
        goldItems.Clear();
        goldDigRocks.Clear();
        populated = false;
    }

    void ForgetWhatIsGone()
    {
        goldItems.RemoveAll(static gold => !gold.isAlive());
        goldDigRocks.RemoveAll(static rock => !rock.IsAlive);
    }

    void CrumbleRocks()
    {
        ForgetWhatIsGone();
        for (var i = 0; i < goldDigRocks.Count; i++)
            goldDigRocks[i].Disappear(bursts: i % RocksPerBurst == 0);
    }

    void GenerateDecorElements(int rocks, int torches, int beams, int doubleBeams)
    {
        var goldDecorElements = Owner.GetAllBelow<GoldDecorElement>();
        foreach (var element in Some(Math.Max(Math.Max(rocks, torches), Math.Max(beams, doubleBeams))))
            element.Configure(rock: true, element.torchEnabled, element.beamEnabled, element.doubleBeamEnabled);
        goldDecorElements.RemoveAll(static element => !element.rockEnabled);
        foreach (var element in Some(torches))
            element.Configure(rock: true, torch: true, beam: false, doubleBeam: false);
        foreach (var element in Some(beams))
            element.Configure(rock: true, element.torchEnabled, beam: true, doubleBeam: false);
        foreach (var element in Some(doubleBeams))
            element.Configure(rock: true, element.torchEnabled, element.beamEnabled, doubleBeam: true);

        IEnumerable<GoldDecorElement> Some(int count)
        {
            goldDecorElements.Shuffle();
            return goldDecorElements.Take(count);
        }
    }
}
