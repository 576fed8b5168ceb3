using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine;
using Protocol;
using Protocol.Rooms;

namespace Client.Tests;

/// <summary>A server that takes the player into a room and then sends nothing. Tests pass the room's messages to the client themselves.</summary>
sealed class SilentRoom : IDisposable
{
    const string kName = "staged";

    public static X509Certificate2 Certificate { get; } = MakeCertificate();

    readonly TcpListener mListener = new(IPAddress.Loopback, 0);
    Link? mLink;

    public SilentRoom(SFSManager sfs, bool signsIn = true)
    {
        mListener.Start();
        AcceptClient().Forget();
        int port = ((IPEndPoint)mListener.LocalEndpoint).Port;
        // This server has only a port for rooms.
        ServerAddress.Current = new ServerAddress("localhost", BackendPort: 0, RoomPort: port, Certificate);
        sfs.Connect();
        if (signsIn) sfs.OnServerResponse(ZoneHandleCommands.SIGNIN_SUCCESS, new KeyValues());
        // The client doesn't know the room until RoomJoined has arrived, so the message is repeated.
        TestGame.Until(() =>
        {
            sfs.OnServerResponse(AcsContract.GAMEENTERED, new KeyValues(capacity: 1).PutUtf(ResponseKeys.GAME_ROOM, kName));
            return sfs.IsConnectedToGameRoom();
        });
    }

    public void Dispose()
    {
        mLink?.Cut("The test is over");
        mListener.Dispose();
    }

    async Task AcceptClient()
    {
        var client = await mListener.AcceptTcpClientAsync().ConfigureAwait(false);
        var secure = new SslStream(client.GetStream());
        await secure.AuthenticateAsServerAsync(Certificate).ConfigureAwait(false);
        mLink = new Link(secure, LinkLimits.FromClient);
        mLink.Start();
        mLink.Send(new Frame(FrameKind.RoomJoined, Number: 1, kName));
    }

    static X509Certificate2 MakeCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }
}
