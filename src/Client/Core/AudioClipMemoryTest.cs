namespace Vexo.Core;

/// <summary>The same kind of sounds, named and held.</summary>
public sealed record TestAsset(AudioClipWeakReference[] weaks, AudioClip?[] strongs);

/// <summary>For a developer who watches the memory: plays a sound that is looked up, or one that is held.</summary>
public sealed class AudioClipMemoryTest(AudioSource audioSource, TestAsset test) : Component
{
    public int i, j;

    public void PlayWeak() => Play(test.weaks[i].Resource);
    public void PlayStrong() => Play(test.strongs[j]);
    public void Clean() => World.UnloadUnusedAssets().Forget("freeing of unused assets");

    void Play(AudioClip? clip)
    {
        audioSource.Clip = clip;
        audioSource.Play();
    }
}
