/*
 * Keeps the ways in which a device may be turned and hands them to the current screen when Apply
 * is called; by default both landscape directions are allowed and both portrait ones are not.
 */
namespace Zumlo.Family;

/// <summary>How a device that can be turned may be held once the game has begun.</summary>
public sealed class OrientationSettings
{
    /// <summary>
    /// Apply does not look at this flag, so a caller that wants it honoured tests it first.
    /// </summary>
    public bool forceOrientationOnIntroFlowComplete = true;
    public ScreenOrientation screenOrientation = ScreenOrientation.AutoRotation;
    public bool autorotateToLandscapeLeftAllowed = true, autorotateToLandscapeRightAllowed = true;
    public bool autorotateToPortraitAllowed, autorotateToPortraitUpsideDownAllowed;

    public void Apply()
    {
        var screen = World.Current.Screen;
        screen.AllowRotation(ScreenOrientation.LandscapeLeft, autorotateToLandscapeLeftAllowed);
        screen.AllowRotation(ScreenOrientation.LandscapeRight, autorotateToLandscapeRightAllowed);
        screen.AllowRotation(ScreenOrientation.Portrait, autorotateToPortraitAllowed);
        screen.AllowRotation(ScreenOrientation.PortraitUpsideDown, autorotateToPortraitUpsideDownAllowed);
        screen.Orientation = screenOrientation;
    }
}
