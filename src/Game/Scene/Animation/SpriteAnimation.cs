namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>A flip-book: shows one sprite after another.</summary>
public sealed class SpriteAnimation : Component
{
    /// <summary>One for each frame; when empty, all sprites below the object.</summary>
    public List<Sprite> sprites = [];

    /// <summary>
    /// In their place: a flip-book on a sprite that several animations share. Until its next picture has its pixels, the last one stays, whichever of them showed it.
    /// </summary>
    public (Sprite On, string Pictures, int Frames)? flipBook;

    /// <summary>Seconds for the whole sequence.</summary>
    public float duration = 1;

    public bool loop, play;

    /// <summary>A sequence that does not loop ends on its first picture instead of its last.</summary>
    public bool resetFrameOnAnimationEnd;

    float durationLast, frameDuration, elapsed;
    int frameOld, frameCount;
    bool playLast;

    public int Frame { get; set; }

    int FramesNow => flipBook?.Frames ?? sprites.Count;

    public bool PlayUp => play && !playLast;
    public bool PlayDown => !play && playLast;

    protected override void OnStarted()
    {
        if (sprites.Count == 0)
            sprites = Owner.GetAllBelow<Sprite>(includeInactive: true);
        playLast = !play;
        SetUpFrames();
    }

    protected override void OnFrame()
    {
        if (FramesNow != frameCount)
            SetUpFrames();
        if (frameCount == 0)
            return;
        if (duration != durationLast)
            TakeDuration();

        var wasPlaying = play;
        if (play)
            Advance();
        Frame = Math.Clamp(Frame, 0, frameCount - 1);
        if (flipBook is { } book)
            (book.On.Picture, book.On.Frame) = (book.Pictures, Frame);
        for (var i = 0; i < sprites.Count; i++)
            sprites[i].Enabled = i == Frame;
        if (wasPlaying && Frame != frameOld)
            PlayEffects();
        frameOld = Frame;
    }

    protected override void OnDisabled() => elapsed = 0;

    void SetUpFrames()
    {
        foreach (var sprite in sprites)
            sprite.Enabled = false;
        Frame = 0;
        frameCount = FramesNow;
        TakeDuration();
    }

    void TakeDuration()
    {
        durationLast = duration;
        frameDuration = duration / frameCount;
    }

    void Advance()
    {
        elapsed += Clock.Delta;
        if (elapsed < frameDuration)
            return;
        elapsed -= frameDuration;
        if (++Frame < frameCount)
            return;
        if (loop || resetFrameOnAnimationEnd)
            Frame = 0;
        play = loop;
    }

    /// <summary>A picture may carry an effect, which plays as long as the picture shows.</summary>
    void PlayEffects()
    {
        for (var i = 0; i < sprites.Count; i++)
            if (sprites[i].Owner.GetBelow<ParticleSystem>() is { } effect)
                if (i == Frame)
                    effect.Play();
                else
                    effect.Stop();
    }
}
