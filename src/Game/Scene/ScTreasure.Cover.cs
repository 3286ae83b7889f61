using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Core;

// The clouds that hide the scene until it is ready, and fly away when the game begins.
public sealed partial class ScTreasure
{
    /// <summary>The opening cover; below it lie its ten clouds.</summary>
    public SceneObject? m_ImageHideStart;

    /// <summary>Lists the stages that are ready. Nobody needs to read that unless one is missing.</summary>
    public TextMesh? m_LoadingTextStart;

    public Sprite[] NuageStartTab = [];
    public readonly List<Vector3> ListStartNuagePos = [];

    /// <summary>How far the clouds have gone, from 0 to 1.</summary>
    public float StartTransNuage;

    void LayCover()
    {
        if (m_ImageHideStart == null)
            return;
        NuageStartTab = Clouds.Below(m_ImageHideStart);
        ListStartNuagePos.Clear();
        foreach (var cloud in NuageStartTab)
            ListStartNuagePos.Add(cloud.Owner.LocalPosition);
        m_ImageHideStart.Active = true;
    }

    void LiftCover()
    {
        if (m_ImageHideStart is not { Active: true } || !StagePictures.IsCompleted)
            return;
        StartTransNuage += 2 * Clock.Delta;
        if (StartTransNuage < 1)
        {
            foreach (var cloud in NuageStartTab)
                Clouds.FlyAway(cloud, 1 - StartTransNuage);
            return;
        }
        m_ImageHideStart.Active = false;
        Clouds.PutBack(NuageStartTab, ListStartNuagePos);
        StartTransNuage = 0;
    }
}
