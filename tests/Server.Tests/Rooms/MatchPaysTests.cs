using Api;
using Protocol;
using Protocol.Rooms;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests.Rooms;

public class MatchPaysTests
{
    [Fact]
    public async Task A_real_account_plays_a_match_and_is_paid_for_what_it_did()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 40);
        TestPlayer account = await TestPlayer.RegisterAsync(server, "device-rooms");
        int gold = await account.CoinsAsync("gold");
        var player = new ScriptedPlayer(account.Profile.ShortId, server.Local.RoomPort, server.Local.Certificate.Thumbprint, account.Token);
        await player.Until(() => player.IsSignedIn, "signed in");
        player.QuickPlay("QVTDM");
        await player.Until(() => player.RoomStatus == Statuses.IN_PROGRESS, "in the match");

        // The program registers the match with what the room told it.
        KeyValues told = ((CustomData)player.Changed.Last(c => c.Comp.Id == Ids.MATCH_START).Comp.Data!).sfsObj;
        var matches = new Match.MatchClient(account.Channel);
        StartMatchReply begun = await matches.StartMatchAsync(new StartMatchRequest
        {
            GameId = "zun",
            PlayerId = account.Id,
            EventId = "QVTDM",
            Context = { ["mid"] = new Value { StringValue = told.GetText("mid") } },
        }, account.Headers);

        player.Walk(player.PositionOf(player.Id));
        await player.Until(() =>
        {
            if (player.MatchStatus == Statuses.PW_IN_MINIGAME) player.Brawl();
            return player.Changed.Exists(c => c.Comp.Id == Ids.MATCH_END);
        }, "over");
        EndMatchReply paid = await matches.EndMatchAsync(new EndMatchRequest { GameId = "zun", PlayerId = account.Id, MatchId = begun.MatchId, EventId = "QVTDM" }, account.Headers);
        Assert.Equal(ErrorCode.Success, paid.Status.Code);
        Assert.NotEmpty(paid.Earnings["win"].Rewards);
        Assert.True(await account.CoinsAsync("gold") > gold);
        // By these the next room chooses its bots.
        Assert.Equal(paid.Earnings["win"].Rewards.SingleOrDefault(reward => reward.ItemId == "trp")?.Quantity ?? 0, (await server.Local.Accounts.FindAsync(account.Id))!.Trophies);
    }
}
