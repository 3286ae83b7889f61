using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Remembers for a moment what was touched last.</summary>
public sealed class TouchableRetention(TouchableManager touchableManager) : Component
{
    /// <summary>Seconds for which it remembers.</summary>
    public float m_FollowTime = 1;

    Touchable? m_Touchable;
    double m_StarTime;
    bool m_FollowLastTch;

    protected override void OnFrame()
    {
        var current = touchableManager.CurrentTouchable;
        if (current != null && current != m_Touchable)
            (m_Touchable, m_FollowLastTch) = (current, false);
        if (current == null && m_Touchable != null && !m_FollowLastTch)
            (m_StarTime, m_FollowLastTch) = (Clock.Time, true);
        if (m_FollowLastTch && Clock.Time - m_StarTime > m_FollowTime)
            (m_Touchable, m_FollowLastTch) = (null, false);
    }

    public Touchable? GetTouchable() => m_Touchable is { IsAlive: true } ? m_Touchable : null;

    public T? GetTouchableAs<T>() where T : Touchable => GetTouchable() as T;
}
