/*
 * Opens screens in a running game by text commands and compares the texts they show with the
 * expected ones. Each test starts a game of its own and waits for the home screen before it opens
 * anything. Most write a small JSON file with the state of a room and pass its path to `open`.
 * After each step `run` lets the game go on for some seconds, so that a screen is built up before
 * `texts`, `look` or a tap needs it. `Teams` and `Duel` build the JSON for two squads.
 */
namespace Play;

/// <summary>Screens of matches, each opened alone with the state of a room.</summary>
public sealed class MatchScreenTests
{
    /// <summary>
    /// The names must match those that `open` and `Wait` understand, so they change only together
    /// with the game's screens.
    /// </summary>
    const string kVictory = "TDMVictoryScreen", kChampion = "BattleRoyaleVictoryScreen", kKillCam = "KillCamePopUpScreen";
    /// <summary>
    /// A piece of a JSON object without braces. It ends with a comma, so another property such as
    /// `room` must follow it.
    /// </summary>
    const string kKiller = """ "squadid": "sB", "clr": "ffd800", "msg": "Killed by", """;
    /// <summary>
    /// Ends with a comma like `kKiller`, so that `Teams` can follow directly.
    /// </summary>
    const string kResults = """ "impWin": { "is": "GAME_END", "value": "DRAW" }, "killscr": null, "time": 20, """;

    /// <summary>
    /// Screens and the data with which they open. Unless the data contains `me`, the local player is Pipsqueak in the squad sB. Nelly40 is in sR, and
    /// Somebody is a spectator.
    /// </summary>
    static readonly (string Screen, string Data, string[] Shows, string[] Hides)[] sCases =
    [
        (kVictory, Teams(""" "winner": "sB" """), ["VICTORY!", "CLOSE CALL", "1 ASSIST", "7 ASSISTS"], ["0 ASSISTS"]),
        (kVictory, Teams(""" "winner": "sR" """), ["DEFEAT!"], ["CLOSE CALL"]),
        (kVictory, Teams(""" "winner": "sR", "me": "Nelly40" """), ["VICTORY!"], ["DEFEAT!"]),
        (kVictory, Teams(""" "winner": "" """), ["DRAW!"], ["CLOSE CALL"]),
        (kVictory, Teams(""" "winner": "", "me": "Nelly40" """), ["DRAW!"], ["DEFEAT!"]),
        (kVictory, Teams(""" "winner": "", "me": "Somebody" """), ["DRAW!"], ["RED WINS!"]),
        ("TDMGameEndStatsScreen", kResults + Teams(""" "winner": "" """), ["DRAW!"], ["DEFEAT!"]),
        (kVictory, Teams(""" "winner": "sR", "me": "Somebody" """), ["RED WINS!"], ["DEFEAT!"]),
        (kVictory, Duel(blue: 200, red: 50), ["BRUTAL WIN"], []),
        (kVictory, Duel(blue: 200, red: 100), ["EASY WIN"], []),
        (kVictory, Duel(blue: 200, red: 150), ["CHALLENGING WIN"], []),
        (kVictory, Duel(blue: 0, red: 0), ["CLOSE CALL"], []),
        (kChampion, """ "room": { "like": "royale", "winner": "sB", "me": "Gherkin" } """, ["DEFEAT!", "ROYALE CHAMPION", "7 KILLS", "#1"], []),
        (kChampion, """ "room": { "like": "squads", "winner": "sB", "me": "Mopsy" } """, ["VICTORY!"], ["DEFEAT!"]),
        (kKillCam, kKiller + """ "oppid": "BigGravy", """ + Teams(""" "waits": 60 """), ["KILLED BY", "BIGGRAVY", "3 KILLS", "LIVES 2/3"], ["SQUAD IMPS"]),
        (kKillCam, kKiller + """ "oppid": "BigGravy", "room": { "like": "royale", "waits": 60 } """, ["BIGGRAVY", "BACK IN"], ["YOU RANKED"]),
        // The player's own squad is shown in blue, unless `myTeamIsBlue` is false.
        ("TDMSquadReveal", Teams(""" "me": "Nelly40" """), ["4V4", "YOU ARE ON THE BLUE TEAM"], ["YOU ARE ON THE RED TEAM"]),
        ("TDMSquadReveal", Teams(""" "me": "Nelly40", "myTeamIsBlue": false """), ["YOU ARE ON THE RED TEAM"], ["YOU ARE ON THE BLUE TEAM"]),
        ("SquadBattleRoyaleRevealScreen", """ "room": { "like": "squads", "me": "Somebody" } """, ["SPECTATOR", "Somebody"], ["Pipsqueak"]),
    ];

    /// <summary>
    /// Runs all cases in one game, one after the other, so each screen also opens on top of what
    /// the earlier cases have left behind.
    /// </summary>
    [Fact]
    public async Task Each_screen_describes_the_match_from_the_local_players_side()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        string file = Path.GetTempFileName();
        foreach (var (screen, data, shows, hides) in sCases)
        {
            // The cases hold only the inside of the object, so the outer braces are added here.
            // The same file is overwritten for each case.
            await File.WriteAllTextAsync(file, "{" + data + "}");
            await game.Do($"open {screen} {file}");
            await game.Wait(screen);
            await game.Do("run 2");
            var texts = await Texts(game);
            // Compares whole texts, not parts of them, and case counts: "1 ASSIST" isn't satisfied
            // by "11 ASSISTS", nor "BIGGRAVY" by "BigGravy".
            Assert.All(shows, text => Assert.Contains(text, texts));
            Assert.All(hides, text => Assert.DoesNotContain(text, texts));
        }
        File.Delete(file);
        // Anything that the game has logged during any of the cases fails the test, even if all
        // texts were right.
        Assert.Equal("", game.Log.Trim());
    }

    /// <summary>
    /// Walks through the chat step by step. Each tap needs what the previous one has opened, hence
    /// the `run` after each.
    /// </summary>
    [Fact]
    public async Task The_phrases_of_a_meeting_offer_the_names_of_the_other_living_players()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        await game.Do("open MeetingUI");
        await game.Do("run 2");
        await game.Do("key Enter"); // opens the chat
        await game.Do("run 1");
        await game.Tap("Handle"); // opens the ready-made phrases
        await game.Do("run 1");
        // This tap and the next but one aim at fixed points of the screen, so they miss if the
        // layout of the phrases or the size of the window changes.
        await game.Do("tap 1375 526"); // the topic WHO?
        await game.Do("run 1");
        await game.Do("tap 1576 476"); // the phrase "It was ..."
        await game.Do("run 1");
        // Only texts below a node `Options` count, which leaves out names that appear elsewhere on
        // the screen.
        var offered = (await game.Do("texts"))["texts"]!.AsArray()
            .Where(text => ((string)text!["path"]!).Contains("/Options/", StringComparison.Ordinal)).Select(text => (string?)text!["text"]);
        // The order counts as well, and the list must be complete: Pipsqueak, the local player,
        // would be one name too many.
        Assert.Equal(["BigGravy", "Mopsy", "Sizzle", "Unit7", "Gherkin", "LadyPip", "KingKazoo"], offered);
        await game.Tap("OptionZUZU/Card"); // ZUZU is Mopsy's hero
        await game.Do("run 0.5");
        Assert.Contains("It was ZUZU (Mopsy).", await Texts(game));
    }

    /// <summary>
    /// Uses `look` instead of `texts`, because a name that is cut off on the screen can still be
    /// complete in its label.
    /// </summary>
    [Fact]
    public async Task Long_names_of_losers_without_assists_are_fully_visible_on_the_victory_screen()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        string file = Path.Combine(data.FullName, "lost.json");
        // Gives each loser a score and kills but no assists. The joined objects go into the array
        // of the squad sB below.
        string players = string.Join(',', ((string[])["Pipsqueak", "BanjoMaestro", "PlopperoniHat", "PillowPalomino"])
            .Select(name => $$"""{ "name": "{{name}}", "hero": "IGS-2-5", "score": 40, "kills": 4 }"""));
        // With two dollar signs only double braces insert a value, so the single braces of the
        // JSON can stay as they are.
        File.WriteAllText(file, $$"""
            { "room": { "like": "teams", "winner": "sR", "squads": [{ "id": "sB", "players": [{{players}}] }, { "id": "sR", "players": [] }] } }
            """);
        // The block disposes of the game before the folder with its JSON file is deleted.
        await using (var game = await PlayedGame.StartAsync(speed: 8))
        {
            await game.Wait("Home_Screen", 120);
            await game.Do($"open TDMVictoryScreen {file}");
            await game.Do("run 8");
            // Each finding is a fault such as a cut or covered text, so the whole screen must be
            // free of them, not just the names.
            Assert.Empty((await game.Do("look"))["findings"]!.AsArray());
        }
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task After_a_match_without_further_rewards_the_pay_gives_way_to_the_list_of_players()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        // Opened without a file, so the screen shows the game's own sample of a match, in which
        // Banjo takes part.
        await game.Do("open TDMGameEndStatsScreen");
        // A hasty second press of NEXT was meant for the screen of the winners, and must not end the results.
        await game.Do("run 0.2");
        await game.Tap("Ways/Next");
        // Banjo stands for the list of players: missing right after the early tap, present once
        // the pay has had its 15 seconds.
        Assert.DoesNotContain("Banjo", await Texts(game));
        await game.Do("run 15");
        Assert.Contains("Banjo", await Texts(game));
    }

    [Fact]
    public async Task The_results_of_a_battle_royale_show_all_twelve_players_without_scrolling()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        // The local player and Somebody1 to Somebody11 make twelve.
        string[] names = ["Pipsqueak", .. Enumerable.Range(1, 11).Select(number => $"Somebody{number}")];
        // Each player forms a squad whose id is the player's name, which is why `winner` can be
        // "Somebody1" below.
        var squads = names.Select(name => $$"""{ "id": "{{name}}", "players": [{ "name": "{{name}}", "hero": "IGS-1" }] }""");
        string file = Path.GetTempFileName();
        await File.WriteAllTextAsync(file, $$"""
            { "impWin": { "is": "GAME_END", "value": "LOST" }, "killscr": null, "time": 20,
              "room": { "like": "royale", "winner": "Somebody1", "squads": [{{string.Join(", ", squads)}}] } }
            """);
        await game.Do($"open TDMGameEndStatsScreen {file}");
        await game.Do("run 20");
        var texts = await Texts(game);
        File.Delete(file);
        Assert.All(names, name => Assert.Contains(name, texts));
    }

    /// <summary>
    /// Here `room` is a name instead of an object.
    /// </summary>
    [Fact]
    public async Task The_results_of_the_Playground_show_each_players_last_round_and_the_local_player_first()
    {
        await using var game = await PlayedGame.StartAsync(speed: 8);
        await game.Wait("Home_Screen", 120);
        string file = Path.GetTempFileName();
        await File.WriteAllTextAsync(file, """{ "impWin": false, "subhdr": "PUMBLE", "room": "playground" }""");
        await game.Do($"open GameEndStatsScreen {file}");
        await game.Do("run 20");
        File.Delete(file);
        var texts = (await game.Do("texts"))["texts"]!.AsArray();
        // Collects the texts of all labels with this name, in the order in which `texts` lists
        // them. `Name` and `Role` therefore give two lists whose entries belong together by
        // position.
        string[] Lines(string label) =>
            [.. texts.Where(text => ((string)text!["path"]!).EndsWith($"/Words/{label}", StringComparison.Ordinal)).Select(text => (string)text!["text"]!)];
        Assert.Equal(["Pipsqueak", "Mopsy", "Unit7", "Gherkin", "KingKazoo", "Sizzle", "BigGravy", "LadyPip"], Lines("Name"));
        // Pipsqueak comes first in spite of ROUND 3. The others follow from best to worst: Mopsy
        // WON, Unit7 reached round 5, Gherkin and KingKazoo 4, Sizzle 3, BigGravy and LadyPip 1.
        Assert.Equal(["ROUND 3", "WON", "ROUND 5", "ROUND 4", "ROUND 4", "ROUND 3", "ROUND 1", "ROUND 1"], Lines("Role"));
    }

    /// <summary>
    /// Returns the texts of this moment only, so it must be called again after each step that
    /// changes the screen.
    /// </summary>
    static async Task<List<string>> Texts(PlayedGame game) =>
        [.. (await game.Do("texts"))["texts"]!.AsArray().Select(text => (string)text!["text"]!)];

    /// <summary>
    /// Puts properties into a room of the kind `teams`. They must not end with a comma, since the
    /// closing brace follows: `"winner": "sB"` gives `"room": { "like": "teams", "winner": "sB" }`.
    /// </summary>
    static string Teams(string changes) => $$""" "room": { "like": "teams", {{changes}} } """;

    /// <summary>
    /// One player against one, and sB wins whatever the scores are. Only the scores choose the
    /// words of praise: 200 to 50 is a brutal win, 200 to 100 an easy one, 200 to 150 a challenging
    /// one, and 0 to 0 a close call.
    /// </summary>
    static string Duel(int blue, int red) => Teams($$"""
        "winner": "sB", "squads": [
            { "id": "sB", "players": [{ "name": "Pipsqueak", "hero": "IGS-1", "score": {{blue}} }] },
            { "id": "sR", "players": [{ "name": "Banjo", "hero": "IGS-3", "score": {{red}} }] }]
        """);
}
