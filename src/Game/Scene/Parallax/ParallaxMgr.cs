namespace Quillfen.Tallyvale.Core.Parallax;

/// <summary>The depth of one stage's landscape: how things slide as the camera moves, and how high the ground lies.</summary>
public sealed class ParallaxMgr : Component
{
    public Vector3 m_OriCamPos = new(0, 0, -10);

    /// <summary>Depth of the far plane; what lies there stands still on the screen.</summary>
    public float ZMax = 10;

    /// <summary>Depth of the near plane, where things slide most.</summary>
    public float ZMin = -10;

    public float FactXAtZMin = -10, FactYAtZMin = -10;

    /// <summary>Heights of the ground at the far and at the near plane.</summary>
    public float YHorizon, YNear = -8;

    public float m_CamXMin = 10, m_CamXMax = 25;

    /// <summary>How far the camera may go beyond either end before it bounces back.</summary>
    public float XDepassementMax = 3;

    /// <summary>Width of the screen divided by its height; it changes with the window.</summary>
    public static float m_ScreenRatio => World.Current.Screen.Shape;

    /// <summary>The manager of the nearest object above this one.</summary>
    public static ParallaxMgr? FindParallaxMgr(SceneObject thing) => thing.Parent?.GetAbove<ParallaxMgr>();

    /// <summary>Where a thing is now that was recorded at a place while the camera stood at another.</summary>
    public Vector3 ComputePosFromCam(Vector3 oriPos, Vector3 oriCamPos)
    {
        var nearness = Nearness(oriPos.Z);
        var way = Camera.Main.Owner.Position - oriCamPos;
        return oriPos + new Vector3(way.X * (1 + nearness * FactXAtZMin), way.Y * (1 + nearness * FactYAtZMin), 0);
    }

    /// <summary>Where the camera has a thing in the middle of its view, or as near to it as the stage goes.</summary>
    public float CameraXBefore(Vector3 place)
    {
        var view = Camera.Main.Owner.Position.X;
        return Math.Clamp(view + (view - place.X) / (Nearness(place.Z) * FactXAtZMin), m_CamXMin, m_CamXMax);
    }

    float Nearness(float z) => Math.Clamp((z - ZMax) / (ZMin - ZMax), 0, 1);

    /// <summary>The depth at which the ground has this height.</summary>
    public float ComputeZFromY(float y) =>
        ZMax + (ZMin - ZMax) * (Math.Clamp(y, YNear, YHorizon) - YHorizon) / (YNear - YHorizon);

    public float GetYGround(float z) => YHorizon + (YNear - YHorizon) * (z - ZMax) / (ZMin - ZMax);

    /// <summary>Moves decor that was left far behind to the right, so that the landscape never runs out.</summary>
    public void RelocateEltOutOfFOV_Conditional(ParallaxScript element)
    {
        var farness = Math.Clamp((element.m_OriPos.Z + 3) / 13, 0, 1);
        var reach = (3 - 2 * farness) * Camera.Main.HalfHeight * m_ScreenRatio;
        if (element.GetSpritePosRight() - m_CamXMin < -reach)
            element.m_OriPos.X += 140 - 126 * farness + Chance.Between(0, 2);
    }
}
