/*
 * Registers the building and sending of reports, the controller that talks to the user, and the
 * link that sets a report off. DiagnosticsScriptableInstaller registers two settings objects and
 * then DiagnosticsReporterMonoInstaller, which brings in the three smaller modules and can stand
 * alone where the settings are already bound.
 */
using Vexo.Backend.OAuth;
using Vexo.Diagnostics;
using FolderSettings = Vexo.Diagnostics.DiagnosticsFolderReportBuilder.Settings;

namespace Quillfen.AccountServices.Diagnostics.Installers;

/// <summary>Binds the sending of reports for the whole application, by button and by link.</summary>
public sealed class DiagnosticsScriptableInstaller(DiagnosticsReporter.Settings reporterSettings) : StandaloneScriptableInstaller<IDiagnosticsReporter>
{
    public FolderSettings reportBuilderSettings = new();

    protected override void InstallBindings(ContainerBuilder builder)
    {
        // Folder settings that were registered earlier win; these only fill the gap.
        builder.RegisterInstance(reportBuilderSettings).IfNotRegistered(typeof(FolderSettings));
        builder.RegisterInstance(reporterSettings);
        builder.RegisterModule(new DiagnosticsReporterMonoInstaller());
    }
}

/// <summary>The same with the settings that the container has already.</summary>
public sealed class DiagnosticsReporterMonoInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule(new DiagnosticsReporterInstaller());
        builder.RegisterModule(new DiagnosticsReporterViewControllerInstaller());
        builder.RegisterModule(new DiagnosticsReporterDeepLinkInstaller());
    }
}

public sealed class DiagnosticsReporterInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // This is the class of the enclosing Diagnostics namespace, not its base class in
        // Vexo.Diagnostics, because enclosing namespaces are searched before the using directives.
        builder.Single<DiagnosticsFolderReportBuilder>();
        builder.Single<DiagnosticsReporter>();
    }
}

public sealed class DiagnosticsReporterViewControllerInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.Single<DiagnosticsReporterViewController>();
}

/// <summary>
/// The link is put on the ignore list when the linker is activated, not when it is registered, and
/// only where a DeepLinkListener can be resolved.
/// </summary>
public sealed class DiagnosticsReporterDeepLinkInstaller : Module
{
    // The sign-in must never take our link for the browser's answer.
    protected override void Load(ContainerBuilder builder) => builder.Single<DiagnosticsReporterDeepLinker>().OnActivated(static made =>
        made.Context.ResolveOptional<DeepLinkListener>()?.IgnoreUrl($"{BuildEnv.instance.GetPref("BUILD_CUSTOM_URI_SCHEME")}://diagnostics"));
}
