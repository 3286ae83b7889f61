/*
 * Runs the two cloud demos in a headless game against a fresh test service, then calls the proxy
 * demo's operations one by one.
 */
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class CloudDemoTests
{
    [Fact]
    public void A_real_store_takes_all_that_the_demos_send()
    {
        const string picture = "forest/forest-1-sky";
        var service = TestService.Fresh();
        var storage = service.Get<Storage>().Open();
        var token = service.School.ProfileTokenFor("mia");
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        var proxy = new CloudStorageFrontEndProxyServiceDemo { token = token, scriptableConfig = { config = { localUri = service.Address } }, imageToUpload = picture };

        game.Add(new("Demos") { proxy, new CloudStorageSasServiceDemo { token = token, cloudStorageUri = service.Address, imageToUpload = picture } });
        // Both conditions are needed: the store has nothing at this path before the first upload
        // either, and the log line alone does not show that the file has gone.
        game.WaitFor(() => game.Lines.Any(static line => line.Text == "Try Delete") && storage.Read("mia", "com.quillfen.tallyvale/profile1/forest-1-sky") == null);
        // Upload comes twice, so that the second meets the file of the first.
        foreach (var operation in new[] { proxy.Upload, proxy.Upload, proxy.Download, proxy.Peek, proxy.List, proxy.Delete })
            game.Await(operation());

        // One warning from a demo is enough to fail, even if the store ends up empty.
        Assert.All(game.Lines, static line => Assert.Equal(LogLevel.Info, line.Level));
        Assert.Contains(game.Lines, static line => line.Text == "additionalprop6 : string6");
        Assert.Null(storage.Read("mia", "profile1/forest-1-sky"));
    }
}
