/*
 * Opens popups, banners and screens by command and checks what the player can read, tap and close.
 * Each test has a game of its own and moves it on with "run", because slides, delays and queues
 * need game time to pass. Until polls IsShown, which searches the texts that the game reports, and
 * fits changes that may come at any moment. Where something must stay away or stay put, a test
 * runs a fixed time and looks once instead.
 */
namespace Play;

/// <summary>Common popups and banners, and the entry screen.</summary>
public sealed class PopupTests
{
    /// <summary>
    /// Sent with the popup command and then searched for on the screen, in the same case.
    /// </summary>
    const string kWords = "Pancake";

    /// <summary>
    /// Name goes to the popup command, Shows is a text that proves the popup is open, and Closes is
    /// the element that the mouse clicks. Rows with a text other than kWords are recognised by
    /// words of the popup's own.
    /// </summary>
    static readonly (string Name, string Shows, string Closes)[] sPopups =
    [
        ("notice", kWords, "DefaultAlertDialog/Card/Buttons/Positive"),
        ("question", kWords, "DefaultAlertDialog/Card/Close"),
        ("figure", kWords, "GenericAlertWithSpine/Card/Close"),
        ("poster", kWords, "AlertWithDownloadableBG/Card/Close"),
        ("reward", kWords, "Take"),
        ("gold", "GO TO SHOP", "FreeGoldAlertPopUp/Card/Close"),
        ("settings", "MUSIC", "Close"),
        ("flags", "Argentina", "Close"),
        ("maps", "PRISON", "Close"),
        ("rules", "Talk, then vote the fibber out.", "Close"),
        ("rejoin", kWords, "RejoinPopUp/Card/Cancel"),
        ("over", kWords, "DefaultAlertDialog/Card/Buttons/Positive"),
    ];

    /// <summary>
    /// Goes through the 12 popups twice, once by mouse and once by Escape, which makes 24 rounds in
    /// one game.
    /// </summary>
    [Fact]
    public async Task Every_popup_can_be_read_and_closed_by_mouse_and_by_key_and_the_log_stays_empty()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        foreach (var (name, shows, closes) in sPopups)
            foreach (var byKey in (bool[])[false, true])
            {
                await game.Do($"popup {name} {kWords}");
                await Until(game, shows, isShown: true);
                // The popup about a lost connection can't be closed during the first seconds.
                await game.Do(name == "rejoin" ? "run 4" : "run 1");
                if (byKey) await game.Do("key Escape");
                else await Click(game, closes);
                // The words must be gone before the next round, because many popups share kWords
                // and one left open would pass for its successor.
                await Until(game, shows, isShown: false);
                await game.Wait("Home_Screen");
            }
        await game.Do("open Trophy_League_Up");
        await game.Wait("Trophy_League_Up");
        // A tap that comes so soon may have been meant for the home screen, and closes nothing.
        await game.Tap("Skip");
        await game.Do("run 1.5");
        // Still shown after 1.5 seconds, so the early tap had no effect. The next tap is the one
        // that closes it.
        await Until(game, "LEAGUE UP!", isShown: true);
        await game.Tap("Skip");
        await game.Wait("Home_Screen");
        await game.Do("popup emotes");
        await game.Do("run 1");
        await game.Do("key Escape");
        await game.Wait("Home_Screen");
        // The wheel of emotes has closed.
        await Assert.ThrowsAsync<CommandRefusedException>(() => game.Do("tree Wheel/Hub"));
        // Puts markup, an emoji and 10,000 letters into one message. The banner shows the name in
        // capitals, hence the search for ZUZU.
        await game.Do("popup chat <b>Zuzu 😀" + new string('a', 10_000));
        await Until(game, "ZUZU", isShown: true);
        await game.Do("run 1");
        await game.Tap("Banner");
        await Until(game, "ZUZU", isShown: false);
        // Covers the whole test, so a line logged by any popup above fails it here.
        Assert.Equal("", game.Log.Trim());
    }

    [Fact]
    public async Task A_friend_request_banner_covers_no_text_and_moves_aside_for_the_next_screen()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        // The home screen shows its own banners first.
        await game.Do("run 10");
        var onlooker = new Onlooker(game);
        await game.Do("popup friend Zuzu wants to be your friend!");
        await game.Do("run 1");
        await onlooker.Look("home");
        // The banner is still up when the shop opens, so the next look shows where it has moved
        // to.
        await game.Tap("Shop");
        await game.Wait("StarShopScreen");
        await game.Do("run 1");
        await onlooker.Look("shop");
        // The command fails if the banner isn't there.
        Assert.NotNull(await game.Do("tree FriendNotification/Banner"));
        // Below their headline, the results of modes with hidden roles say why the match has ended. The banner must not cover that.
        await game.Do("window 960 720");
        await game.Do("open GameEndStatsScreen");
        // The results hold back banners until the cards of all players appear.
        await game.Do("run 24");
        await game.Do("popup friend Zuzu wants to be your friend!");
        await game.Do("run 1");
        await onlooker.Look("results");
        // The verdict comes once, after the looks at home, shop and results.
        onlooker.SawNoFault();
    }

    [Fact]
    public async Task A_friend_request_banner_closes_only_by_its_buttons_and_not_while_it_slides_in()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 10");
        await game.Do("popup friend Zuzu wants to be your friend!");
        await game.Do("run 1");
        await game.Tap("FriendNotification/Banner");
        await game.Do("run 1");
        // Decline has to be there still to be tapped, so this step also shows that the tap on the
        // banner itself didn't close it.
        await game.Tap("FriendNotification/Banner/Answer/Decline");
        await game.Do("run 1");
        Assert.False(await IsThere());
        await game.Do("popup friend Zuzu wants to be your friend!");
        // After 0.2 seconds the banner is still sliding in, and the tap on its button must be
        // refused. A second later it must still be open.
        await game.Do("run 0.2");
        await Assert.ThrowsAsync<CommandRefusedException>(() => game.Tap("FriendNotification/Banner/Answer/Decline"));
        await game.Do("run 1");
        Assert.True(await IsThere());

        // Counts boxes, because the "tree" command is refused for an element that isn't there, and
        // absence is a valid answer here.
        async Task<bool> IsThere() => (await new Collector(game).Boxes("FriendNotification/Banner")).Count > 0;
    }

    [Fact]
    public async Task Back_leads_from_the_friends_screen_to_the_hero_page_from_which_it_was_opened()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 2");
        await game.Tap("Scenery/Hero/Touch");
        await game.Wait("StarScreen");
        await game.Do("run 2");
        await game.Do("tap 250 540"); // the first hero
        await game.Wait("StarInfoScreen");
        // A banner opens the friends screen in the same way.
        await game.Do("open FriendsScreen");
        await game.Do("run 2");
        await game.Tap("FriendsScreen/Back");
        await game.Do("run 2");
        // The newest screen comes first. The exact text also proves that the friends screen has
        // gone and that no second hero page was opened.
        Assert.Equal("[\"StarInfoScreen\",\"StarScreen\"]", (await game.State())["screens"]!.ToJsonString());
    }

    [Fact]
    public async Task An_upgrade_banner_waits_out_of_sight_and_the_chosen_age_or_country_can_be_tapped_again()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 10");
        await game.Do("popup upgrade");
        await game.Do("run 0.5");
        var box = (await game.Do("tree UpgradeNotification/Banner"))["nodes"]![0]!["box"]!;
        // The box holds the lower edge at index 1 and the height at index 3, with heights counted
        // upwards from 0 to 1080. A banner 120 high passes with its lower edge at 1090 or at -130,
        // but at 1000 its lowest 80 units would be visible.
        float bottom = (float)box[1]!;
        float top = bottom + (float)box[3]!;
        Assert.True(top <= 0 || bottom >= 1080, $"{box}");

        await game.Do("open AgeSelectionPopup");
        await game.Do("run 1");
        // The second pass taps the same spot in the list again, when an age has already been
        // chosen.
        for (int tap = 0; tap < 2; tap++)
        {
            await game.Tap("AgeSelectionPopup/Card/Field");
            await game.Do("run 0.5");
            await game.Do("tap 960 315"); // an age in the list
            await game.Do("run 0.5");
        }
        await game.Tap("AgeSelectionPopup/Card/Confirm");
        await game.Wait("Home_Screen");
        // Choosing a flag closes the list, so it's opened anew for each tap. If the second tap on
        // Argentina were ignored, the wait for the home screen would fail.
        for (int tap = 0; tap < 2; tap++)
        {
            await game.Do("open CountryFlagSelectionView");
            await game.Do("run 1");
            await game.Tap("Countries/Content/Argentina");
            await game.Wait("Home_Screen");
        }
    }

    [Fact]
    public async Task A_friends_call_is_shown_only_after_an_open_question_has_been_answered()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 60);
        await game.Do("run 10");
        await game.Do($"popup question {kWords}?");
        await game.Do("run 1");
        await game.Do("popup called Zuzu is waiting");
        await game.Do("run 3");
        // Looks once after 3 seconds. Until would return at its first look and so couldn't show
        // that the call stays hidden.
        Assert.False(await IsShown(game, "ZUZU IS WAITING"));
        await game.Tap("Positive");
        await game.Do("run 3");
        Assert.True(await IsShown(game, "ZUZU IS WAITING"));
    }

    [Fact]
    public async Task The_entry_screen_refuses_bad_names_keeps_a_good_one_and_leads_to_its_event()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        await game.Do("open Entry_Screen");
        await Until(game, "OPEN NOW", isShown: true);
        (string Name, string Answer)[] names =
        [
            ("<b>Zuzu", "Only letters"), (new string('a', 10_000), "Too long"), ("Zuzu😀", "Only letters"), ("Zuzu_the_Great", "Zuzu_the_G.."),
        ];
        foreach (var (name, answer) in names)
        {
            await game.Do("run 2");
            await game.Tap("Sign/Name");
            // Selects and deletes the previous entry, since typing would otherwise add to it.
            foreach (var key in (string[])["Ctrl down", "A", "Ctrl up", "Backspace"]) await game.Do($"key {key}");
            await game.Do($"type {name}");
            await game.Do("key Enter");
            await Until(game, answer, isShown: true);
        }
        await game.Wait("Entry_Screen");
        await game.Tap("Cards/Event");
        await game.Wait("Scene_Lobby", 120);
    }

    /// <summary>
    /// Presses and releases the mouse at the middle of the first element found. The place is read
    /// only once, so the element should have stopped moving before the call.
    /// </summary>
    static async Task Click(PlayedGame game, string element)
    {
        var box = (await game.Do($"tree {element}"))["nodes"]![0]!["box"]!;
        string middle = PlayedGame.MiddleOf(box);
        await game.Do($"mouse {middle} down");
        await game.Do($"mouse {middle} up");
    }

    /// <summary>
    /// Returns at the first look that matches, or fails after 200 looks with 0.2 seconds between
    /// them, about 40 seconds of game time.
    /// </summary>
    static async Task Until(PlayedGame game, string words, bool isShown)
    {
        for (var i = 0; i < 200; i++)
        {
            if (await IsShown(game, words) == isShown) return;
            await game.Do("run 0.2");
        }
        string fault = isShown ? "did not come" : "did not go";
        Assert.Fail($"\"{words}\" {fault}");
    }

    /// <summary>
    /// Case matters, and the words must lie within a single text: words spread over two labels
    /// aren't found.
    /// </summary>
    static async Task<bool> IsShown(PlayedGame game, string words) =>
        (await game.Do("texts"))["texts"]!.AsArray().Any(text => ((string)text!["text"]!).Contains(words, StringComparison.Ordinal));
}
