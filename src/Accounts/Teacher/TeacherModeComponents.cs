namespace Quillfen.AccountServices;

/// <summary>Shows its object only in the teacher mode, or only outside it. Nothing in the game uses this class.</summary>
public sealed class TeacherModeComponent(TeacherMode mode, bool shouldDisableWithTeacherMode = false) : ModeComponent
{
    public override bool ShouldBeActive() => mode.Active != shouldDisableWithTeacherMode;

    protected override void OnCreated() => mode.onTeacherModeChanged += OnTeacherModeChanged;
    protected override void OnDestroyed() => mode.onTeacherModeChanged -= OnTeacherModeChanged;

    void OnTeacherModeChanged(bool active) => Refresh();
}

/// <summary>Shows its object only where the edition has a guide for teachers.</summary>
public sealed class TeacherGuideModeComponent(TeacherWeb.Settings? settings) : ModeComponent
{
    public override bool ShouldBeActive() => settings is { enableTeacherGuide: true };
}
