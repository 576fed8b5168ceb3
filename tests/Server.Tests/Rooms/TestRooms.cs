using System.Security.Cryptography.X509Certificates;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>A room server of its own, with fast clocks.</summary>
sealed class TestRooms : IAsyncDisposable
{
    readonly string mFolder = Directory.CreateTempSubdirectory("rooms").FullName;
    readonly X509Certificate2 mCertificate;

    public TestRooms(double speed, int? seed = 1, Action<RoomWorld>? prepare = null)
    {
        Content = new GameContent(RunningServer.ContentFolder);
        Accounts = new TestAccounts(Content);
        Clock = new ServerClock(speed);
        mCertificate = ServerCertificate.LoadOrCreate(mFolder);
        var world = new RoomWorld(Accounts, Clock, Content, seed);
        prepare?.Invoke(world);
        Server = RoomServer.Start(world, mCertificate, 0, openToNetwork: false);
    }

    public string Thumbprint => mCertificate.Thumbprint;
    public GameContent Content { get; }
    public TestAccounts Accounts { get; }
    public ServerClock Clock { get; }
    public RoomServer Server { get; }

    public async Task<ScriptedPlayer> SignInAsync(string name)
    {
        var player = new ScriptedPlayer(name, Server.Port, mCertificate.Thumbprint);
        await player.Until(() => player.IsSignedIn, "signed in");
        return player;
    }

    /// <summary>Fails when a room is left over.</summary>
    public async Task UntilEmpty()
    {
        for (int i = 0; i < 500; i++)
        {
            if ((await Server.CountAsync()).Rooms == 0) return;
            await Task.Delay(10);
        }
        Assert.Fail("a room never ended: " + await Server.CountAsync());
    }

    public async ValueTask DisposeAsync()
    {
        await Server.DisposeAsync();
        mCertificate.Dispose();
        Directory.Delete(mFolder, recursive: true);
    }
}
