using System.Globalization;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

public delegate void TeacherModeEvent(bool active);
public delegate void TeacherCodeEvent();

/// <summary>The switch that opens the grown-ups' parts of the screens, and the codes by which a grown-up is known.</summary>
public sealed class TeacherMode(IFullDataStorage dataStorage, TeacherMode.Settings? settings = null) : IInitializable, IDisposable, IStateable<TeacherMode.State>
{
    public const string storageKey = "TeacherMode";
    public const bool TesterMode = false;

    public bool AllowSeeHand = true, AllowSeeHandMenu;

    State state = new();

    public event TeacherModeEvent? onTeacherModeChanged;
    public event TeacherCodeEvent? onTeacherCodeChanged;

    public bool Active { get => state.active; set => SetActive(value); }
    public IReadOnlyList<int> Codes => settings?.codes ?? [];
    public int CodeReset => Codes[^1];

    // The list may have been shortened since the index was stored.
    int CodeIndex => (uint)state.currentCodeIndex < Codes.Count ? state.currentCodeIndex : 0;

    public void Initialize() => state = dataStorage.GetOrCreateSafe<State>(storageKey);

    /// <summary>Every change is stored at once, so nothing is left to do.</summary>
    public void Dispose() { }

    public void SetActive(bool active)
    {
        var changes = active != state.active;
        state.active = active;
        dataStorage.Set(storageKey, state);
        if (changes)
            onTeacherModeChanged?.Invoke(active);
    }

    public void Quit() => SetActive(false);
    public void ForceActivation() => SetActive(true);

    /// <summary>Once the children know a code, the teacher types a later one, and the earlier ones are spent. The last one brings them all back.</summary>
    public bool CheckCode(int code)
    {
        for (var index = CodeIndex; index < Codes.Count; index++)
            if (Codes[index] == code)
            {
                if (index != CodeIndex)
                    SetCurrentCode(code == CodeReset ? 0 : index);
                return true;
            }
        return false;
    }

    public bool TryToActivate(int code)
    {
        if (CheckCode(code))
            SetActive(true);
        return Active;
    }

    public void SetCurrentCode(int index)
    {
        var changes = index != state.currentCodeIndex;
        state.currentCodeIndex = index;
        dataStorage.Set(storageKey, state);
        if (changes)
            onTeacherCodeChanged?.Invoke();
    }

    /// <summary>Tells a teacher which code of the list is asked for.</summary>
    public string GetHumanizedCodeIndex() => CodeIndex == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $": {CodeIndex + 1}");

    public State GetState() => state;

    public void SetState(State state)
    {
        SetActive(state.active);
        this.state.currentCodeIndex = state.currentCodeIndex;
    }

    public sealed record Settings(IReadOnlyList<int>? codes = null);

    public sealed record State
    {
        public bool active;
        public int currentCodeIndex;

        public override int GetHashCode() => active.GetHashCode() * 397 ^ currentCodeIndex;
    }
}

public static class TeacherWeb
{
    /// <summary>The web pages for teachers.</summary>
    public sealed record Settings
    {
        public string home = "", teacherGuide = "", contactForm = "";
        public bool enableTeacherGuide;
    }
}
