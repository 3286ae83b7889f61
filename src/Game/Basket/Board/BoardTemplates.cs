/*
 * Builds the board's trays, chests, exchange machines, separations and hand in code and registers
 * each under a path. Define must run first, since Find throws for a path that has no template;
 * BkTrayMgr already calls Find while it is being constructed. Templates fix names and depths,
 * while sizes come later: FitTray stretches a tray's pictures to its cell. PlaceSign stands apart
 * from the templates and builds a new sign at each call, which the caller hangs into the scene.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale;

/// <summary>How the parts of the board look.</summary>
public static class BoardTemplates
{
    public const string
        Tray = "Tool/Basket/Tray",
        Chest = "Tool/Basket/TrayChest",
        Machine = "Tool/Basket/Transfo2",
        Separation = "Tool/Basket/Separation",
        Hand = "Tool/Basket/Hand";

    const string Art = "screens/basket/basket-";
    /// <summary>
    /// Columns 0 to 6 get a picture and a number; column 6 is the million, a one with six zeros.
    /// </summary>
    const int PlaceSigns = 7;
    const float PlaceSignDepth = -1.2f;

    /// <summary>Before the items in a chest, behind those on the trays and in the hand.</summary>
    const float LidDepth = -1.5f;

    /// <summary>
    /// Reach is not set here, because Glow gives each copy its own.
    /// </summary>
    static readonly ParticleSettings sparkles = new()
    {
        Pictures = [Art + "sparkle"],
        Rate = 3,
        Loops = true,
        Lifetime = new(0.7f, 1.1f),
        Speed = new(0.05f, 0.3f),
        Size = new(0.45f, 0.8f),
        SizeOverLife = new((0, 0), (0.3f, 1), (1, 0)),
    };

    public static void Define(Resources resources)
    {
        // FitTray looks up both children by these names, so a renaming must be made there too.
        resources.DefineTemplate(Tray, static _ => new("Tray")
        {
            new SceneObject("Hollow") { new StretchedSprite(Art + "slot", Vector2.One, 54) },
            new SceneObject("grill", z: -0.01f) { new StretchedSprite("basket/machine-tray", Vector2.One, 46) },
        });
        resources.DefineTemplate(Chest, static _ => WithLid("TrayChest", Glow("glow", LidDepth, sparkleReach: 1.3f),
            new("Closed", z: LidDepth) { new Sprite("basket/machine-chest-closed") },
            AjarChest(1),
            AjarChest(2),
            new("Open") { new Sprite("basket/machine-chest-open") }));
        resources.DefineTemplate(Machine, static _ =>
        {
            // The stage suffix names both the object and its picture, and the frames run from shut
            // to open.
            var machine = WithLid("Transfo2", Glow("glow-round", 0, sparkleReach: 0.9f),
                [.. ((string[])["", "-opening-1", "-opening-2", "-open"]).Select(static stage => new SceneObject($"Hatch{stage}") { new Sprite($"basket/machine-exchange{stage}") })]);
            // Between them a "1" is written.
            machine.Add(new SceneObject("Top", y: 0.8f));
            machine.Add(new SceneObject("Foot", y: -0.8f));
            return machine;
        });
        // Both children start inactive; BkTrayMgr.CreateSeparation switches on Dots for an
        // unturned copy and Bar for a turned one. The bar's -90 degrees cancel the 90 given to the
        // whole, so the sum line lies level.
        resources.DefineTemplate(Separation, static _ =>
        {
            // The board turns the whole for the line of the sum.
            var bar = new SceneObject("Bar", active: false) { new Sprite(Art + "sum-line") };
            (bar.LocalAngles, bar.LocalScale) = (new(0, 0, -90), new(0.12f, 0.08f, 1));
            return new("Separation") { new SceneObject("Dots", active: false, scale: 0.125f) { new Sprite(Art + "separation") }, bar };
        });
        resources.DefineTemplate(Hand, static _ => new("Hand"));
    }

    public static Template Find(string path) => World.Current.Resources.Template(path)
        ?? throw new InvalidOperationException($"Define the templates of {nameof(BoardTemplates)} before the basket opens.");

    /// <summary>Stretches the pictures of a tray over its cell, whatever scale the tray itself has.</summary>
    public static void FitTray(SceneObject tray, float scale, Vector2 cell)
    {
        tray.LocalScale = new(scale, scale, 1);
        Stretch("Hollow", cell - new Vector2(0.26f, 0.3f));
        Stretch("grill", cell - new Vector2(0.22f));

        // The part's scale undoes the tray's, so Size counts in the units of the cell. At scale
        // 0.5 the part gets 2, and a cell of 4 by 3 gives a Hollow of 3.74 by 2.7. A scale of 0
        // would break the division.
        void Stretch(string name, Vector2 size)
        {
            var part = tray.Child(name);
            part.LocalScale = new(1 / scale, 1 / scale, 1);
            part.Get<StretchedSprite>()!.Size = size;
        }
    }

    /// <summary>Hangs over a column, before the pipes of the machines, and shows a one with its zeros; beyond the millions there is no room for them.</summary>
    public static SceneObject PlaceSign(int column, float x, float columnWidth)
    {
        // Shrinks the picture and number together in columns narrower than 2.6: a width of 1.3
        // gives scale 0.5.
        var sign = new SceneObject($"Place{column}", x, 4.7f, PlaceSignDepth, scale: Math.Min(1, columnWidth / 2.6f));
        // The bare object is still returned, so callers need no null check.
        if (column >= PlaceSigns)
            return sign;
        var worth = NumberText.Build("Worth", 0, 0, 0.42f);
        (worth.Get<TextMesh>()!.Text, worth.Get<TextMesh>()!.Colour) = ("1" + new string('0', column), Colour.FromHex("FFF6DE"));
        sign.Add(new Sprite($"{Art}place-{column}"));
        sign.Add(worth);
        return sign;
    }

    /// <summary>
    /// The slot box and Body hold the same frame objects, so what the box does to a frame shows in
    /// the scene. Frames and glow hang below Body, next to AutoBounce, and move with it.
    /// </summary>
    static SceneObject WithLid(string name, SceneObject glow, params SceneObject[] frames) => new(name)
    {
        new BkSlotBox { m_ASprite = frames, m_ParticuleWriting = glow },
        new SceneObject("Body") { new AutoBounce(), frames, glow },
    };

    // The items lie between the chest and its lid.
    static SceneObject AjarChest(int stage) => new($"Opening{stage}")
    {
        new Sprite($"basket/machine-chest-opening-{stage}"),
        new SceneObject("Lid", z: LidDepth) { new Sprite($"basket/machine-chest-opening-{stage}#lid") },
    };

    /// <summary>
    /// Lies 0.05 nearer than the given depth, so that it shows before the lid or hatch.
    /// </summary>
    static SceneObject Glow(string picture, float depth, float sparkleReach) => new("Writing", z: depth - 0.05f)
    {
        new SceneObject("Glow") { new Sprite(Art + picture), new Pulsor { amplitude = 0.025f, speed = 5 } },
        new SceneObject("Left", -sparkleReach) { new ParticleSystem(sparkles with { Reach = new(0.15f, sparkleReach) }) },
        new SceneObject("Right", sparkleReach) { new ParticleSystem(sparkles with { Reach = new(0.15f, sparkleReach) }) },
    };
}
