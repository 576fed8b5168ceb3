/*
 * Follows players from the home screen into lobbies and checks who sits, who watches and what the
 * room remembers. Tests with a friend start a second game through the host's Invite and join by
 * the code in the host's state. OpenRoom, Choose and JoinByCode hold the common steps; each
 * expects the game on a certain screen and waits for the next one. Short runs between taps let the
 * game move on before the next input.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;
using Xunit;

namespace Play;

/// <summary>Tests lobbies, alone or with a friend who has a game of their own.</summary>
public sealed class LobbyTests
{
    /// <summary>Id of the event with the games of Pool Party.</summary>
    const string kPoolParty = "QVME";

    /// <summary>
    /// The list has to be open before the countdown begins, or its closing would prove nothing.
    /// </summary>
    [Fact]
    public async Task The_list_of_friends_closes_when_the_countdown_begins()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Tap("Play");
        await game.Wait("Scene_Lobby");
        // Tries for up to 30 steps of 0.1, which is 3 seconds of the game. Looking before each tap
        // avoids tapping again once the list is open.
        for (int tries = 0; tries < 30; tries++)
        {
            if (IsOpen(await game.State(), "FriendInviteCanvas")) break;
            await game.Do("run 0.1");
            try { await game.Tap("Invite"); }
            catch (InvalidOperationException) { } // the button can't be pressed yet
        }
        Assert.True(IsOpen(await game.State(), "FriendInviteCanvas"));
        await game.WaitForState(state => !IsOpen(state, "FriendInviteCanvas"));
        // Still being in the lobby shows that the list closed by itself and not because the scene
        // changed.
        Assert.Equal("Scene_Lobby", (string?)(await game.State())["scene"]);
    }

    [Fact]
    public async Task Players_waiting_for_a_squad_match_are_in_view_with_their_rings()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Tap("Play");
        await game.Wait("Scene_Lobby");
        // The reported players don't include the player's own figure, so more than six means at
        // least seven others.
        await game.WaitForState(state => state["players"]!.AsArray().Count > 6, "both rows of players");
        // Other findings are ignored, because players who join drop in from above the window.
        Assert.DoesNotContain((await game.Do("look"))["findings"]!.AsArray(), finding => $"{finding!["path"]}".EndsWith("/Ring", StringComparison.Ordinal));
    }

    [Fact]
    public async Task The_wardrobe_can_be_opened_right_after_an_emote()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(game);
        await game.Do("run 2");
        await game.Tap("LobbyTalk/Emote");
        // The wheel needs a moment to open before one of its emotes can be tapped.
        await game.Do("run 0.6");
        await game.Tap("EmoteWheel/Wheel/Emote1");
        await game.Do("run 1");
        await game.Tap("Me/Customize");
        await game.Wait("PlayerCustomization");
    }

    [Fact]
    public async Task A_friend_can_join_by_code_watch_take_a_seat_chat_and_be_kicked()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(host);
        var room = await host.State();
        // Whoever joins a locked room by its code comes in as a spectator. The same button unlocks
        // it again further down.
        await host.Tap("Lock");

        await using var friend = await host.Invite(speed: 4);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await JoinByCode(friend, room, "Scene_Lobby");
        await friend.WaitForState(PartyEvening.IsWatching, "the friend as a spectator of the locked room");

        // The seat can be taken only after unlocking, and both games run on so that the change
        // reaches the friend.
        await host.Tap("Lock");
        await host.Do("run 1");
        await friend.Do("run 1");
        await friend.Tap("Join");
        await friend.WaitForState(state => !PartyEvening.IsWatching(state), "a seat for the former spectator");
        // The first Escape brings up the question whether to leave, and the second closes it, so
        // the friend stays in the room.
        await friend.Do("key Escape");
        await friend.Wait("DefaultAlertDialog"); // one Escape too many only asks whether to leave
        await friend.Do("key Escape");
        await friend.Do("run 1");

        await friend.Tap("Chat");
        await friend.Tap("Entry");
        // The emoji takes two UTF-16 units, so this also covers text beyond plain letters.
        await friend.Do("type Nice hat! 🎩");
        await friend.Do("key Enter");
        await friend.Tap("CueTopicCard/Card");
        await friend.Tap("Board/Close");
        await friend.Do("run 1");
        // Opening the chat a second time checks that closing the board hasn't used up the topics.
        await friend.Tap("Chat");
        await friend.Do("run 1");
        await friend.Tap("CueTopicCard/Card"); // the topics are there again
        // The host's game has to run on to receive the message before its chat is read.
        await host.Do("run 1");
        await host.Tap("Chat");
        await new Collector(host).Reads("Nice hat! 🎩");

        await host.Tap("KickTab");
        await host.Tap("KickRow");
        await host.Tap("Vote");
        // The kicked friend is told by a dialog and gets home only after closing it.
        await friend.Wait("DefaultAlertDialog");
        await friend.Tap("Positive");
        await friend.Wait("Home_Screen");
        await host.WaitForState(state => state["players"]!.AsArray().Count == 0, "the host alone");
    }

    [Fact]
    public async Task A_spectator_can_take_a_seat_and_start_the_match_once_the_host_has_left()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(host);
        // The lock makes the friend a spectator, which is where this test has to begin.
        await host.Tap("Lock");

        await using var friend = await host.Invite(speed: 4);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await JoinByCode(friend, await host.State(), "Scene_Lobby");
        // The room has to outlive its host: the friend stays in it and is the one who starts the
        // match.
        await host.Tap("Quit");
        await host.Wait("Home_Screen");
        await friend.Do("run 2");
        await friend.Tap("Watcher/Join");
        await friend.Do("run 1.5");
        await friend.Tap("StartButton");
        // A slow machine may miss the screen that introduces the teams.
        await friend.WaitForState(state =>
            (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME && state["me"] is not null && !PartyEvening.IsWatching(state));
    }

    [Fact]
    public async Task A_spectator_of_a_pool_party_waits_with_the_players_and_sees_its_beginning()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(host);
        // The event is chosen before the friend joins, so the friend enters a room that is already
        // set to it.
        await Choose(host, kPoolParty);
        await host.Tap("Lock");

        await using var friend = await host.Invite(speed: 4);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await JoinByCode(friend, await host.State(), "Scene_Lobby");
        await host.Do("run 1");
        await host.Tap("StartButton");
        // The spectator's own game must show the introduction, not only the host's.
        await friend.WaitForState(state => IsOpen(state, "PlayerInfo_corrected")); // introduces the games
    }

    [Fact]
    public async Task Changed_room_settings_are_saved_only_if_the_host_confirms()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(host);
        // The button for NO is called Positive here, and the one for YES Negative.
        foreach (var (answer, mode) in new[] { ("Positive", "QUORREL"), ("Negative", "BATTLE_ROYALE") })
        {
            // The refusal has to come first. Once BATTLE_ROYALE is saved, a refused change to it
            // would look the same as a saved one. Both rounds make the same choice and differ only
            // in the answer.
            await host.Tap("RoomSettings");
            await host.Wait("LobbySettingPopup");
            await host.Do("run 1");
            await host.Tap("LAST ONE LOUD");
            // Closing the drawer with a changed setting brings up the question whether to save.
            await host.Tap("Drawer/Close");
            await host.Wait("DefaultAlertDialog");
            await host.Do("run 0.5");
            await host.Tap(answer);
            await host.Do("run 2");
            Assert.Equal(mode, (string?)(await host.State())["room"]!["mode"]);
        }
    }

    [Fact]
    public async Task A_host_who_mistypes_a_friends_code_keeps_the_own_room()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await OpenRoom(host);
        // Remembered before the failed attempt, to tell the old room from a new one at the end.
        var code = (string?)(await host.State())["room"]!["code"];
        await host.Tap("RoomSettings");
        await host.Wait("LobbySettingPopup");
        await host.Do("run 1");
        await host.Tap("JoinTab");
        await host.Tap("JoinPage/Code");
        // Stands for a code that belongs to no room, so joining must end in a message.
        await host.Do("type ZZZZZZ");
        await host.Tap("JoinPage/Join");
        await host.Wait("DefaultAlertDialog");
        await host.Tap("Positive");
        await host.Do("run 2");
        var state = await host.State();
        Assert.Equal("Scene_Lobby", (string?)state["scene"]);
        // The scene alone would also fit a newly made room; only the same code shows that the host
        // never lost the old one.
        Assert.Equal(code, (string?)state["room"]!["code"]);
    }

    [Fact]
    public async Task A_public_lobby_fills_and_its_match_can_be_rejoined_after_a_disconnection_or_crash()
    {
        // A server of its own lets this test hold the time without stopping other matches.
        await using var server = await TestServer.StartAsync(tune: TestServer.KeepsSeats);
        await using var game = await PlayedGame.StartAsync(options: $"--server localhost:{server.Port}:{server.RoomPort}");
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Tap("Play");
        await game.Wait("Scene_Lobby");
        // Seven others and the player make a full lobby of eight.
        await game.WaitForState(state => state["players"]!.AsArray().Count == 7, "seven others");
        // In a public lobby the match begins without a host, so no button to start it may be
        // there.
        Assert.DoesNotContain("StartButton", (await game.Do("tree")).ToJsonString());
        await game.WaitForState(state => IsOpen(state, "TDMSquadReveal"));
        // With the time held, the squads are still shown however long it takes to reconnect.
        server.HoldTime();
        string? code = (string?)(await game.State())["room"]!["code"];

        // First case: the connection drops while the game keeps running. The popup must go away by
        // itself once the net is back.
        await game.Do("net off");
        await game.Wait("RejoinPopUp");
        await game.Do("net on");
        await game.WaitForState(state => (string?)state["scene"] == "py_scene" && !IsOpen(state, "RejoinPopUp") && IsOpen(state, "TDMSquadReveal"));

        // Second case: the game is killed and has to offer the running match after its restart.
        await game.KillAndStartAgain();
        await game.Wait("DefaultAlertDialog", 90);
        // Going offline before answering makes the first attempt fail, which checks that the offer
        // survives it.
        await game.Do("net off");
        await game.Tap("Positive"); // tries to reconnect
        await new Collector(game).Until(async () => (await game.Do("texts")).ToJsonString().Contains("reach the server", StringComparison.Ordinal));
        await game.Tap("Positive"); // closes the message
        await game.Do("net on");
        // The offer must come back after the message is closed, now that the net is on again.
        await game.WaitForState(state => IsOpen(state, "DefaultAlertDialog"));
        await game.Tap("Positive"); // reconnects
        await game.WaitForState(state => (string?)state["scene"] == "py_scene");
        // The code from before the disconnection shows that it is the same match and not a new
        // one.
        Assert.Equal(code, (string?)(await game.State())["room"]!["code"]);
    }

    /// <summary>In an event for which nobody has signed up, all friends could only watch, and nobody could start the match.</summary>
    [Fact]
    public async Task A_host_can_choose_an_event_for_the_party_only_after_signing_up_for_it()
    {
        await using var host = await PlayedGame.StartAsync(speed: 8);
        // On this day Crown Week is open to everybody, and Night Shift only to players who have signed up.
        await host.Do("clock +400000");
        await OpenRoom(host);
        // The mode card is reached through a Collector's Press here, where other buttons are
        // tapped directly.
        await new Collector(host).Press("Views/ModeCard/Mode");
        await host.Wait("ModeSelectionScreen");
        await host.Do("run 1.5");
        string posters = (await host.Do("texts")).ToJsonString();
        // Finding the open event first shows that the posters are there, so the missing one is
        // really left out.
        Assert.Contains("CROWN WEEK", posters);
        Assert.DoesNotContain("NIGHT SHIFT", posters);
    }

    /// <summary>
    /// Compares whole names of screens. The state must have its list of screens, though that may be
    /// empty.
    /// </summary>
    static bool IsOpen(JsonObject state, string screen) => state["screens"]!.AsArray().Any(open => (string?)open == screen);

    /// <summary>
    /// Begins at the home screen and ends in the lobby of a new room, with the game as its host.
    /// </summary>
    internal static async Task OpenRoom(PlayedGame host)
    {
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await OpenParty(host);
        await host.Tap("Create");
        await host.Wait("Scene_Lobby");
        await host.Do("run 2");
    }

    /// <summary>
    /// Expects the host in the lobby. The event's id is also the name of its poster, which is how
    /// the right one is found.
    /// </summary>
    internal static async Task Choose(PlayedGame host, string eventId)
    {
        await new Collector(host).Press("Views/ModeCard/Mode");
        await host.Wait("ModeSelectionScreen");
        await host.Do("run 1.5");
        await host.Tap($"Posters/{eventId}");
        await host.Do("run 2");
    }

    /// <summary>
    /// Takes the code from a state of the host that may be older, as long as the room is still the
    /// same. The friend has to be at the home screen; the last argument names what to wait for
    /// after joining.
    /// </summary>
    internal static async Task JoinByCode(PlayedGame friend, JsonObject hostState, string lobby)
    {
        await OpenParty(friend);
        await friend.Tap("Code");
        await friend.Do($"type {hostState["room"]!["code"]}");
        await friend.Tap("Join");
        await friend.Wait(lobby);
    }

    /// <summary>
    /// Leaves the popup open, from where a room can be created or a code entered.
    /// </summary>
    static async Task OpenParty(PlayedGame game)
    {
        await game.Tap("Party");
        await game.Wait("PartyPopup");
        await game.Do("run 0.5");
    }
}
