/*
 * Fills the Autofac container with the application's services. InstallBindings enters the record
 * names and tries the migration of old preferences before it registers anything, then binds the
 * storage, one service layer and the services shared by all layers. The layer follows from the
 * first scene through serviceLayerSelections, with the serviceLayer field as the fallback. Since
 * services are initialised in the order of their registration, moving a call here changes the
 * start of the program.
 */
using Autofac;
using Quillfen.SceneFieldUtility;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>Binds every service that lives as long as the application.</summary>
public sealed class AppContextScriptableInstaller
{
    public enum ServiceLayer { Quillfen = 0, Zumlo = 1, Default = 2 }

    /// <summary>The layer to play in, unless the first scene asks for another; afterwards the one that was bound.</summary>
    public ServiceLayer serviceLayer = ServiceLayer.Default;

    public List<ServiceLayerSelection> serviceLayerSelections = [];
    public DataStorageManager.Settings settings = new();

    /// <summary>Stands for the data storage manager in settings that are made before it.</summary>
    public DataStorageManagerScriptableProxy? dataStorageManagerScriptableProxy;

    /// <summary>Services are initialised in the order in which they stand here.</summary>
    public void InstallBindings(ContainerBuilder builder, string firstScene)
    {
        GameRecordNames.Enter();
        BackendRecordNames.Enter();
        new PlayerPrefToFileMigrator().TryMigrate();

        // The id matches wherever it contains "dev", in upper or lower case. Without an id this
        // step is skipped.
        if (BuildEnv.instance.GetBuildProductId() is { } product && product.Contains("dev", StringComparison.OrdinalIgnoreCase))
            AccountLayer.UseDevelopersBackend(builder);
        BindStorage(builder);
        // The first selection that lists the scene wins, so order matters if a scene stands in two
        // of them. With no match the field keeps its value. The result is written back for later
        // readers.
        serviceLayer = serviceLayerSelections.Find(selection => selection.IsSelected(firstScene))?.serviceLayer ?? serviceLayer;
        BindLayer(builder, serviceLayer);
        Bind<TextManager>(builder);
        Bind<AppPrefManager>(builder);
        Bind<TouchableManager>(builder);
        // One client is shared by all who ask for it. It buffers at most 1,048,576 bytes (1 MiB)
        // of a response; a longer buffered one fails with an exception.
        builder.Register(static _ => new HttpClient { MaxResponseContentBufferSize = 1 << 20 }).SingleInstance();
        Bind<NumberSenteceToSpeechSoundMgrBridge>(builder);
        Bind<NumberSentenceToSpeechPlayer>(builder);
        Bind<NumberFonts>(builder);
    }

    void BindStorage(ContainerBuilder builder)
    {
        var appFile = new ObjectFileStorer(new EngineJsonSerializor(), StorageUtility.GetAppSavePath());
        builder.RegisterInstance(new FileBaseStorageWithId(appFile, "app")).AsImplementedInterfaces();
        builder.RegisterInstance<ISerializor<string>>(new JsonSerializor());
        builder.RegisterModule(new DataStorageManagerInstaller(settings));
        // The manager exists only once the container is built, so the proxy gets its
        // implementation in the build callback and must not be relied on before that.
        if (dataStorageManagerScriptableProxy is { } proxy)
            builder.RegisterBuildCallback(scope => proxy.Implementation = scope.Resolve<DataStorageManager>());
    }

    static void BindLayer(ContainerBuilder builder, ServiceLayer layer)
    {
        switch (layer)
        {
            case ServiceLayer.Default:
                Bind<DefaultServiceLayer>(builder);
                break;
            case ServiceLayer.Quillfen:
                Bind<QuillfenAccountServiceLayer>(builder);
                break;
            case ServiceLayer.Zumlo:
                FamilyLayer.Bind(builder);
                break;
            default:
                // A new layer needs a case above, or the start ends here.
                throw new ArgumentOutOfRangeException(nameof(layer), layer, "There is no such service layer.");
        }
        // Bound for whichever layer was chosen, and after it, so that it is initialised later than
        // that layer's services.
        Bind<AppContextServiceLayerLifecycle>(builder);
    }

    /// <summary>
    /// The single instance is shared between the class and its interfaces: whoever resolves either
    /// gets the same object.
    /// </summary>
    static void Bind<T>(ContainerBuilder builder) where T : class => builder.RegisterType<T>().AsSelf().AsImplementedInterfaces().SingleInstance();

    /// <summary>Scenes that are played in a layer of their own.</summary>
    public sealed class ServiceLayerSelection
    {
        public List<SceneField> scenes = [];
        public ServiceLayer serviceLayer;

        /// <summary>
        /// Names are compared exactly, including upper and lower case. An empty list selects
        /// nothing.
        /// </summary>
        public bool IsSelected(string scene) => scenes.Exists(field => field.SceneName == scene);
    }
}
