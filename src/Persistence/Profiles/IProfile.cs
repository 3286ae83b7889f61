namespace Zumlo.Profiles;

/// <summary>A player. Two profiles with the same id are the same player.</summary>
public interface IProfile : IEquatable<IProfile>, IInternalProfile
{
    string Id { get; }
    string Nickname { get; set; }

    /// <summary>Records that other parts of the program keep with a player. The list is changed in place.</summary>
    List<IProfileMetadata> Metadata { get; }
}

/// <summary>Lets who changes a profile tell those who keep copies of it.</summary>
public interface IInternalProfile
{
    event ProfileHandler? onInternalUpdate;
    void InternalUpdate();

    /// <summary>The latest update has failed, and the profile is again what it was before: nothing newer than then.</summary>
    event ProfileHandler? onUpdateTakenBack;
    void TakeUpdateBack();
}

/// <summary>A record that can be kept with a profile.</summary>
public interface IProfileMetadata : IEquatable<IProfileMetadata>;

public delegate void ProfileHandler(IProfile profile);

/// <summary>Something about one profile failed; {0} in the message stands for the profile.</summary>
public class ProfileException(IProfile profile, string message) : Exception(message.Replace("{0}", profile.ToString()))
{
    public IProfile Profile { get; } = profile;
}
