using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>The classes that a saved session and the unsent events may name. Once released, such a name must be understood for ever.</summary>
public static class BackendRecordNames
{
    /// <summary>To be called before the app's file is read or written.</summary>
    public static void Enter() => RecordRegister.Records.Enter("Quillfen.Backend",
        typeof(UserStudentInfo),
        typeof(UserTeacherInfo),
        typeof(AuthorizationTokenStub),
        typeof(AmplitudeWebUnsentEventStorer.State));
}
