using Server;

namespace Play;

/// <summary>Tests which messages players read when something goes wrong between the game and its server, and that they can always go on afterwards.</summary>
public sealed class ServerTroubleTests : IDisposable
{
    const string kHome = "Home_Screen", kLobby = "Scene_Lobby", kMatch = "py_scene", kAlert = "DefaultAlertDialog", kDailyGift = "CalenderPopup";

    /// <summary>Number of looks until a step counts as failed. Each takes at least a tenth of a second.</summary>
    const int kMostLooks = 1200;

    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-trouble-");
    bool mIsLineBad;

    public void Dispose() => mData.Delete(recursive: true);

    [Fact]
    public Task Each_server_problem_has_its_own_message_after_which_the_player_can_go_on() => LiveThroughAll(away: TimeSpan.Zero);

    [LongFact]
    public Task Players_can_go_on_after_server_problems_despite_a_bad_connection_and_a_long_outage()
    {
        mIsLineBad = true;
        return LiveThroughAll(away: TimeSpan.FromMinutes(1));
    }

    async Task LiveThroughAll(TimeSpan away)
    {
        await using var server = await TestServer.StartAsync();
        await using (var game = await Start(server))
        {
            await Reach(game, kHome);

            server.Announce(new Notices { Maintenance = new MaintenanceNotice { Message = "Back at six" } });
            await Read(game, "Back at six");
            server.WithdrawNotices();
            await game.Wait(kHome, 600);

            server.Announce(new Notices { Bans = [new Ban(server.Players().Single())] });
            await Read(game, "blocked");
            server.WithdrawNotices();
            await game.Wait(kHome, 600);

            server.MoveSessionsElsewhere();
            await Read(game, "another device");
            await game.Tap("Negative"); // Yes: this alert has its buttons swapped
            await Reach(game, kHome);

            await server.GoAway();
            // With a bad connection an alert may be there already.
            await Try(game, "Play");
            await game.Wait(kAlert, 120);
            await Task.Delay(away);
            await server.ComeBack();
            server.ForgetSessions();
            await Reach(game, kLobby, atHome: "Play");
        }

        var known = server.Players().Single();
        server.MoveSessionsElsewhere();
        if (!mIsLineBad) server.ScheduleDeletion();
        await using (var game = await Start(server))
        {
            await Read(game, "another device", orHome: mIsLineBad);
            if (!mIsLineBad) await KeepAccountDespiteDisconnection(game);
            await Reach(game, kHome);
            Assert.Equal([known], server.Players());
        }

        server.ForgetPlayers();
        server.Announce(new Notices { Update = new UpdateNotice("99.0.0") });
        await using (var game = await Start(server))
        {
            await Read(game, "create a new account");
            await game.Tap("Positive");
            await Read(game, "Update the game");
            Assert.NotEqual(known, server.Players().Single());
        }
    }

    /// <summary>Cancels the deletion of the account. The first attempt fails, since the game is offline then.</summary>
    async Task KeepAccountDespiteDisconnection(PlayedGame game)
    {
        await game.Tap("Negative"); // Yes
        await Read(game, "you can still change your mind");
        await game.Do("net off");
        await game.Tap("Negative"); // KEEP IT
        await Read(game, "Nobody answers");
        await game.Do("net on");
        await game.Tap("Positive"); // OK
        await Read(game, "you can still change your mind");
        await game.Tap("Negative"); // KEEP IT
    }

    async Task<PlayedGame> Start(TestServer server)
    {
        var game = await PlayedGame.StartAsync(speed: 20, options: $"--server localhost:{server.Port}:{server.RoomPort}", data: mData);
        if (!mIsLineBad) return game;
        await game.Do("net delay 300");
        await game.Do("net lose 5");
        return game;
    }

    /// <summary>Waits for a screen or scene. Answers all alerts and closes the daily gift on the way.</summary>
    /// <param name="atHome">Element to tap whenever the home screen is in front; null for none.</param>
    static Task Reach(PlayedGame game, string place, string? atHome = null) => Until(game, place, async (front, scene, texts) =>
    {
        // At this speed a busy machine may miss the lobby.
        bool hasMissedLobby = place == kLobby && scene == kMatch;
        if (front == place || scene == place || hasMissedLobby) return true;
        if (front == kAlert) await GoOn(game, texts);
        else if (front == kHome && atHome is not null) await Try(game, atHome);
        else if (front == kDailyGift) await Try(game, "CalenderPopup/Card/Close");
        return false;
    });

    /// <summary>Waits for an alert with these words. Only with a bad connection may other alerts come first.</summary>
    /// <param name="orHome">True if the home screen may come instead.</param>
    Task Read(PlayedGame game, string words, bool orHome = false) => Until(game, words, async (front, _, texts) =>
    {
        if (front != kAlert) return orHome && front == kHome;
        if (texts.Contains(words, StringComparison.Ordinal)) return true;
        if (mIsLineBad) await GoOn(game, texts);
        return false;
    });

    /// <summary>Repeats the step every two seconds of the game until it returns true.</summary>
    /// <param name="step">Gets the screen in front, the scene and the visible texts.</param>
    static async Task Until(PlayedGame game, string goal, Func<string?, string?, string, Task<bool>> step)
    {
        for (int look = 0; ; look++)
        {
            var state = await game.State();
            string texts = (await game.Do("texts")).ToJsonString();
            string? front = (string?)state["screens"]!.AsArray().FirstOrDefault();
            bool isDone = await step(front, (string?)state["scene"], texts);
            if (isDone) return;
            Assert.True(look < kMostLooks, $"Never came to \"{goal}\": {state["screens"]} {texts}\n{game.Log}");
            await game.Do("run 2");
        }
    }

    /// <summary>
    /// Answers an alert so that the player can go on. The button Negative does that in most alerts; where it is missing or says SUPPORT, Positive does. The
    /// alert may have closed by itself.
    /// </summary>
    static async Task GoOn(PlayedGame game, string texts)
    {
        bool asksForHelp = texts.Contains("\"SUPPORT\"", StringComparison.Ordinal);
        bool isPressed = !asksForHelp && await Try(game, "Negative");
        if (!isPressed) await Try(game, "Positive");
    }

    /// <summary>Taps the button. Returns false if the game refuses that.</summary>
    static async Task<bool> Try(PlayedGame game, string button)
    {
        try
        {
            await game.Do($"tap {button}");
            return true;
        }
        catch (CommandRefusedException)
        {
            return false;
        }
    }
}
