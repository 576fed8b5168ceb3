using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// A party of two or more friends on a server of its own, with short matches. The methods lead the players from one match to the next by pressing the buttons
/// that their screens offer.
/// </summary>
sealed class PartyEvening : IAsyncDisposable
{
    const float kSpeed = 10;

    /// <summary>Number of looks, half a second of the game apart, after which a step counts as failed.</summary>
    const int kMostLooks = 400;

    /// <summary>Number of looks, half a second of the game apart, for which a friend waits for an invitation.</summary>
    const int kMostInviteLooks = 40;

    /// <summary>The event that a new room plays at first.</summary>
    const string kDefaultEvent = "QVTDM";

    const string kAlert = "DefaultAlertDialog", kHome = "Home_Screen", kPermission = "PermissionDialog", kNewLevel = "LevelUpScreen";

    /// <summary>The screens that show the winners before the results.</summary>
    static readonly string[] sWinners = ["TDMVictoryScreen", "BattleRoyaleVictoryScreen"];

    static readonly string[] sResults = [.. sWinners, "TDMGameEndReplayButton", "TDMGameEndStatsScreen", "GameEndStatsScreen"];

    /// <summary>The buttons for another match. Which one the results show depends on the mode, and on whether the room is still open.</summary>
    static readonly string[] sReplay = ["Replay/Replay", "ActorReplay/Replay", "TDMGameEndReplayButton/Replay", "GameEndStatsScreen/Quit", "Again"];

    readonly TestServer mServer;

    PartyEvening(TestServer server, PlayedGame host, PlayedGame[] friends)
    {
        mServer = server;
        Host = host;
        Friends = friends;
    }

    public PlayedGame Host { get; }
    public PlayedGame[] Friends { get; }
    public PlayedGame Friend => Friends[0];

    /// <summary>The messages of all alerts that players have seen on their way back to the party.</summary>
    public List<string> AlertMessages { get; } = [];

    /// <summary>Starts a server with shortened matches and a game for each player, and brings all of them into the host's lobby.</summary>
    /// <param name="modeOrEvent">A classic mode, or the event that an actor-component room plays.</param>
    /// <param name="table">The table of rules that <paramref name="shorten"/> changes.</param>
    public static async Task<PartyEvening> Meet(string modeOrEvent, string table, Func<string, string> shorten, int friends = 1)
    {
        var server = await TestServer.StartAsync(speed: kSpeed, tune: (table, shorten));
        string address = $"--server localhost:{server.Port}:{server.RoomPort}";
        var players = await Task.WhenAll(Enumerable.Range(0, friends + 1).Select(_ => PlayedGame.StartAsync(kSpeed, options: address)));
        var evening = new PartyEvening(server, players[0], players[1..]);
        await Task.WhenAll(players.Select(player => player.Wait(kHome, seconds: 400)));
        bool isClassic = Enum.TryParse<Protocol.Rooms.GameMode>(modeOrEvent, out _);
        if (isClassic) await evening.Host.Do($"host {modeOrEvent}");
        else await LobbyTests.OpenRoom(evening.Host);
        if (!isClassic && modeOrEvent != kDefaultEvent) await LobbyTests.Choose(evening.Host, modeOrEvent);
        foreach (var friend in evening.Friends)
        {
            // At first the curtain still covers the home screen, and would catch the press.
            await friend.Do("run 1.5");
            await LobbyTests.JoinByCode(friend, await evening.Host.State(), isClassic ? "Scene_ClassicLobby" : "Scene_Lobby");
        }
        return evening;
    }

    /// <summary>Starts a match from the lobby, whoever is the leader now, and waits until all players are in it.</summary>
    public static async Task Begin(params PlayedGame[] players)
    {
        int tries = 0;
        await Until(players[0], async (_, state) =>
        {
            // Only the leader can start the match, so all players try it in turn.
            var player = players[tries % players.Length];
            tries++;
            if (FrontOf(await player.State()) == kPermission) await player.Do("key Escape");
            if (IsInMatch(state)) return true;
            await TapOne(player, "StartButton", "Start");
            return false;
        });
        await WaitForSameMatch(players);
    }

    /// <summary>Waits until all players are in a match, and checks that it is the same one and that nobody only watches.</summary>
    static async Task WaitForSameMatch(params PlayedGame[] players)
    {
        var states = await Task.WhenAll(players.Select(player => player.WaitForState(IsInMatch)));
        Assert.Single(states.Select(CodeOf).Distinct());
        Assert.DoesNotContain(states, IsWatching);
    }

    /// <summary>Takes the party from its lobby into a public match.</summary>
    public static async Task EnterPublicMatch(string poster, PlayedGame host, params PlayedGame[] friends)
    {
        await Until(host, async (front, state) =>
        {
            if (IsInMatch(state)) return true;
            if ((bool?)state["room"]?["public"] == true) return false; // the match is about to start
            if (front == kPermission) await host.Do("key Escape");
            else if (front == kAlert) await TapOne(host, "Negative"); // says YES
            else
            {
                bool isTapped = await TapOne(host, $"Posters/{poster}", "Events");
                // The card may lie further to the right.
                if (!isTapped) await host.Do("drag 1700 500 900 500 0.4");
            }
            return false;
        });
        await WaitForSameMatch([host, .. friends]);
    }

    /// <summary>Waits until the winners or the results are shown, even if the screen of a new level covers them.</summary>
    public static Task SeeResults(PlayedGame player) =>
        player.WaitForState(state => state["screens"]!.AsArray().Any(screen => sResults.Contains((string?)screen)));

    /// <summary>Returns from the results to the lobby.</summary>
    public static Task Replay(PlayedGame player) => Until(player, async (front, state) =>
    {
        if (IsInLobby(state)) return true;
        if (sWinners.Contains(front)) await TapOne(player, "Next");
        else if (sResults.Contains(front)) await TapOne(player, sReplay);
        else await Close(player, front);
        return false;
    });

    /// <summary>Presses the REPLAY button that the results show to a player who has been removed from the room.</summary>
    public static Task PressReplayOnce(PlayedGame player) => Until(player, async (front, _) =>
    {
        if (sResults.Contains(front)) return await TapOne(player, "GameEndStatsScreen/Quit");
        await Close(player, front);
        return false;
    });

    /// <summary>Presses START while a friend is still at the results. The game asks whether to leave the friend behind, and the leader says no.</summary>
    public static async Task RefuseToLeaveFriendBehind(PlayedGame host)
    {
        await Until(host, async (front, _) =>
        {
            if (front == kAlert) return true;
            await TapOne(host, "StartButton", "Start");
            return false;
        });
        Assert.Contains("would be left behind", Assert.Single(await new Collector(host).Texts($"{kAlert}/Card/Message")));
        await host.Tap("Positive"); // says NO
    }

    /// <summary>Kicks the first player of the list beside the chat, as the host of a lobby can.</summary>
    public static async Task KickFirst(PlayedGame host)
    {
        await host.Do("run 1");
        await Until(host, async (front, _) =>
        {
            await Close(host, front);
            return await TapOne(host, "Chat");
        });
        await host.Do("run 1");
        await host.Tap("KickTab");
        await host.Tap("KickRow");
        await host.Tap("Vote");
        await host.Do("key Escape");
    }

    /// <summary>
    /// Brings a player who has lost the others back to them: presses what the screens offer until the player is in a lobby and isn't a spectator.
    /// </summary>
    public Task ReturnToParty(PlayedGame player) => Until(player, async (front, state) =>
    {
        switch (front)
        {
            case "" when IsInLobby(state): return !IsWatching(state);
            case "" or "RejoinPopUp": break; // waits for the end of a match, or for the connection
            case kAlert:
                AlertMessages.AddRange(await new Collector(player).Texts($"{kAlert}/Card/Message"));
                await TapOne(player, "Positive");
                break;
            case var winners when sWinners.Contains(winners): await TapOne(player, "Next"); break;
            case kHome: await TapOne(player, "Party"); break;
            case "PartyPopup": await TapOne(player, "Again"); break;
            case var results when sResults.Contains(results): await TapOne(player, sReplay); break;
            default: await Close(player, front); break;
        }
        return false;
    });

    /// <summary>Kicks the friend who comes first in the host's list, takes that player home, and returns their game.</summary>
    public async Task<PlayedGame> KickOneFriend()
    {
        await KickFirst(Host);
        PlayedGame? kicked = null;
        await Until(Host, async (_, _) =>
        {
            // An alert tells the friend about the kick.
            foreach (var friend in Friends)
                if (FrontOf(await friend.State()) == kAlert) kicked = friend;
            return kicked is not null;
        });
        await GoHome(kicked!);
        return kicked!;
    }

    /// <summary>Joins the host's room by its code, after closing whatever has opened at home.</summary>
    public static async Task JoinByCode(PlayedGame player, PlayedGame host, string lobby)
    {
        await Until(player, async (front, _) =>
        {
            await Close(player, front);
            return front == kHome;
        });
        await LobbyTests.JoinByCode(player, await host.State(), lobby);
    }

    /// <summary>Opens a new room from the home screen. The game invites the last party to it.</summary>
    public static Task OpenRoom(PlayedGame host) => Until(host, async (front, state) =>
    {
        if (front is kHome or "PartyPopup") await TapOne(host, "Create", "Party");
        else await Close(host, front);
        return IsInLobby(state);
    });

    /// <summary>The host opens a new room from home, and the friend accepts the invitation. A friend who misses the banner joins from home.</summary>
    public async Task InviteToNewRoom()
    {
        await OpenRoom(Host);
        string? code = CodeOf(await Host.State());
        for (int look = 0; look < kMostInviteLooks; look++)
        {
            if (CodeOf(await Friend.State()) == code) break;
            // A press may miss the banner while it slides in.
            await TapOne(Friend, "Accept");
            await Friend.Do("run 0.5");
        }
        if (CodeOf(await Friend.State()) != code) await GoHome(Friend);
        await ReturnToParty(Friend);
    }

    /// <summary>Waits until the player has been eliminated, and leaves the match before it ends.</summary>
    public static async Task LeaveOnceEliminated(PlayedGame player)
    {
        await Until(player, async (_, state) =>
        {
            if ((bool?)state["party"]?["out"] == true) return true;
            bool hasLeft = await TapOne(player, "Exit", "ToRewards");
            if (hasLeft) return true;
            // A player who runs on while the doll looks is eliminated.
            if (state["round"] is not null) await player.Do("key Space");
            return false;
        });
        // Other modes show the results by now. A Pool Party has to be left.
        if ((await player.State())["party"] is not null) await GoHome(player);
    }

    public async Task RestartServer()
    {
        await mServer.GoAway();
        await mServer.ComeBack();
    }

    /// <summary>Makes sure that all players reach a new level with this match, and waits until the level screen covers the friend's results.</summary>
    public async Task SeeNewLevel()
    {
        mServer.BringNearNewLevel();
        await Until(Friend, async (front, _) =>
        {
            if (sWinners.Contains(front)) await TapOne(Friend, "Next");
            return front == kNewLevel;
        });
    }

    /// <summary>Presses SEE REWARDS, which appears when the screen has shown what the new level brings.</summary>
    public Task SeeRewards() => Until(Friend, (_, _) => TapOne(Friend, "LevelUpScreen/Claim"));

    public static async Task GoHome(PlayedGame player) => await Until(player, async (front, state) =>
    {
        if ((string?)state["scene"] == "Scene_MainMenu") return true;
        if (front == kAlert) await TapOne(player, "Positive", "Negative"); // some alerts have only one of them
        else if (sWinners.Contains(front)) await TapOne(player, "Next");
        else if (sResults.Contains(front)) await TapOne(player, $"{front}/Home");
        else if (front.Length > 0) await Close(player, front);
        else await TapOne(player, "Quit");
        return false;
    });

    public async ValueTask DisposeAsync()
    {
        foreach (var friend in Friends) await friend.DisposeAsync();
        await Host.DisposeAsync();
        await mServer.DisposeAsync();
    }

    /// <summary>Closes a screen that has opened by itself. At home Escape would ask whether to end the game.</summary>
    static async Task Close(PlayedGame player, string front)
    {
        if (front is not ("" or kHome or "LoadingAnimUIPopUp" or "SceneLoadingScreen")) await player.Do("key Escape");
    }

    static bool IsInLobby(JsonObject state) => state["room"] is not null && ((string)state["scene"]!).EndsWith("Lobby", StringComparison.Ordinal);

    static bool IsInMatch(JsonObject state) => (string)state["scene"]! == "py_scene" || ((string)state["scene"]!).StartsWith("QZ_", StringComparison.Ordinal);

    public static bool IsLeader(JsonObject state) => (bool?)state["me"]?["host"] == true;

    public static bool IsWatching(JsonObject state) => (bool?)state["me"]?["watches"] == true;

    static string? CodeOf(JsonObject state) => (string?)state["room"]?["code"];

    /// <summary>The screen in front; empty if none is open. An alert lies above all others, even those that opened later.</summary>
    static string FrontOf(JsonObject state)
    {
        var screens = state["screens"]!.AsArray().GetValues<string>().ToList();
        return screens.Contains(kAlert) ? kAlert : screens.FirstOrDefault("");
    }

    /// <summary>Taps the first of the buttons that can be tapped. Returns false if there is none.</summary>
    static async Task<bool> TapOne(PlayedGame player, params string[] buttons)
    {
        foreach (string button in buttons)
            if (await new Collector(player).TapIfThere(button)) return true;
        return false;
    }

    /// <summary>Repeats the step every half second of the game until it returns true.</summary>
    /// <param name="step">Gets the screen in front and the state of the player's game.</param>
    static async Task Until(PlayedGame player, Func<string, JsonObject, Task<bool>> step, [CallerMemberName] string what = "")
    {
        for (int look = 0; ; look++)
        {
            var state = await player.State();
            bool isDone = await step(FrontOf(state), state);
            if (isDone) return;
            if (look == kMostLooks) throw player.NeverHappened(what, state);
            await player.Do("run 0.5");
        }
    }
}
