using Autofac;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Localization.TextManager;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Teaches any number that is typed, as Norwegian children write it.</summary>
public sealed class ScSampleDrawArea(AppPrefManager appPrefManager, NbrDrawMgr m_DrawArea, TextField field) : Component
{
    (Language, SubLanguage) familysLanguage;
    bool wasComplete;

    public static SceneDefinition Definition { get; } = GameScenes.WithProfile(new("Tracing", static scope =>
    {
        var (area, field) = (TracingArea.Build(), new TextField { CharacterLimit = 4 });
        return Workbench.Screen("Type a number, press Enter and follow the beads. Templates saved in the scene Templates are used here.",
            Column(Field(field, "Number").Wide(4).Align(0.5f, null), Workbench.Chest(5.5f, area)).Gap(0.5f).Align(0.5f, 0.5f)
                .With(new ScSampleDrawArea(scope.Resolve<AppPrefManager>(), area.Get<NbrDrawMgr>()!, field)));
    }));

    protected override void OnStarted()
    {
        Workbench.UseSavedTemplates(World);
        familysLanguage = (appPrefManager.CurrentLanguage, appPrefManager.CurrentSubLanguage);
        field.OnNumber(this, StartWriting);
    }

    protected override void OnFrame()
    {
        if (m_DrawArea.IsComplete() && !wasComplete)
            Log.Info("Finished");
        wasComplete = m_DrawArea.IsComplete();
    }

    protected override void OnDestroyed() => (appPrefManager.CurrentLanguage, appPrefManager.CurrentSubLanguage) = familysLanguage;

    public void StartWriting(int number)
    {
        if (number < 0)
            return;
        // For this scene only: the game on this computer keeps its language.
        (appPrefManager.CurrentLanguage, appPrefManager.CurrentSubLanguage) = (Language.Norwegian, SubLanguage.None);
        Log.Info($"Writing : {number}");
        var letter = NbDrawLetterBk.GetLetter(number);
        (m_DrawArea.Owner.LocalScale, m_DrawArea.Get<BoxCollider>()!.Size) = (new(new Vector2(1f / letter.GetNbLetter()), 1), new(letter.GetNbLetter()));
        m_DrawArea.SetLetter(letter, NuboMgr.GetNuboColor(number), number);
        m_DrawArea.StartTutor();
    }
}
