using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Keeps the size of an object on the screen while the camera zooms, and shrinks it until it fits the picture.</summary>
[HookOrder(10)]
public sealed class CamOrthoSync : Component
{
    /// <summary>Half-height of the camera that the scale is meant for; 0: the one at the start.</summary>
    public float m_ForcedOri;

    /// <summary>Scale at that half-height; zero: the object's own at the start.</summary>
    public Vector3 m_ForceScaleOri;

    public Vector3 m_ScaleOri;
    public float m_OrthoSizeOri;

    public bool m_Scale = true, m_X = true, m_Y = true, m_Z;

    /// <summary>Shrinks the object until its bounds lie in the picture.</summary>
    public bool m_AdapToScreen;

    /// <summary>Takes the colliders as bounds, not what is drawn.</summary>
    public bool m_Colliderbounds = true;

    public bool m_RecursBounds = true;

    /// <summary>Whose bounds must fit; without one, this object's.</summary>
    public SceneObject? m_GOTOBounds;

    Vector3 designedScale;
    float screenShape;

    protected override void OnStarted()
    {
        m_GOTOBounds ??= Owner;
        m_ScaleOri = designedScale = m_ForceScaleOri != default ? m_ForceScaleOri : Owner.LocalScale;
        m_OrthoSizeOri = m_ForcedOri != 0 ? m_ForcedOri : Camera.Main.HalfHeight;
        screenShape = World.Screen.Shape;
    }

    protected override void OnFrame()
    {
        if (screenShape != World.Screen.Shape)
        {
            screenShape = World.Screen.Shape;
            m_ScaleOri = designedScale; // there may be more room now
        }
        if (m_Scale)
        {
            var zoom = Camera.Main.HalfHeight / m_OrthoSizeOri;
            Owner.LocalScale = m_ScaleOri * new Vector3(m_X ? zoom : 1, m_Y ? zoom : 1, m_Z ? zoom : 1);
        }
        if (m_AdapToScreen)
            Shrink();
    }

    void Shrink()
    {
        var bounds = m_Colliderbounds ? m_GOTOBounds!.BoundsCollider(m_RecursBounds) : m_GOTOBounds!.BoundsRender(m_RecursBounds);
        var fits = Camera.Main.OrthographicBounds().BoundsContainsBounds(bounds, out var scale, m_X, m_Y, m_Z);
        // An object whose middle lies outside the picture fits at no size.
        if (!fits && scale > 0)
            m_ScaleOri *= scale;
    }
}

/// <summary>Marks particles that belong to a synchronised object. Nothing in the game uses this class.</summary>
public sealed class CamOrthoSyncParticle : Component;
