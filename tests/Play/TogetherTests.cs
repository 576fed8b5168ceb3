using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Protocol.Rooms;

namespace Play;

/// <summary>Tests that parties stay together for the next match, whatever has separated a friend from the others during or after the last one.</summary>
public sealed class TogetherTests
{
    /// <summary>Ways to get separated, for the long tests. Each begins in a match and leads both players into the next one.</summary>
    static readonly Func<PartyEvening, Task>[] sSeparations = [LosesConnectionForLong, KillsGame, StaysAtResults, HostGoesHome];

    [Fact] public Task Friends_in_a_team_room_stay_together_for_the_next_match() => Play(TeamRoom, ComesLate, LosesConnection);

    [Fact]
    public Task Friends_in_a_classic_lobby_stay_together_for_the_next_match() =>
        Play(ClassicLobby, ComesLate, LeadsWhileHostIsAtResults, LosesConnection, HostWantsAnotherGame);

    [Fact] public Task Friends_stay_together_after_a_public_match() => Play(ClassicLobby, GoToHideAndSeek, StaysAtResults, PlayOn, GoToHideAndSeek, KillsGame);
    [Fact] public Task Friends_at_a_pool_party_stay_together_for_the_next_match() => Play(() => PoolParty(Types.GO_FOR_GOLD), ComesLate, LosesConnection);

    [Fact] public Task A_friend_eliminated_early_in_the_Playground_rejoins_the_party() => Play(Playground, Begins, LeavesEarly);
    [LongFact] public Task A_friend_eliminated_early_in_a_battle_royale_rejoins_the_party() => Play(Royale, Begins, LeavesEarly);
    [LongFact] public Task A_friend_eliminated_early_at_a_pool_party_rejoins_the_party() => Play(() => PoolParty(Types.FLOORISLAVA), Begins, LeavesEarly);

    [LongFact]
    public Task Friends_stay_together_after_a_public_match_that_has_another_lobby() =>
        Play(ClassicLobby, GoToRumble, StaysAtResults, PlayOn, GoToRumble, KillsGame);

    [LongFact]
    public Task Friends_in_a_team_room_stay_together_whatever_separates_them() => Play(TeamRoom, [Begins, SeesNewLevel, SeesRewards, .. sSeparations]);

    [LongFact]
    public Task Friends_in_a_classic_lobby_stay_together_whatever_separates_them() =>
        Play(ClassicLobby, [Begins, FriendGoesHome, .. sSeparations, ServerStartsAnew, GetsKickedAtResults]);

    [LongFact]
    public Task Friends_at_a_pool_party_stay_together_whatever_separates_them() =>
        Play(() => PoolParty(Types.GO_FOR_GOLD), [Begins, SeesNewLevel, SeesRewards, .. sSeparations]);

    /// <summary>Two of the matches are public. One friend stays long at the results, another's game is killed, and the host goes home for a while.</summary>
    [LongFact]
    public async Task Four_friends_play_six_matches_in_a_row()
    {
        await using var evening = await ClassicLobby(friends: 3);
        PlayedGame host = evening.Host, late = evening.Friends[0], killed = evening.Friends[1], other = evening.Friends[2];
        await PartyEvening.Begin(host, late, killed, other);
        await Task.WhenAll(PlayOn(host), PlayOn(late), PlayOn(killed), PlayOn(other));

        await PartyEvening.EnterPublicMatch("HIDE & SEEK", host, late, killed, other);
        await Task.WhenAll(PlayOn(host), PartyEvening.SeeResults(late), PlayOn(killed), PlayOn(other));
        await late.Do("run 70");
        await evening.ReturnToParty(late);
        await PartyEvening.Begin(host, late, killed, other);

        await killed.KillAndStartAgain();
        await Task.WhenAll(PlayOn(host), PlayOn(late), evening.ReturnToParty(killed), PlayOn(other));
        await PartyEvening.Begin(host, late, killed, other);

        await Task.WhenAll(PartyEvening.SeeResults(host), PlayOn(late), PlayOn(killed), PlayOn(other));
        await PartyEvening.GoHome(host);
        await evening.ReturnToParty(host);
        await PartyEvening.Begin(host, late, killed, other);

        await Task.WhenAll(PlayOn(host), PlayOn(late), PlayOn(killed), PlayOn(other));
        await PartyEvening.EnterPublicMatch("HIDE & SEEK", host, late, killed, other);
        await killed.KillAndStartAgain();
        await Task.WhenAll(PlayOn(host), PlayOn(late), evening.ReturnToParty(killed), PlayOn(other));
        await PartyEvening.Begin(host, late, killed, other);
    }

    /// <summary>The host kicks a friend, and goes home after two matches. A stand-in leads the others, and later lets the friend into a new room.</summary>
    [LongFact]
    public async Task A_party_plays_on_without_its_host_and_can_readmit_a_friend_whom_the_host_kicked()
    {
        await using var evening = await ClassicLobby(friends: 3);
        var ann = evening.Host;
        var dan = await evening.KickOneFriend();
        PlayedGame[] others = [.. evening.Friends.Where(friend => friend != dan)];
        var bob = others[0];
        var cat = others[1];
        await PartyEvening.Begin(ann, bob, cat);
        await Task.WhenAll(PlayOn(ann), PlayOn(bob), PlayOn(cat));

        await PartyEvening.EnterPublicMatch("HIDE & SEEK", ann, bob, cat);
        await Task.WhenAll(PlayOn(ann), PlayOn(bob), PartyEvening.SeeResults(cat));
        await PartyEvening.RefuseToLeaveFriendBehind(ann);
        await evening.ReturnToParty(cat);
        await PartyEvening.GoHome(ann);
        await bob.WaitForState(PartyEvening.IsLeader);

        await PartyEvening.EnterPublicMatch("HIDE & SEEK", bob, cat);
        await Task.WhenAll(PartyEvening.SeeResults(bob), PlayOn(cat));
        await cat.WaitForState(PartyEvening.IsLeader);
        await PlayOn(bob);
        await bob.WaitForState(PartyEvening.IsLeader);

        await evening.RestartServer();
        await evening.ReturnToParty(cat);
        await evening.ReturnToParty(bob);
        await bob.WaitForState(PartyEvening.IsLeader);
        await evening.ReturnToParty(ann);
        await ann.WaitForState(PartyEvening.IsLeader);
        await PartyEvening.Begin(ann, bob, cat);

        await Task.WhenAll(PartyEvening.SeeResults(ann), PartyEvening.SeeResults(bob), PlayOn(cat));
        await Task.WhenAll(PartyEvening.GoHome(ann), PartyEvening.GoHome(bob), PartyEvening.GoHome(cat));
        await PartyEvening.OpenRoom(bob);
        await PartyEvening.JoinByCode(dan, bob, "Scene_Lobby");
        await evening.ReturnToParty(cat);
        await PartyEvening.Begin(bob, cat, dan);
    }

    /// <summary>Opens the scene of a match that isn't running, as for a player whose match ends while its scene is loading.</summary>
    [Fact]
    public async Task A_friend_who_joins_after_the_end_of_the_match_waits_with_the_others_in_the_lobby()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 2");
        foreach (var (mode, match) in new[] { ("HIDE_N_SEEK", "QZ_GameScene"), ("SQUID_ROYALE", "QZ_SRGameScene"), ("SQUID_ISLAND", "QZ_SRGameScene_SIL") })
        {
            await game.Do($"host {mode}");
            await ComesTooLate("Scene_ClassicLobby", match);
        }
        await LobbyTests.OpenRoom(game);
        await ComesTooLate("Scene_Lobby", "py_scene");
        await LobbyTests.OpenRoom(game);
        await LobbyTests.Choose(game, "QVME");
        await ComesTooLate("Scene_Lobby", "QZ_DPGGameScene");

        async Task ComesTooLate(string lobby, string match)
        {
            await game.Wait(lobby);
            await game.Do("run 2");
            await game.Do($"scene {match}");
            await game.Wait(lobby);
            await game.Do("run 2");
            await PartyEvening.GoHome(game);
            await game.Wait("Home_Screen");
            await game.Do("run 2");
        }
    }

    /// <summary>A team room whose matches take only half a minute.</summary>
    static Task<PartyEvening> TeamRoom() => PartyEvening.Meet("QVTDM", "rumble", rules => rules.Replace("\"in_mg\": 180", "\"in_mg\": 30"));

    static Task<PartyEvening> ClassicLobby() => ClassicLobby(friends: 1);

    /// <summary>A lobby for hide and seek, whose matches are short.</summary>
    static Task<PartyEvening> ClassicLobby(int friends) =>
        PartyEvening.Meet("HIDE_N_SEEK", "hide", rules => rules.Replace("\"secondsForEach\": 60", "\"secondsForEach\": 2"), friends);

    /// <summary>A Playground of a single round.</summary>
    static Task<PartyEvening> Playground() => PartyEvening.Meet("SQUID_ROYALE", "playground", KeepFirstRound);

    static string KeepFirstRound(string rules)
    {
        JsonNode table = JsonNode.Parse(rules)!;
        JsonArray rounds = table["order"]!.AsArray();
        while (rounds.Count > 1) rounds.RemoveAt(1);
        return table.ToJsonString();
    }

    /// <summary>A battle royale whose storm comes soon and eliminates everybody who doesn't run from it.</summary>
    static Task<PartyEvening> Royale() => PartyEvening.Meet("QVBR", "royale", rules => Regex.Replace(rules, "\"wait\": [0-9]+", "\"wait\": 2"));

    /// <summary>
    /// A Pool Party of one game. "Floor is lava" begins with ten more waves. Each hits three of the four floors, so a player who stands still is soon out.
    /// </summary>
    static Task<PartyEvening> PoolParty(string game)
    {
        string moreWaves = string.Concat(Enumerable.Repeat("{\"patterns\": [4], \"turns\": [6, 9]}, ", 10));
        return PartyEvening.Meet("QVME", "party", rules => rules
            .Replace("\"gamesPerMatch\": 3", "\"gamesPerMatch\": 1")
            .Replace("\"rounds\": 5", "\"rounds\": 1")
            .Replace("\"fil\", \"gfg\", \"ptb\"", $"\"{game}\"")
            .Replace("\"waves\": [", "\"waves\": [" + moreWaves));
    }

    /// <summary>Brings a party together, and then takes the steps one after the other.</summary>
    static async Task Play(Func<Task<PartyEvening>> meet, params Func<PartyEvening, Task>[] steps)
    {
        await using var evening = await meet();
        foreach (var step in steps)
        {
            var trouble = await Record.ExceptionAsync(() => step(evening));
            Assert.True(trouble is null, $"{step.Method.Name}: {trouble}");
        }
    }

    static Task Begins(PartyEvening evening) => PartyEvening.Begin(evening.Host, evening.Friend);

    static Task PlayOn(PartyEvening evening) => Task.WhenAll(PlayOn(evening.Host), PlayOn(evening.Friend));

    static Task GoToHideAndSeek(PartyEvening evening) => PartyEvening.EnterPublicMatch("HIDE & SEEK", evening.Host, evening.Friend);

    static Task GoToRumble(PartyEvening evening) => PartyEvening.EnterPublicMatch("TEAM RUMBLE", evening.Host, evening.Friend);

    /// <summary>The friend goes home, returns while the host is playing a match, and takes part in the next one.</summary>
    static async Task ComesLate(PartyEvening evening)
    {
        await PartyEvening.GoHome(evening.Friend);
        await PartyEvening.Begin(evening.Host);
        await Task.WhenAll(evening.ReturnToParty(evening.Friend), PlayOn(evening.Host));
        await Begins(evening);
    }

    /// <summary>
    /// The friend is back in the lobby first, and leads while the host is still at the results. The host leads again after coming back.
    /// </summary>
    static async Task LeadsWhileHostIsAtResults(PartyEvening evening)
    {
        await PartyEvening.GoHome(evening.Friend);
        await Task.WhenAll(evening.ReturnToParty(evening.Friend), PartyEvening.SeeResults(evening.Host));
        await evening.Friend.WaitForState(PartyEvening.IsLeader);
        await PartyEvening.Replay(evening.Host);
        await evening.Host.WaitForState(PartyEvening.IsLeader);
        await Begins(evening);
    }

    /// <summary>The friend is eliminated and leaves the match. The host plays on, while the friend rejoins the party.</summary>
    static async Task LeavesEarly(PartyEvening evening)
    {
        await PartyEvening.LeaveOnceEliminated(evening.Friend);
        await Task.WhenAll(evening.ReturnToParty(evening.Friend), PlayOn(evening.Host));
        await Begins(evening);
    }

    static Task LosesConnection(PartyEvening evening) => DisconnectFriend(evening, seconds: 20);

    static Task LosesConnectionForLong(PartyEvening evening) => DisconnectFriend(evening, seconds: 90);

    /// <summary>The friend is disconnected during the match and for these seconds after it, and then rejoins the party.</summary>
    static async Task DisconnectFriend(PartyEvening evening, int seconds)
    {
        await evening.Friend.Do("net off");
        await PlayOn(evening.Host);
        await evening.Friend.Do($"run {seconds}");
        await evening.Friend.Do("net on");
        await MeetAgain(evening);
    }

    /// <summary>The friend's game is killed in the match. The friend starts it again, and rejoins the party after the match.</summary>
    static async Task KillsGame(PartyEvening evening)
    {
        await evening.Friend.KillAndStartAgain();
        await PlayOn(evening.Host);
        await MeetAgain(evening);
    }

    /// <summary>The friend stays at the results until long after the others are back in the lobby, and then rejoins the party.</summary>
    static async Task StaysAtResults(PartyEvening evening)
    {
        await Task.WhenAll(PlayOn(evening.Host), PartyEvening.SeeResults(evening.Friend));
        await evening.Friend.Do("run 70");
        await PartyEvening.RefuseToLeaveFriendBehind(evening.Host);
        await MeetAgain(evening);
    }

    /// <summary>The friend gets a new level, whose screen covers the results, and then rejoins the party.</summary>
    static async Task SeesNewLevel(PartyEvening evening)
    {
        await evening.SeeNewLevel();
        await PlayOn(evening.Host);
        await MeetAgain(evening);
    }

    /// <summary>The friend looks at the rewards of a new level, and then rejoins the party.</summary>
    static async Task SeesRewards(PartyEvening evening)
    {
        await evening.SeeNewLevel();
        await evening.SeeRewards();
        await PlayOn(evening.Host);
        await MeetAgain(evening);
    }

    /// <summary>The friend goes home from the results, and then rejoins the party.</summary>
    static async Task FriendGoesHome(PartyEvening evening)
    {
        await PartyEvening.SeeResults(evening.Friend);
        await PartyEvening.GoHome(evening.Friend);
        await PlayOn(evening.Host);
        await MeetAgain(evening);
    }

    /// <summary>The host goes home from the results, and then rejoins the party.</summary>
    static async Task HostGoesHome(PartyEvening evening)
    {
        await Task.WhenAll(PartyEvening.SeeResults(evening.Host), PlayOn(evening.Friend));
        await PartyEvening.GoHome(evening.Host);
        await evening.ReturnToParty(evening.Host);
        await Begins(evening);
    }

    /// <summary>The server restarts. Both players rejoin the party, and the host leads it again, although the friend comes back first.</summary>
    static async Task ServerStartsAnew(PartyEvening evening)
    {
        await evening.RestartServer();
        await evening.ReturnToParty(evening.Friend);
        await evening.ReturnToParty(evening.Host);
        await evening.Host.WaitForState(PartyEvening.IsLeader);
        await Begins(evening);
    }

    /// <summary>The host goes home from the results and opens another room, to which the friend is invited.</summary>
    static async Task HostWantsAnotherGame(PartyEvening evening)
    {
        await Task.WhenAll(PartyEvening.SeeResults(evening.Host), PlayOn(evening.Friend));
        await PartyEvening.GoHome(evening.Host);
        await evening.InviteToNewRoom();
        await Begins(evening);
    }

    /// <summary>The host kicks the friend, who is still at the results. The friend presses REPLAY there, and reads what has happened.</summary>
    static async Task GetsKickedAtResults(PartyEvening evening)
    {
        await Task.WhenAll(PartyEvening.SeeResults(evening.Friend), PlayOn(evening.Host));
        await PartyEvening.KickFirst(evening.Host);
        await PartyEvening.PressReplayOnce(evening.Friend);
        await evening.Friend.Wait("DefaultAlertDialog");
        Assert.Contains("You were kicked out of this room.", await new Collector(evening.Friend).Texts("DefaultAlertDialog/Card/Message"));
    }

    /// <summary>Waits for the end of the match, and returns from the results to the lobby.</summary>
    static async Task PlayOn(PlayedGame player)
    {
        await PartyEvening.SeeResults(player);
        await PartyEvening.Replay(player);
    }

    /// <summary>The friend rejoins the party, which then begins the next match.</summary>
    static async Task MeetAgain(PartyEvening evening)
    {
        await evening.ReturnToParty(evening.Friend);
        await Begins(evening);
    }
}
