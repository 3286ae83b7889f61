using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>A rock cracks a little more at every tap, and at last bursts into its stones. It is whole while Opened, and broken when Closed.</summary>
public sealed class StGeneratorRock : GeneratorBase
{
    const float m_StrokeToStoneFactor = 1.33f;

    /// <summary>Cracks are as large on a small rock as on a great one: this scale, or up to a fifth more.</summary>
    const float CrackScale = 0.8f;

    static readonly Vector2 VExploseMin = new(-3.5f, 2.25f), VExploseMax = new(3.5f, 3.5f);

    /// <summary>Cracks that all rocks have had: the shapes take turns.</summary>
    static int counti;

    /// <summary>The rock itself, the glow behind it, and its bare shape without shadow and sand, which is never drawn.</summary>
    public required Sprite rock, halo, shape;

    /// <summary>How far it reaches from its foot to its farther side, at scale 1.</summary>
    public required float halfWidth;

    /// <summary>The dust of one stroke.</summary>
    public required Template m_ParticleSystem;

    /// <summary>The pieces that fly apart.</summary>
    public required ParticleSystem burst;

    public float m_ScaleForOne = 0.63f;
    public int m_NbStrokeSustained;
    public readonly List<SceneObject> fissures = [];

    int m_LastSourceUsed = -1;
    bool manualInitialized;

    /// <summary>Where the finger came down, in the rock's own space.</summary>
    Vector3 touched;

    public bool HasExploded() => m_Logic.m_State == State.Closed;

    public int LimitOfStroke() => (int)MathF.Round(m_StrokeToStoneFactor * m_Logic.m_MaxItem);

    // A second time it would hide a broken rock, and its stones with it.
    public override void ManualStart()
    {
        if (manualInitialized)
            return;
        manualInitialized = true;
        base.ManualStart();
        foreach (var source in m_ASource)
            source.Get<Touchable>()?.OnTouchDownEvent += NoteTouch;
    }

    public override void Child_OnTouchUp(string name)
    {
        base.Child_OnTouchUp(name);
        if (m_Logic.m_State == State.Opened && name.Contains("Source", StringComparison.Ordinal))
            AddOneStroke(Owner.ToWorld(touched));
    }

    /// <summary>One blow at a point of the world.</summary>
    public void AddOneStroke(Vector3 point)
    {
        if (++m_NbStrokeSustained > LimitOfStroke())
            return;
        SoundMgr.PlaySoundOnCam(Sounds.StoneCrack, 0.1f);
        GenerateFissure(point);
        ShowParticle(point);
        if (m_NbStrokeSustained == LimitOfStroke())
            DoExplose(m_Logic.m_MaxItem, withSound: true);
    }

    /// <summary>Breaks it into so many stones. Without the sound there is no dust either: it broke before the game was saved.</summary>
    public void DoExplose(int stones, bool withSound)
    {
        rock.Enabled = halo.Enabled = false;
        fissures.ForEach(static fissure => fissure.Destroy());
        fissures.Clear();
        foreach (var source in m_ASource)
            source.Owner.Active = false;
        m_Logic.m_State = State.Closed;
        for (var i = 0; i < stones; i++)
            GenerateOneItem(i);
        if (!withSound)
            return;
        SoundMgr.PlaySoundOnCam(Sounds.StoneExplose, 0.4f);
        burst.Play();
    }

    /// <summary>Makes the stone of this number, which lies before all earlier ones.</summary>
    public override void GenerateOneItem(int ripe)
    {
        var source = m_ASource[m_LastSourceUsed = DrawSource(m_LastSourceUsed)];
        var place = source.Owner.LocalPosition + source.GetNewItemLocalPosition() - 0.02f * ripe * Vector3.UnitZ;
        var stone = ModelBank.GetModel(Model.Stone).CreateItem(source.Owner.Parent, place, 0, ItemBase.ModelType.Positiv);
        if (StToolMgr.Inst is { m_Packer: { } packer } tools && tools.PackerIsOpen())
            packer.CreateActionGoToPacker(stone);
        else
        {
            stone.m_ParentGenerator = this;
            m_LItem.Add(stone);
            stone.ThrowIt(VExploseMin, VExploseMax);
        }
    }

    /// <summary>A point of the world that lies on it, by chance.</summary>
    public Vector3 SomePoint() => m_ASource[Chance.Whole(0, m_ASource.Length)].GetNewItemPosition();

    void NoteTouch(Touchable source) => touched = Owner.ToLocal(Camera.Main.ScreenToWorld(source.GetMyTouchPosition().AsVector2()));

    void GenerateFissure(Vector3 point)
    {
        var shapes = StStage.Inst!.m_LFissurePrefabs;
        var fissure = Put(shapes[counti++ % shapes.Length], point, depth: -0.001f, CrackScale * Chance.Between(1, 1.2f));
        fissure.LocalAngles = new(0, 0, Chance.Between(0, 180));
        fissures.Add(fissure);
    }

    void ShowParticle(Vector3 point) => Put(m_ParticleSystem, point, depth: -1, scale: 1).Destroy(delay: 1);

    SceneObject Put(Template template, Vector3 point, float depth, float scale)
    {
        var thing = template.Copy(Owner);
        (thing.Position, thing.Scale) = (point with { Z = Owner.Position.Z + depth }, new(scale, scale, 1));
        return thing;
    }
}

/// <summary>A crack, of which only the part is seen that lies on its rock.</summary>
public sealed class StFissure : Component
{
    public Sprite? spriteRenderer;

    protected override void OnCreated()
    {
        spriteRenderer = Get<Sprite>();
        spriteRenderer?.CutTo = Owner.GetAbove<StGeneratorRock>()?.shape;
    }
}
