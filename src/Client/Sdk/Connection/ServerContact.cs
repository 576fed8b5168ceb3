using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Client;

/// <summary>Knows whether the server answers, which is what the game means by "the network is there".</summary>
public static class ServerContact
{
    enum Handshake { NobodyThere, BrokenOff, Done }

    /// <summary>At the first of them both programs still load all that it takes, which a busy machine may not do in time.</summary>
    const int kMostHandshakes = 4;

    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(5);
    static readonly TimeSpan sBetweenTries = TimeSpan.FromSeconds(2);
    static int sWaiting;

    public static bool IsThere => Device.Network != Network.None;

    /// <summary>How many answers have failed to come. The next one may come a moment later.</summary>
    public static int Losses { get; private set; }

    public static void Answered() => Device.Network = Network.Local;

    /// <summary>The server did not answer: the game is offline until it does again.</summary>
    public static void Lost()
    {
        Losses++;
        Device.Network = Network.None;
        if (Interlocked.Exchange(ref sWaiting, 1) == 0)
            VLDispatcher.Instance.ToBackgroundThread(() => WaitForServer().Forget());
    }

    /// <summary>Tries to reach a server that was silent so far.</summary>
    public static async Task<bool> Check()
    {
        if (!IsThere && await Knock())
            Answered();
        if (!IsThere)
            Lost();
        return IsThere;
    }

    /// <summary>The fingerprint of whoever answers, known or not; null when nobody does.</summary>
    public static async Task<string?> Meet()
    {
        string? shown = null;
        var end = Handshake.BrokenOff;
        for (int i = 0; i < kMostHandshakes && end == Handshake.BrokenOff; i++)
            end = await ShakeHands(certificate =>
            {
                shown = certificate is null ? null : ServerTrust.FingerprintOf(certificate);
                return shown is not null;
            });
        return end == Handshake.Done ? shown : null;
    }

    static async Task WaitForServer()
    {
        while (!IsThere)
        {
            await Task.Delay(sBetweenTries);
            if (await Knock())
                Answered();
        }
        sWaiting = 0;
    }

    /// <summary>A whole handshake, so that a server with a changed certificate does not count as there.</summary>
    static async Task<bool> Knock() => !NetworkTrouble.Off && await ShakeHands(ServerTrust.Trusts) == Handshake.Done;

    static async Task<Handshake> ShakeHands(Func<X509Certificate?, bool> trusts)
    {
        var failed = Handshake.NobodyThere;
        using var patience = new CancellationTokenSource(sPatience);
        using var socket = new TcpClient();
        try
        {
            await ServerAddress.Known.WaitAsync(patience.Token);
            var server = ServerAddress.Current;
            await socket.ConnectAsync(server.Host, server.BackendPort, patience.Token);
            failed = Handshake.BrokenOff;
            await using var secure = new SslStream(socket.GetStream(), false, (_, certificate, _, _) => trusts(certificate));
            await secure.AuthenticateAsClientAsync(
                new SslClientAuthenticationOptions { TargetHost = server.Host, ApplicationProtocols = [SslApplicationProtocol.Http2] }, patience.Token);
            return Handshake.Done;
        }
        catch (Exception error) when (error is SocketException or IOException or AuthenticationException or OperationCanceledException)
        {
            return failed;
        }
    }
}
