using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>A loose rock in the wall. It takes the taps that are meant for the gold behind it, and bursts at the first.</summary>
public sealed class GoldDigRock(Sprite picture) : Touchable
{
    public enum State { OnWall, Destroyed, None }

    const float disapearanceDuration = 0.25f;

    /// <summary>Width and height of the shapes, without their shadows.</summary>
    static readonly Vector2[] shapes = [new(0.96f, 0.8f), new(1.1f, 0.66f), new(0.84f, 0.92f), new(0.94f, 0.78f), new(1.2f, 0.64f), new(0.88f, 0.82f), new(1.02f, 0.88f), new(0.92f, 0.9f)];

    static readonly Template[] rockPrefabs = [.. shapes.Select(static (size, i) => new Template($"Rock{i + 1}", _ => Build(i + 1, size)))];

    static readonly SoundThrottle burstSound = new(0.05f);

    public readonly Sprite picture = picture;
    public State state;

    float startTime, scaleBase;
    ParticleSystem? burst;

    public static GoldDigRock CreateInstance(SceneObject parent, Vector3 localPosition)
    {
        var rock = rockPrefabs[Chance.Whole(0, rockPrefabs.Length)].Copy(parent).Get<GoldDigRock>()!;
        rock.Owner.LocalPosition = localPosition;
        rock.scaleBase = Chance.Between(1, 2);
        rock.SetSize(rock.scaleBase);
        return rock;
    }

    // The shards keep their size while the rock shrinks, so only the child is scaled.
    static SceneObject Build(int number, Vector2 size)
    {
        var picture = new Sprite($"{MineScene.Art}rock-{number}");
        return new($"Rock{number}") { new GoldDigRock(picture), new SceneObject("Picture") { picture, new CapsuleCollider(size.X, size.Y) } };
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Disappear(bursts: true);
    }

    public void Disappear(bool bursts)
    {
        if (state != State.OnWall)
            return;
        (state, startTime) = (State.Destroyed, Clock.Time);
        Owner.SetHittable(false);
        burstSound.Play(Sounds.RockExplose, 0.4f);
        if (!bursts)
            return;
        var effect = MineLevel.Burst();
        Owner.Add(effect);
        effect.Position = effect.Position with { Z = MineLevel.BeforeRocks };
        burst = effect.Get<ParticleSystem>()!;
        burst.Play();
    }

    public override void ManualUpdate()
    {
        if (state != State.Destroyed)
            return;
        var elapsed = Clock.Time - startTime;
        SetSize(elapsed < disapearanceDuration ? InterpolateFct.BackEaseIn(elapsed, scaleBase, -scaleBase, disapearanceDuration) : 0);
        if (elapsed >= disapearanceDuration && burst is not { IsPlaying: true })
            Owner.Destroy();
    }

    void SetSize(float size) => picture.Owner.LocalScale = new(size, size, 1);
}
