using Quillfen.Accessibility;

namespace Quillfen.AccountServices;

/// <summary>One condition under which its object is shown. Several on one object decide together.</summary>
public abstract class ModeComponent : Component
{
    /// <summary>If not, any one of them will do. The components of one object should agree on it.</summary>
    public bool shouldFulfillAllConditions = true;

    public abstract bool ShouldBeActive();

    protected override void OnStarted() => Refresh();

    public virtual void Refresh()
    {
        var conditions = Owner.Components.OfType<ModeComponent>().Select(static mode => mode.ShouldBeActive());
        Owner.Active = shouldFulfillAllConditions ? !conditions.Contains(false) : conditions.Contains(true);
    }
}

public static class Modes
{
    /// <summary>Hides a thing where nobody signs in.</summary>
    public static SceneObject OnlyWithAccount(this SceneObject thing, IComponentContext scope) =>
        thing.With(new LoginAccessModeComponent(scope.Resolve<LoginAccessMode>()) { enableMask = [LoginAccessMode.Teacher, LoginAccessMode.TeacherStudent] });

    /// <summary>Hides a thing in an edition without a screen reader.</summary>
    public static SceneObject OnlyWithReader(this SceneObject thing, IComponentContext scope) => thing.With(new AccessibilityModeComponent(scope.Resolve<AccessibilityManager>()));
}
