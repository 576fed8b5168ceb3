/*
 * Drives the lobby of the classic modes through text commands and checks the JSON state and the
 * visible texts. Each test starts its own game and waits for the home screen before it goes on to
 * a lobby, by hosting a room or, in the last test, through a link to an event. Tests with a friend
 * start a second game through the host's Invite and join with the room data from the host's state.
 * Changes that take an unknown time are awaited with Until, which lets the game run between its
 * looks.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>The lobby of the classic modes, alone or with a friend.</summary>
public sealed class ClassicLobbyTests
{
    [Fact]
    public async Task The_next_emote_can_be_chosen_only_after_the_last_one_has_ended()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Do("host MURDER_MYSTERY");
        await game.Wait("Scene_ClassicLobby");
        await game.Do("run 3");
        await game.Tap("Emote");
        await game.Do("run 0.6");
        await game.Tap("EmoteWheel/Wheel/Emote1");
        await game.Do("run 0.5");
        // Half a second after the choice the button must still refuse the tap, which arrives here
        // as an exception. The last tap comes 3 seconds after the choice (0.5 + 2.5) and must be
        // accepted, as a refusal would throw and fail the test.
        await Assert.ThrowsAsync<CommandRefusedException>(() => game.Tap("Emote"));
        await game.Do("run 2.5");
        await game.Tap("Emote");
    }

    [Fact]
    public async Task All_players_and_their_names_are_visible_during_the_countdown()
    {
        // With this seed, the lobby once hid some of the players.
        await using var game = await PlayedGame.StartAsync(options: "--seed 804");
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Do("host SQUID_ROYALE");
        await game.Wait("Scene_ClassicLobby");
        await game.Do("run 3");
        // A ring marks the button that Enter presses. In this lobby Enter opens the chat, so no button may have a ring.
        Assert.Null((await game.State())["astray"]);
        await game.Tap("Start");
        // The check needs a crowd and a running countdown, so it waits for at least ten entries in
        // the list of players and for the words.
        await Until(game, state => state["players"]!.AsArray().Count > 9, reads: "MATCH STARTS IN");
        foreach (string window in new[] { "960 720", "1280 720", "1680 720" })
        {
            // The height stays the same while the width grows, which gives the shapes 4:3, 16:9
            // and 7:3.
            await game.Do($"window {window}");
            // Reports what can't be read, pressed or seen for a whole second.
            Assert.Empty((await game.Do("look 1"))["findings"]!.AsArray());
        }
    }

    [Fact]
    public async Task The_hosts_settings_reach_a_friend_in_the_room()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await host.Do("host MURDER_MYSTERY");
        await host.Wait("Scene_ClassicLobby");
        // JoinByCode takes the room from this state, so it has to be read after the host's lobby
        // has opened.
        var room = await host.State();

        await using var friend = await host.Invite(speed: 4);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await LobbyTests.JoinByCode(friend, room, "Scene_ClassicLobby");
        await Until(host, state => state["players"]!.AsArray().Count == 1); // the friend has joined
        await host.RefuseMicrophone();
        await friend.RefuseMicrophone();

        // The host's state lists the other players, so entry 0 is the friend. The place must be
        // read before the stick moves, or there would be nothing to compare with.
        string? oldPosition = (string?)(await host.State())["players"]![0]!["place"];
        await friend.Do("stick move 0 -1");
        await friend.Do("run 0.5");
        // The stick keeps its position until the next command, so it has to be centred to stop the
        // friend.
        await friend.Do("stick move 0 0");
        await Until(host, state => (string?)state["players"]![0]!["place"] != oldPosition);

        await Choose(host, "MapChoice", "LobbyGameMapSelectorPopup", "PRISON");
        // Waits for the chosen map and also for the popup to close, since the Rules button lies in
        // the lobby behind it.
        await Until(host, state => state["screens"]!.AsArray().Count == 0 && (string?)state["room"]!["map"] == "PRISON");
        await Choose(host, "Rules", "GamePlaySettingUI", "UseDefaults"); // switches the default settings off
        // The word shows that the defaults are really off before the speed is changed.
        await UntilReads(host, "CUSTOM");
        await host.Tap("ePlayerSpeed/Stepper/Buttons/More");
        await host.Tap("Done");
        // Looks at the friend's state, so it only passes once both settings have gone from one
        // game to the other. The speed can be compared exactly because 1.25 has no rounding error
        // as a float.
        await Until(friend, state => (string?)state["room"]!["map"] == "PRISON" && (float)state["room"]!["speed"]! == 1.25f);
    }

    [Fact]
    public async Task The_host_of_a_locked_room_sees_the_names_of_the_spectators()
    {
        await using var host = await PlayedGame.StartAsync(speed: 4);
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await host.Do("host MURDER_MYSTERY");
        await host.Wait("Scene_ClassicLobby");
        await host.Do("run 2");
        await Choose(host, "Rules", "GamePlaySettingUI", "UseDefaults"); // switches the default settings off
        await UntilReads(host, "CUSTOM");
        await host.Tap("PrivacyTab");
        await host.Do("run 0.5");
        await host.Tap("eLockLobby/Switch");
        await host.Do("run 0.5");
        await host.Tap("Done");
        await host.Do("run 1");

        // The friend starts only after Done has closed the settings with the lock switched on, and
        // so comes into a room that is already locked.
        await using var friend = await host.Invite(speed: 4);
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await LobbyTests.JoinByCode(friend, await host.State(), "Scene_ClassicLobby");
        await Choose(host, "Invite", "FriendInviteCanvas", "SpectatorsTab");
        // The name comes from the friend's own game and is then looked for on the host's screen,
        // so the test depends on no fixed name.
        string spectator = (string)(await friend.State())["me"]!["name"]!;
        await UntilReads(host, spectator);
    }

    [Fact]
    public async Task Escape_leaves_the_room_and_not_the_game()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        await game.Do("host MURDER_MYSTERY");
        await game.Wait("Scene_ClassicLobby");
        // With a screen open, Escape could act on that screen instead of the lobby, so the list of
        // screens must be empty first.
        await Until(game, state => state["screens"]!.AsArray().Count == 0, reads: "QUIT");
        await game.Do("key Escape");
        await game.Wait("DefaultAlertDialog");
        await game.Do("run 0.5");
        // The button for YES is called Negative here, and the one for NO Positive.
        await game.Tap("Negative");
        // A game that had quit couldn't report its state, so this also shows that it still runs.
        await Until(game, state => (string?)state["scene"] == "Scene_MainMenu" && state["room"] is null);
    }

    [Fact]
    public async Task Players_who_wait_for_an_event_that_ends_are_notified_and_return_home()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        // The event is open from day 8 to day 12 after the first start.
        await game.Do($"clock +{9 * 86400}");
        await game.Do("link quorrels://play?event=EVT-MARCH");
        await game.Wait("EventSeasonDetailScreen");
        await game.Do("run 2");
        await game.Tap("Entry/Play");
        await game.Wait("Scene_ClassicLobby");
        // Day 9 plus 5 days is day 14, two days after the event's end, while the player is still
        // waiting in the lobby.
        await game.Do($"clock +{5 * 86400}");
        // The first entry is the screen in front. The words are checked too, because other
        // messages use the same dialog.
        await Until(game, state => (string?)state["screens"]!.AsArray().FirstOrDefault() == "DefaultAlertDialog", reads: "open at the moment");
        await game.Tap("Positive");
        await Until(game, state => (string?)state["scene"] == "Scene_MainMenu");
    }

    /// <summary>Opens a screen with the button, and presses another button there.</summary>
    static async Task Choose(PlayedGame game, string button, string screen, string choice)
    {
        await game.Tap(button);
        await game.Wait(screen);
        await game.Do("run 1");
        await game.Tap(choice);
    }

    /// <summary>Waits until the words are visible.</summary>
    static Task UntilReads(PlayedGame game, string words) => Until(game, _ => true, reads: words);

    /// <summary>Waits until the state meets the condition and the words are visible.</summary>
    static async Task Until(PlayedGame game, Func<JsonObject, bool> holds, string reads = "",
        [CallerArgumentExpression(nameof(holds))] string what = "")
    {
        // Gives up after 100 looks, which is 50 seconds of the game's time. The run comes first,
        // so even a condition that already holds costs half a second.
        for (int tries = 0; tries < 100; tries++)
        {
            await game.Do("run 0.5");
            if (!holds(await game.State())) continue;
            // Texts are only fetched once the state fits, and both must hold in the same look. The
            // search covers the whole JSON answer, including the paths of the texts, and upper and
            // lower case matter.
            string texts = (await game.Do("texts")).ToJsonString();
            if (texts.Contains(reads, StringComparison.Ordinal)) return;
        }
        // The message quotes the source of the caller's condition. From UntilReads that is only "_
        // => true", so there the words tell what was missing.
        throw game.NeverHappened($"{what} \"{reads}\"", await game.State());
    }
}
