using Microsoft.Data.Sqlite;
using Server;

namespace Play;

/// <summary>A server with data of its own, that can go away and come back on the same port.</summary>
public sealed class TestServer : IAsyncDisposable
{
    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-server-");
    LocalServer? mServer;
    double mSpeed;

    public int Port { get; private set; }
    public int RoomPort { get; private set; }

    public static async Task<TestServer> StartAsync(int port = 0, double speed = 1)
    {
        var server = new TestServer { Port = port, mSpeed = speed };
        await server.ComeBack();
        return server;
    }

    public async Task ComeBack()
    {
        mServer = await LocalServer.StartAsync(new LocalServerOptions
        {
            DataFolder = mData.FullName,
            ContentFolder = GameFolders.Content,
            BackendPort = Port,
            RoomPort = RoomPort,
            Seed = 7,
            Speed = mSpeed,
        });
        (Port, RoomPort) = (mServer.BackendPort, mServer.RoomPort);
    }

    public async Task GoAway()
    {
        if (mServer is not null)
            await mServer.DisposeAsync();
        mServer = null;
    }

    /// <summary>Every player has to open a new session.</summary>
    public void ForgetSessions() => Run("DELETE FROM sessions");

    /// <summary>Every player has just signed in on another computer.</summary>
    public void MoveSessionsElsewhere() =>
        Run("UPDATE sessions SET replaced = 1; INSERT OR REPLACE INTO sessions SELECT 'other ' || id, id, 'elsewhere', 0, 0 FROM accounts");

    public void ForgetPlayers() => Run("DELETE FROM sessions; DELETE FROM devices; DELETE FROM identities; DELETE FROM accounts");

    public void Announce(Notices notices) => mServer!.Notices.Current = notices;

    public Task VisitRooms(Action<Server.Rooms.Room> visit) => mServer!.VisitRoomsAsync(visit);

    public List<string> Players() => Run("SELECT id FROM accounts");

    List<string> Run(string sql)
    {
        var rows = new List<string>();
        foreach (var file in mData.GetFiles("*.db"))
        {
            using var store = new SqliteConnection($"Data Source={file.FullName}");
            store.Open();
            using var command = store.CreateCommand();
            command.CommandText = sql;
            using var found = command.ExecuteReader();
            while (found.Read())
                rows.Add(found.GetString(0));
        }
        return rows;
    }

    public async ValueTask DisposeAsync()
    {
        await GoAway();
        mData.Delete(recursive: true);
    }
}
