namespace Quillfen.Tallyvale;

/// <summary>The imaging library at work on one picture, with every stage shown beside the one before.</summary>
public sealed class SgSignalSample(PixelPicture m_Texture) : Component
{
    const float Blur = 2, Threshold = 0.9f;

    static readonly Colour red = new(1, 0, 0);

    SgSignal<float>? m_SignalRed, m_SignalFuzz, m_SignalThresh;
    SgSignal<int>? m_SignalRegion, m_SignalBorder;
    SgSignal<Colour>? m_ImageOriginal, m_ImageRed, m_ImageFuzz, m_ImageThresh, m_ImageRegion, m_ImageBorder;
    PixelPicture? m_TextureRed, m_TextureFuzz, m_TextureThresh, m_TextureRegion, m_TextureBorder;

    public static SceneDefinition Definition { get; } = new("Imaging", static _ =>
    {
        var picture = PixelPicture.Of(World.Current.Pictures.Find("items/apple-10"), 320, 240, Colour.White);
        return [.. Workbench.Screen("A picture, its red, that blurred, where that is dark; below, the areas of the dark and their outlines."), new("Sample") { new SgSignalSample(picture) }];
    });

    protected override void OnStarted()
    {
        SgColor.ColorFromTexture(out m_ImageOriginal, m_Texture);
        SgColor.FloatFromColor(ref m_SignalRed, m_ImageOriginal, 1, 0, 0, 0);
        SgColor.ColorFromFloat(ref m_ImageRed, m_SignalRed, 0, 1, Colour.Black, red);
        SgColor.TextureFromColor(ref m_TextureRed, m_ImageRed);

        SgConvolve.GaussianFuzz(ref m_SignalFuzz, m_SignalRed, Blur);
        SgColor.ColorFromFloat(ref m_ImageFuzz, m_SignalFuzz, 0, 1, Colour.Black, red);
        SgColor.TextureFromColor(ref m_TextureFuzz, m_ImageFuzz);

        SgMorpho.ThresholdMin(ref m_SignalThresh, m_SignalFuzz, Threshold);
        SgColor.ColorFromFloat(ref m_ImageThresh, m_SignalThresh, 0, 1, Colour.Black, Colour.White);
        SgColor.TextureFromColor(ref m_TextureThresh, m_ImageThresh);

        SgRegionMap.ConnexRegions(ref m_SignalRegion, out _, m_SignalThresh);
        Log.Info($"Number of regions in image : {m_SignalRegion.GetData().Where(static label => label != 0).Distinct().Count()}");
        SgColor.ColorFromRegion(ref m_ImageRegion, m_SignalRegion);
        SgColor.TextureFromColor(ref m_TextureRegion, m_ImageRegion);

        m_SignalBorder = new(m_SignalRegion.GetSize());
        foreach (var cell in SgFollowEdge.FindAllEdges(m_SignalThresh).SelectMany(static outline => outline.m_LP))
            m_SignalBorder.Set(cell, m_SignalRegion.Get(cell));
        SgColor.ColorFromRegion(ref m_ImageBorder, m_SignalBorder);
        SgColor.TextureFromColor(ref m_TextureBorder, m_ImageBorder);
    }

    protected override void OnFrame()
    {
        var (screen, size) = (World.Screen, new Vector2(World.Screen.Width / 4, World.Screen.Height / 3));
        ReadOnlySpan<PixelPicture> stages = [m_Texture, m_TextureRed!, m_TextureFuzz!, m_TextureThresh!, m_TextureRegion!, m_TextureBorder!];
        for (var i = 0; i < stages.Length; i++)
            screen.Overlay.Picture(stages[i], new((i % 4 + 0.5f) * size.X, screen.Height - (i / 4 + 0.5f) * size.Y), size);
    }
}
