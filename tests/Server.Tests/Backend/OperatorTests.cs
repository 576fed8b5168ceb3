/*
 * Checks what an operator controls or reads while the server runs: bans, maintenance and update
 * notices, the event log, and the answers to bare requests. Most tests start a server of their
 * own, call it through gRPC clients, and move its clock instead of waiting. Write replaces
 * notices.json in the data folder, and the very next call is expected to obey it without a
 * restart. A file with a mistake must leave the last good one in force. Two tests need no server,
 * and use the event log or an update notice directly.
 */
using Api;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Protocol;

namespace Server.Tests;

public sealed class OperatorTests
{
    [Fact]
    public async Task Every_call_of_the_protocol_returns_a_status_even_if_its_request_is_empty()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // Generated service classes and messages both have a static Descriptor, so OfType keeps
        // the services and drops message descriptors and types without that property. New services
        // of the protocol are thus called without a change here.
        var methods = typeof(Player).Assembly.GetTypes()
            .Where(type => type.Namespace == nameof(Api))
            .Select(type => type.GetProperty("Descriptor")?.GetValue(null))
            .OfType<ServiceDescriptor>()
            .SelectMany(service => service.Methods)
            .Where(method => !method.IsServerStreaming) // a stream has no final answer
            .ToList();
        // Bytes pass through unchanged, so one loop can call each method without its generated
        // client. An empty array is a valid protobuf message in which no field is set.
        var bytes = Marshallers.Create<byte[]>(message => message, message => message);
        var answers = new Dictionary<string, ErrorCode>();

        foreach (var method in methods)
        {
            var call = new Method<byte[], byte[]>(MethodType.Unary, method.Service.FullName, method.Name, bytes, bytes);
            var reply = await player.Channel.CreateCallInvoker().AsyncUnaryCall(call, host: null, new CallOptions(player.Headers), request: []);
            // The reply is parsed by the output type that the descriptor names. A gRPC error has
            // already thrown above, and a reply without a status throws here, so either one fails
            // the test.
            answers[$"{method.Service.Name}.{method.Name}"] = Replies.StatusOf(method.OutputType.Parser.ParseFrom(reply))!.Code;
        }

        Assert.All(["Group.ListGroups", "Chat.ListChannelsForPlayer", "Analytics.PublishEvents"], name => Assert.Equal(ErrorCode.Success, answers[name]));
        Assert.All(["Group.CreateGroup", "Chat.JoinChannel", "Audio.StartCall"], name => Assert.Equal(ErrorCode.ServiceUnavailable, answers[name]));
    }

    [Theory]
    [InlineData("", ErrorCode.PlayerCreatesessionPlayerBanned, false)]
    [InlineData(""", "devices": true""", ErrorCode.PlayerCreatesessionDeviceBanned, false)]
    [InlineData(""", "until": "2999-01-01T00:00:00Z" """, ErrorCode.PlayerCreatesessionPlayerCooldown, true)]
    public async Task A_ban_ends_all_connections_of_the_banned_player_only(string terms, ErrorCode expected, bool runsOut)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync("device-1");
        var other = await server.NewPlayerAsync("device-2");
        async Task<ErrorCode> Open() =>
            (await player.Account.CreateSessionAsync(new CreateSessionRequest { PlayerId = player.Id, DeviceId = "device-1", Force = true })).Status.Code;

        // The terms follow the closing quote of the player, so each one that isn't empty starts
        // with a comma. The second case, for example, ends in "devices": true}]}.
        Write(server, $$"""{"bans": [{"player": "{{player.Profile.ShortId}}"{{terms}}}]}""");

        Assert.Equal(expected, await Open());
        // The session was opened before the ban, so this and the next two checks show that its
        // token stops working in calls and at sign-in alike.
        Assert.Equal(expected, (await player.Account.ValidateSessionAsync(new ValidateSessionRequest { PlayerId = player.Id }, player.Headers)).Status.Code);
        Assert.Equal(StatusCode.Unauthenticated, (await Assert.ThrowsAsync<RpcException>(player.RecordAsync)).StatusCode);
        Assert.Null(await server.Local.Accounts.SignInAsync(player.Token));
        // Registering the same device again is refused in all three cases, even if the ban says
        // nothing about devices.
        var reinstalled = await player.Account.RegisterProfileAsync(new ProfileRegistrationRequest { Type = ProfileType.Device, ProfileId = "device-1" });
        Assert.Equal(ErrorCode.PlayerRegisterprofileBannedDevice, reinstalled.Status.Code);
        Assert.NotNull(await other.RecordAsync());

        // A list with a mistake is ignored, and the last good one still counts.
        Write(server, """{"bans": [{"plaier": ""}]}""");
        Assert.Equal(expected, await Open());

        // Beyond the end of the temporary ban.
        server.Local.Clock.Advance(TimeSpan.FromDays(365_000));
        // 365,000 days are about 999 years, which takes a clock of this century past the year
        // 2999. Only the ban with an end is over then.
        Assert.Equal(runsOut ? ErrorCode.Success : expected, await Open());
    }

    [Fact]
    public async Task Maintenance_and_update_notices_reach_clients_until_they_expire_or_are_removed()
    {
        await using var server = await RunningServer.StartAsync();
        var client = new Maintenance.MaintenanceClient(server.Connect());
        // The end is counted from the server's clock, since that is the one advanced below. Three
        // dollar signs let the braces of the JSON stand as they are.
        Write(server, $$$"""
            {
              "maintenance": {"message": "Back soon", "until": "{{{server.Local.Clock.Now.AddHours(1):O}}}"},
              "update": {"minVersion": "2.0.0", "forced": false}
            }
            """);

        Assert.Equal("Back soon", Assert.Single((await client.CheckScheduledMaintenanceAsync(new())).Activities).Message);
        Assert.Equal(UpdateType.Soft, Assert.Single((await client.FetchUpdateInfoAsync(new())).Updates).Type);
        // Notices with a mistake are ignored, and the last good ones still count.
        Write(server, """{"update": {"minVersion": "the next one"}}""");
        Assert.Equal("2.0.0", Assert.Single((await client.FetchUpdateInfoAsync(new())).Updates).MinVersion);

        server.Local.Clock.Advance(TimeSpan.FromHours(2));
        Assert.Empty((await client.CheckScheduledMaintenanceAsync(new())).Activities);
        // An empty object is a valid file without notices, so it withdraws the update, whereas the
        // mistaken file above changed nothing.
        Write(server, "{}");
        Assert.Empty((await client.FetchUpdateInfoAsync(new())).Updates);
    }

    [Fact]
    public async Task Analytics_events_of_one_request_are_logged_either_all_or_not_at_all()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var client = new Analytics.AnalyticsClient(player.Channel);
        async Task<ErrorCode> Publish(params string[] events) => (await client.PublishEventsAsync(
            new() { PlayerId = player.Id, EventType = "matchSummary", EventAsJson = { events } }, player.Headers)).Status.Code;

        // Events may be longer than most other texts in calls.
        Assert.Equal(ErrorCode.Success, await Publish($$"""{"map": "{{new string('x', 600)}}"}""", """{"map": "two\nlines"}"""));
        // The first event is fine by itself, but must not be logged, because the second one is no
        // JSON.
        Assert.Equal(ErrorCode.AnalyticsPublisheventsPublishFailed, await Publish("""{"map": "good"}""", "no event"));
        Assert.Equal(ErrorCode.AnalyticsPublisheventsPublishFailed, await Publish("""{"map": 1e999}""")); // too large a number
        Assert.Equal(ErrorCode.AnalyticsPublisheventsPublishFailed, await Publish([.. Enumerable.Repeat("{}", 301)])); // one event too many

        // Each event takes one line. The escaped line break in the second event must stay escaped,
        // or that event would be split and fail to parse.
        var written = File.ReadAllLines(Path.Combine(server.DataFolder, "events.log")).Select(line => Json.ReadObject(line)!).ToList();
        // Exactly two records are left, both from the first request. The good event of the refused
        // request is missing.
        Assert.Equal([(player.Id, "matchSummary"), (player.Id, "matchSummary")], written.Select(line => ((string)line["player"]!, (string)line["event"]!)));
    }

    [Fact]
    public async Task Simultaneous_analytics_events_are_all_logged_and_charged_to_their_players()
    {
        var folder = Directory.CreateTempSubdirectory("events-");
        var clock = new ServerClock();
        // Players pay off what they owe as time passes. Without the hold, the first ones would owe nothing any more when the last event is written.
        clock.Hold();
        var log = new EventLog(folder.FullName);
        var bills = new Bills(clock);
        string[] events = [.. Enumerable.Repeat("{}", 300)];
        string[] players = [.. Enumerable.Range(0, 20).Select(i => $"{i}")];
        // All players share one log and one set of bills, so lines lost or mixed up by parallel
        // writers would change the count of 6,000 below.
        var written = await Task.WhenAll(players.Select(player => Task.Run(() => WriteEventsOf(player))));
        Assert.All(written, Assert.True);
        Assert.Equal(20 * 300, File.ReadLines(Path.Combine(folder.FullName, "events.log")).Count());
        // A bill that is still unpaid shows that the charges have arrived.
        Assert.All(players, player => Assert.False(bills.Of(player).IsPaid));
        folder.Delete(recursive: true);

        Task<bool> WriteEventsOf(string player) => log.WriteAsync(bills.Of(player), player, type: "", events, now: 0);
    }

    /// <summary>
    /// Versions are compared number by number: 1.9.3 is older than 1.10, though it would sort after
    /// it as text. 1.10.0 counts as equal to 1.10, and a client without a version isn't shut out.
    /// </summary>
    [Theory]
    [InlineData("v1.9.3(45)p", true, true)]
    [InlineData("v1.9.3(45)p", false, false)]
    [InlineData("v1.10.0(7)p", true, false)]
    [InlineData("v2(1)p", true, false)]
    [InlineData("", true, false)]
    public void A_forced_update_shuts_out_only_older_clients(string version, bool isForced, bool isOut) =>
        Assert.Equal(isOut, new UpdateNotice("1.10") { Forced = isForced }.ShutsOut(version));

    /// <summary>
    /// Replaces the whole file, so a valid text must repeat each notice that is to stay.
    /// </summary>
    static void Write(RunningServer server, string notices) => File.WriteAllText(Path.Combine(server.DataFolder, "notices.json"), notices);
}
