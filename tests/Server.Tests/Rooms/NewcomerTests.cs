using System.Diagnostics;
using System.Net.Sockets;

namespace Server.Tests.Rooms;

/// <summary>Tests connections that haven't signed in yet.</summary>
public sealed class NewcomerTests
{
    /// <summary>First byte of a TLS handshake.</summary>
    const byte kHello = 0x16;

    [Fact]
    public async Task Passing_held_time_waits_for_running_handshakes()
    {
        await using var rooms = new TestRooms(speed: 1);
        rooms.Time.Hold();
        using var newcomer = new TcpClient("127.0.0.1", rooms.Server.Port);
        newcomer.GetStream().WriteByte(kHello);
        var timeout = TimeSpan.FromSeconds(0.5);
        // The server may need a moment to accept the connection.
        for (int looks = 0; !DoesTimeWaitForHandshake(); looks++)
        {
            Assert.True(looks < 500, "time never waited for the handshake");
            await Task.Delay(10);
        }

        // The handshake never ends, so waiting for it takes until the timeout.
        bool DoesTimeWaitForHandshake()
        {
            long begin = Stopwatch.GetTimestamp();
            rooms.Server.Pass(TimeSpan.Zero, timeout);
            return Stopwatch.GetElapsedTime(begin) >= timeout;
        }
    }
}
