using Quillfen.AccountServices.InputCode;

namespace Quillfen.AccountServices;

/// <summary>Shows the code of a class as the backend has it now, or else as this device remembers it.</summary>
public sealed class ClassCodeDialogController(IAnalytics analytics, ClassCodeDialogView screen, IGroupService groupService) : ScreenController<ClassCodeDialogView>(analytics, screen)
{
    /// <summary>Keeps the sign of waiting from merely flashing.</summary>
    public const float Pause = 0.25f;

    static readonly TimeSpan patience = TimeSpan.FromSeconds(3);

    public async Task DisplayClassCode(ProfileViewData.Group group, View lastView)
    {
        using var limit = TimeLimit.OnWallClock(patience, LifeToken);
        try
        {
            group = await groupService.GetGroupInfo(group.id ?? "", limit.Token).Within(limit.Token);
        }
        catch (Exception e) when (IsAlive)
        {
            var cause = limit.HasExpired ? "Timeout" : "Backend error";
            await After.Seconds(Pause, LifeToken);
            Log.Failure(e, $"{cause} -> using local groupViewData");
        }
        Screen.LastView = lastView;
        Screen.Display(group);
    }
}

/// <summary>The code of a class, large enough to be read from the last bench.</summary>
public sealed class ClassCodeDialogView : View
{
    readonly LocalizedText dialogMessage = new("Quillfen.StatusMenu.ClassCodeDisplayMessage", "");
    readonly Button closeButton = new(), overlayButton = new() { TakesFocus = false };
    readonly CodeDisplayerView codeDisplayerView = new();

    public event Action? OnClose;

    /// <summary>Comes back after a click beside the dialog.</summary>
    public View? LastView { get; set; }

    public SceneObject Build() =>
        Sheet.Around(this, Dialog(dialogMessage, 11, codeDisplayerView.Build().Margin(new(0, 0.4f))), closeButton, overlayButton).Named("Class Code");

    protected override void OnStarted()
    {
        base.OnStarted();
        closeButton.Clicked.Subscribe(this, _ => Close(null));
        overlayButton.Clicked.Subscribe(this, _ => Close(LastView));
    }

    public void Display(ProfileViewData.Group group)
    {
        SetVisible(true);
        Refresh(group);
    }

    public void Refresh(ProfileViewData.Group group)
    {
        codeDisplayerView.Initialize(string.IsNullOrWhiteSpace(group.code) ? "NULL" : group.code);
        dialogMessage.Arguments = [group.name ?? ""];
    }

    void Close(View? next)
    {
        SetVisible(false);
        next?.SetVisible(true);
        OnClose?.Invoke();
    }
}
