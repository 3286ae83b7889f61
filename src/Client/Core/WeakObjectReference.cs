namespace Vexo;

/// <summary>Names a resource without holding it: it is looked up at every use.</summary>
public class WeakObjectReference<T>(string resourcePath) where T : class
{
    public T? Resource => World.Current.Resources.Asset<T>(resourcePath);
}

public sealed class AudioClipWeakReference(string resourcePath) : WeakObjectReference<AudioClip>(resourcePath);
