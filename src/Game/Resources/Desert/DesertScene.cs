/*
 * Builds the object tree of the stone desert from two resource tables, one for scenery and one for
 * rock shapes. One ParallaxMgr is shared by the landscape, which places the layers, and by
 * StStage, which runs the play. Rocks, fissures and the tortoise are handed to the stage as
 * templates, while scenery, packer, accountant and bees are built at once. The small helpers below
 * each make one part of that tree.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The stone desert: mesas and dunes without an end, and three kinds of stretches that take turns.</summary>
public static class DesertScene
{
    /// <summary>
    /// Start of the picture names here and in DesertRock.
    /// </summary>
    internal const string Art = "stages/desert/";

    public static SceneObject Build(Resources resources)
    {
        // Landscape and StStage must get the same instance, or rocks and background would reckon
        // with different positions.
        var geometry = new ParallaxMgr();
        var land = new Landscape(geometry, firstView: 0);
        // One row for each kind of stretch. The number of rows sets the period of the scenery:
        // with three rows, the second stands at one StretchLength and comes again at four.
        var decor = resources.Table<Placement[][]>("stages/desert");
        // Made ahead of the tree because each goes in twice, as a child of the stage and as a
        // field of StStage.
        var (leftWall, rightWall) = (new SceneObject("LeftWall"), new SceneObject("RightWall"));
        return new("StStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new StStage
            {
                m_ParallaxMgr = geometry,
                m_AModel = [.. resources.Table<DesertRock[]>("stages/desert-rocks").Select(static rock => new Template(rock.Picture, _ => rock.Build()))],
                m_LFissurePrefabs = [.. Enumerable.Range(1, 3).Select(DesertRock.Crack)],
                m_ToolModel = new("ToolBlocker", static _ => Tortoise()),
                m_LeftWall = leftWall,
                m_RightWall = rightWall,
            },
            Landscape.Background(),
            leftWall,
            rightWall,
            land.Layer($"{Art}desert-1-sky", motion: 10, order: 10),
            land.EndlessLayer($"{Art}desert-2-mesas", motion: 9.4f, order: 9.4f),
            land.EndlessLayer($"{Art}desert-3-buttes", motion: 8.4f, order: 8.4f),
            land.Piece(new("shimmer", 0, -0.55f, 8.4f, 1, 0, 0), Shimmer()),
            land.EndlessLayer($"{Art}desert-4-dunes", motion: 0, order: 8),
            decor.Select((things, turn) => land.Piece(
                new($"stretch {turn + 1}", turn * StStage.StretchLength, 0, 0, 1, 0, 0), Scenery(things, turn), period: decor.Length * StStage.StretchLength)),
            land.Piece(new("tumbleweed", -14, -1.3f, 0, 0.6f, 0, 0), Tumbleweed()),
            // Further back than the rocks, and left of the tortoise's bubble.
            new SceneObject("StoneDecor")
            {
                land.Piece(new("packer", 0, -2.1f, 0, 0.8f, 0, 0), Walker(ToolTemplates.Packer(Model.Stone, coins: 2, bubble: new(1.2f, 3.8f)), x: 0)),
                land.Piece(new("accountant", 0, -1.9f, 0, 0.8f, 0, 0), Walker(ToolTemplates.Accountant(Accountant(), "desert", "rock", seatHeight: 0.78f), x: -3.3f)),
            },
            land.EndlessLayer($"{Art}desert-5-plants", motion: -3, order: -3),
            BeeSwarm.Build(),
        };
    }

    /// <summary>
    /// DesertGate gets both objects and switches them by the stretch it stands in, so arch and
    /// hollow must be siblings that can be hidden separately. The view behind the arch is chosen by
    /// row: turn 0 shows blocker-view-1, and a fourth row would need a fourth picture.
    /// </summary>
    static SceneObject Scenery(Placement[] things, int turn)
    {
        var arch = new SceneObject("Gate", 6.5f, -2.6f, 0.5f, scale: 0.92f)
        {
            new Sprite($"{Art}blocker-gate"),
            new SceneObject("View", z: 0.1f) { new Sprite($"{Art}blocker-view-{turn + 1}") },
        };
        var hollow = new SceneObject("Hollow", 6.1f, -3.05f, 0.4f, active: false, scale: 0.72f) { new Sprite($"{Art}blocker-gone") };
        return new("Scenery") { new DesertGate(arch, hollow), arch, hollow, things.Select(Decor) };
    }

    static SceneObject Decor(Placement place)
    {
        // The picture sits in a child so that its movement leaves the place and scale from the
        // table alone.
        var body = new SceneObject("Body") { new Sprite(Art + place.Picture) };
        var thing = new SceneObject(place.Picture, place.X, place.Y, place.Z, scale: place.Scale) { body };
        // The sway goes on the body itself, but the meerkats' animator goes on the parent, because
        // its clip looks for a child called Body.
        if (place.Picture == "decor-desert-flowers")
            body.Add(new Sway { Bend = 4 });
        else if (place.Picture == "decor-meerkats") // they stretch to see further
            thing.Add(new Animator(new Clip(loops: true)
                .Scale("Body", (0, Vector3.One), (2.5f, Vector3.One), (2.75f, new(0.96f, 1.14f, 1)), (4, new(0.96f, 1.14f, 1)), (4.3f, Vector3.One))));
        return thing;
    }

    static SceneObject Shimmer()
    {
        const float width = 18;
        var glow = new Clip(loops: true);
        var shimmer = new SceneObject("Shimmer", z: -0.1f) { new Passing { Speed = 0.3f, Reach = width / 2 } };
        // Three copies side by side cover 54 units, from -27 to 27. A shift by 18 puts a copy
        // exactly where its neighbour was, and the reach of 9 to either side adds up to that.
        for (var i = -1; i <= 1; i++)
        {
            shimmer.Add(new SceneObject($"Part {i}", i * width) { new Sprite($"{Art}desert-shimmer") });
            // The name must match the part above, or the clip has nothing to fade. It ends at the
            // alpha it began with, so the loop shows no jump.
            glow.Alpha($"Part {i}", (0, 0.4f), (3, 1), (6, 0.4f));
        }
        shimmer.Add(new Animator(glow));
        return shimmer;
    }

    /// <summary>
    /// The outer object travels while Body hops and turns, so the two movements do not overwrite
    /// each other. In 1.2 seconds it makes a high hop, a low one and one full turn, and ends as it
    /// began.
    /// </summary>
    static SceneObject Tumbleweed() => new("Tumbleweed", z: 1.2f)
    {
        new Passing { Speed = 2, Reach = 30 },
        new Animator(new Clip(loops: true)
            .Position("Body", (0, default), (0.35f, new(0, 0.6f, 0)), (0.7f, default), (0.95f, new(0, 0.25f, 0)), (1.2f, default))
            .Angle("Body", (0, 0), (1.2f, -360))),
        new SceneObject("Body") { new Sprite($"{Art}decor-tumbleweed") },
    };

    /// <summary>Its looks stand in the gate, far to the right of the place that the stage gives it.</summary>
    static SceneObject Tortoise()
    {
        // Needs StStage.Inst, which is why Build wraps this method in a template instead of
        // calling it while the stage is still being put together. Of the three looks, only Buyable
        // takes taps.
        return new("ToolBlocker")
        {
            new StToolBlocker(StStage.Inst!) { m_PosCostBubble = new(-3.55f, 3.15f, -0.5f), m_CostBubleIsOnLeft = true },
            Look("Opened", new Sprite("StToolBlocker: Opened"), new Animator(new Clip(loops: true)
                .Scale("Body/Head", (0, Vector3.One), (1.8f, new(1, 1.05f, 1)), (3.6f, Vector3.One)))),
            Look("Buyable", new Sprite("StToolBlocker: Buyable"), new ButClickOnMe(), new BoxCollider(4.6f, 2.8f) { Centre = new(-0.4f, 1.3f, 0) }),
            Look("Constructing", new FlipBook("StToolBlocker: Constructing", seconds: 0.5f)),
        };

        static SceneObject Look(string state, Sprite head, params Component[] parts)
        {
            var look = new SceneObject(state, 6.05f, -0.63f, 0.05f)
            {
                new SceneObject("Body", scale: 0.8f) { new Sprite($"{Art}blocker-tortoise"), new SceneObject("Head", z: -0.005f) { head } },
            };
            // The parts go on the look itself, not on its body, so the path Body/Head in the clip
            // starts from the right object.
            foreach (var part in parts)
                look.Add(part);
            return look;
        }
    }

    /// <summary>
    /// The braces after m_Logic set fields of the logic that the tool already has; they do not make
    /// a new one. The price is 4 coins.
    /// </summary>
    static StToolAccountant Accountant() => new()
    {
        resource = Model.Stone,
        m_Logic = { m_Cost = 4, m_CostModelName = Model.Coin },
        m_PosCostBubble = new(1.2f, 4.15f, -0.5f),
    };

    /// <summary>Carries a tool, and may lag behind its place in the landscape.</summary>
    static SceneObject Walker(SceneObject tool, float x)
    {
        // Replaces whatever position the tool came with. The offset lies on the tool, so the
        // walker around it can be moved without losing it: the accountant stays 3.3 to the left of
        // its walker.
        tool.LocalPosition = new(x, 0, 0.3f);
        return new("Walker") { tool };
    }
}
