/*
 * Tests the counters that the client keeps about sessions and matches, and the path of an event
 * from the tracker to the log file. Events wait until SetUser names a player, so most tests
 * launch, cause events, sign in and then read the file through Logged. Launch imitates a new start
 * of the program by replacing the tracker, while the stored counters remain. Other tests check the
 * match statistics, the attribution listeners and the transaction items without reading the log.
 */
using Api;
using Engine;
using Protocol;
using Tarsel;
using Tarsel.Analytics;

namespace Client.Tests;

/// <summary>What the client counts about a player, and which events reach the event log.</summary>
public sealed class AnalyticsTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public AnalyticsTests()
    {
        LocalStorage.InitializeProvider();
        AnalyticsSettingsManager.Reload();
        // Events of earlier tests may still wait for a player to sign in. They must not end up in this test's log.
        DeltaDNAManager.InitSDK("earlier");
        DeltaDNAManager.StopSDK(clearData: true);
        File.Delete(LogFile);
        // The tests expect exact counts, such as two sessions after two launches, so nothing
        // stored by an earlier test may remain.
        LocalStorage.Instance.DeleteAll();
    }

    /// <summary>
    /// Looked up at each use, because Launch destroys the tracker and a kept reference would point
    /// to the old one.
    /// </summary>
    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;
    static string LogFile => Path.Combine(Files.Data, "events.log");

    public void Dispose()
    {
        DeltaDNAManager.StopSDK(clearData: true);
        mGame.Dispose();
        // A test may have loaded settings of its own, so they are read again after its game is
        // gone.
        AnalyticsSettingsManager.Reload();
    }

    [Fact]
    public void A_launch_on_a_later_day_counts_a_day_and_begins_a_new_session()
    {
        Launch();
        Tracker.LogMatchEnded(MatchStatus.Won, []);
        Tracker.LogMatchEnded(MatchStatus.Lost, []);
        Tracker.LogMatchEnded(MatchStatus.Abandoned, []);
        // Only the match that was won counts for the session.
        Assert.Equal((2, 3, 1), (AnalyticsParameterTracking.TotalMatchesEnded,
            AnalyticsParameterTracking.TotalMatchesCompletedOrAbandoned, AnalyticsParameterTracking.TotalMatchesInSess));

        // Moves the last session back by 86,400 seconds, one day, instead of waiting for tomorrow.
        AnalyticsParameterTracking.LastSessTimeStamp -= 86_400;
        Launch();

        // One day and a second session are counted, and the matches of the session start again
        // from 0.
        Assert.Equal((1, 2, 0),
            (AnalyticsParameterTracking.DaysPlayed, AnalyticsParameterTracking.TotalSessions, AnalyticsParameterTracking.TotalMatchesInSess));
        Tracker.SetUser("p1", isTester: false);
        // There were two launches, but only the first may log this event. It appears only now,
        // because events wait for the player.
        Assert.Single(Logged(), line => line.Name == "firstLaunch");
    }

    [Fact]
    public void Starts_and_ends_of_sessions_and_the_return_after_a_week_are_logged_if_switched_on()
    {
        Launch();
        // Puts the installation eight days back, so that the next launch counts as a return after
        // a week.
        AnalyticsParameterTracking.InstallTimeStamp -= 8 * 86_400;
        PlaySessions._shouldLogCustomSessEvents = true;
        PlaySessions._shouldLogDayRetainedEvents = true;
        Launch();
        PlaySessions._shouldLogCustomSessEvents = false;
        PlaySessions._shouldLogDayRetainedEvents = false;
        // With both switches off again, this launch must add nothing to the list below. The first
        // launch ran before they were turned on and contributes only firstLaunch.
        Launch();

        Tracker.SetUser("p1", isTester: false);
        string[] afterSignIn = ["clientDevice", "gameStarted", "DeltaDNA"];
        Assert.Equal(["firstLaunch", "zor_session_end", "d7_retained", "zor_session_start", .. afterSignIn], Logged().Select(line => line.Name));
    }

    [Fact]
    public void Events_are_logged_after_the_sign_in_with_the_parameters_listed_for_them()
    {
        Launch();
        // The caller passes a client version of its own to show that the tracker's value replaces
        // it.
        Tracker.LogMatchStarted(new() { ["teamId"] = "sR", ["upropClientVersion"] = "the caller's" });
        Tracker.LogMatchStarted(null);
        // Logged forces an upload first, so an empty result means that the events are held back
        // and not merely delayed.
        Assert.Empty(Logged());

        Tracker.SetUser("p1", isTester: false);

        var log = Logged();
        Assert.Equal(["firstLaunch", "matchStarted", "matchStarted", "clientDevice", "gameStarted", "DeltaDNA"], log.Select(line => line.Name));
        // Entry 0 is firstLaunch, so 1 and 2 are the two match starts in the order of the calls.
        Assert.Equal(("sR", Device.Version), (log[1].With["teamId"], log[1].With["upropClientVersion"]));
        // If the caller passes null, the parameters that are listed for the event are left out, too.
        Assert.Empty(log[2].With);
    }

    [Fact]
    public void The_result_of_a_match_is_reported_once_and_then_reset()
    {
        List<(string?, int, int)> reports = [];
        VLGameStatEvents.OnStatsUpdate = stats => reports.Add((stats.GameId, stats.position, stats.score));
        const int gameMode = 8, place = 2, points = 30;
        const bool hasWon = true;
        // The statistics need the id of the match before its end is announced, since the report
        // carries it.
        VLGameStatEvents.GameStats.InitGameStats("m1", gameMode, isTutorial: false);
        VLGameStatEvents.OnGameEnded?.Invoke("m1", gameMode, hasWon, place, points);
        VLGameStatEvents.RaiseStatsUpdateEvent();
        // The second call finds the statistics already reset and must not add another report.
        VLGameStatEvents.RaiseStatsUpdateEvent();
        Assert.Equal([("m1", place, points)], reports);
        Assert.Equal((null, 0), (VLGameStatEvents.GameStats.GameId, VLGameStatEvents.GameStats.score));
        // Statistics and listener are static, so they are cleared for the tests that follow.
        VLGameStatEvents.ClearGameStats();
        VLGameStatEvents.OnStatsUpdate = null;
    }

    /// <summary>Settings can leave out UI_Play, which isn't in the event table, but not uiScreenShown, which is.</summary>
    [Theory]
    [InlineData("""{"prov":"DeltaDNA","isact":true}""", "UI_Play uiScreenShown")]
    [InlineData("""{"prov":"DeltaDNA","isact":true,"excl":["UI_","ui"]}""", "uiScreenShown")]
    [InlineData("""{"prov":"DeltaDNA","isact":true,"log_unknown":false}""", "uiScreenShown")]
    [InlineData("""{"prov":"DeltaDNA"}""", "")]
    public void New_analytics_settings_apply_from_the_next_event(string setting, string expected)
    {
        Launch();
        Tracker.SetUser("p1", isTester: false);
        // The launch and the sign-in have logged events of their own. They are counted here and
        // skipped in the comparison.
        int before = Logged().Count;
        var folder = Directory.CreateDirectory(Path.Combine(Files.Data, "zor", "jsons")).FullName;
        File.WriteAllText(Path.Combine(folder, "analytics"), $$"""{"analytics":[{{setting}}]}""");
        // Writing the file alone changes nothing, as the settings are read only on loading.
        AnalyticsSettingsManager.Reload();

        Tracker.LogUIButtonTapEvents("Play", "Home");
        Tracker.LogUIScreenEvent("Home");

        // By the rows: active settings log both events. Excluding "UI_" or unknown events drops
        // UI_Play, while "ui" can't drop uiScreenShown. Without "isact" nothing is logged.
        Assert.Equal(expected, string.Join(' ', Logged().Skip(before).Select(line => line.Name)));
    }

    [Fact]
    public void The_attribution_service_receives_each_match_end_and_each_purchase_once()
    {
        List<string> marks = [];
        Action<string, Dictionary<string, object?>> onMark = (mark, _) => marks.Add(mark);
        Action<Dictionary<string, object?>> onPurchase = purchase => marks.Add($"{purchase["ostra_IAP_PACK"]}");
        // Listeners that are added twice must be called only once.
        for (int i = 0; i < 2; i++) AdjustManager.Instance.AddListeners(onMark, onPurchase);
        var provider = new Tarsel.Analytics.Providers.AdjustProvider();

        // Only matchSummary leads to a mark, the token for the end of a round. The other two names
        // must pass without one.
        foreach (var name in (string[])["matchStarted", "matchSummary", "uiScreenShown"])
            provider.LogEvent(name, isRevenue: false, eventToken: null, eventParameters: null, userParameters: null);
        provider.LogRevenue(new GameElement { ProductId = "gems_1" }, via: null, rewards: null);

        AdjustManager.Instance.RemoveListeners(onMark, onPurchase);
        Assert.Equal([AdjustManager.ADJUST_ROUND_END_EVENT_TOKEN, "gems_1"], marks);
    }

    [Fact]
    public void Rewards_except_features_are_reported_as_transaction_items()
    {
        // The id is looked up, so that the reward is certain to be of the type that has to be left
        // out.
        var feature = GameElementManager.GetGameElementByType(GameElementType.Feature)!;
        Reward[] rewards = [new() { ItemId = "gold", Quantity = 50 }, new() { ItemId = feature.Id, Quantity = 1 }, new() { ItemId = "bppt", Quantity = 120 }];

        // Pass points ("bppt") are reported as a single item, however many they are.
        TransactionItem gold = new(name: "gold", type: "gold", amount: 50, isCurrency: true), points = new(name: "bppt", type: "bppt", amount: 1);
        // Of three rewards two remain, in their order: gold keeps its amount of 50, and the 120
        // pass points become an amount of 1.
        Assert.Equal([gold, points], Tracker.GetTransactionItems(rewards, transactionType: "IG"));
    }

    static void Launch()
    {
        Tracker.Node.Destroy(); // the next access creates a new tracker
        Tracker.StartTracking(paramConverter: null);
    }

    /// <summary>Writes all waiting events to the log, and reads the log.</summary>
    static List<(string Name, Dictionary<string, object?> With)> Logged()
    {
        DeltaDNAManager.ForceUpload();
        List<(string, Dictionary<string, object?>)> logged = [];
        if (!File.Exists(LogFile)) return logged;
        foreach (string line in File.ReadLines(LogFile))
        {
            var entry = Json.ReadObject(line)!;
            // An event whose parameters are null gets an empty dictionary, so that the tests
            // needn't check for null.
            logged.Add(((string)entry["event"]!, entry["with"] as Dictionary<string, object?> ?? []));
        }
        return logged;
    }
}
