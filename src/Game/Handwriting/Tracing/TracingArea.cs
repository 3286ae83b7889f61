using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Tuto;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>How a tracing area looks: beads, markers, a hand of its own, and petals at the end.</summary>
public static class TracingArea
{
    /// <summary>Shows a picture in letter units.</summary>
    const float PictureScale = 100 / NbrDrawLetter.PixelsPerUnit;

    /// <summary>Of a bead that is still to be traced: in yellow and in grey its paler colour alone hardly shows.</summary>
    const float SizeToTrace = 0.6f;

    const string Bead = "screens/basket/write-trail", Glow = "screens/basket/write-tutor";

    static readonly ParticleSettings petals = new()
    {
        Pictures = ["screens/basket/write-burst"],
        Burst = 26,
        Reach = new(0.4f, 0.8f),
        Lifetime = new(0.4f, 0.5f),
        Speed = new(2.5f, 5.5f),
        Size = new(0.7f, 1.2f),
        Angle = new(0, 360),
        Spin = new(-400, 400),
        Gravity = 4,
        SizeOverLife = new((0, 0.4f), (0.2f, 1), (1, 0.6f)),
    };

    static readonly ParticleSettings sparkles = petals with { Pictures = ["screens/basket/basket-sparkle"], Burst = 10, Size = new(0.4f, 0.7f), Gravity = 0 };

    /// <summary>
    /// An object with an <see cref="NbrDrawMgr"/> and a <see cref="BoxCollider"/> of one letter unit.
    /// What it shows lies up to 3 of its own units of depth before it, and the hand 1.1 more.
    /// </summary>
    public static SceneObject Build(string name = "DrawArea")
    {
        var area = new NbrDrawMgr
        {
            GOTutorTrail = new("TutorTrail", static _ => Picture("TutorTrail", Bead, order: 0, SizeToTrace)),
            GOFingerTrail = new("FingerTrail", static _ => Picture("FingerTrail", Bead, order: 2)),
            GOTutorHead = Marker("TutorHead", Glow, order: 1),
            GOSubTutorHead = Marker("SubTutorHead", Glow, order: 1),
            GOFingerHead = Marker("FingerHead", "screens/basket/write-finger", order: 3),
            GOExplosion = new("Explosion", static _ => Explosion()),
            GODirectory = new("Directory"),
            m_HandTuto = HintHand.BuildLoose(),
        };
        return new(name) { area, new BoxCollider(), area.GODirectory, area.GOTutorHead, area.GOSubTutorHead, area.GOFingerHead, area.m_HandTuto };
    }

    static SceneObject Picture(string name, string picture, int order, float size = 1) => new(name, scale: size * PictureScale) { new Sprite(picture) { SortingOrder = order } };

    static SceneObject Marker(string name, string picture, int order)
    {
        var breathing = Picture("Picture", picture, order);
        breathing.Add(new Pulsor { amplitude = 0.06f * PictureScale, speed = 6 });
        return new(name, active: false) { breathing };
    }

    static SceneObject Explosion() => new("Explosion", scale: PictureScale)
    {
        new ParticleSystem(petals),
        new SceneObject("Sparkles") { new ParticleSystem(sparkles) },
        new TimedAutodestroy { m_Duration = 1 },
    };
}
