using Vexo.Persistence;

namespace Quillfen.AccountServices.Diagnostics;

/// <summary>A report that also says who is signed in and who is playing.</summary>
public sealed class DiagnosticsFolderReportBuilder(
    Vexo.Diagnostics.DiagnosticsFolderReportBuilder.Settings settings,
    ILoginAccessController loginAccess,
    IUserTypeManager userTypeManager,
    IProfileSessionManager sessions,
    IDataStorageManager storages) : Vexo.Diagnostics.DiagnosticsFolderReportBuilder(settings)
{
    public override IEnumerable<KeyValuePair<string, string?>> GetMetadata()
    {
        yield return new("userId", loginAccess.CurrentUser?.Id ?? "none");
        yield return new("userType", userTypeManager.UserType.ToString());
        yield return new("currentProfile", sessions.GetCurrent()?.Profile.Id ?? "none");
        foreach (var pair in base.GetMetadata())
            yield return pair;
    }

    public override (byte[] Bytes, string FileName) GetData()
    {
        storages.PersistChanges(); // the report is to show the present, and at the very first start there is no file yet
        return base.GetData();
    }
}
