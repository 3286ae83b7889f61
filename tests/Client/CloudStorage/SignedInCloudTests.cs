/*
 * Runs metadata synchronizers against the sign-in service and storage that SignInRig provides, to
 * see that edits travel between two devices and that an ended sign-in stops the traffic. The
 * constructor registers the record type, opens the storage and signs in before a test builds its
 * synchronizers with Keep. Requests carry the token of the shared manager, which RefreshToken
 * renews.
 */
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Vexo.Persistence;
using Zumlo.CloudStorage.SasProvider;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.Metadata;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A profile's records between a real sign-in server and a real blob store.</summary>
public sealed class SignedInCloudTests : SignInRig
{
    public SignedInCloudTests()
    {
        RecordRegister.Records.Enter("Tests", typeof(Hat));
        service.Get<Storage>().Open();
        SignIn("parent");
    }

    /// <summary>
    /// Each call makes its own Cloud, but they share the manager, so two devices here use one
    /// sign-in.
    /// </summary>
    ProfileMetadataCloudSynchronizer Keep(Profile profile) => new(profile, new Cloud(manager, service.Address), null, new() { debug = true });

    SynchronizationState Run(ISynchronizer synchronizer) => game.Await(synchronizer.Synchronize(Never));

    [Fact]
    public void An_edit_reaches_the_other_device()
    {
        // Set before either profile is made, so that the game's dates start in step with the
        // machine's time.
        game.WallClock.Now = DateTime.UtcNow;
        Profile here = new("p1", "Ann", [new Hat { colour = "red" }]), there = new("p1", "Ann");
        using ProfileMetadataCloudSynchronizer one = Keep(here), two = Keep(there);
        Run(one);
        Run(two);
        Assert.Equal("red", there.Get<Hat>()!.colour);

        there.Get<Hat>()!.colour = "blue";
        there.InternalUpdate();
        Run(two);
        Run(one);
        Assert.Equal("blue", here.Get<Hat>()!.colour);
    }

    [Fact]
    public void A_sign_in_that_the_server_has_ended_is_not_tried_again()
    {
        using var records = Keep(new("p1", "Ann"));
        service.OAuth.RevokeAll("parent");

        Assert.Equal(SynchronizationState.Faulted, Run(records));

        // A pause measured in time would be over after a day, so one that still holds is for good.
        game.WallClock.Advance(TimeSpan.FromDays(1));
        Assert.True(records.IsPaused);
    }

    sealed class Provider(OAuthManager manager, string address) : SasProviderService(address, 20)
    {
        /// <summary>
        /// The token is read anew at each call, so a renewed one is used without building a new
        /// provider.
        /// </summary>
        protected override IEnumerable<KeyValuePair<string, string>> GetHeaders() => [new("Authorization", $"Bearer {manager.CurrentToken?.access_token}")];
    }

    sealed class Cloud(OAuthManager manager, string address)
        : CloudStorageSasService(new Provider(manager, address), new BlobStorageService(20)), ICloudStorageServiceWithRefreshableToken
    {
        public Task RefreshToken(CancellationToken cancellationToken) => manager.RefreshTokenAsync(cancellationToken);
    }

    sealed record Hat : IProfileCloudMetadata
    {
        public string colour = "";

        public bool Equals(IProfileMetadata? other) => Equals(other as Hat);
    }
}
