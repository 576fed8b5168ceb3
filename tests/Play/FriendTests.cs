/*
 * Lets two players meet, either as bare `Computer` clients of one `TestServer` or as two running
 * games, of which the second comes from `Invite` on the first. Whole games are steered by text
 * commands through `Do` and `Tap`, and the tests read texts, node paths and room state from their
 * JSON replies. What one game does shows in the other only after a while, so the tests wait or
 * poll with a `Collector` before they go on. `run` gives screens time to settle between taps. The
 * removal test needs just one game, whose list of friends isn't empty at the start.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Play;

/// <summary>Tests friendships, invitations, and playing with the same account on another computer.</summary>
public sealed class FriendTests
{
    /// <summary>
    /// A declined request also returns Success, so only the two looks at the end tell the cases
    /// apart. With `yes` false, Kim, who asked, sees "stranger declined", while Ann, who answered,
    /// sees a plain "stranger".
    /// </summary>
    [Theory]
    [InlineData(true, "friend accepted", "friend")]
    [InlineData(false, "stranger declined", "stranger")]
    public async Task Both_players_see_whether_a_friend_request_was_accepted_or_declined(bool yes, string kimSees, string annSees)
    {
        await using var server = await TestServer.StartAsync();
        using var kim = new Computer(server);
        using var ann = new Computer(server);
        var kimsId = kim.Register("Kim");
        var annsId = ann.Register("Ann");

        Assert.Equal("Success", kim.Do(nameof(Player.AskForFriendship), annsId));
        Assert.Equal("Success", ann.Do(nameof(Player.AnswerFriendship), yes));
        Assert.Equal(kimSees, kim.Do(nameof(Player.LookAtFriend), annsId));
        Assert.Equal(annSees, ann.Do(nameof(Player.LookAtFriend), kimsId));
    }

    [Fact]
    public async Task A_link_makes_friends_and_a_desktop_notification_invites_an_absent_friend()
    {
        await using var host = await PlayedGame.StartAsync();
        await host.Wait("Home_Screen", 60);
        await using var friend = await host.Invite();
        await friend.Wait("Home_Screen", 60);
        // A long name is shortened, and then ends with dots.
        var name = TextsAt(await friend.Do("texts"), "Home_Screen/Player/ShortName").Single().TrimEnd('.');
        await host.Do("open ReferFriendsView");
        await host.Do("run 1");
        await host.Tap("CopyLink");
        var player = new Collector(host);
        string link = "";
        // Without a match, `Value` is an empty string, so the poll goes on until the link has been
        // copied. `\S+` ends at the first white space, which leaves out any words after the link.
        await player.Until(async () =>
        {
            string clipboard = (string)(await host.Do("clipboard"))["clipboard"]!;
            link = Regex.Match(clipboard, @"quorrels://\S+").Value;
            return link != "";
        }, "a link in the clipboard");
        await friend.Do("link " + link);
        // New players have 20 gems, and each friend who follows their link brings 15.
        await host.WaitForState(state => (int)state["wallet"]!["gem"]! == 20 + 15);
        await player.Reads("1/100");
        await host.Tap("Back");
        await host.Do("run 1");

        await friend.Wait("GenericAlertWithSpine");
        await friend.Do("key Escape");
        await host.Tap("Party");
        await host.Do("run 1");
        await host.Tap("Create");
        await host.Wait("Scene_Lobby");
        await host.Do("run 2");
        await host.Tap("Invite");
        string row = "";
        await player.Until(async () =>
        {
            var nodes = (await host.Do("tree FriendInviteCanvas"))["nodes"]!.AsArray().Select(node => (string)node!["path"]!);
            // The name may have been cut, so it only has to match the beginning of what follows
            // Pick: a friend shown as "Marvello..." is found by "/PickMarvello". The empty default
            // keeps the poll going until the row is there. The later invitations tap the same path
            // again.
            row = nodes.FirstOrDefault(path => path.Contains("/Pick" + name, StringComparison.Ordinal), "");
            return row != "";
        }, "the friend in the list");
        // Kept to prove later that the friend has come into this very room and not into another
        // one.
        var code = (string)(await host.State())["room"]!["code"]!;

        // The friend declines the banner at home, but the invitation stays on the list. Once it is declined there too, the host can invite again.
        await host.Tap(row);
        var guest = new Collector(friend);
        // Press waits for the banner, which appears only once the host's invitation has reached
        // the friend's game.
        await guest.Press("Banner/Answer/Decline");
        await friend.Do("run 1");
        await friend.Tap("Friends");
        await friend.Do("run 2");
        await friend.Tap("MainTabs/InvitesTab");
        await friend.Do("run 1");
        // The host chooses another mode while the friend reads the invitation.
        await host.Do("key Escape");
        await host.Do("run 1");
        await LobbyTests.Choose(host, "QVME");
        await host.Tap("Invite");
        // The open invitation must take over the new mode by itself, without being opened again.
        await guest.Reads("POOL PARTY", "/Mode");
        await friend.Tap("Stub/Decline");
        await friend.Do("run 1");
        await friend.Tap("FriendsScreen/Back");
        await friend.Do("run 1");
        // Passes without a room as well as in a room without a code, so neither refusal may have
        // brought the friend in.
        Assert.Null((await friend.State())["room"]?["code"]);
        await host.Tap(row);
        await guest.Press("Banner/Answer/Accept");
        await friend.WaitForState(state => (string?)state["room"]?["code"] == code);
        // The microphone is refused in both games before the friend leaves and returns, and the
        // last wait for this room still expects a voice state.
        await host.RefuseMicrophone();
        await friend.RefuseMicrophone();
        await friend.Tap("Quit");
        await friend.Wait("Home_Screen");
        await friend.Do("run 1");
        // From the inbox, the desktop notification leads past the home screen into the room, and the voice chat must work there all the same.
        await friend.Tap("Inbox");
        await friend.Do("run 1");
        // Must come before the host taps the row, so that the invitation finds the window
        // minimised and arrives as a desktop notification.
        await friend.Do("minimise");
        await host.Tap(row);
        await player.Until(async () => (await friend.Do("notices"))["notices"]!.AsArray().Count > 0);
        await friend.Do("notices 1"); // clicks the first notification
        await friend.Do("restore");
        // Both conditions must hold in the same state, because being in the room doesn't yet show
        // that the voice chat has started.
        await friend.WaitForState(state => (string?)state["room"]?["code"] == code && state["voice"] is not null);

        // This link opens the list of heroes, at the hero Snorri.
        await host.Do("link quorrels://play?campaign=snorri");
        await host.Wait("StarScreen");
        // This link opens the list of friends, and the player stays in the lobby.
        await host.Do("link quorrels://play?campaign=team-up");
        await host.Wait("FriendsScreen");
        // The wait only shows that the list has opened. The scene tells that the lobby is still
        // there beneath it.
        Assert.Equal("Scene_Lobby", (string?)(await host.State())["scene"]);
        await host.Do("link quorrels://play?event=none");
        await host.Wait("EventSeasonsScreen");
        await host.Tap("Back");
        await host.Wait("Home_Screen");
        await host.Tap("Friends");
        await host.Wait("FriendsScreen");
        // A link must also lead away from a screen that a popup covers.
        await host.Do("popup notice Wait!");
        await host.Do("run 1");
        await host.Do("link quorrels://play?event=none");
        await host.Wait("EventSeasonsScreen");
        await host.Tap("Back");
        await host.Wait("Home_Screen");
        // Compares the whole stack of screens, so neither the popup nor the list of friends may be
        // left under the home screen.
        Assert.Equal(["Home_Screen"], (await host.State())["screens"]!.AsArray().Select(screen => (string?)screen));
    }

    /// <summary>The rows of the list change while the card is open, because friends go online and offline.</summary>
    [Fact]
    public async Task Remove_ends_the_friendship_of_the_open_card_even_if_the_rows_have_moved()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1");
        await game.Tap("Friends");
        await game.Do("run 2");
        var before = await RowsAsync();
        await game.Tap(before[0] + "/Info");
        await game.Do("run 3");
        // The card still belongs to the friend who was first, but another one must now be in the
        // first row. Otherwise, a Remove that goes by the row instead of the friend would pass
        // unnoticed.
        await new Collector(game).Until(async () =>
        {
            await game.Do("run 10");
            return (await RowsAsync())[0] != before[0];
        });
        await game.Tap("Remove");
        await game.Do("run 0.5");
        await game.Tap("Yes");
        await game.Do("run 3");
        // Both sides are sorted, since the rows may have moved again. If Ann, Kim and Lee were
        // listed and Kim has moved to the top, Kim and Lee must remain. Removing the top row would
        // leave Ann and Lee, and fail.
        Assert.Equal(before[1..].Order(), (await RowsAsync()).Order());

        // Takes the names of the rows from the nodes called Info, whose parent is the row: a path
        // that ends with "Ann/Info" gives "Ann". The names keep the order of the tree, so the
        // first is the top row.
        async Task<List<string>> RowsAsync()
        {
            var nodes = (await game.Do("tree FriendsScreen"))["nodes"]!.AsArray();
            var paths = nodes.Select(node => ((string)node!["path"]!).Split('/'));
            return [.. paths.Where(path => path[^1] == "Info").Select(path => path[^2])];
        }
    }

    [Fact]
    public async Task An_account_key_signs_the_player_in_on_another_computer()
    {
        await using var home = await PlayedGame.StartAsync();
        await home.Wait("Home_Screen", 60);
        await using var office = await home.Invite();
        await office.Wait("Home_Screen", 60);
        await OpenAccount(home);
        await home.Tap("SignIn");
        await home.Do("run 1");
        await home.Tap("Make");
        string key = "";
        // The default keeps the poll going while no key is shown. More than one matching text
        // would throw.
        await new Collector(home).Until(async () =>
        {
            key = TextsAt(await home.Do("texts"), "Tag/KeyText").SingleOrDefault("");
            return key != "";
        }, "the account key");
        await home.Tap("Done");
        // The button for signing in changes its text once this account has its key. The other
        // computer tries the key only after that.
        await new Collector(home).Reads("SIGN OUT", "GamesAccount/SignIn");

        await OpenAccount(office);
        await office.Tap("SignIn");
        await office.Do("run 1");
        await office.Tap("Typed");
        // Typed in lower case, so that signing in must not depend on the case in which the key is
        // shown.
        await office.Do("type " + key.ToLowerInvariant());
        await office.Tap("Enter");
        await office.Wait("DefaultAlertDialog");
        await office.Tap("Negative"); // agrees to switch to the account of the key
        await office.Wait("Home_Screen");
        var player = new Collector(office);
        await player.Reads(TextsAt(await home.Do("texts"), "Home_Screen/Player/ShortName").Single(), "Home_Screen/Player/ShortName");
        await office.Do("run 1");
        await office.Tap("Chat");
        await office.Do("run 2");
        await office.Tap("Entry");
        await office.Do("type Here");
        await player.Until(async () =>
        {
            // The words stay in the field until the chat is connected.
            await office.Do("key Enter");
            await office.Do("run 2");
            return TextsAt(await office.Do("texts"), "Bubble/Words").Contains("Here");
        });
        // `Single` also checks that pressing Enter repeatedly has sent the words only once.
        Assert.Equal("You", TextsAt(await office.Do("texts"), "Bubble/Name").Single(), ignoreCase: true);

        // The sign-in must outlast a killed game. `player` stays usable, because the same `office`
        // object goes on with the new run.
        await office.KillAndStartAgain();
        await office.Wait("Home_Screen", 60);
        await OpenAccount(office);
        await player.Reads("SIGN OUT", "GamesAccount/SignIn");

        // Expects the home screen in front, and leaves the settings open at the account tab. It
        // runs for a second first, because callers come straight from waiting for the home screen.
        static async Task OpenAccount(PlayedGame game)
        {
            await game.Do("run 1");
            await game.Tap("Settings");
            await game.Do("run 1");
            await game.Tap("AccountTab");
            await game.Do("run 0.5");
        }
    }

    /// <summary>
    /// Finds texts by any part of their path, with upper and lower case told apart, and gives an
    /// empty sequence if none fits. It only searches the given reply, so a poll must ask the game
    /// for new texts each time.
    /// </summary>
    static IEnumerable<string> TextsAt(JsonObject texts, string path) =>
        texts["texts"]!.AsArray().Where(text => ((string)text!["path"]!).Contains(path, StringComparison.Ordinal)).Select(text => (string)text!["text"]!);
}
