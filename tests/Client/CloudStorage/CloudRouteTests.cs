using System.Text;
using Newtonsoft.Json;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.FrontEndProxy;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.SasProvider;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Both routes against a real blob store, and the cloud in memory held to the same promises.</summary>
public sealed class CloudRouteTests : IDisposable
{
    public enum Route { SignedAccess, Proxy, InMemory }

    const string Path = "Mia's things/état #1?";

    static readonly CancellationToken never = CancellationToken.None;

    readonly TestService service = TestService.Fresh();
    readonly Storage storage;
    readonly CloudStorageStub memory = new();
    readonly HeadlessGame game = new();

    public CloudRouteTests() => storage = service.Get<Storage>().Open();

    public void Dispose()
    {
        game.Dispose();
        Assert.Empty(service.SecretsIn(string.Join('\n', game.Lines)));
    }

    ICloudStorageService Cloud(Route route, string child = "mia", string? token = null)
    {
        token ??= service.School.ProfileTokenFor(child);
        return route switch
        {
            Route.SignedAccess => new CloudStorageSasService(new SasProviderWithAuthTokenService(token, service.Address + "//", 20), new BlobStorageService(20)),
            Route.Proxy => new CloudStorageFrontEndProxyWithAuthTokenService(token, service.Address),
            _ => new CloudStorageServiceStub(child, new Zumlo.CloudStorage.NetworkStub(), memory),
        };
    }

    static UpdateRequest Content(string text, string replacing = "") =>
        new() { File = Encoding.UTF8.GetBytes(text), Identifier = replacing, Metadata = new() { ["progression"] = $$"""{"text":"{{text}}"}""" } };

    int StatusOf(Task refused) => Assert.Throws<CloudStorageBackendException>(() => game.Await(refused)).StatusCode;

    [Theory]
    [InlineData(Route.SignedAccess, "../../api/state")]
    [InlineData(Route.SignedAccess, "%2e%2E/app/state")]
    [InlineData(Route.Proxy, @"mia\..\../app/state")]
    [InlineData(Route.Proxy, "./app/state")]
    public void A_path_that_leads_elsewhere_is_never_asked_for(Route route, string path)
    {
        var cloud = Cloud(route);

        Assert.Throws<ArgumentException>(() => game.Await(cloud.Read(path, null, never)));
        Assert.Throws<ArgumentException>(() => game.Await(cloud.Create(Content("one"), path, null, never)));
        Assert.Empty(service.Requests);
    }

    [Theory]
    [InlineData(Route.SignedAccess)]
    [InlineData(Route.Proxy)]
    [InlineData(Route.InMemory)]
    public void A_file_is_replaced_and_deleted_only_by_who_knows_its_version(Route route)
    {
        var cloud = Cloud(route);
        Assert.Equal(404, StatusOf(cloud.GetMetadata(Path, null, never)));
        Assert.Equal(404, StatusOf(cloud.Read(Path, null, never)));

        var first = game.Await(cloud.Create(Content("one"), Path, null, never));
        Assert.Equal(route == Route.Proxy ? 412 : 403, StatusOf(cloud.Create(Content("rival"), Path, null, never)));
        var second = game.Await(cloud.Update(Content("two", first.GetIdentifier()), Path, null, never));
        Assert.Equal(412, StatusOf(cloud.Update(Content("stale", first.GetIdentifier()), Path, null, never)));
        Assert.Equal(412, StatusOf(cloud.Delete(Path, first.GetIdentifier(), null, never)));

        var read = game.Await(cloud.Read(Path, null, never));
        Assert.Equal("two", Encoding.UTF8.GetString(read.File));
        Assert.All([read, game.Await(cloud.GetMetadata(Path, null, never))], seen => Assert.Equal(
            (second.GetIdentifier(), second.GetLastModifiedUtc(), """{"text":"two"}"""),
            (seen.GetIdentifier(), seen.GetLastModifiedUtc(), seen.Metadata["progression"])));
        Assert.Equal([route == Route.InMemory ? Path : Path.ToLowerInvariant()], game.Await(cloud.GetMetadataList(null, never)).Inventory.Keys);
        Assert.Empty(game.Await(Cloud(route, "noah").GetMetadataList(null, never)).Inventory);

        game.Await(cloud.Delete(Path, second.GetIdentifier(), null, never));
        Assert.Equal(route == Route.SignedAccess ? 412 : 404, StatusOf(cloud.Delete(Path, second.GetIdentifier(), null, never)));
    }

    [Theory]
    [InlineData(Route.SignedAccess)]
    [InlineData(Route.Proxy)]
    [InlineData(Route.InMemory)]
    public void Writing_and_deleting_blindly_work_with_and_without_a_file_and_progress_ends_at_one(Route route)
    {
        var cloud = Cloud(route);
        game.Await(cloud.SafeDelete(Path, never));
        game.Await(cloud.CreateOrUpdate(Content(""), Path, null, never));
        game.Await(cloud.CreateOrUpdate(Content("a child's game"), Path, null, never));

        var progress = new Reports();
        Assert.Equal(Content("a child's game").File, game.Await(cloud.Read(Path, progress, never)).File);
        Assert.Equal(1, progress[^1]);
        Assert.DoesNotContain(game.Lines, line => line.Text.Contains(Convert.ToBase64String(Content("a child's game").File)));

        game.Await(cloud.SafeDelete(Path, never));
        Assert.Empty(game.Await(cloud.GetMetadataList(null, never)).Inventory);
    }

    [Theory]
    [InlineData(Route.SignedAccess)]
    [InlineData(Route.Proxy)]
    public void The_largest_file_that_may_be_sent_comes_back(Route route)
    {
        var cloud = Cloud(route);
        var file = new byte[32_000_000];
        Random.Shared.NextBytes(file);
        game.Await(cloud.Create(new() { File = file }, Path, null, never));

        Assert.True(file.AsSpan().SequenceEqual(game.Await(cloud.Read(Path, null, never)).File));
    }

    [Theory]
    [InlineData("name", "Zoë")]
    [InlineData("größe", "1")]
    [InlineData("name", "Zoe\r\nif-match: *")]
    public void Metadata_that_no_header_can_hold_is_the_callers_mistake_and_no_lost_connection(string key, string value)
    {
        Assert.Throws<ArgumentException>(() => game.Await(Cloud(Route.SignedAccess).Create(new() { Metadata = new() { [key] = value } }, Path, null, never)));
        Assert.Null(storage.Read("mia", Path));
    }

    [Theory]
    [InlineData(Route.SignedAccess)]
    [InlineData(Route.Proxy)]
    public void Each_failure_comes_in_the_words_of_the_cloud_storage(Route route)
    {
        var cloud = Cloud(route);
        Assert.Equal(401, StatusOf(Cloud(route, token: "made-up").CreateOrUpdate(Content("one"), Path, null, never)));
        Assert.Throws<InvalidOperationException>(() => game.Await(cloud.Create(new() { Metadata = new() { ["Level"] = "1" } }, Path, null, never)));
        Assert.Null(storage.Read("mia", Path));

        service.Troubles.Add("/", Trouble.Cut, times: 1);
        Assert.False(Assert.Throws<CloudStorageNetworkException>(() => game.Await(cloud.Read(Path, null, never))).IsTimeoutError);

        foreach (var garbage in new[] { "<html>", "", "[]", "{}", """{"file":3,"token":"no address"}""" })
        {
            service.Troubles.Add("/", Trouble.Status(200, garbage), times: 1);
            Assert.ThrowsAny<JsonException>(() => game.Await(cloud.Read(Path, null, never)));
        }

        var silence = service.Troubles.Add("/", Trouble.Silence);
        using var leave = new CancellationTokenSource();
        var (left, waited) = (cloud.Read(Path, null, leave.Token), cloud.Read(Path, null, never));
        game.WaitFor(() => silence.Hits == 2);
        leave.Cancel();
        Assert.ThrowsAny<OperationCanceledException>(() => game.Await(left));
        game.WallClock.RingTimers();
        Assert.True(Assert.Throws<CloudStorageNetworkException>(() => game.Await(waited)).IsTimeoutError);
    }

    [Fact]
    public void The_store_gets_a_sum_and_no_token_and_a_page_that_quotes_its_address_gives_nothing_away()
    {
        storage.IsRelayed = true;
        var cloud = Cloud(Route.SignedAccess);
        var created = game.Await(cloud.Create(Content(""), "a/state", null, never));

        var put = Assert.Single(service.RequestsTo(BlobRelay.Path));
        Assert.Equal("1B2M2Y8AsgTpgAmY7PhCfg==", put.Headers["content-md5"]);
        Assert.DoesNotContain("authorization", put.Headers);
        Assert.Equal(("state", put.Path), (created.GetFileName(), created.PathToResource));

        foreach (var path in new[] { BlobRelay.Path, Storage.SignedAccess })
        {
            service.Troubles.Add(path, Trouble.Echo, times: 1);
            var refusal = Assert.Throws<CloudStorageBackendException>(() => game.Await(cloud.Read("a/state", null, never)));
            Assert.Contains("a/state", refusal.Message);
            Assert.Empty(service.SecretsIn(refusal.ToString()));
        }
    }

    [Theory]
    [InlineData(896, 32_000_000, 404)]
    [InlineData(897, 0, 414)]
    [InlineData(1, 32_000_001, 413)]
    public void The_cloud_in_memory_has_the_limits_of_a_real_one(int pathLength, int size, int status) =>
        Assert.Equal(status, StatusOf(Cloud(Route.InMemory).Update(new() { File = new byte[size] }, new('a', pathLength), null, never)));

    [Fact]
    public void The_cloud_in_memory_can_keep_universal_time_anywhere()
    {
        Clock.WallClock = new InTokyo();
        var cloud = new CloudStorageServiceStub("t", new Zumlo.CloudStorage.NetworkStub(), memory) { NowDateTimeOffset = CloudStorageServiceStub.OffsetToUniversalTime };

        Assert.Equal(Clock.UtcNow, game.Await(cloud.Create(Content(""), Path, null, never)).GetLastModifiedUtc());
    }

    sealed class Reports : List<float>, IProgress<float>
    {
        public void Report(float value) => Add(value);
    }

    sealed class InTokyo : TimeProvider
    {
        public override TimeZoneInfo LocalTimeZone { get; } = TimeZoneInfo.CreateCustomTimeZone("Tokyo", TimeSpan.FromHours(9), null, null);

        public override DateTimeOffset GetUtcNow() => new(2026, 5, 4, 9, 0, 0, TimeSpan.Zero);
    }
}
