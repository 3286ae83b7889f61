using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Maths.InterpolateFct.Equations;

namespace Quillfen.Tallyvale;

/// <summary>How what was bought or won comes from where it is to the ground before the stall.</summary>
static class GoodsFlight
{
    public static IEnumerator<Wait?> Toss(SceneObject item, Vector3 ground)
    {
        var start = item.LocalPosition;
        var top = start with { X = (start.X + ground.X) / 2, Y = start.Y + Chance.Between(2, 3) };
        yield return Wait.For(AnimationUtils.Move(item, start, top, 0.3f, CubicEaseOut, ExpoEaseOut));
        yield return Wait.Seconds(0.2f);
        yield return Wait.For(Drop(item, ground, seconds: 0.7f));
    }

    public static IEnumerator<Wait?> Drop(SceneObject item, Vector3 ground, float seconds) =>
        AnimationUtils.Move(item, item.LocalPosition, ground, seconds, CubicEaseOut, BounceEaseOut);
}
