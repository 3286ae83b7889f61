namespace Quillfen.Tallyvale;

/// <summary>Covers the screen while one scene gives way to another, and outlives both. This plain one has a shield that opens and closes.</summary>
public class GOLoader : Component
{
    static readonly Colour shade = new(0.5f, 0.5f, 0.5f, 0.5f);

    /// <summary>The screen is covered: the scene may go.</summary>
    public Action? m_ActFadeIn;

    /// <summary>The screen is free again.</summary>
    public Action? m_ActFadeOut;

    /// <summary>The shield. Its size comes from the clips "LoadAnimFI" and "LoadFO" of the object's animator.</summary>
    public SceneObject? m_Bouclier;

    public bool m_IsFadingIn, m_IsFadingOut;

    /// <summary>Height of the shield when it began to open.</summary>
    public float m_ScStartV;

    double clipEnd;

    protected override void OnCreated()
    {
        OutliveScenes();
        m_Bouclier!.SetDrawn(false);
        m_Bouclier.LocalScale = default;
        StartFadeIn();
    }

    protected override void OnFrame()
    {
        PlaceBeforeCamera();
        if (m_IsFadingIn && Clock.Time >= clipEnd)
        {
            m_IsFadingIn = false;
            m_ActFadeIn?.Invoke();
        }
        if (m_IsFadingOut)
            StepFadeOut();
    }

    public virtual void StartFadeIn()
    {
        PlayClip("LoadAnimFI");
        m_IsFadingIn = true;
        m_Bouclier!.SetDrawn(true);
        m_Bouclier.Get<Visual>()!.Colour = shade;
    }

    public virtual void StartFadeOut()
    {
        PlayClip("LoadFO");
        m_IsFadingOut = true;
        m_ScStartV = m_Bouclier!.LocalScale.Y;
    }

    /// <summary>Keeps the loader just before the main camera, also when another scene brings another camera.</summary>
    public void PlaceBeforeCamera() => Owner.Position = Camera.Main.Owner.Position + Vector3.UnitZ;

    protected void OutliveScenes()
    {
        Owner.OutliveScenes();
        World.Scenes.Loaded.Subscribe(this, _ => PlaceBeforeCamera());
    }

    void PlayClip(string name)
    {
        var animator = Get<Animator>()!;
        animator.Play(name);
        clipEnd = Clock.Time + animator.StateLength;
    }

    void StepFadeOut()
    {
        m_Bouclier!.Get<Visual>()!.Colour = shade.WithAlpha(0.5f * m_ScStartV / (2 * m_Bouclier.LocalScale.Y));
        if (Clock.Time < clipEnd)
            return;
        m_IsFadingOut = false;
        m_Bouclier.SetDrawn(false);
        m_ActFadeOut?.Invoke();
    }
}
