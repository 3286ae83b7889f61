namespace Zumlo.Family;

/// <summary>The homes of the children in their slots. In the first free one a blossom asks for another child; buds wait in the others.</summary>
public sealed class GameProfileListView(IReadOnlyList<SceneObject> slots) : View
{
    public bool refreshOnStart;

    List<ProfileViewData> profiles = [];

    public event GameProfileViewEventHandler? OnGameProfileClicked;
    public event Action? OnGameProfileCreationRequest;

    /// <summary>Shows with the next <see cref="Refresh"/>.</summary>
    public bool CreationEnabled { get; set; } = true;

    public List<ProfileViewData> Profiles
    {
        get => profiles;
        set
        {
            profiles = value;
            Refresh();
        }
    }

    public SceneObject Build() => Stack(slots).Named("Homes").Fading(this);

    public void Refresh()
    {
        if (profiles.Count > slots.Count)
            Log.Write(new(LogLevel.Error, nameof(GameProfileListView), new InvalidOperationException($"More profiles ({profiles.Count}) than slots ({slots.Count})")));
        for (var i = 0; i < slots.Count; i++)
        {
            var home = i < profiles.Count ? slots[i].GetBelow<GameProfileButton>(includeInactive: true) : null;
            foreach (var other in slots[i].Children.Where(child => child != home?.Owner).ToArray())
                other.DestroyNow();
            if (i < profiles.Count)
                (home ?? AddHome(i)).Profile = profiles[i];
            else
                slots[i].Add(i == profiles.Count && CreationEnabled ? Blossom(i) : Bud(i));
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (refreshOnStart)
            Refresh();
    }

    GameProfileButton AddHome(int slot)
    {
        var home = new GameProfileButton();
        home.OnClicked += profile => OnGameProfileClicked?.Invoke(profile);
        slots[slot].Add(home.Build(slot));
        return home;
    }

    SceneObject Blossom(int slot) => FamilyTree.Hanging(
        PictureButton(new(() => OnGameProfileCreationRequest?.Invoke()), FamilyTree.Pictures + "place-new", FamilyTree.FruitScale).Named("New child"), 1.37f, slot);

    static SceneObject Bud(int slot) => FamilyTree.Hanging(Picture(FamilyTree.Pictures + "place-empty", FamilyTree.FruitScale).Named("Bud"), 1.03f, slot);
}
