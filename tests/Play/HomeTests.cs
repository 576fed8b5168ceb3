using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>The buttons of the home screen, and the settings.</summary>
public sealed class HomeTests
{
    /// <summary>Keys under which the switches of the settings are stored.</summary>
    static readonly string[] sSwitchKeys = ["mt_frnd_req", "mt_game_req", "py_aaim", "py_sshoot", "py_aaimvision", "py_wta", "py_avsn", "py_mjkf"];

    [Theory]
    [InlineData("run 0")]
    [InlineData("run 0.01")] // the first tap has been handled, but the shop isn't open yet
    public async Task Of_two_buttons_pressed_in_one_go_only_the_first_opens_something(string between)
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 40);
        await game.Do("run 3");
        var (left, bottom, right, top) = (await new Collector(game).Boxes("ModeCard/Play"))[0];
        string tapPlay = FormattableString.Invariant($"tap {(left + right) / 2} {(bottom + top) / 2}");
        await game.DoTogether("tap Menu/Shop", between, tapPlay);
        await game.Do("run 3");
        var state = await game.State();
        Assert.Equal(["StarShopScreen", "Home_Screen"], state["screens"]!.AsArray().GetValues<string>());
        Assert.Null(state["room"]);
    }

    [Fact]
    public async Task Every_button_at_home_leads_somewhere_or_says_why_not()
    {
        await using var game = await StartAtHome();
        await game.Tap("Heroes");
        await game.Do("run 0.8");
        Assert.Contains("Unlocks after playing one match!", await Texts(game));
        await game.Do("run 5");
        await Go(game, "tap Shop", "StarShopScreen");
        await Go(game, "key Escape", "Home_Screen");
        (string Button, string Screen)[] screens =
            [("Party", "PartyPopup"), ("Event", "EventPopup"), ("Settings", "SettingScreen"), ("Team", "ModeSelectionScreen")];
        foreach (var (button, screen) in screens)
        {
            await Go(game, $"tap {button}", screen);
            await Go(game, "key Escape", "Home_Screen");
        }

        await Go(game, "tap Mode", "ModeSelectionScreen");
        await Go(game, "tap TDMRB", "Home_Screen");
        Assert.Contains("+60", await Texts(game)); // a win in this event brings twice the usual 30 trophies
        await game.Do("server update");
        await Go(game, "tap Play", "DefaultAlertDialog");
        Assert.Contains("Update the game", await Texts(game));
        await game.Do("server clear");
        await game.Wait("Home_Screen", 90);

        await Go(game, "tap Devil", "GameModeScreen");
        await Go(game, "tap HIDE_N_SEEK/Pop/Poster/Face", "GameModeScreen");
        Assert.Contains("80 XP TO UNLOCK", await Texts(game));

        // A player who goes back while reading the rules isn't sent into a match.
        await Go(game, "tap MURDER_MYSTERY/Pop/Poster/Face", "GameModeFTUEScreen");
        await game.Do("run 2");
        await game.Tap("Next");
        await game.Do("run 2");
        await Go(game, "key Escape", "GameModeScreen");
        await Go(game, "key Escape", "GameOptionScreen");
        await Go(game, "tap Join/Pop/Poster/Face", "RoomCodeInputScreen");
        await Go(game, "tap RoomCodeInputScreen/Back", "GameOptionScreen");
        await Go(game, "key Escape", "Entry_Screen");
        await Go(game, "tap Play", "GameOptionScreen");
        await Go(game, "tap Quick/Pop/Poster/Face", "GameModeScreen");
        await Go(game, "tap GameModeScreen/Home", "Home_Screen");
    }

    /// <summary>The game looks for an update at least every 80 seconds.</summary>
    [Fact]
    public async Task An_optional_update_is_announced_once_at_home_and_never_during_a_match()
    {
        await using var game = await StartAtHome();
        await game.Do("match QVTDM");
        await game.Do("server update soft");
        await game.Do("run 80");
        Assert.DoesNotContain("A new version is here", await Texts(game));
        await Go(game, "home", "DefaultAlertDialog");
        await game.Tap("Negative"); // doesn't return to the match
        await new Collector(game).Until(async () => (await Texts(game)).Contains("A new version is here", StringComparison.Ordinal));
        await Go(game, "key Escape", "Home_Screen");
        await game.Do("run 80");
        Assert.DoesNotContain("A new version is here", await Texts(game));
    }

    [Fact]
    public async Task Every_setting_holds_after_a_restart()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            string levels, stick;
            JsonObject changed;
            await using (var game = await StartAtHome(data))
            {
                await Go(game, "tap Settings", "SettingScreen");
                // The position lies on the slider for the aiming speed, to the left of its knob.
                foreach (var control in (string[])["Music", "Effects", "Thirty", "ControlsTab", "AimTab", "Fixed", "938 609", "GeneralTab"])
                    await Press(game, control);
                await FlipEverySwitch(game);
                levels = await Levels(game);
                await Go(game, "tap EditControls", "CustomizeControlsPopUp");
                await game.Do("drag 208 222 600 500 0.3"); // moves the joystick
                stick = (await game.Do("tree Move")).ToJsonString();
                changed = Store(data);
            }
            Assert.Equal(30, (int)changed["in_gameFpsSetting"]!);
            Assert.Equal(1, (int)changed["jyk_k"]!); // the joystick is fixed
            Assert.DoesNotContain("100", levels); // the effects were at 100

            await using var again = await StartAtHome(data);
            await Go(again, "tap Settings", "SettingScreen");
            Assert.Equal(levels, await Levels(again));
            await Go(again, "tap EditControls", "CustomizeControlsPopUp");
            Assert.Equal(stick, (await again.Do("tree Move")).ToJsonString());
            await Go(again, "key Escape", "SettingScreen");
            Assert.Equal(30, (int)Store(data)["in_gameFpsSetting"]!);
            // If the switches show what was saved, a second press sets each of them back to its first state.
            await FlipEverySwitch(again);
            Assert.All(sSwitchKeys, key => Assert.NotEqual((int)changed[key]!, (int)Store(data)[key]!));
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_tab_on_the_home_screen_restores_the_last_chosen_mode_that_costs_nothing()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var game = await StartAtHome(data))
            {
                // These are Double Trouble, which is free, and an event with a fee.
                foreach (string mode in (string[])["QVTDM_2V2", "TDMRB"])
                {
                    await Go(game, "tap ModeCard/Mode", "ModeSelectionScreen");
                    await Go(game, $"tap Posters/{mode}", "Home_Screen");
                }
                await ExpectDoubleTrouble(game);
            }
            // The mode that the game shows at its start doesn't count as chosen.
            await using var again = await StartAtHome(data);
            await ExpectDoubleTrouble(again);
        }
        finally
        {
            data.Delete(recursive: true);
        }

        static async Task ExpectDoubleTrouble(PlayedGame game)
        {
            await Press(game, "Families/Yard");
            await Press(game, "Families/Team");
            Assert.Contains("DOUBLE TROUBLE", (await game.Do("texts")).ToJsonString());
        }
    }

    [Fact]
    public async Task Enter_never_pays_the_fee_of_an_event()
    {
        await using var game = await StartAtHome();
        await Go(game, "link quorrels://play?event=TDMRB", "EventSeasonDetailScreen");
        await game.Do("run 2");
        await Go(game, "key Enter", "EventSeasonDetailScreen");
        await Go(game, "tap Back", "Home_Screen");
        // The first press of Enter goes to the settings, and the second one follows so soon that it may have been meant for them, too.
        // So it doesn't start a match, and PLAY loses its highlight ring for 1.1 seconds.
        await game.Do("tap Settings");
        await game.Do("run 0.5");
        await game.Do("key Enter");
        await game.Do("key Escape");
        await game.Do("run 0.3");
        await game.Do("key Enter");
        // Meanwhile, the player chooses an event with a fee. The ring must not come back then.
        await game.Do("tap ModeCard/Mode");
        await game.Do("run 0.35");
        await Go(game, "tap Posters/TDMRB", "Home_Screen");
        await game.Do("run 2");
        await game.Do("key Enter");
        await game.Do("run 2");
        Assert.Null((await game.State())["room"]);
    }

    [Fact]
    public async Task A_guided_tour_starts_no_unwanted_party_and_the_new_level_is_shown_back_at_home()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // The first start creates the player's data.
        await using (await StartAtHome(data)) { }
        // The player has played ten matches and seen the earlier tours, and a new level is due to be shown.
        StoredRecord.Change(data, record => record["Statistics"]!["gms"] = 10);
        StoredRecord.ChangeLocalData(data, memory =>
        {
            memory["total_matches_won"] = 10;
            foreach (string known in (string[])["guide.missions", "guide.modes", "level_up_due"]) memory[known] = true;
        });
        // Without --new, the game would skip the guided tours.
        await using (var game = await PlayedGame.StartAsync(speed: 8, data: data, options: "--new"))
        {
            await game.WaitToSee("Party/TourFrameSquare");
            for (int press = 0; press < 6; press++)
            {
                await game.Do("run 1");
                await game.Do("key Enter");
                await game.Do("run 0.5");
            }
            Assert.Equal("[\"PartyPopup\",\"Home_Screen\"]", (await game.State())["screens"]!.ToJsonString());
            await Go(game, "key Escape", "LevelUpScreen");
        }
        data.Delete(recursive: true);
    }

    static async Task<PlayedGame> StartAtHome(DirectoryInfo? data = null)
    {
        var game = await PlayedGame.StartAsync(speed: 8, data: data);
        await game.Wait("Home_Screen", 60);
        await game.Do("run 1.5");
        return game;
    }

    static async Task FlipEverySwitch(PlayedGame game)
    {
        foreach (var control in (string[])[
            "GeneralTab", "MuteFriends", "MuteInvites", "ControlsTab", "AimTab", "AutoAim", "DragHold", "AutoAimVision", "TextAssist", "AimVision",
            "FixedMove"])
            await Press(game, control);
    }

    /// <summary>Opens the tabs that have sliders, and returns the three numbers beside them, separated by spaces.</summary>
    static async Task<string> Levels(PlayedGame game)
    {
        List<string> levels = [];
        foreach (var tab in (string[])["GeneralTab", "ControlsTab"])
        {
            await Press(game, tab);
            if (tab == "ControlsTab") await Press(game, "AimTab");
            var texts = (await game.Do("texts"))["texts"]!.AsArray();
            levels.AddRange(texts.Where(text => IsLevel($"{text!["path"]}")).Select(text => $"{text!["text"]}"));
        }
        Assert.Equal(3, levels.Count);
        return string.Join(' ', levels);

        static bool IsLevel(string path) => path.Contains("Card/", StringComparison.Ordinal) && path.EndsWith("Level", StringComparison.Ordinal);
    }

    static async Task Press(PlayedGame game, string control)
    {
        await game.Tap(control);
        await game.Do("run 0.5");
    }

    static async Task Go(PlayedGame game, string command, string screen)
    {
        await game.Do(command);
        await game.Do("run 0.5");
        await game.Wait(screen);
        await game.Do("run 1");
    }

    static async Task<string> Texts(PlayedGame game) => string.Join('\n', (await game.Do("texts"))["texts"]!.AsArray().Select(text => $"{text!["text"]}"));

    /// <summary>What this computer has stored about the player.</summary>
    static JsonObject Store(DirectoryInfo data)
    {
        string file = Directory.GetFiles(Path.Combine(data.FullName, "Data")).Single(file => !Path.HasExtension(file));
        return JsonNode.Parse(File.ReadAllText(file))!.AsObject();
    }
}
