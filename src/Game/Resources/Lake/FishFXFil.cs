namespace Quillfen.Tallyvale;

/// <summary>A fishing line: it hangs from the tip of the rod, and is turned and stretched so that its float stays where it lies.</summary>
public sealed class FishFXFil : Component
{
    /// <summary>The length of its picture.</summary>
    const float oriSize = 6;

    /// <summary>How far below the tip of the resting rod the float lies, as the fisherman measures.</summary>
    public float m_SizeFil = 6;

    /// <summary>Hangs at its lower end.</summary>
    public required SceneObject floatOnLine;

    /// <summary>The place of the float, seen from the fisherman.</summary>
    Vector3 m_PosBouchon;

    SceneObject? m_Parent;
    bool m_BlockBouchonPosition = true;

    /// <summary>A float that is let go follows the rod out of the water.</summary>
    public void BlockBouchonPosition(bool blocked) => m_BlockBouchonPosition = blocked;

    /// <summary>The thing itself or that ancestor whose parent has the text in its name.</summary>
    public static SceneObject? GetParent(string text, SceneObject thing) =>
        thing.Parent is not { } parent ? null : parent.Name.Contains(text, StringComparison.Ordinal) ? thing : GetParent(text, parent);

    // Before any animation has moved the rod.
    protected override void OnCreated()
    {
        m_Parent = GetParent("Fishrman", Owner) ?? throw new InvalidOperationException($"{this} belongs to no fisherman.");
        m_PosBouchon = m_Parent.ToLocal(Owner.Position) - m_SizeFil * Vector3.UnitY;
    }

    // Late, or it would lag one frame behind a trembling rod.
    protected override void OnLateFrame()
    {
        if (m_BlockBouchonPosition)
        {
            var way = (Owner.Parent!.ToLocal(m_Parent!.ToWorld(m_PosBouchon)) - Owner.LocalPosition).AsVector2();
            Owner.LocalAngles = new(0, 0, (float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) + 450) % 360);
            Owner.LocalScale = Owner.LocalScale with { Y = way.Length() / oriSize };
        }
        floatOnLine.Position = Owner.ToWorld(-oriSize * Vector3.UnitY);
    }
}
