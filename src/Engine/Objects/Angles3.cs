namespace Quillfen.Engine;

/// <summary>Turns angles in degrees into rotations and back.</summary>
public static class Angles3
{
    public static Quaternion ToRotation(Vector3 degrees)
    {
        var radians = Vector3.DegreesToRadians(degrees);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    /// <summary>Every angle of the answer lies from 0 up to, but not including, 360.</summary>
    public static Vector3 FromRotation(Quaternion q)
    {
        var sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1f, 1f);
        float x, y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(MathF.PI / 2, sinX);
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            x = MathF.Asin(sinX);
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new(Normalise(x), Normalise(y), Normalise(z));
    }

    static float Normalise(float radians)
    {
        var degrees = float.RadiansToDegrees(radians) % 360;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
