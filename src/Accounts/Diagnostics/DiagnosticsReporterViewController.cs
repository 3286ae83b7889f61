using Vexo.Diagnostics;
using static Quillfen.AccountServices.Localization.LegacyLocalizationManager;

namespace Quillfen.AccountServices.Diagnostics;

/// <summary>Sends a report of trouble and tells how that went, in the dialogs of whichever scene is open by then.</summary>
public sealed class DiagnosticsReporterViewController(IDiagnosticsReporter reporter, World world) : IDisposable
{
    public const string TitleKey = "Campus.DiagnosticsReporter.ButtonTitle";

    public Action? OnSendDiagnosticReport;

    readonly CancellationTokenSource life = new();

    public void Dispose() => life.Cancel();

    public async Task SendReport(string message, bool confirmation, CancellationToken token = default)
    {
        using var send = CancellationTokenSource.CreateLinkedTokenSource(token, life.Token);
        if (confirmation && !await Ask("Campus.DiagnosticsReporter.PopupTitle", "Quillfen.Yes", "Quillfen.No", send.Token))
            return;
        try
        {
            await reporter.Report(message, send.Token);
        }
        catch (Exception e) when (e is DiagnosticsReporterException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A report was not sent: {e.Message}");
            await Tell(e is DiagnosticsReporterNetworkException ? "Quillfen.Dialog.NoConnexion.Message" : "Quillfen.Dialog.SomethingWrong.Message", send.Token);
            return;
        }
        Tell("Campus.DiagnosticsReporter.Confirm", token).Forget("the thanks for a report");
        OnSendDiagnosticReport?.Invoke();
    }

    Task<bool> Tell(string message, CancellationToken token) => Ask(message, "Quillfen.Ok", null, token);

    async Task<bool> Ask(string message, string ok, string? cancel, CancellationToken token)
    {
        // A link is sent before the first scene stands.
        IUserDialogManager? userDialog;
        do
            await After.NextFrame(token);
        while (world.Scenes.Find<MonoTransitioner>() != null || !world.Scenes.Active.Scope.TryResolve(out userDialog));
        return await userDialog.RequestChoice(Text(TitleKey), Text(message), Text(ok), cancel == null ? null : Text(cancel)).Answer(token) is (cancelled: false, answer: true);
    }
}

/// <summary>Has a button send a report, if the user agrees.</summary>
public sealed class DiagnosticsReporterMonoCommand(DiagnosticsReporterViewController controller, TeacherModeViewController teacherAccess) : Component
{
    /// <summary>Whether it takes the teacher code.</summary>
    public bool accessControl;

    public void Send() => this.Run(async token =>
    {
        if (!accessControl || await teacherAccess.IsGranted(token))
            controller.SendReport($"Sent from {Owner.Scene!.Name}", confirmation: true, CancellationToken.None).Forget("a report");
    });
}

/// <summary>Sends a report when the game is opened by the link that our support hands out.</summary>
public sealed class DiagnosticsReporterDeepLinker(DiagnosticsReporterViewController controller) : IDeepLinkListener
{
    public void OnDeepLinkActivated(string url)
    {
        if (url.Contains("diagnostics", StringComparison.Ordinal))
            controller.SendReport("Send report from deep link", confirmation: false).Forget("a report");
    }
}
