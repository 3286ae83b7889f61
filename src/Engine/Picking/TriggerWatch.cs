namespace Quillfen.Engine;

/// <summary>Tells the components beside a trigger what has come to touch it and what has left.</summary>
sealed class TriggerWatch
{
    List<(Collider Trigger, Collider Other)> touching = [], before = [];

    public void Step(List<Collider> colliders)
    {
        (touching, before) = (before, touching);
        touching.Clear();
        foreach (var trigger in colliders)
            if (trigger.IsTrigger && HasListener(trigger.Owner))
                Component.Try(trigger, "Trigger test", (watch: this, colliders), static (trigger, step) => step.watch.FindTouching(trigger, step.colliders));

        // The lists are complete before anyone is told: what is told may hide, move and destroy.
        foreach (var pair in before)
            if (!touching.Contains(pair))
                Tell(pair.Trigger, pair.Other, static (component, other) => component.CallTriggerLeft(other));
        foreach (var pair in touching)
            if (!before.Contains(pair))
                Tell(pair.Trigger, pair.Other, static (component, other) => component.CallTriggerEntered(other));
    }

    void FindTouching(Collider trigger, List<Collider> colliders)
    {
        var body = trigger.Owner.GetAbove<Body>();
        foreach (var other in colliders)
            if (other.Owner != trigger.Owner && trigger.Bounds.Touches(other.Bounds) && Outlines.Touch(trigger.Outline, other.Outline)
                && other.Owner.GetAbove<Body>() is var otherBody && otherBody != body)
                touching.Add((trigger, other));
    }

    static bool HasListener(SceneObject owner)
    {
        foreach (var component in owner.Components)
            if ((component.Hooks.Overridden & (Hook.TriggerEntered | Hook.TriggerLeft)) != 0)
                return true;
        return false;
    }

    static void Tell(Collider trigger, Collider other, Action<Component, Collider> call)
    {
        var components = trigger.Owner.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i].IsRunning)
                call(components[i], other);
    }
}
