/*
 * Runs a small TLS server on this computer and checks that FetchFingerprint returns its
 * certificate's fingerprint, even after a dropped connection, or null if nobody listens.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Engine;

namespace Client.Tests;

public sealed class ServerContactTests
{
    [Theory]
    [InlineData("answers at once", true, 0)]
    [InlineData("was too busy at first", true, 1)]
    [InlineData("has closed its door", false, 0)]
    public void A_server_is_reached_even_if_it_drops_the_first_connection(string server, bool isListening, int droppedConnections)
    {
        using var game = new TestGame();
        // Port 0 lets the system choose a free port, which can be read only after Start.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        ServerAddress.Current = new ServerAddress("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port);
        // The server isn't awaited, since it finishes only when the client, started below, has
        // connected.
        if (isListening) AcceptClient(listener, droppedConnections).Forget();
        else listener.Stop();
        string? expected = isListening ? ServerTrust.FingerprintOf(SilentRoom.Certificate) : null;
        string? fingerprint = TestGame.Wait(ServerContact.FetchFingerprint());
        Assert.True(fingerprint == expected, $"It {server}");
    }

    static async Task AcceptClient(TcpListener listener, int droppedConnections)
    {
        for (int i = 0; i < droppedConnections; i++)
        {
            var refused = await listener.AcceptTcpClientAsync().ConfigureAwait(false);
            // Closing the connection before the TLS handshake makes the client's first attempt
            // fail, so only a further attempt can get the fingerprint.
            refused.Dispose();
        }
        using var client = await listener.AcceptTcpClientAsync().ConfigureAwait(false);
        await using var secure = new SslStream(client.GetStream());
        await secure.AuthenticateAsServerAsync(SilentRoom.Certificate).ConfigureAwait(false);
    }
}
