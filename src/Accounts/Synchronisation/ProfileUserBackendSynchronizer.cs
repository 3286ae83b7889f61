using Newtonsoft.Json;
using UserBackend.Student;
using Vexo.Backend;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Keeps a student's name and classes in step with the backend, which wins. A name that was edited here is sent first.</summary>
public sealed class ProfileUserBackendSynchronizer : SynchronizerBase<IProfile>
{
    readonly IProfileManager profileManager;
    readonly ILoginAccessController loginAccessController;
    readonly IUserTypeManager userTypeManager;
    readonly IStudentService studentService;
    readonly IGroupService groupService;
    bool needsPush;

    /// <summary>Any other was chosen here. An older one may have been corrected at the school.</summary>
    string knownName;

    public ProfileUserBackendSynchronizer(IProfile profile, IProfileManager profileManager, ILoginAccessController loginAccessController,
        IUserTypeManager userTypeManager, IStudentService studentService, IGroupService groupService, IEnumerable<ISynchronizationTrigger> triggers)
        : base(profile, triggers, default)
    {
        (this.profileManager, this.loginAccessController, this.userTypeManager) = (profileManager, loginAccessController, userTypeManager);
        (this.studentService, this.groupService) = (studentService, groupService);
        knownName = profile.Nickname;
        profile.onInternalUpdate += OnUpdated;
        profile.onUpdateTakenBack += OnTakenBack;
    }

    public IProfile Profile => Entity;

    bool IsStudentSignedIn => userTypeManager.UserType == UserType.Student;

    public override void Dispose()
    {
        Profile.onInternalUpdate -= OnUpdated;
        Profile.onUpdateTakenBack -= OnTakenBack;
        base.Dispose();
    }

    protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
    {
        if (state == SynchronizationState.Faulted)
            return await SynchronizeState(StateBeforeFault, cancellationToken);
        try
        {
            if (needsPush)
                await Push(cancellationToken);
            await Pull(cancellationToken);
            return SynchronizationState.Synchronized;
        }
        catch (Exception e) when (e is BackendExceptionBase or JsonException)
        {
            cancellationToken.ThrowIfCancellationRequested();
            throw new ProfileSynchronizationException(Profile, new(state, e));
        }
    }

    void OnUpdated(IProfile profile)
    {
        needsPush |= profile.Nickname != knownName;
        knownName = profile.Nickname;
    }

    void OnTakenBack(IProfile profile) => (needsPush, knownName) = (false, profile.Nickname);

    async Task Push(CancellationToken token)
    {
        needsPush = false;
        using var interruption = token.Register(() => needsPush = true); // the request that takes over must send the name
        await studentService.UpdateStudent(new(Profile.Id, Profile.Nickname), token);
    }

    async Task Pull(CancellationToken token)
    {
        var nickname = Profile.Nickname;
        var (groups, student) = (groupService.GetGroupsInfo(token), GetStudent(token));
        await Task.WhenAll(groups, student);
        token.ThrowIfCancellationRequested();

        Profile.SetGroups((await groups).Where(group => IsStudentSignedIn || group.Profiles.Any(member => member.Id == Profile.Id)));
        if (needsPush)
            return; // edited meanwhile
        Profile.Nickname = knownName = (await student).UserName;
        if (Profile.Nickname == nickname)
            return;
        if (profileManager.Contains(Profile))
            profileManager.Update(Profile);
        else
            Log.Error($"BugFix: synchronizing not contained {Profile}");
    }

    /// <summary>A student's session knows the name, unless that has changed since the sign-in: then the backend decides.</summary>
    async Task<UserStudentInfo> GetStudent(CancellationToken token)
    {
        var signedIn = IsStudentSignedIn && loginAccessController.CurrentUser is UserStudentInfo user && user.Id == Profile.Id ? user : null;
        if (signedIn?.UserName == Profile.Nickname)
            return signedIn;
        var student = await studentService.GetStudent(Profile.Id, token);
        signedIn?.UserName = student.UserName;
        return student;
    }
}
