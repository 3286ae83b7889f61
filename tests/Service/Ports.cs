using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Ports that stay free for a game which opens and closes them as it likes, while other tests run on the same machine.</summary>
public static class Ports
{
    // Below the range from which a system serves those who ask for any port, or open a connection.
    const int First = 20_000, Last = 29_999;

    static readonly ConcurrentBag<Socket> claims = [];
    static int tried = First - 1;

    /// <summary>A TCP port on the loopback address. Until this process ends it holds the UDP port of that number, so no other test is given it.</summary>
    public static int Reserve()
    {
        while (Interlocked.Increment(ref tried) is <= Last and var port)
        {
            if (Bind(SocketType.Dgram, port) is not { } claim)
                continue;
            claims.Add(claim);
            using var probe = Bind(SocketType.Stream, port);
            if (probe != null)
                return port;
        }
        throw new InvalidOperationException($"All ports from {First} to {Last} are taken.");
    }

    static Socket? Bind(SocketType type, int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, type, type == SocketType.Stream ? ProtocolType.Tcp : ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
            return socket;
        }
        catch (SocketException)
        {
            socket.Dispose();
            return null;
        }
    }
}
