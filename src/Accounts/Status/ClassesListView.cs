/*
 * Lists a player's classes, one button to a row, and leads from a pressed row to the dialog with
 * the code of that class. Setting Profile builds the rows anew; each gets a GroupView that keeps
 * its class and a DisplayClassCodeButton that reads it back when pressed.
 */
namespace Quillfen.AccountServices;

/// <summary>Asks which of a player's classes is meant.</summary>
public sealed class ClassesListView(ClassCodeDialogController classCodeDialogController, View waitingView) : View, IProfileView
{
    readonly SceneObject rows = Column().Gap(0.1f);

    public ProfileViewData Profile
    {
        get;
        set
        {
            field = value;
            // The old rows go first, so that a second profile replaces the list instead of
            // lengthening it. Groups that are null leave it empty.
            rows.DestroyChildren();
            rows.Add((value.groups ?? []).Select(RowOf));
        }
    }

    public SceneObject Build() => Sheet.Around(this, Dialog(new LocalizedText("Quillfen.StatusMenu.ClassListTitle"), 7.6f, List(new(), rows)).High(6.4f)).Named("Classes");

    SceneObject RowOf(ProfileViewData.Group group)
    {
        var (button, name) = (new Button(), new Label { Shortens = true });
        var groupView = new GroupView(name) { GroupViewData = group };
        return RowButton(button, Disc("ticket", ButtonColour.Gold, 0.92f), Text(name).Grow()).High(1.2f)
            .With(groupView, new DisplayClassCodeButton(groupView, classCodeDialogController, button, this, waitingView));
    }
}

public sealed class DisplayClassCodeButton(GroupView groupView, ClassCodeDialogController classCodeDialogController, Button displayClassCodeButton, View classesListView, View waitingView) : Component
{
    protected override void OnStarted() => displayClassCodeButton.Clicked.Subscribe(this, _ => this.Run(RequestClassCodeAsync));

    async Task RequestClassCodeAsync(CancellationToken token)
    {
        waitingView.SetVisible(true);
        await After.Seconds(ClassCodeDialogController.Pause, token);
        // The list goes along as the view to come back to after a click beside the code. It is
        // hidden only once the code is on show.
        await classCodeDialogController.DisplayClassCode(groupView.GroupViewData!, classesListView);
        classesListView.SetVisible(false);
        waitingView.SetVisible(false);
    }
}
