using System.Diagnostics;
using Api;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Tests.Rooms;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>Tests how the whole server copes with players who send too much.</summary>
[Collection(nameof(MeasuredAlone))]
public sealed class OverloadTests(ITestOutputHelper output)
{
    const int kAskingPlayers = 16, kSeconds = 15;

    /// <summary>The machine is shared, so the delay of an idle server in another process is subtracted.</summary>
    [LongFact]
    public async Task Floods_and_leaderboard_requests_delay_matches_by_at_most_a_tenth_of_a_second()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-");
        var nothing = Directory.CreateTempSubdirectory("quorrels-");
        CrowdTests.Fill(data.FullName, count: 1000, trophies: i => i * 37 % 4000, name: "Pixel");
        using (var server = ServerProcess.Start(data.FullName))
        using (var idle = ServerProcess.Start(nothing.FullName))
        {
            // The first player is in a match, the second one floods the server, and all others request leaderboards.
            var players = new List<TestPlayer>();
            for (int i = 0; i < kAskingPlayers + 2; i++) players.Add(await TestPlayer.RegisterAsync(server.Channel, "device " + i));
            ScriptedPlayer calm = await Enter(server, players[0]);
            calm.QuickPlay("QVTDM");
            await calm.Until(() => calm.RoomStatus == Statuses.IN_PROGRESS, "in a match");
            // Delays before the flood don't count.
            idle.TakeWorstDelay();
            server.TakeWorstDelay();

            var watch = Stopwatch.StartNew();
            Task flood = Task.Run(() => FloodAsync(server, players[1], watch));
            int[] boardsOfPlayers = await Task.WhenAll(players.Skip(2).Select(player => AskAsync(player, watch)));
            int boards = boardsOfPlayers.Sum();
            await flood;
            int late = server.TakeWorstDelay();
            int noise = idle.TakeWorstDelay();
            output.WriteLine($"steps up to {late} ms late, an idle server's {noise}; {boards} boards");
            // With fewer requests, the delay would prove nothing.
            Assert.True(boards > 100);
            Assert.True(late <= 100 + noise, $"{late} ms late, an idle server {noise}");
        }
        data.Delete(recursive: true);
        nothing.Delete(recursive: true);
    }

    [LongFact]
    public async Task Calls_without_a_session_do_not_delay_signed_in_players()
    {
        await using var server = await RunningServer.StartAsync();
        var ann = await server.NewPlayerAsync();
        var strangers = new Api.Player.PlayerClient(server.Connect());
        var registration = new ProfileRegistrationRequest { Type = ProfileType.AndroidDevice, ProfileId = "other" };
        // The first response says how many calls a connection may have open. A client that sends a hundred calls before that may be disconnected.
        await strangers.RegisterProfileAsync(registration);
        var flood = Enumerable.Range(0, 3000).Select(_ => strangers.RegisterProfileAsync(registration).ResponseAsync).ToList();
        await AssertServedDuring(flood, ann);
    }

    [LongFact]
    public async Task Many_simultaneous_requests_of_one_player_do_not_delay_others()
    {
        await using var server = await RunningServer.StartAsync();
        var mob = await server.NewPlayerAsync("device-1");
        var ann = await server.NewPlayerAsync("device-2");
        CrowdTests.Fill(server.DataFolder, count: 500, trophies: i => i, name: "Pixel");
        // As many clients as can be signed in from one device.
        var mobs = new List<TestPlayer> { mob };
        while (mobs.Count < 8)
        {
            var again = await mob.Account.CreateSessionAsync(new() { PlayerId = mob.Id, DeviceId = "device-1" });
            mobs.Add(new TestPlayer { Channel = mob.Channel, Profile = mob.Profile, Token = again.Token });
            // Once a session has made a call, the server charges the next ones to its player.
            await mobs[^1].RecordAsync();
        }
        var flood = Enumerable.Range(0, 90).Select(i => CrowdTests.Ranks(mobs[i % mobs.Count], page: 2, size: 100)).ToList();
        await AssertServedDuring(flood, ann);
    }

    /// <summary>Checks that a single call of another player is answered long before the last call of the flood.</summary>
    static async Task AssertServedDuring(IReadOnlyCollection<Task> flood, TestPlayer ann)
    {
        await Task.WhenAny(flood);
        var watch = Stopwatch.StartNew();
        await ann.RecordAsync();
        var waited = watch.Elapsed;
        await Task.WhenAll(flood);
        Assert.True(waited < watch.Elapsed / 4, $"{waited} of {watch.Elapsed}");
    }

    /// <summary>Requests leaderboards one after the other, and returns how many the player has got.</summary>
    static async Task<int> AskAsync(TestPlayer player, Stopwatch watch)
    {
        int boards = 0;
        while (watch.Elapsed.TotalSeconds < kSeconds)
        {
            await CrowdTests.Ranks(player, page: 1, size: 100);
            boards++;
        }
        return boards;
    }

    static async Task FloodAsync(ServerProcess server, TestPlayer player, Stopwatch watch)
    {
        ScriptedPlayer mob = await Enter(server, player);
        mob.HostGame(eventId: "QVTDM");
        await mob.Until(() => mob.State is not null, "in a room");
        while (watch.Elapsed.TotalSeconds < kSeconds)
        {
            for (int i = 0; i < 200; i++) mob.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = i % 50 });
            await Task.Delay(10);
        }
    }

    static Task<ScriptedPlayer> Enter(ServerProcess server, TestPlayer player) =>
        ScriptedPlayer.EnterAsync(player.Id, server.RoomPort, server.Thumbprint, player.Token);
}
