using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine;
using Protocol;
using Protocol.Rooms;

namespace Client.Tests;

/// <summary>The other end of the game's line: a room that takes the player in, listens, and says only what a test says for it.</summary>
sealed class SilentRoom : IDisposable
{
    const string kName = "staged";

    public static X509Certificate2 Certificate { get; } = Certify();

    readonly TcpListener mDoor = new(IPAddress.Loopback, 0);
    Link? mLine;

    public SilentRoom(SFSManager sfs, bool signsIn = true)
    {
        mDoor.Start();
        Welcome().Forget();
        ServerAddress.Current = new ServerAddress("localhost", 0, ((IPEndPoint)mDoor.LocalEndpoint).Port, Certificate);
        sfs.Connect();
        if (signsIn) sfs.OnServerResponse(ZoneHandleCommands.SIGNIN_SUCCESS, new KeyValues());
        TestGame.Until(() =>
        {
            sfs.OnServerResponse(AcsContract.GAMEENTERED, new KeyValues(1).PutUtf(ResponseKeys.GAME_ROOM, kName));
            return sfs.IsConnectedToGameRoom();
        });
    }

    public void Dispose()
    {
        mLine?.Cut("The test is over");
        mDoor.Dispose();
    }

    async Task Welcome()
    {
        var secure = new SslStream((await mDoor.AcceptTcpClientAsync().ConfigureAwait(false)).GetStream());
        await secure.AuthenticateAsServerAsync(Certificate).ConfigureAwait(false);
        mLine = new Link(secure, LinkLimits.FromClient);
        mLine.Start();
        mLine.Send(new Frame(FrameKind.RoomJoined, 1, kName, null));
    }

    static X509Certificate2 Certify()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var wanted = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256);
        return wanted.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }
}
