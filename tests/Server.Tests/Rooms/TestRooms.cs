using System.Numerics;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using Protocol.Rooms;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>A room server for a single test, with made-up accounts.</summary>
sealed class TestRooms : IAsyncDisposable
{
    /// <summary>Time after which <see cref="UntilEmpty"/> fails, by the rooms' clock.</summary>
    static readonly TimeSpan sCloseTimeout = TimeSpan.FromMinutes(5);

    readonly string mFolder = Directory.CreateTempSubdirectory("rooms").FullName;
    readonly X509Certificate2 mCertificate;

    /// <param name="gifts">The only kind of power-up that appears in ordinary team matches; null for all kinds.</param>
    public TestRooms(double speed, int? seed = 1, Action<RoomWorld>? prepare = null, string? gifts = null, bool takesTestActions = false)
    {
        Content = new GameContent(gifts is null ? GameFolders.Content : ContentWithOnly(gifts));
        Accounts = new TestAccounts(Content);
        Clock = new ServerClock(speed, Noon.Machine);
        mCertificate = ServerCertificate.LoadOrCreate(mFolder);
        var world = new RoomWorld(Accounts, Clock, Content, seed) { TakesTestActions = takesTestActions };
        // Scripted players are idle for longer than the server would tolerate.
        world.Lobby = world.Lobby with { Idle = new() { OutAfter = double.MaxValue } };
        prepare?.Invoke(world);
        Time = new TestTime(Clock, (time, timeout) => Server!.Pass(time, timeout));
        Server = RoomServer.Start(world, mCertificate, port: 0, openToNetwork: false);
    }

    /// <summary>Makes rooms tolerate only the connection delays of a game at normal speed. Otherwise they wouldn't notice players who move too fast.</summary>
    public static void WithGoodLines(RoomWorld world)
    {
        // The rooms multiply these limits by the speed of the game. This cancels that out.
        world.Lobby = world.Lobby with { Line = world.Lobby.Line.At(1 / world.Clock.Speed) };
    }

    /// <summary>Makes matches of a mode begin with this many players (`Ms`). If as many join, there are no bots among them.</summary>
    /// <param name="mode">Name of the mode in <see cref="LobbyRules.Rooms"/>.</param>
    public static void FillOnlyTo(RoomWorld world, string mode, int players) =>
        world.Lobby.Rooms[mode] = world.Lobby.Rooms[mode] with { Ms = players };

    public string Thumbprint => mCertificate.Thumbprint;
    public GameContent Content { get; }
    public TestAccounts Accounts { get; }
    public ServerClock Clock { get; }
    public TestTime Time { get; }
    public RoomServer Server { get; }

    public Task<ScriptedPlayer> SignInAsync(string name) =>
        ScriptedPlayer.EnterAsync(name, Server.Port, mCertificate.Thumbprint, time: Time, carry: Carry);

    /// <summary>Lets time pass in the rooms.</summary>
    public Task Seconds(double seconds) => Time.Pass(TimeSpan.FromSeconds(seconds));

    /// <summary>Waits until something happens, and fails if that takes longer than the given seconds of the rooms' clock.</summary>
    public async Task Within(double seconds, ScriptedPlayer player, Func<bool> happens, string what)
    {
        DateTimeOffset begin = Clock.Steady;
        await player.Until(happens, what);
        if (Clock.Steady > begin + TimeSpan.FromSeconds(seconds))
            throw new TimeoutException($"{player.Name}: late {what}, after {(Clock.Steady - begin).TotalSeconds:f0} s");
    }

    /// <summary>Moves a character on the server, and blocks until that is done.</summary>
    void Carry(string actor, Vector2 to)
    {
        Task moving = Server.VisitRoomsAsync(room =>
        {
            Occupant? character = (room as ActorRoom)?.Find(actor);
            PWPlayerPosition? place = character?.Actor.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION);
            if (place is null) return;
            place.x = Thousandths.From(to.X);
            place.y = Thousandths.From(to.Y);
        });
        moving.GetAwaiter().GetResult();
    }

    /// <summary>Makes a copy of the content in which only this kind of power-up appears in ordinary team matches. Returns its folder.</summary>
    string ContentWithOnly(string gift)
    {
        foreach (string part in new[] { "config", "maps" })
            Directory.CreateSymbolicLink(Path.Combine(mFolder, part), Path.Combine(GameFolders.Content, part));
        string rules = Directory.CreateDirectory(Path.Combine(mFolder, "rules")).FullName;
        foreach (string file in Directory.EnumerateFiles(Path.Combine(GameFolders.Content, "rules"), "*.json"))
            File.Copy(file, Path.Combine(rules, Path.GetFileName(file)));
        string rumble = Path.Combine(rules, "rumble.json");
        JsonNode table = JsonNode.Parse(File.ReadAllText(rumble))!;
        table["powerUpWeights"] = new JsonObject { [gift] = 1 };
        File.WriteAllText(rumble, table.ToJsonString());
        return mFolder;
    }

    /// <summary>Waits until all rooms are closed, and fails if one stays open.</summary>
    public async Task UntilEmpty()
    {
        DateTimeOffset end = Clock.Steady + sCloseTimeout;
        while ((await Server.CountAsync()).Rooms > 0)
        {
            if (Clock.Steady > end) throw new TimeoutException("a room never ended: " + await Server.CountAsync());
            await Time.PassCheckInterval();
        }
    }

    public async ValueTask DisposeAsync()
    {
        await Server.DisposeAsync();
        mCertificate.Dispose();
        Directory.Delete(mFolder, recursive: true);
    }
}
