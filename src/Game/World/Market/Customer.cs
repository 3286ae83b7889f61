namespace Quillfen.Tallyvale;

/// <summary>A small Nubo who looks at a stall, and makes way while something lies there for the child.</summary>
/// <param name="nubo">Which of the ten it is.</param>
/// <param name="goods">What is paid and bought hangs below this.</param>
public sealed class Customer(int nubo, SceneObject goods) : Component
{
    const float WayAside = 3, Pace = 2.4f, StepSeconds = 0.16f;

    /// <summary>Of so many seconds it laughs in the first.</summary>
    const float MoodSeconds = 7;

    readonly string[] standing = [$"nubos/nubo-{nubo}", $"nubos/nubo-{nubo}-happy"], leaving = Steps(nubo, "right"), coming = Steps(nubo, "left");

    Sprite look = null!;
    float home;

    protected override void OnCreated() => (look, home) = (Get<Sprite>()!, Owner.LocalPosition.X);

    protected override void OnFrame()
    {
        var place = Owner.LocalPosition;
        var way = home + (LiesAnything() ? WayAside : 0) - place.X;
        Owner.LocalPosition = place with { X = place.X + Math.Clamp(way, -Pace * Clock.Delta, Pace * Clock.Delta) };
        var mood = (Clock.Time + 1.9f * nubo) % MoodSeconds < 1 ? 1 : 0;
        var step = (int)(Clock.Time / StepSeconds) % 2;
        look.Picture = Math.Abs(way) < 0.01f ? standing[mood] : way > 0 ? leaving[step] : coming[step];
    }

    bool LiesAnything()
    {
        for (var i = 0; i < goods.Children.Count; i++)
            if (goods.Children[i].Get<ItemBase>() != null)
                return true;
        return false;
    }

    static string[] Steps(int nubo, string side) => [$"characters/life/nubo-{nubo}-walk-{side}-1", $"characters/life/nubo-{nubo}-walk-{side}-2"];
}
