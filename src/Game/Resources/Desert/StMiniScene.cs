namespace Quillfen.Tallyvale;

/// <summary>One stretch of the desert: a few rocks, and the tortoise at its end.</summary>
public sealed class StMiniScene(SceneObject ground, StToolBlocker blocker)
{
    public readonly SceneObject m_GO = ground;
    public readonly StToolBlocker m_ToolBlocker = blocker;
    public readonly List<StGeneratorRock> m_LGenerator = [];

    /// <summary>How far the camera goes in it.</summary>
    public float m_XMin, m_XMax;

    public float Middle => (m_XMin + m_XMax) / 2;

    public List<ItemBase> LyingStones() => [.. m_LGenerator.SelectMany(static rock => rock.GetLItemToCollect())];
}
