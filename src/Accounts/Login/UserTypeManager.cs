using Vexo.Persistence;

namespace Quillfen.AccountServices;

public enum UserType { Student = 0, Teacher = 1, Parent = 2 }

/// <summary>The kind of user who signs in on this device.</summary>
public interface IUserTypeManager
{
    UserType UserType { get; set; }
}

/// <summary>Is told the kind of user at the start and after every change.</summary>
public interface IUserTypeObserver
{
    void OnUserType(UserType userType);
}

/// <summary>
/// Remembers the kind of user from one run to the next. The press of a carriage stores it, before the sign-in begins: that one,
/// and every later call for the user, goes to the controller, the service and the session of this kind.
/// </summary>
public sealed class UserTypeManager : IUserTypeManager, IInitializable, IStateable<UserTypeManager.State>
{
    public sealed record State
    {
        public UserType userType;

        public override int GetHashCode() => (int)userType;
    }

    public const string storageKey = "UserType";

    readonly IFullDataStorage dataStorage;
    readonly List<IUserTypeObserver> observers;
    State state;

    public UserTypeManager(IFullDataStorage dataStorage, IEnumerable<IUserTypeObserver> observers, UserType userType = UserType.Teacher)
    {
        (this.dataStorage, this.observers, state) = (dataStorage, [.. observers], new() { userType = userType });
        TellObservers();
    }

    public UserType UserType { get => state.userType; set => SetUserType(value); }

    public void Initialize()
    {
        if (dataStorage.HasKey(storageKey) && dataStorage.Get(storageKey) is State stored && Enum.IsDefined(stored.userType))
            state = stored;
        TellObservers();
    }

    public void SetUserType(UserType userType)
    {
        if (userType == state.userType)
            return;
        state.userType = userType;
        TellObservers();
        dataStorage.Set(storageKey, state);
    }

    public State GetState() => state;

    /// <summary>Tells nobody, and saves nothing.</summary>
    public void SetState(State state) => this.state.userType = state.userType;

    void TellObservers()
    {
        foreach (var observer in observers)
            observer.OnUserType(state.userType);
    }
}
