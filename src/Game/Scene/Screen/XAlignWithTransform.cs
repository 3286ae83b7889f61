namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Stands below or above another object whenever it is shown.</summary>
public sealed class XAlignWithTransform : Component
{
    /// <summary>Its first child is the one to follow.</summary>
    public SceneObject? m_ParentToFollowOnEnable;

    public SceneObject? m_ToFollow;

    protected override void OnEnabled()
    {
        if (m_ToFollow == null && m_ParentToFollowOnEnable is { Children: [var first, ..] })
            m_ToFollow = first;
        if (m_ToFollow != null)
            Owner.Position = Owner.Position with { X = m_ToFollow.Position.X };
    }
}
