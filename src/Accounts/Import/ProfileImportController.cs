/*
 * Runs the import of students from the teacher's classes into the profile list. The launch button
 * opens the view and GetGroups fills it; the students chosen there go to Import, which closes the
 * view and hands them one by one to Add. Fetching and importing share one cancellation source, so
 * starting either ends what ran before, and so does closing the view or destroying the component.
 */
using System.Reactive.Linq;
using Vexo.Backend;
using static Quillfen.AccountServices.Localization.LegacyLocalizationManager;

namespace Quillfen.AccountServices;

/// <summary>Brings students of the teacher's classes onto this device, each with the game that the cloud has of it.</summary>
public sealed class ProfileImportController(
    Button importLaunchButton,
    ProfileImportView importView,
    IGroupService groupService,
    IUserDialogManager userDialog,
    ISyncProfileManager profileManager,
    LocaleManager localeManager,
    SpinnerView spinnerView,
    ProfileAvatarBundle profileAvatarBundle) : Component, IProfileImport
{
    public const string TitleKey = "Quillfen.Profiles.ImportButton";

    const float ShortestWait = 1;

    /// <summary>
    /// Set by OnPaused and used up by OnFrame, which empties the open view and fetches the classes
    /// again.
    /// </summary>
    bool refresh;
    CancellationTokenSource? cancellation;

    public event Action? onProfileImport;

    /// <summary>
    /// Follows the view and not the adding: it falls a frame after the view closes, even while
    /// students are still being added.
    /// </summary>
    public bool Importing { get; set; }

    static string ImportButton => Text(TitleKey);
    static string NoConnexion_Message => Text("Quillfen.Dialog.NoConnexion.Message");
    static string SomethingWrong_Message => Text("Quillfen.Dialog.SomethingWrong.Message");
    static string NoRoom_Message => Text("Quillfen.Profiles.Import.NoRoom");
    static string Ok => Text("Quillfen.Ok");

    protected override void OnEnabled() => importLaunchButton.Interactable = true;

    /// <summary>
    /// Throttle in Rx passes on the last click once 100 ms have gone by without another, so a
    /// double click launches once.
    /// </summary>
    protected override void OnStarted() =>
        importLaunchButton.Clicked.Throttle(TimeSpan.FromMilliseconds(100), World.Scheduler).Subscribe(this, _ => LaunchImportView());

    protected override void OnFrame()
    {
        if (!refresh || !importView.Visible)
            return;
        refresh = false;
        importView.Clear();
        GetGroups().Forget("the teacher's classes");
    }

    // The teacher may have been to the page of the classes.
    protected override void OnPaused(bool paused) => refresh |= !paused && importView.Visible;

    protected override void OnDisabled() => importLaunchButton.Interactable = false;

    protected override void OnDestroyed()
    {
        Cancel();
        StopListening();
    }

    void LaunchImportView()
    {
        // A second launch would attach the handlers twice.
        if (importView.Visible)
            return;
        Importing = true;
        importView.SetVisible(true);
        importView.OnVisibleChange += OnVisibleChange;
        importView.onProfileImport += OnChosen;
        GetGroups().Forget("the teacher's classes");
    }

    void OnVisibleChange(IView view)
    {
        // Reached when the view closes by other means than SetDown, which stops listening before
        // it hides the view.
        if (importView.Visible)
            return;
        Cancel();
        SetDown(hide: false);
    }

    /// <summary>
    /// The choice is copied before Import clears the view, so a sequence that reads from the view
    /// is still complete.
    /// </summary>
    void OnChosen(IEnumerable<ProfileViewData> students) => Import([.. students]).Forget("the import of students");

    async Task GetGroups()
    {
        var token = Renew();
        try
        {
            var groups = await groupService.GetGroupsInfo(token);
            // The service may return although the token was cancelled meanwhile; throwing here
            // keeps outdated classes out of the view.
            token.ThrowIfCancellationRequested();
            importView.ViewState = ProfileImportView.State.Ready;
            importView.Populate(StudentsOf(groups));
        }
        catch (Exception) when (token.IsCancellationRequested)
        {
            Log.Info("The import operation was cancelled"); // the view has gone, or belongs to a later fetch
        }
        catch (Exception e)
        {
            SetDown(hide: true);
            // Backend failures are told to the user but not logged as unexpected.
            if (e is not BackendExceptionBase)
                Log.Write(new(LogLevel.Error, "Unexpected exception", e));
            await Tell(e);
        }
    }

    /// <summary>A student of several classes is one record. Who is here already stands ticked, for good.</summary>
    IEnumerable<ProfileViewData> StudentsOf(GroupInfo[] groups) =>
        from entry in groups.SelectMany(static schoolClass => schoolClass.Profiles, static (schoolClass, student) => (schoolClass, student))
        group entry by entry.student.Id into places
        let name = places.First().student.UserName
        let isHere = profileManager.ContainsProfile(places.Key)
        orderby name
        select new ProfileViewData
        {
            // A student with the id s1 in classes A and B arrives as two pairs, which the grouping
            // joins into one record with both classes and the name from the first pair.
            id = places.Key,
            name = name,
            selected = isHere,
            interactable = !isHere,
            groups = [.. places.Select(static place => (ProfileViewData.Group)place.schoolClass)],
        };

    async Task Import(ProfileViewData[] students)
    {
        var (token, began) = (Renew(), Clock.RealTime);
        // SetDown stops listening before it hides the view; otherwise OnVisibleChange would cancel
        // the token made just above.
        SetDown(hide: true);
        spinnerView.SetVisible(true, this);
        try
        {
            // Both conditions are checked only when the loop reaches a student, so one who has
            // arrived meanwhile is skipped, and a cancellation stops the loop before the next.
            foreach (var student in students.Where(student => !profileManager.ContainsProfile(student.id)).TakeWhile(_ => !token.IsCancellationRequested))
            {
                // Read anew for each student, as every success takes a place: with 7 of 8 places
                // filled and three students chosen, one is added, then the message comes and the
                // loop ends.
                if (profileManager.Count >= profileManager.Capacity)
                {
                    await Tell(NoRoom_Message);
                    break;
                }
                await Add(student, token);
            }
        }
        catch (Exception e) when (e.IsNetwork())
        {
            await Tell(e);
        }
        finally
        {
            // An import that began at 10.0 and finished at 10.3 waits here until the clock has
            // reached 11.0.
            await After.Until(() => Clock.RealTime - began >= ShortestWait);
            spinnerView.SetVisible(false, this);
            // Raised after a failure or a cancellation too, since some students may have been
            // added by then.
            if (IsAlive)
                onProfileImport?.Invoke();
        }
    }

    async Task Add(ProfileViewData student, CancellationToken token)
    {
        // Face and language hold only for a child of whom the cloud knows none.
        var profile = new Profile(student.id, student.name);
        profile.SetAvatar(profileAvatarBundle.GetRandomAvatar(profileManager).Name);
        profile.SetCulture(localeManager.CurrentLocaleUI.CultureInfo);
        try
        {
            // A cancellation is only logged, whatever exception it causes. Other failures concern
            // this student alone and the loop goes on, but a network failure leaves this method
            // and ends the loop in Import.
            await profileManager.SynchronizedAdd(profile, token);
        }
        catch (Exception) when (token.IsCancellationRequested)
        {
            Log.Info("The import operation was cancelled");
        }
        catch (Exception e) when (!e.IsNetwork()) // without a network none of the others would come either
        {
            Log.Write(new(LogLevel.Error, $"{profile} could not be imported", e));
            await Tell(e);
        }
    }

    Task Tell(Exception failure) => Tell(failure.IsNetwork() ? NoConnexion_Message : SomethingWrong_Message);

    async Task Tell(string message)
    {
        spinnerView.SetVisible(false, this);
        // Waits with LifeToken and not the token of the import, so that a later fetch or import
        // does not take the message away.
        await userDialog.RequestChoice(ImportButton, message, Ok, cancel: null).Answer(LifeToken);
    }

    void SetDown(bool hide)
    {
        StopListening();
        importView.Clear();
        if (hide)
            importView.SetVisible(false);
        this.Run(async token =>
        {
            await After.NextFrame(token); // or the Escape that closed the view would also leave the scene
            // Read again after the frame, so the flag stays true if the view has been reopened by
            // then.
            Importing = importView.Visible;
        });
    }

    void StopListening()
    {
        // Removing a handler that is not attached does nothing, so this may run more than once.
        importView.OnVisibleChange -= OnVisibleChange;
        importView.onProfileImport -= OnChosen;
    }

    CancellationToken Renew()
    {
        Cancel();
        // Linked to LifeToken, so the end of the component cancels the work as well.
        return (cancellation = CancellationTokenSource.CreateLinkedTokenSource(LifeToken)).Token;
    }

    void Cancel()
    {
        var ended = cancellation;
        // Emptied before Cancel, which may run callbacks at once; one that comes back here finds
        // null and not a source about to be disposed.
        cancellation = null;
        ended?.Cancel();
        ended?.Dispose();
    }
}
