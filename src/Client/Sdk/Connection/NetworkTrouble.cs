using System.Net.Sockets;
using System.Security.Cryptography;

namespace Client;

/// <summary>Simulates a bad connection to the server, so that drive mode can show how the game behaves then.</summary>
public static class NetworkTrouble
{
    /// <summary>True while the network counts as lost.</summary>
    public static bool IsOffline { get; set; }
    public static int DelayMilliseconds { get; set; }
    public static int LossPercent { get; set; }

    /// <summary>Percentage of backend calls whose reply is lost after the server has processed them.</summary>
    public static int ReplyLossPercent { get; set; }

    /// <summary>Waits for the simulated delay. Returns false if the connection should fail.</summary>
    public static async Task<bool> Pass(CancellationToken stop)
    {
        if (DelayMilliseconds > 0)
            await Task.Delay(DelayMilliseconds, stop).ConfigureAwait(false);
        return !IsOffline && RandomNumberGenerator.GetInt32(100) >= LossPercent;
    }

    /// <summary>Applies the simulated problems to backend calls.</summary>
    internal sealed class Handler(HttpMessageHandler inner) : DelegatingHandler(inner)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // While offline, a call fails without the delay. The connection may also get lost during the delay.
            if (IsOffline || !await Pass(stop).ConfigureAwait(false))
                throw Broken();
            var reply = await base.SendAsync(request, stop).ConfigureAwait(false);
            if (RandomNumberGenerator.GetInt32(100) >= ReplyLossPercent)
                return reply;
            reply.Dispose();
            throw Broken();
        }

        static HttpRequestException Broken() => new("Connection lost on purpose", new SocketException((int)SocketError.ConnectionReset));
    }
}
