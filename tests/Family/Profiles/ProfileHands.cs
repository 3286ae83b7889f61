using Vexo.Persistence;
using Zumlo.Profiles;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Short cuts to the places where the children's profiles begin.</summary>
static class ProfileHands
{
    /// <summary>Signs in without the browser.</summary>
    public static void BecomeParent(this Household home, string id = "parent")
    {
        home.Manager.LoginAccessController.SetTokenAndUser(new(home.Service.OAuth.AccessTokenFor(id), 3600, "", "", "Bearer") { IssuedAt = Clock.LocalNow });
        home.Manager.Session.Data.userData = new() { user = new() { uuid = id, username = id } };
        home.Manager.Session.Save();
    }

    public static IProfile AddChild(this Household home, string nickname) =>
        home.Game.Await(home.Manager.ProfileManager.SynchronizedCreate(nickname, CancellationToken.None));

    public static string[] Nicknames(this Household home) => [.. home.Manager.ProfileManager.GetState().profiles.Select(static child => child.Nickname)];

    public static ICommit GameWith(int diamonds)
    {
        var (saved, status) = (new DataPersistenceObjectModel(), new ProfileStatusManager.StatusInfo());
        status.m_DataDiamondManager.achieved = diamonds;
        saved.GetData()[ProfileStatusManager.StorageKey] = status;
        return new ProfileStateManager.Commit(saved);
    }

    public static int DiamondsIn(byte[]? saved) =>
        new ProgressionCalculator().Compute(new JsonSerializor().Deserialize<DataPersistenceObjectModel>(System.Text.Encoding.UTF8.GetString(saved!))!).diamondsCollected;

    /// <summary>In the child's file.</summary>
    public static int DiamondsOf(this Household home, string id)
    {
        using var state = home.Manager.ProfileStateManagerFactory.Create(new Profile(id, ""));
        return DiamondsIn(state.GetState()!.Data);
    }

    public static void SaveGame(this Household home, string id, int diamonds)
    {
        using var state = home.Manager.ProfileStateManagerFactory.Create(new Profile(id, ""));
        state.SetState(GameWith(diamonds));
    }
}
