using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>Tracks whether the server can be reached. The game counts as online while that is so.</summary>
public static class ServerContact
{
    enum Handshake { NotReached, Interrupted, Done }

    /// <summary>Attempts at a handshake. During the first one, client and server are still loading code, which can take too long on a busy machine.</summary>
    const int kMaxHandshakes = 4;

    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(5);
    static readonly TimeSpan sRetryInterval = TimeSpan.FromSeconds(2);

    /// <summary>1 while <see cref="WaitForServer"/> runs, otherwise 0.</summary>
    static int sWaiting;

    public static bool IsThere => Device.Network != Network.None;

    /// <summary>Number of times that the server has not answered. It may have answered again since.</summary>
    public static int Losses { get; private set; }

    public static void Answered() => Device.Network = Network.Local;

    /// <summary>Called when the server has not answered. The game is offline until the server can be reached again.</summary>
    public static void Lost()
    {
        Losses++;
        Device.Network = Network.None;
        if (Interlocked.Exchange(ref sWaiting, 1) == 0)
            VLDispatcher.Instance.ToBackgroundThread(() => WaitForServer().Forget());
    }

    /// <summary>Returns whether the server can be reached. Tries to connect first if the game is offline.</summary>
    public static async Task<bool> Check()
    {
        if (IsThere)
            return true;
        if (await IsReachable())
            Answered();
        // Another call may have reached the server in the meantime.
        else if (!IsThere)
            Lost();
        return IsThere;
    }

    /// <summary>Fingerprint of the server's certificate, whether it is trusted or not; null if no server answers.</summary>
    public static async Task<string?> FetchFingerprint()
    {
        string? fingerprint = null;
        for (int attempt = 0; attempt < kMaxHandshakes; attempt++)
        {
            var end = await ShakeHands(AcceptAndRemember);
            if (end == Handshake.Done)
                return fingerprint;
            if (end == Handshake.NotReached)
                return null;
        }
        return null;

        // Accepts any certificate, since only its fingerprint is wanted.
        bool AcceptAndRemember(X509Certificate? certificate)
        {
            if (certificate is null)
                return false;
            fingerprint = ServerTrust.FingerprintOf(certificate);
            return true;
        }
    }

    static async Task WaitForServer()
    {
        while (!IsThere)
        {
            await Task.Delay(sRetryInterval);
            if (await IsReachable())
                Answered();
        }
        sWaiting = 0;
    }

    /// <summary>Whether the server can be reached. A complete handshake is needed, since a server with a changed certificate doesn't count.</summary>
    static async Task<bool> IsReachable() => !NetworkTrouble.IsOffline && await ShakeHands(ServerTrust.Trusts) == Handshake.Done;

    static async Task<Handshake> ShakeHands(Func<X509Certificate?, bool> trusts)
    {
        var endOnError = Handshake.NotReached;
        using var timeout = new CancellationTokenSource(sTimeout);
        using var socket = new TcpClient();
        try
        {
            await ServerAddress.Ready.WaitAsync(timeout.Token);
            var server = ServerAddress.Current;
            await socket.ConnectAsync(server.Host, server.BackendPort, timeout.Token);
            endOnError = Handshake.Interrupted;
            await using var secure = new SslStream(socket.GetStream(), leaveInnerStreamOpen: false, (_, certificate, _, _) => trusts(certificate));
            await secure.AuthenticateAsClientAsync(
                new SslClientAuthenticationOptions { TargetHost = server.Host, ApplicationProtocols = [SslApplicationProtocol.Http2] }, timeout.Token);
            return Handshake.Done;
        }
        catch (Exception error) when (error is SocketException or IOException or AuthenticationException or OperationCanceledException)
        {
            return endOnError;
        }
    }
}
