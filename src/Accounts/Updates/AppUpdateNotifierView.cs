namespace Quillfen.AccountServices.AppVersion.UpdateNotifier;

public enum AppUpdateNotifierViewState { UpToDate = 0, AvailableUpdate = 1, AvailableUpdateSeen = 2 }

public interface IAppUpdateNotifierView
{
    event Action? OnClick;

    AppUpdateNotifierViewState State { get; set; }
}

/// <summary>A round notice with an arrow. It beats while there is a new version of which nobody has read.</summary>
public sealed class AppUpdateNotifierView : View, IAppUpdateNotifierView
{
    const string Pictures = "family/status/update-";

    readonly Button button = new() { Interactable = false };
    readonly Image image = new(Pictures + "none");

    public event Action? OnClick;

    public AppUpdateNotifierViewState State
    {
        get;
        set
        {
            field = value;
            button.Interactable = value != AppUpdateNotifierViewState.UpToDate;
            image.Picture = Pictures + value switch
            {
                AppUpdateNotifierViewState.AvailableUpdate => "new",
                AppUpdateNotifierViewState.AvailableUpdateSeen => "seen",
                _ => "none",
            };
        }
    }

    public SceneObject Build() =>
        Stack(Picture(image)).Named("Update").Sized(1.26f, 1.26f).As(button, inFocus: 0.05f).With(this).Spoken(AppUpdateNotifierViewController.TitleKey);

    protected override void OnStarted()
    {
        base.OnStarted();
        button.Clicked.Subscribe(this, _ => OnClick?.Invoke());
    }

    protected override void OnFrame() =>
        image.Owner.LocalScale = new(State == AppUpdateNotifierViewState.AvailableUpdate ? 1 + 0.04f * (float)Math.Sin(4 * Clock.Time) : 1);
}
