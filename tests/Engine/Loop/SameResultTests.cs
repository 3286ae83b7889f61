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
            {
                Get<Body>()!.IsKinematic = false;
                Get<Animator>()!.SetTrigger("tapped");
            }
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

    static Animator Wobbling() => new(
        new("hangs", new Clip(loops: true).Angle("leaf", (0, -20), (0.7f, 20), (1.3f, -20)), StateChange.On("tapped", "falls")),
        new("falls", new Clip(loops: true).Position("leaf", (0.3f, new(0.2f, 0.7f, 0)), (0.9f, new(-0.2f, 0.5f, 0)))));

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
                new Apple(), new Sprite("apple"), new CircleCollider(0.4f), new Body { IsKinematic = true }, Wobbling(),
                new SceneObject("leaf") { new Sprite("leaf") },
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
            var leaf = thing.Children[0];
            numbers.AddRange([thing.Position.X, thing.Position.Y, leaf.Position.X, leaf.Position.Y, leaf.Angles.Z, bounds.Min.X, bounds.Min.Y, bounds.Max.X, bounds.Max.Y]);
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
