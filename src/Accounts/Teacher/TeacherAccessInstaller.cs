namespace Quillfen.AccountServices;

/// <summary>Binds the teacher mode and its keypad, which is built when it is first asked for and serves all scenes from then on.</summary>
public sealed class TeacherAccessInstaller(TeacherMode.Settings settings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<TeacherMode>().WithParameter(TypedParameter.From(settings));
        builder.Single<TeacherModeViewController>();
        builder.Single<EditorInitializer>();
        builder.Register(Keypad).SingleInstance();
    }

    static TeacherCodeView Keypad(IComponentContext scope)
    {
        var keypad = new TeacherCodeView(scope.Resolve<TeacherMode>());
        scope.Resolve<World>().Scenes.Lasting.Add(keypad.Build());
        return keypad;
    }

    /// <summary>Spares a developer the code.</summary>
    sealed class EditorInitializer(TeacherMode teacherMode, World world) : IInitializable
    {
        public void Initialize()
        {
            if (world.Application.IsEditor)
                teacherMode.ForceActivation();
        }
    }
}

public sealed class TeacherAccessScriptableInstaller(TeacherMode.Settings settings) : StandaloneScriptableInstaller<TeacherMode>
{
    protected override void InstallBindings(ContainerBuilder builder) => builder.RegisterModule(new TeacherAccessInstaller(settings));
}
