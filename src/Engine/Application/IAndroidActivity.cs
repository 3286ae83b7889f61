namespace Quillfen.Engine;

/// <summary>What a game asks of the Android activity that shows it.</summary>
public interface IAndroidActivity
{
    /// <summary>Has the app show this address that is made for it: a store, a browser.</summary>
    void View(string address);
}
