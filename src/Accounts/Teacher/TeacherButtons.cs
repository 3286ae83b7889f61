namespace Quillfen.AccountServices;

/// <summary>Switches the teacher mode on for the code, and off for nothing.</summary>
public sealed class TeacherModeToggle(TeacherModeViewController teacherAccess, TeacherMode teacherMode, IAnalytics analytics) : Component
{
    const string activeSprite = "family/teacher/teacher-on", inactiveSprite = "family/teacher/teacher-off";

    readonly Button toggle = new();

    public SceneObject Build() => PictureButton(toggle, inactiveSprite).Named("Teacher Mode").Spoken("Quillfen.Spoken.TeacherMode").With(this);

    protected override void OnStarted()
    {
        toggle.Clicked.Subscribe(this, _ => OnToggleRequest());
        teacherMode.onTeacherModeChanged += Refresh;
        Refresh(teacherMode.Active);
    }

    protected override void OnDestroyed() => teacherMode.onTeacherModeChanged -= Refresh;

    void OnToggleRequest()
    {
        if (teacherMode.Active)
            SetTeacherMode(false);
        else
            this.Run(ToggleRequestAsync);
    }

    async Task ToggleRequestAsync(CancellationToken token)
    {
        if (await teacherAccess.IsGranted(token))
            SetTeacherMode(true);
    }

    void SetTeacherMode(bool active)
    {
        analytics.LogEvent("Toggle Teacher Mode", new() { ["enable"] = active });
        teacherMode.SetActive(active);
    }

    void Refresh(bool active) => Owner.GetBelow<Image>()!.Picture = active ? activeSprite : inactiveSprite;
}

/// <summary>A button that leads to a scene for teachers only.</summary>
public sealed class TeacherModeSceneLoader(TeacherModeViewController teacherAccess, ITransitioner transitioner, string sceneToLoad, Button button) : Component
{
    bool isRequestAccessInProgress;

    protected override void OnStarted() => button.Clicked.Subscribe(this, _ => this.Run(RequestAccessAsync));

    async Task RequestAccessAsync(CancellationToken token)
    {
        if (isRequestAccessInProgress)
            return;
        isRequestAccessInProgress = true;
        try
        {
            if (await teacherAccess.IsGranted(token))
                await transitioner.LoadScene(sceneToLoad);
        }
        finally
        {
            isRequestAccessInProgress = false;
        }
    }
}
