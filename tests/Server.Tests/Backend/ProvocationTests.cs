using System.Diagnostics;
using System.Numerics;
using System.Security.Cryptography.X509Certificates;
using Api;
using Grpc.Core;
using Grpc.Net.Client;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;
using Server.Tests.Rooms;
using Xunit.Abstractions;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests;

/// <summary>Tests what a malicious player can do to the others, on the server that `./play --serve` starts.</summary>
[Collection(nameof(MeasuredAlone))]
public sealed class ProvocationTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>More than the distance that the server lets any hero cover at once after a pause.</summary>
    const float kMaxLeap = 30;

    /// <summary>Ports of a server that `./play --serve` starts.</summary>
    const int kBackendPort = 5001, kRoomPort = 9933;

    readonly DirectoryInfo _data = Directory.CreateTempSubdirectory("quorrels-serve-");
    Process _server = null!;
    X509Certificate2 _certificate = null!;
    GrpcChannel _channel = null!;

    [LongFact]
    public async Task The_server_withstands_a_malicious_player_who_tries_everything()
    {
        StartServer();
        var ann = await TestPlayer.RegisterAsync(_channel, "ann");
        var mob = await TestPlayer.RegisterAsync(_channel, "mob");

        // A flood of messages, while another player measures the time of an answer.
        ScriptedPlayer calm = await Enter(ann), loud = await Enter(mob);
        calm.HostGame(eventId: "QVTDM");
        loud.HostGame(eventId: "QVTDM");
        await Task.WhenAll(calm.Until(() => calm.State is not null, "hosting"), loud.Until(() => loud.State is not null, "hosting"));
        double usual = await Echo(calm);
        for (int i = 0; i < 50_000; i++) loud.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = i % 50 });
        double flooded = await Echo(calm);
        loud.Cut();
        Check("flood", $"an answer took {usual:0} ms before and {flooded:0} ms during 50,000 messages", flooded < usual + 1000);

        // Guesses of room codes. After many wrong ones, the server refuses even the right one.
        loud = await Enter(mob);
        for (int i = 0; i < 39; i++) loud.Join("QU" + (1000 + i));
        loud.Join(calm.Settings.code);
        await loud.Until(() => loud.TurnedAway == 40, "answered");
        Check("codes", "the right one came too late", loud.State is null);

        // A text of 3 MB.
        var refused = await Assert.ThrowsAsync<RpcException>(async () => await new Match.MatchClient(_channel).StartMatchAsync(
            new() { PlayerId = mob.Id, Context = { [Matches.kRoomMatch] = new Value { StringValue = new string('x', 3_000_000) } } }, mob.Headers));
        output.WriteLine($"long text: {refused.Status.Detail}");

        // A hundred video ads. Another ad for the same place would replace the unclaimed reward, so each ad has a place of its own.
        var ads = new Escrow.EscrowClient(_channel);
        int gold = await mob.CoinsAsync("gold");
        List<string> rewards = [];
        for (int i = 0; i < 100; i++)
        {
            string place = i == 0 ? "coinstore" : "coinstore#" + i;
            var ad = await ads.RegisterWatchAdAsync(new() { PlayerId = mob.Id, PlacementId = place }, mob.Headers);
            rewards.Add(ad.Escrow?.EscrowId ?? "");
        }
        foreach (string reward in rewards) await ads.ClaimEscrowAsync(new() { PlayerId = mob.Id, EscrowId = reward }, mob.Headers);
        int paid = await mob.CoinsAsync("gold") - gold;
        // Three a day pay 40 gold each.
        Check("video ads", $"a hundred paid {paid} gold", paid <= 3 * 40);

        // Eight rooms at once. When a player enters another room, the server closes their connection to the one before.
        List<ScriptedPlayer> selves = [];
        for (int i = 0; i < 8; i++)
        {
            selves.Add(await Enter(mob));
            selves[i].HostGame(eventId: "QVTDM");
            await selves[i].Until(() => selves[i].State is not null, "in a room");
        }
        await selves[^2].Until(() => selves[^2].LostBecause is not null, "evicted");
        // Players learn that they are disconnected only when they handle their messages.
        selves.ForEach(self => self.Listen());
        int connected = selves.Count(self => self.LostBecause is null);
        Check("eight selves", $"{connected} is left", connected == 1);

        await LeapAndHit(await Enter(mob));

        // A ban on a list with three hundred others.
        double before = await MedianTime(() => ann.RecordAsync());
        loud = await Enter(mob);
        IEnumerable<string> otherBans = Enumerable.Range(0, 300).Select(i => $$"""{ "player": "B{{i:D7}}", "devices": true }""");
        string bans = string.Join(", ", otherBans.Append($$"""{ "player": "{{mob.Profile.ShortId}}" }"""));
        File.WriteAllText(Path.Combine(_data.FullName, "server", "notices.json"), $$"""{ "bans": [ {{bans}} ] }""");
        double after = await MedianTime(() => ann.RecordAsync());
        loud.HostGame(eventId: "QVTDM");
        await loud.Until(() => loud.LostBecause is not null, "disconnected");
        Check("bans", $"a call took {before:0.0} ms before and {after:0.0} ms with 301 bans; the banned player: {loud.LostBecause}", after < 3 * before);

        // Guesses of account keys, and hundreds of new accounts.
        await ann.Account.RegisterProfileAsync(new() { Type = ProfileType.Facebook, ProfileId = "ann", PlayerId = ann.Id, Proof = "right" }, ann.Headers);
        for (int i = 0; i < 20; i++) await Restore("wrong");
        Check("proofs", "the right one came too late", await Restore("right") != ErrorCode.Success);
        int created = 0;
        for (int i = 0; i < 500; i++)
        {
            var reply = await ann.Account.RegisterProfileAsync(new() { Type = ProfileType.AndroidDevice, ProfileId = "new " + i });
            if (reply.Status.Code == ErrorCode.Success) created++;
        }
        // One household can create 60 accounts in ten minutes, and has some already.
        Check("accounts", $"{created} of 500 made", created < 60);

        async Task<ErrorCode> Restore(string proof) =>
            (await ann.Account.RestoreProfileAsync(new() { Type = ProfileType.Facebook, ProfileId = "ann", Proof = proof, DeviceId = "other" })).Status.Code;
    }

    public void Dispose()
    {
        _channel?.Dispose();
        _server?.Kill();
        _server?.WaitForExit();
        _data.Delete(recursive: true);
    }

    async Task LeapAndHit(ScriptedPlayer me)
    {
        me.QuickPlay("QVTDM");
        await me.Until(() => me.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        me.ReportLoaded();
        await me.Until(() => me.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
        var home = me.PositionOf(me.Id);
        string enemy = me.Enemies.First();
        int full = me.HealthOf(enemy);
        me.Walk(me.PositionOf(enemy));
        for (int i = 0; i < 30; i++) me.Act(ActionCommandTypes.BULLET_HIT, new BulletHit { vid = enemy }.ToSFS());
        await Echo(me);
        float gone = Vector2.Distance(home, me.PositionOf(me.Id));
        Check("a leap and thirty hits", $"he has come {gone:0} m far, the other has {me.HealthOf(enemy)} of {full}",
            gone < kMaxLeap && me.HealthOf(enemy) == full);
    }

    void StartServer()
    {
        string program = Path.Combine(GameFolders.Content, "../src/Quorrels/bin/Release/net10.0/Quorrels.dll");
        _server = Process.Start(new ProcessStartInfo("dotnet", [program, "--serve", "--data", _data.FullName]) { RedirectStandardOutput = true })!;
        Assert.StartsWith("The server runs", _server.StandardOutput.ReadLine());
        _certificate = X509CertificateLoader.LoadPkcs12FromFile(Path.Combine(_data.FullName, "server", "certificate.pfx"), password: null);
        _channel = RunningServer.Connect(kBackendPort, _certificate);
    }

    /// <summary>Connects a player to the rooms, where players are known by their short IDs.</summary>
    Task<ScriptedPlayer> Enter(TestPlayer player) =>
        ScriptedPlayer.EnterAsync(player.Profile.ShortId, kRoomPort, _certificate.Thumbprint, player.Token);

    /// <summary>Returns the milliseconds until a player receives their own chat message.</summary>
    static async Task<double> Echo(ScriptedPlayer player)
    {
        int heard = player.Said.Count;
        player.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "hello"));
        return await Time(() => player.Until(() => player.Said.Count > heard, "answered"));
    }

    static async Task<double> Time(Func<Task> work)
    {
        var start = Stopwatch.GetTimestamp();
        await work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Returns the median time of many calls, in milliseconds.</summary>
    static async Task<double> MedianTime(Func<Task> work)
    {
        const int kCalls = 41;
        var times = new List<double>();
        for (int i = 0; i < kCalls; i++) times.Add(await Time(work));
        return times.Order().ElementAt(kCalls / 2);
    }

    void Check(string what, string happened, bool isGood)
    {
        output.WriteLine($"{what}: {happened}");
        Assert.True(isGood, $"{what}: {happened}");
    }
}
