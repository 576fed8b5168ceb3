using Microsoft.Data.Sqlite;
using Server;

namespace Play;

/// <summary>A server with data of its own, which can be stopped and started again on the same port.</summary>
public sealed class TestServer : IAsyncDisposable
{
    /// <summary>Rules that keep a disconnected player's seat in a match for 15 minutes. A busy machine needs time to start the player's game again.</summary>
    public static readonly (string, Func<string, string>) KeepsSeats =
        ("lobby", rules => rules.Replace("\"keepSeat\": {\"match\": 45", "\"keepSeat\": {\"match\": 900", StringComparison.Ordinal));

    readonly DirectoryInfo mData;
    LocalServer? mServer;
    double mSpeed;
    string mContent = GameFolders.Content;

    TestServer(DirectoryInfo? data) => mData = data ?? Directory.CreateTempSubdirectory("quorrels-server-");

    public int Port { get; private set; }
    public int RoomPort { get; private set; }

    /// <param name="tune">Changes one of the server's tables of rules.</param>
    /// <param name="data">The folder for the server's data, which is deleted at the end; null for a new one.</param>
    public static async Task<TestServer> StartAsync(
        int port = 0, double speed = 1, (string Table, Func<string, string> Change)? tune = null, DirectoryInfo? data = null)
    {
        var server = new TestServer(data) { Port = port, mSpeed = speed };
        if (tune is { } rules)
            server.mContent = server.Retuned(rules.Table + ".json", rules.Change);
        await server.ComeBack();
        return server;
    }

    /// <summary>Starts the server, for the first time or after <see cref="GoAway"/>.</summary>
    public async Task ComeBack()
    {
        mServer = await LocalServer.StartAsync(new LocalServerOptions
        {
            DataFolder = mData.FullName,
            ContentFolder = mContent,
            BackendPort = Port,
            RoomPort = RoomPort,
            Seed = 7,
            Speed = mSpeed,
            Machine = Noon.Machine,
        });
        // On a busy machine players may stand still for longer than any room allows.
        mServer.World.Lobby = mServer.World.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        Port = mServer.BackendPort;
        RoomPort = mServer.RoomPort;
    }

    public async Task GoAway()
    {
        if (mServer is not null)
            await mServer.DisposeAsync();
        mServer = null;
    }

    /// <summary>Deletes all sessions, so that every player has to open a new one.</summary>
    public void ForgetSessions() => Run("DELETE FROM sessions");

    /// <summary>Changes all sessions, as if every player had just signed in on another computer.</summary>
    public void MoveSessionsElsewhere() => Run("""
        UPDATE sessions SET replaced = 1;
        INSERT OR REPLACE INTO sessions (token, account, device, replaced, opened) SELECT 'other ' || id, id, 'elsewhere', 0, 0 FROM accounts
        """);

    /// <summary>Schedules all accounts for deletion, as if their players had asked for it.</summary>
    public void ScheduleDeletion() =>
        Run($"UPDATE accounts SET data = json_set(data, '$.DeleteAt', {Noon.Machine.GetUtcNow().AddDays(5).ToUnixTimeSeconds()})");

    public void ForgetPlayers() => Run("DELETE FROM sessions; DELETE FROM devices; DELETE FROM identities; DELETE FROM accounts");

    public void Announce(Notices notices) => mServer!.Notices.Current = notices;
    public void WithdrawNotices() => Announce(new Notices());

    /// <summary>Stops the server's clock. Matches still answer their players. Whatever is already due happens before this returns.</summary>
    public void HoldTime()
    {
        mServer!.Clock.Hold();
        mServer.Pass(TimeSpan.Zero, timeout: TimeSpan.FromSeconds(20));
    }

    public void LetTimePass() => mServer!.Clock.Release();

    /// <summary>Returns a list to which the rooms add each action that arrives sooner than a player can have done it.</summary>
    public IReadOnlyCollection<string> CollectDisbelieved()
    {
        var doubts = new System.Collections.Concurrent.ConcurrentQueue<string>();
        mServer!.World.Disbelieved = doubts.Enqueue;
        return doubts;
    }

    public Task VisitRooms(Action<Server.Rooms.Room> visit) => mServer!.VisitRoomsAsync(visit);

    /// <summary>Gives a player a crate that can be opened, one that is being unlocked, and an active booster.</summary>
    public void GiveTreasures(string player)
    {
        long now = Noon.Machine.GetUtcNow().ToUnixTimeSeconds();
        Run($$"""
            UPDATE accounts SET data = json_set(data,
                '$.Game.Slots[0]', json('{"Crate":"crate_common","AvailableAt":{{now}},"Duration":60}'),
                '$.Game.Slots[1]', json('{"Crate":"crate_common","AvailableAt":{{now + 3600}},"Duration":3600}'),
                '$.Game.Owned[#]', 'BP-X',
                '$.Game.Mods[#]', json('{"Item":"BP-X","AppliedTo":"BP-X","Quantity":2,"Expires":{{now + 3600}}}'))
            WHERE id = '{{player}}'
            """);
    }

    /// <summary>
    /// Sets the experience of all players to one point below level 1, 2 or 3, which begin at 80, 200 and 360. So the next match that brings any experience
    /// also brings them a new level.
    /// </summary>
    public void BringNearNewLevel() => Run("""
        UPDATE accounts SET data = json_set(data, '$.Game.Statistics.xp', CASE
            WHEN json_extract(data, '$.Game.Statistics.xp') < 80 THEN 79
            WHEN json_extract(data, '$.Game.Statistics.xp') < 200 THEN 199
            ELSE 359 END)
        """);

    public List<string> Players() => Run("SELECT id FROM accounts");

    /// <summary>Copies the game's content with one table of rules changed, and returns its folder.</summary>
    string Retuned(string file, Func<string, string> change)
    {
        var content = mData.CreateSubdirectory("content");
        var rules = content.CreateSubdirectory("rules");
        foreach (string entry in Directory.GetFileSystemEntries(GameFolders.Content).Where(entry => Path.GetFileName(entry) != "rules"))
            Directory.CreateSymbolicLink(Path.Combine(content.FullName, Path.GetFileName(entry)), entry);
        foreach (string rule in Directory.GetFiles(Path.Combine(GameFolders.Content, "rules")))
            File.Copy(rule, Path.Combine(rules.FullName, Path.GetFileName(rule)));
        string changed = Path.Combine(rules.FullName, file);
        string before = File.ReadAllText(changed);
        string after = change(before);
        Assert.NotEqual(before, after);
        File.WriteAllText(changed, after);
        return content.FullName;
    }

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
