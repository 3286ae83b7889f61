using Quillfen.AccountServices.AppVersion;
using Quillfen.AccountServices.AppVersion.UpdateNotifier;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>The classes that the account layer keeps in the app's file. Once released, such a name must be understood for ever.</summary>
public static class AccountRecordNames
{
    /// <summary>To be called before the app's file is read or written.</summary>
    public static void Enter() => RecordRegister.Records.Enter("Quillfen.AccountServices",
        typeof(UserTypeManager.State),
        typeof(TeacherMode.State),
        typeof(AppVersionManager.State),
        typeof(AppUpdateNotifierViewController.State),
        typeof(ProfileSettings),
        typeof(UnsentChoice),
        typeof(ProfileGroupMetadata));
}
