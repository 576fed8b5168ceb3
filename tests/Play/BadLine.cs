using System.Net;
using System.Net.Sockets;

namespace Play;

/// <summary>
/// A proxy with a bad connection: 300 ms there and back, one packet in twenty lost and sent again, and now and then a pause of up to three seconds.
/// </summary>
public sealed class BadLine : IAsyncDisposable
{
    const double kDelay = 0.15, kLossRate = 0.05, kResendDelay = 0.5, kPause = 3, kPauseInterval = 40;

    readonly TcpListener mListener = new(IPAddress.Loopback, 0);
    readonly CancellationTokenSource mEnd = new();
    readonly int mTargetPort;

    public BadLine(int targetPort)
    {
        mTargetPort = targetPort;
        mListener.Start();
        _ = AcceptConnections();
    }

    /// <summary>True while nothing gets through, although the connection looks intact to both sides.</summary>
    public bool IsSilent { get; set; }

    public int Port => ((IPEndPoint)mListener.LocalEndpoint).Port;

    public async ValueTask DisposeAsync()
    {
        await mEnd.CancelAsync();
        mListener.Stop();
    }

    async Task AcceptConnections()
    {
        try
        {
            while (true) _ = Join(await mListener.AcceptTcpClientAsync(mEnd.Token));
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
                await far.ConnectAsync(IPAddress.Loopback, mTargetPort, mEnd.Token);
                await Task.WhenAny(Carry(near.GetStream(), far.GetStream()), Carry(far.GetStream(), near.GetStream()));
            }
            catch (Exception end) when (end is OperationCanceledException or SocketException or IOException)
            {
            }
    }

    /// <summary>Forwards packets in their order, so that a lost one delays all that follow.</summary>
    async Task Carry(NetworkStream from, NetworkStream to)
    {
        var chance = new Random(Seed: 1);
        var clock = System.Diagnostics.Stopwatch.StartNew();
        double lastArrival = 0;
        double pauseBegin = kPauseInterval;
        var underWay = System.Threading.Channels.Channel.CreateUnbounded<(double At, byte[] Packet)>();
        Task delivery = Deliver();
        byte[] buffer = new byte[16 * 1024];
        while (true)
        {
            int read = await from.ReadAsync(buffer, mEnd.Token);
            if (read == 0) break;
            double now = clock.Elapsed.TotalSeconds;
            double arrival = now + kDelay;
            double resendDelay = kResendDelay;
            while (chance.NextDouble() < kLossRate)
            {
                arrival += resendDelay;
                resendDelay *= 2;
            }
            // Packets sent during a pause don't arrive before its end.
            double pauseEnd = pauseBegin + kPause;
            if (now > pauseEnd) pauseBegin = now + kPauseInterval;
            else if (now > pauseBegin) arrival = Math.Max(arrival, pauseEnd);
            lastArrival = Math.Max(lastArrival, arrival);
            // The slice of an array is a copy, so the buffer can be used again.
            underWay.Writer.TryWrite((lastArrival, buffer[..read]));
        }
        underWay.Writer.Complete();
        await delivery;

        async Task Deliver()
        {
            await foreach (var (at, packet) in underWay.Reader.ReadAllAsync(mEnd.Token))
            {
                double left = at - clock.Elapsed.TotalSeconds;
                if (left > 0) await Task.Delay(TimeSpan.FromSeconds(left), mEnd.Token);
                while (IsSilent) await Task.Delay(TimeSpan.FromSeconds(kDelay), mEnd.Token);
                await to.WriteAsync(packet, mEnd.Token);
            }
        }
    }
}
