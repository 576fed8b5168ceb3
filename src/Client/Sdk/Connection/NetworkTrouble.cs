using System.Net.Sockets;
using System.Security.Cryptography;

namespace Client;

/// <summary>Makes the way to the server bad on purpose, so that drive mode can show what a player sees then.</summary>
public static class NetworkTrouble
{
    public static bool Off { get; set; }
    public static int DelayMilliseconds { get; set; }
    public static int LossPercent { get; set; }

    /// <summary>Of the calls that the server has carried out, so many never hear its answer.</summary>
    public static int ReplyLossPercent { get; set; }

    /// <summary>Waits as long as the bad connection takes; false: it broke.</summary>
    public static async Task<bool> Pass(CancellationToken stop)
    {
        if (DelayMilliseconds > 0)
            await Task.Delay(DelayMilliseconds, stop).ConfigureAwait(false);
        return !Off && RandomNumberGenerator.GetInt32(100) >= LossPercent;
    }

    /// <summary>Lets the calls of the backend through it.</summary>
    internal sealed class Handler(HttpMessageHandler inner) : DelegatingHandler(inner)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            if (Off || !await Pass(stop).ConfigureAwait(false))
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
