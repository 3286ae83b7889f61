namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Steers a flying thing towards a target and off the straight way. Speeds are in world units per frame.</summary>
public sealed class Steering : Component
{
    public Vector3 velocity, acceleration;
    public float maxSpeed = 0.35f, maxForce = 0.002f;

    /// <summary>What it flies to; without one it stays around itself.</summary>
    public SceneObject? target;

    public bool seekEnabled = true, wanderEnabled = true;

    /// <summary>Slows down near the target instead of flying past it.</summary>
    public bool arriveEnabled;

    public float arrivalDistance = 10, distanceEpsilon = 0.01f;

    public void ApplyForce(Vector3 force) => acceleration += force;

    protected override void OnFrame()
    {
        target ??= Owner;
        var hasArrived = arriveEnabled && Arrive(target);
        if (!hasArrived && seekEnabled)
            Steer(Direction(target.Position - Owner.Position) * maxSpeed, maxForce);
        if (wanderEnabled)
            Wander();

        velocity = Limit(velocity + acceleration, maxSpeed);
        Owner.Position += velocity;
        acceleration = default;
    }

    bool Arrive(SceneObject target)
    {
        var way = target.Position - Owner.Position;
        var distance = way.Length();
        var desired = Direction(way) * maxSpeed;
        if (distance < arrivalDistance)
        {
            if (distance < distanceEpsilon)
                distance = 0;
            desired *= distance / arrivalDistance;
            Log.Info("--------------------------------");
            Log.Info($"Distance: {distance} magnitude: {desired.Length()}");
        }
        Steer(desired, maxForce);
        return distance == 0;
    }

    /// <summary>Pulls towards some point of the picture, another one in every frame.</summary>
    void Wander()
    {
        var reach = 0.9f * Camera.Main.HalfHeight;
        var middle = Camera.Main.Owner.Position with { Z = Owner.Position.Z };
        var point = middle + new Vector3(Chance.Between(-reach, reach), Chance.Between(-reach, reach), 0);
        Steer(Direction(point - Owner.Position) * maxSpeed, 5 * maxForce);
    }

    void Steer(Vector3 desiredVelocity, float force) => ApplyForce(Limit(desiredVelocity - velocity, force));

    static Vector3 Direction(Vector3 way)
    {
        var length = way.Length();
        return length < 0.00001f ? default : way / length;
    }

    static Vector3 Limit(Vector3 vector, float length) =>
        vector.LengthSquared() > length * length ? Direction(vector) * length : vector;
}
