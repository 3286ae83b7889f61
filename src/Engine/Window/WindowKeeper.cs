using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>
/// Brings the window back when its screen has become too small for it, as with a beamer, or is gone; once there is room again,
/// it has its old place. As long as the screens stay as they are, the user puts it where he likes.
/// </summary>
sealed class WindowKeeper(SystemWindow window)
{
    Rectangle[] screens = SystemWindow.Screens;
    bool isDue;

    /// <summary>Where the window would be if the screen were large, and where it is instead.</summary>
    Rectangle home, refuge;

    /// <summary>To be asked every second.</summary>
    public void Look()
    {
        var now = SystemWindow.Screens;
        // Not at once: some desktops bring their windows back themselves. And who leaves the full screen gets the size from before.
        if (window.IsFull || !now.AsSpan().SequenceEqual(screens))
            (screens, isDue) = (now, true);
        else if (isDue && window.HasOwnPlace)
        {
            isDue = false;
            Settle();
        }
    }

    void Settle()
    {
        var free = window.FreePart;
        if (free.IsEmpty)
            return;
        var place = window.Place;
        var hadToShrink = refuge.Size != home.Size && refuge.Size == place.Size;
        home = hadToShrink ? home : place;
        refuge = WindowPlace.Nearest(home, free, window.Frame);
        if (refuge != place)
            window.Place = refuge;
    }
}
