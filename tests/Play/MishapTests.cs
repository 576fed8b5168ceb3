/*
 * Breaks something on purpose while a real game is running, repairs it, and checks that the
 * player's gold, crates or match are as they should be. Tests that stop the server or reach into
 * its rooms start a `TestServer` and point the game to its ports. The others cut the game's
 * connection, kill the game or minimise it. `PlayedGame` carries out single commands, and
 * `Collector` plays on top of the same game. Values to compare are read before the mishap, so the
 * order of the steps matters.
 */
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Play;

/// <summary>Tests that players lose nothing and don't get stuck if the game, its server or the connection fails.</summary>
public sealed class MishapTests
{
    /// <summary>
    /// `Wait` takes names of screens and of scenes alike; `kMatch` is a scene.
    /// </summary>
    const string kHome = "Home_Screen", kMatch = "py_scene", kAlert = "DefaultAlertDialog";

    [LongFact]
    public async Task If_the_server_stops_during_a_match_the_player_gets_home_and_gets_the_fee_back()
    {
        await using var server = await TestServer.StartAsync();
        // Declared after the server, so it is disposed of first and the game doesn't outlive its
        // server.
        await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{server.Port}:{server.RoomPort}");
        var player = new Collector(game);
        await game.Wait(kHome, 120);
        int gold = await player.Gold();
        await game.Do("match TDMRB");
        await game.Wait("TDMSquadReveal", 120);
        // The fee must have been taken before the server stops. Otherwise the last check, that the
        // gold is back at its old amount, would hold without any refund.
        await player.Until(async () => await player.Gold() < gold);

        await server.GoAway();
        await game.Wait("RejoinPopUp", 60);
        await game.Do("run 5");
        await server.ComeBack();
        await game.Wait(kAlert, 60);
        await player.Press("Positive");
        await game.Wait(kHome, 60);
        // Must be exactly the old amount: a fee that is paid back twice never meets the condition.
        await player.Until(async () => await player.Gold() == gold);
    }

    [LongFact]
    public async Task A_purchase_is_charged_once_and_delivered_if_the_server_stops_before_its_response()
    {
        await using var server = await TestServer.StartAsync();
        await using var game = await PlayedGame.StartAsync(speed: 4, options: $"--server localhost:{server.Port}:{server.RoomPort}");
        var player = new Collector(game);
        await game.Wait(kHome, 120);
        await player.GoHome();
        int gold = await player.Gold();
        // Leaves the upgrade open on the screen, where `Buy` is tapped below.
        int price = await player.LookAtUpgrade("IGS-1-MIN-1");

        // The server carries out the purchase, but none of its responses arrives.
        await game.Do("net lose 100 replies");
        await game.Tap("Buy");
        await game.Wait(kAlert, 120);
        // The server goes before the network returns, so that the game can't learn the result of
        // the purchase in between.
        await server.GoAway();
        await game.Do("net on");
        // The server has already charged the price, but the game hasn't heard of it and still
        // shows the old amount.
        Assert.Equal(gold, await player.Gold());

        await server.ComeBack();
        // With 500 gold and a price of 100, only 400 ends the wait. A second charge would leave
        // 300.
        await game.WaitForState(state => (int)state["wallet"]!["gold"]! == gold - price);
        await player.Press("Positive");
        // Only a player who has the first upgrade can buy the next one.
        await player.Press("IGS-1-MIN-2/Sign/Minor/MinorButton");
        await game.Wait("HeroProgressPurchasePopup");
        await player.Press("Buy");
        // Any amount below the one after the first purchase proves that the second one went
        // through.
        await game.WaitForState(state => (int)state["wallet"]!["gold"]! < gold - price);
    }

    [LongFact]
    public async Task A_player_who_was_offline_for_a_while_rejoins_the_match_automatically()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait(kHome, 120);
        await game.Do("match QVTDM");
        // The match has begun when its clock shows how many seconds are left.
        var match = await game.WaitForState(state => (int?)state["room"]?["left"] > 0);
        // Identifies the match, to tell a return to it from the start of a new one.
        string? code = (string?)match["room"]!["code"];

        await game.Do("net off");
        await game.Wait("RejoinPopUp", 60);
        await game.Do("run 7");
        await game.Do("net on");
        await game.Wait(kMatch, 60);
        // The scene alone proves little, so the rejoin screen must also have gone and the code
        // must be the same as before.
        await game.WaitForState(state => !state["screens"]!.ToJsonString().Contains("Rejoin") && (string?)state["room"]?["code"] == code);
        await game.Do("bot on");
        // A kill or a death shows that the match really goes on. While a number is missing the sum
        // is null, and the comparison is false.
        await game.WaitForState(state => (int?)state["me"]?["kills"] + (int?)state["me"]?["deaths"] > 0);
    }

    [LongFact]
    public async Task A_game_killed_at_its_start_or_after_a_win_keeps_the_player_and_the_reward()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        var player = new Collector(game);
        // The delays are real time, not game time, so the kills hit the start at different stages.
        foreach (int milliseconds in (int[])[300, 700, 1200, 2000])
        {
            await Task.Delay(milliseconds);
            await game.KillAndStartAgain();
        }
        await game.Wait(kHome, 120);
        int before = await player.Gold();
        await game.Do("match QVTDM_2V2");
        await player.PlayToResults();
        // The reward has to arrive before the amounts are noted; otherwise a late one would look
        // like a difference after the restart.
        await player.Until(async () => await player.Gold() > before);
        var won = (await player.Gold(), (await player.Crates()).Count);

        await game.KillAndStartAgain();
        await game.Wait("Scene_MainMenu", 120);
        await player.GoHome();
        // Tuples compare by value, so gold and number of crates must both be unchanged.
        Assert.Equal(won, (await player.Gold(), (await player.Crates()).Count));
    }

    [LongFact]
    public async Task A_player_who_minimised_the_game_in_a_lobby_for_ten_minutes_can_play_again()
    {
        await using var game = await PlayedGame.StartAsync(speed: 20);
        var player = new Collector(game);
        await game.Wait(kHome, 240);
        await player.Press("Play");
        await game.Wait("Scene_Lobby", 240);
        await game.Do("minimise");
        await game.Do("run 600");
        await game.Do("restore");

        // The player finds an alert or the winners of the match.
        await player.Until(async () => await player.TapIfThere("Positive") || await player.TapIfThere("Next"));
        // Closes whatever is still open, since `Play` can be tapped only on the home screen.
        await player.GoHome();
        await game.Tap("Play");
        await game.Wait(kMatch, 600);
    }

    /// <summary>
    /// The two modes run in different classes of rooms, each with its own way to evict, so both
    /// branches below are needed.
    /// </summary>
    [Theory]
    [InlineData("QVME", "QZ_DPGGameScene", LeaveGameReason.EVICT_KICKED)]
    [InlineData("HIDE_N_SEEK", "QZ_GameScene", LeaveGameReason.EVICT_INACTIVE_FOR_LONG)]
    public async Task An_evicted_player_is_not_asked_to_rejoin_the_match(string mode, string scene, LeaveGameReason reason)
    {
        await using var server = await TestServer.StartAsync(speed: 10);
        await using var game = await PlayedGame.StartAsync(speed: 10, options: $"--server localhost:{server.Port}:{server.RoomPort}");
        await game.Wait(kHome, 200);
        await game.Do($"match {mode}");
        await game.Wait(scene, 200);
        await game.Do("run 15");
        await server.VisitRooms(room =>
        {
            // Bots have no visitor, so the one with a visitor is the player.
            if (room is ActorRoom actors) actors.Evict(actors.People.Single(p => p.Visitor is not null), reason);
            // `Single` throws unless exactly one player has a visitor, so the test relies on being
            // alone on its server.
            if (room is ClassicRoom classic) classic.Evict(classic.Players.Single(p => p.Visitor is not null), reason);
        });
        await game.Wait(kAlert, 60);
        await game.Tap("Positive");
        await game.Wait(kHome, 60);
        // Gives a second alert time to appear; checked at once, its absence would mean nothing.
        await game.Do("run 6");
        Assert.DoesNotContain(kAlert, (await game.State())["screens"]!.ToJsonString());
    }
}
