using System.Net;
using System.Net.Sockets;

namespace Play;

/// <summary>A long way to the rooms: 300 ms there and back, every twentieth packet sent again, and now and then nothing for three seconds.</summary>
public sealed class BadLine : IAsyncDisposable
{
    const double kOneWay = 0.15, kLost = 0.05, kSentAgainAfter = 0.5, kPause = 3, kPauseEvery = 40;

    readonly TcpListener mDoor = new(IPAddress.Loopback, 0);
    readonly CancellationTokenSource mEnd = new();
    readonly int mTo;

    public BadLine(int to)
    {
        mTo = to;
        mDoor.Start();
        _ = Receive();
    }

    /// <summary>Nothing arrives, and nobody is told that the line is cut.</summary>
    public bool IsSilent { get; set; }

    public int Port => ((IPEndPoint)mDoor.LocalEndpoint).Port;

    public async ValueTask DisposeAsync()
    {
        await mEnd.CancelAsync();
        mDoor.Stop();
    }

    async Task Receive()
    {
        try
        {
            while (true) _ = Join(await mDoor.AcceptTcpClientAsync(mEnd.Token));
        }
        catch (Exception end) when (end is OperationCanceledException or SocketException)
        {
        }
    }

    async Task Join(TcpClient near)
    {
        using TcpClient far = new() { NoDelay = true };
        using (near)
            try
            {
                near.NoDelay = true;
                await far.ConnectAsync(IPAddress.Loopback, mTo, mEnd.Token);
                await Task.WhenAny(Carry(near.GetStream(), far.GetStream()), Carry(far.GetStream(), near.GetStream()));
            }
            catch (Exception end) when (end is OperationCanceledException or SocketException or IOException)
            {
            }
    }

    /// <summary>In their order, so that a lost packet holds up all that follow.</summary>
    async Task Carry(NetworkStream from, NetworkStream to)
    {
        var (chance, clock, free) = (new Random(1), System.Diagnostics.Stopwatch.StartNew(), 0.0);
        double pause = kPauseEvery;
        var underWay = System.Threading.Channels.Channel.CreateUnbounded<(double At, byte[] Packet)>();
        Task delivers = Deliver();
        byte[] buffer = new byte[16 * 1024];
        for (int read; (read = await from.ReadAsync(buffer, mEnd.Token)) > 0;)
        {
            double now = clock.Elapsed.TotalSeconds, arrives = now + kOneWay;
            for (double again = kSentAgainAfter; chance.NextDouble() < kLost; again *= 2) arrives += again;
            if (now > pause + kPause) pause = now + kPauseEvery;
            else if (now > pause) arrives = Math.Max(arrives, pause + kPause);
            free = Math.Max(free, arrives);
            underWay.Writer.TryWrite((free, buffer[..read]));
        }
        underWay.Writer.Complete();
        await delivers;

        async Task Deliver()
        {
            await foreach (var (at, packet) in underWay.Reader.ReadAllAsync(mEnd.Token))
            {
                double left = at - clock.Elapsed.TotalSeconds;
                if (left > 0) await Task.Delay(TimeSpan.FromSeconds(left), mEnd.Token);
                while (IsSilent) await Task.Delay(TimeSpan.FromSeconds(kOneWay), mEnd.Token);
                await to.WriteAsync(packet, mEnd.Token);
            }
        }
    }
}
