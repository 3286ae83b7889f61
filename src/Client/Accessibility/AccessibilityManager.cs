using Autofac;

namespace Quillfen.Accessibility;

/// <summary>Sets the screen reader up, and offers its switches to the settings menu.</summary>
public sealed class AccessibilityManager
{
    public AccessibilityManager(ScreenReader manager, bool useStub, bool isEnabled, bool isReaderEnabled, bool isTouchBlockerEnabled, bool saveEnabledState)
    {
        manager.Reinitialize();
        (Manager, UseStub, IsTouchBlockerEnabled) = (manager, useStub, isTouchBlockerEnabled);
        (manager.IsReaderEnabled, manager.IsStub, manager.SavesEnabledState) = (isReaderEnabled, useStub, saveEnabledState);
        if (!useStub)
            manager.DefaultState = isEnabled;
    }

    public ScreenReader Manager { get; }

    /// <summary>There is no screen reader in this edition.</summary>
    public bool UseStub { get; }

    /// <summary>For touch screens, where a reader takes the gestures. Ours takes keys, and leaves the pointer alone.</summary>
    public bool IsTouchBlockerEnabled { get; }

    public bool IsEnabled => Manager.IsEnabled;
    public bool IsActived => Manager.IsActive;

    public bool IsReaderEnabled { get => Manager.IsReaderEnabled; set => Manager.IsReaderEnabled = value; }

    /// <inheritdoc cref="ScreenReader.SpeechRate"/>
    public int SpeechRate { get => Manager.SpeechRate; set => Manager.SpeechRate = value; }

    public void SetReaderEnabled(bool value) => IsReaderEnabled = value;

    public void SetEnable(bool value)
    {
        if (IsEnabled != value)
            Manager.Enable(value, readsAtOnce: true);
    }
}

/// <summary>Binds the screen reader with its voice, and its manager.</summary>
public sealed class AccessibilityInstaller(AccessibilityInstaller.Settings settings) : Module
{
    public sealed record Settings
    {
        public bool useStub, isEnabled, isReaderEnabled, isTouchBlockerEnabled, saveEnabledState;
    }

    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<SystemVoice>().As<IVoice>().SingleInstance().IfNotRegistered(typeof(IVoice));
        builder.RegisterType<ScreenReader>().SingleInstance();
        builder.Register(scope => new AccessibilityManager(scope.Resolve<ScreenReader>(),
            settings.useStub, settings.isEnabled, settings.isReaderEnabled, settings.isTouchBlockerEnabled, settings.saveEnabledState)).AsSelf().SingleInstance().AutoActivate();
    }
}
