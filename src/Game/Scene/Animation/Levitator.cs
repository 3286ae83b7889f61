namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets an object bob up and down.</summary>
public sealed class Levitator : Swinging
{
    /// <summary>Without it the object swings about where it is, and so drifts away.</summary>
    public bool useOriginalY = true;

    float originalY;

    public void SetY(float y) => originalY = y;

    protected override void OnCreated()
    {
        base.OnCreated();
        originalY = Owner.LocalPosition.Y;
    }

    protected override void OnFrame()
    {
        var place = Owner.LocalPosition;
        var middle = useOriginalY ? originalY : place.Y;
        Owner.LocalPosition = place with { Y = middle + Swing() };
    }

    /// <summary>Brings the object back to its height in half a second.</summary>
    public IEnumerator<Wait?> ResetPosition()
    {
        const float duration = 0.5f;
        var start = Owner.LocalPosition.Y;
        for (var passed = 0f; passed < duration;)
        {
            passed += Clock.Delta;
            var y = float.Lerp(start, originalY, Math.Min(passed / duration, 1));
            Owner.LocalPosition = Owner.LocalPosition with { Y = y };
            yield return null;
        }
    }
}
