namespace Quillfen.Engine.Tests;

public class SameResultTests
{
    /// <summary>Falls when it is tapped, and is thrown up again by chance.</summary>
    sealed class Apple : Component
    {
        protected override void OnStarted() => Run(Hop());

        protected override void OnFrame()
        {
            if (World.Input.MousePressed && World.Physics.HitOnScreen(World.Input.MousePosition)?.Owner == Owner)
                Get<Body>()!.IsKinematic = false;
        }

        IEnumerator<Wait?> Hop()
        {
            while (true)
            {
                yield return Wait.Seconds(Chance.Between(0.1f, 0.6f));
                Get<Body>()!.Velocity += new Vector3(Chance.Between(-5, 5), Chance.Between(0, 9), 0);
            }
        }
    }

    static int[] Play(int seed)
    {
        using var game = new HeadlessGame(seed: seed);
        game.Add(new("camera", z: -20) { new Camera() });
        game.Add(new("ground", 0, -4) { new BoxCollider(30, 1) { IsSolid = true } }).LocalAngles = new(0, 0, 7);
        var things = new List<SceneObject>();
        for (var i = 0; i < 30; i++)
        {
            var apple = new SceneObject("apple", i % 6 * 2 - 5, i / 6, -i)
            {
                new Apple(), new CircleCollider(0.4f), new Body { IsKinematic = true },
                new ParticleSystem(new() { Pictures = ["dust"], Rate = 30, Loops = true, Speed = new(1, 3), Gravity = 5 }),
            };
            things.Add(game.Add(apple));
        }
        foreach (var thing in things)
            game.Tap(thing);
        game.Run(3);

        var numbers = new List<float>();
        foreach (var thing in things)
        {
            var bounds = thing.Get<ParticleSystem>()!.Bounds;
            numbers.AddRange([thing.Position.X, thing.Position.Y, bounds.Min.X, bounds.Min.Y, bounds.Max.X, bounds.Max.Y]);
        }
        return [.. numbers.Select(BitConverter.SingleToInt32Bits)];
    }

    [Fact]
    public void The_same_input_gives_the_same_positions_to_the_last_bit()
    {
        var first = Play(seed: 7);
        Assert.Equal(first, Play(seed: 7));
        Assert.NotEqual(first, Play(seed: 8));
    }
}
