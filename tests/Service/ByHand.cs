using System.Globalization;
using Microsoft.Extensions.Hosting;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Runs the service until Ctrl-C: <c>dotnet run --project tests/Service [PORT]</c>. With <c>--install</c> it only fetches what it needs.</summary>
static class ByHand
{
    static async Task Main(string[] arguments)
    {
        if (arguments is ["--install"])
        {
            BlobStore.Install();
            return;
        }
        using var service = await TestService.Start(arguments is [var port] ? int.Parse(port, CultureInfo.InvariantCulture) : 0);
        service.Get<Storage>().Open();
        foreach (var (name, value) in service.Addresses)
            Console.WriteLine($"{name,-28}{value}");
        await service.App.WaitForShutdownAsync();
    }
}
