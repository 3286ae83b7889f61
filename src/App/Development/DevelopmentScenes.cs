namespace Quillfen.Tallyvale;

/// <summary>Small scenes to look at one thing while it is made: <c>./play --scene NAME</c> opens one.</summary>
public static class DevelopmentScenes
{
    public static readonly SceneDefinition[] All =
    [
        WindowDiary.Definition,
        ScBasketTest.Definition,
        OCR_NbrReco.Definition,
        ScDrawNumber.Definition,
        ScSampleDrawArea.Definition,
        SgSignalSample.Definition,
        Vexo.NumberSentenceToSpeech.Test.TestScene.Definition,
        StoreScene.Definition,
        GalleryScene.Definition,
        SoundMemoryScene.Definition,
        SignInScene.Definition,
        CloudStorageScenes.SignedAccess,
        CloudStorageScenes.Proxy,
    ];
}
