namespace Zumlo.Family;

/// <summary>What the screens know of a child.</summary>
public readonly record struct ProfileViewData(string id, string nickname);

public delegate void GameProfileViewEventHandler(ProfileViewData profile);

/// <summary>A child's home on the family tree: a fruit with a window, and the name on a plate.</summary>
public sealed class GameProfileButton : Component
{
    readonly Button button = new();
    readonly Label text = new();

    public event GameProfileViewEventHandler? OnClicked;

    public ProfileViewData Profile
    {
        get;
        set => (field, text.Text) = (value, value.nickname);
    }

    /// <summary>It hangs from its origin. Each slot has another fruit.</summary>
    public SceneObject Build(int slot)
    {
        var home = PictureButton(button, FamilyTree.Home(slot), FamilyTree.FruitScale).Named("Home");
        button.Content?.Owner.Add(FamilyTree.NamePlate(text));
        return FamilyTree.Hanging(home, 1.5f, slot).With(this);
    }

    protected override void OnCreated() => button.Clicked.Subscribe(this, _ => OnClicked?.Invoke(Profile));
}
