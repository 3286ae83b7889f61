using Autofac;
using static Quillfen.Tallyvale.AppContextScriptableInstaller;

namespace Quillfen.Tallyvale;

/// <summary>What the program was asked to open: an edition, and perhaps one scene of it.</summary>
public sealed class Launch
{
    readonly AppContextScriptableInstaller installer;

    public Launch(Edition edition, string? scene = null)
    {
        (Edition, FirstScene) = (edition, scene ?? edition.FirstScene);
        installer = new() { serviceLayer = edition.Get<ServiceLayer>("layer") };
    }

    public Edition Edition { get; }
    public string FirstScene { get; }

    /// <summary>Reads the command line: <c>[--edition NAME|FILE] [--scene NAME] [LINK]</c>. The link is for <see cref="Application.LaunchUrl"/>.</summary>
    public static Launch From(IEnumerable<string> arguments, string contentFolder)
    {
        var (edition, scene) = (Edition.Home, default(string));
        for (var rest = new Queue<string>(arguments); rest.TryDequeue(out var argument);)
            if (argument == "--edition" && rest.Count > 0)
                edition = rest.Dequeue();
            else if (argument == "--scene" && rest.Count > 0)
                scene = rest.Dequeue();
            else if (!argument.Contains("://", StringComparison.Ordinal))
                throw new SettingException($"\"{argument}\" is not understood: the game takes --edition NAME, --scene NAME and links.");
        return new(Edition.Load(edition, contentFolder), scene);
    }

    /// <summary>The application's services. The launch and its edition are among them.</summary>
    public void Install(ContainerBuilder builder)
    {
        builder.RegisterInstance(this);
        builder.RegisterInstance(Edition);
        installer.InstallBindings(builder, FirstScene);
        if (installer.serviceLayer == ServiceLayer.Quillfen)
            AccountLayer.Install(builder, Edition);
    }

    /// <summary>Defines the scenes of this edition, and makes sure that the first is one of them.</summary>
    public void DefineScenes(World world)
    {
        if (installer.serviceLayer == ServiceLayer.Quillfen)
            AccountLayer.DefineScenes(world);
        else if (installer.serviceLayer == ServiceLayer.Zumlo)
            FamilyLayer.DefineScenes(world, Edition);
        else
            GameScenes.Define(world);
        foreach (var scene in DevelopmentScenes.All)
            world.Scenes.Define(scene);
        if (!world.Scenes.FirstScenes.Contains(FirstScene))
            throw new SettingException($"There is no scene \"{FirstScene}\" to begin with. There are: {string.Join(", ", world.Scenes.FirstScenes)}");
    }
}
