using Zumlo.Family;

namespace UserDialogSystem;

/// <summary>The dialog system of the family layer as one object.</summary>
public static class FamilyDialogs
{
    public const string CanvasTemplate = "ZumloFamily/UserDialogCanvas";

    /// <param name="more">Providers of further dialogs.</param>
    public static SceneObject Build(UserDialogManager manager, Resources resources, params IEnumerable<Component> more)
    {
        resources.DefineTemplate(CanvasTemplate, static _ => Layouts.FullScreen().Named("UserDialogCanvas"));
        resources.DefineTemplate(UserChoiceDialog.Template, static _ => new UserChoiceDialog().Build());
        resources.DefineTemplate(ParentsGateDialog.Template, static _ => new ParentsGateDialog().Build());
        resources.DefineTemplate(BrowserDialog.Template, static _ => new BrowserDialog().Build());
        resources.DefineTemplate(RateAppDialog.Template, static _ => new RateAppDialog().Build());

        // Below this object a dialog outlives the scene in which it was asked for.
        var root = new SceneObject("UserDialogs");
        var settings = new UserDialogSettings(root);
        return root.With(
        [
            manager,
            new UserChoiceDialogProvider { settings = settings },
            new ParentsGateDialogProvider { settings = settings },
            new BrowserDialogProvider { settings = settings },
            new RateAppDialogProvider { settings = settings },
            .. more,
        ]);
    }
}
