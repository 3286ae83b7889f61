namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Stands below or above another object whenever it is shown. Nothing in the game uses this class.</summary>
public sealed class XAlignWithTransform : Component
{
    /// <summary>Its first child is the one to follow.</summary>
    public SceneObject? m_ParentToFollowOnEnable;

    public SceneObject? m_ToFollow;
    public bool m_FirstAlignment = true;

    protected override void OnEnabled()
    {
        if (m_FirstAlignment)
        {
            if (m_ParentToFollowOnEnable is not { Children: [var first, ..] })
                return; // perhaps next time
            m_ToFollow = first;
            m_FirstAlignment = false;
        }
        Owner.Position = Owner.Position with { X = m_ToFollow!.Position.X };
    }
}
