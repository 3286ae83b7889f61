namespace Quillfen.Engine;

// Where an object is: x to the right, y up, z away from the camera; angles in degrees, anticlockwise.
public sealed partial class SceneObject
{
    Vector3 localPosition, localAngles, localScale;
    Matrix4x4 matrix;
    bool matrixIsKnown;

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            PlaceChanged();
        }
    }

    /// <summary>Degrees about x, y and z, applied in the order z, x, y.</summary>
    public Vector3 LocalAngles
    {
        get => localAngles;
        set
        {
            if (localAngles == value)
                return;
            localAngles = value;
            PlaceChanged();
        }
    }

    /// <summary>A negative scale mirrors.</summary>
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            PlaceChanged();
        }
    }

    public Quaternion LocalRotation
    {
        get => Angles3.ToRotation(localAngles);
        set => LocalAngles = Angles3.FromRotation(value);
    }

    public Vector3 Position
    {
        get => Parent == null ? localPosition : Vector3.Transform(localPosition, Parent.Matrix);
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? LocalRotation : Parent.Rotation * Parent.Mirror(LocalRotation);
        set => LocalRotation = Parent == null ? value : Parent.Mirror(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 Angles
    {
        get => Parent == null ? localAngles : Angles3.FromRotation(Rotation);
        set => Rotation = Angles3.ToRotation(value);
    }

    /// <summary>The scales from the root down multiplied: exact as long as nothing above is both turned and stretched.</summary>
    public Vector3 Scale
    {
        get => Parent == null ? localScale : Parent.Scale * localScale;
        set => LocalScale = Parent == null ? value : Divide(value, Parent.Scale);
    }

    /// <summary>Leads from this object's space to the world's.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            if (matrixIsKnown)
                return matrix;
            matrix = Matrix4x4.CreateScale(localScale);
            if (localAngles != default)
                matrix *= Matrix4x4.CreateFromQuaternion(LocalRotation);
            matrix.Translation = localPosition;
            if (Parent != null)
                matrix *= Parent.Matrix;
            matrixIsKnown = true;
            return matrix;
        }
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, Matrix);

    /// <summary>An object squeezed to nothing has no inside: every point then lies at its origin.</summary>
    public Vector3 ToLocal(Vector3 world) => Matrix4x4.Invert(Matrix, out var inverse) ? Vector3.Transform(world, inverse) : default;

    /// <summary>What turns left inside a mirrored object turns right outside, and the other way round.</summary>
    Quaternion Mirror(Quaternion rotation)
    {
        var scale = Scale;
        var (x, y, z) = (MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));
        return new(rotation.X * y * z, rotation.Y * x * z, rotation.Z * x * y, rotation.W);
    }

    void PlaceChanged()
    {
        if (!matrixIsKnown)
            return; // nothing below can know its matrix without ours
        matrixIsKnown = false;
        for (var i = 0; i < children.Count; i++)
            children[i].PlaceChanged();
    }

    static Vector3 Divide(Vector3 value, Vector3 by) => new(
        by.X == 0 ? value.X : value.X / by.X,
        by.Y == 0 ? value.Y : value.Y / by.Y,
        by.Z == 0 ? value.Z : value.Z / by.Z);
}
