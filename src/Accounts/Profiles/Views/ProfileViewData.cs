namespace Quillfen.AccountServices;

/// <summary>All that a screen shows of a profile.</summary>
public struct ProfileViewData()
{
    public string id = "", name = "";
    public Avatar? avatar;
    public bool selected, interactable;

    /// <summary>Shared between copies; no view changes it.</summary>
    public IReadOnlyList<Group> groups = [];

    public readonly string FullName => name;

    /// <summary>One of a profile's classes.</summary>
    public sealed record Group(string? id, string? name, string? code)
    {
        /// <summary>The device's own class was named in the language of its day; it goes by its name in today's.</summary>
        public string ShownName => id == ProfileExtensions.LocalGroupId ? LegacyLocalizationManager.Text(ProfileExtensions.LocalGroupKey) : name ?? "";

        public static implicit operator Group(GroupInfo group) => new(group.Id, group.Name, group.Code);
    }
}

/// <summary>Shows one profile.</summary>
public interface IProfileView
{
    ProfileViewData Profile { get; set; }
}

public delegate void ProfileViewDelegate(IProfileView view);
