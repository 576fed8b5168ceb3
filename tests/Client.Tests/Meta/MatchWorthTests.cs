/*
 * Tests the conversion of experience points to levels, the views that show trophies, rankings,
 * receipts and gold, the sums of match earnings, and the handling of late or failed answers to the
 * end of a match. The constructor starts the managers, and the tests set state on shared instances
 * such as GameManager and VLSDKManager before they make a view from a template. App.Advance lets
 * game time pass, so animations and continuations run at chosen moments. The match tests drive a
 * GameDataMatchEventHandler with the nested Reports, whose answer stays pending until the test
 * completes it, so that another match or player can come in between.
 */
using Api;
using Engine;
using Tarsel;
using Tarsel.Utils;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>What players earn in a match, and how the client reports, counts and shows it.</summary>
public sealed class MatchWorthTests : IDisposable
{
    readonly TestGame mGame = new();

    public MatchWorthTests() => TestGame.StartManagers();

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// Level 1 begins at 80 points and level 2 at 200. So 79 points are 79 / 80 = 0.9875 of the way
    /// to level 1, and 140 points are (140 - 80) / 120 = 0.5 of the way to level 2. Far beyond the
    /// last level, the level stops at 39 and the progress at 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(79, 0, 0.9875f)]
    [InlineData(80, 1, 0)]
    [InlineData(140, 1, 0.5f)]
    [InlineData(10_000_000, 39, 1)]
    public void Experience_points_are_converted_to_a_level_and_the_progress_to_the_next_one(int points, int level, float share)
    {
        Assert.Equal(level, LevelManager.Instance.GetLevelForXP(points));
        Assert.Equal(share, LevelManager.Instance.GetLevelProgressPercentFor(points), 4);
    }

    [Theory]
    // 140 points are halfway between the stars of cards 1 and 2, which stand at 80 and 200 points. Card 1 ends there, so it is full and card 2 is still empty.
    [InlineData(140, 0, 1)]
    [InlineData(140, 1, 1)]
    [InlineData(140, 2, 0)]
    [InlineData(176, 2, 0.21f)] // in the second half of a level, the bar before the next star fills up; that star begins at 0.35
    [InlineData(16, 0, 0.547f)] // the first bar begins in the middle of its star
    [InlineData(0, 0, 0)]
    [InlineData(10_000_000, 39, 0.5f)] // the last bar ends in the middle of its star
    public void The_progress_bar_of_the_levels_fills_up_from_star_to_star(int points, int card, float share)
    {
        var levels = LevelManager.Instance.LevelConfigData.LevelInfo;
        int playerLevel = LevelManager.Instance.GetLevelForXP(points);
        // Card 39 is the last one and has no successor, so this gives the default value instead of
        // throwing.
        var nextCard = levels.ElementAtOrDefault(card + 1);
        // For 176 points, the level is (176 - 80) / 120 = 0.8 done, which is 0.6 of its second
        // half. Card 2's bar runs up to its star at 0.35, so it is filled to 0.6 * 0.35 = 0.21.
        Assert.Equal(share, ProgressRoadScreen.GetProgressPercent(points, playerLevel, levels[card], nextCard), 3);
    }

    [Theory]
    [InlineData("IGPD-001", "PET")]
    [InlineData("IGSK-2-2", "FOR ZUZU")]
    [InlineData("IGH-003", "")]
    public void A_level_card_explains_a_reward_whose_name_does_not_say_what_it_is(string item, string note)
    {
        GameElementManager.Load();
        var game = GameManager.GetInstance();
        game.SkinManager = new SkinManager(PurchaseManager.Instance, dataTracker: null);
        // The hero service takes the skin manager from the game, so that one must be set first.
        game.HeroManager = new HeroService(game.SkinManager);
        var card = Content.Get<Template>("RewardCard")!.Make();
        // The level is the same in each case, so the note can depend only on the item.
        LevelProgressRewardItem.Show(card.Get<RewardCard>()!, item, level: 3);
        Assert.Equal(note, card.Find("Amount")!.Get<Label>()!.Text);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(-5)]
    public void The_home_screen_animates_the_trophy_change_of_a_match_once(int change)
    {
        var record = new VLPlayerGame();
        record.SetStat(Protocol.PlayerStatistics.TROPHIES, 12);
        VLSDKManager.Instance.SDK.CurrPlayerGame = record;
        // With 12 trophies now, a change of 5 must start the count at 7, and a change of -5 must
        // start it at 17.
        GameManager.GetInstance().ProfileManager.LastMatchTrophyCount = change;
        var badge = Content.Get<Template>("PlayerBadge")!.Make();
        Assert.Equal($"{12 - change}", FirstCountAtVisit());
        // The profile hasn't changed since the first visit, so the count can start at 12 only if
        // that visit used up the trophy change.
        Assert.Equal("12", FirstCountAtVisit());
        // The SDK object is shared, so the record is removed to keep it out of later tests.
        VLSDKManager.Instance.SDK.CurrPlayerGame = null;

        string FirstCountAtVisit()
        {
            badge.Get<PlayerUserNameField>()!.InitializeUserNameField();
            // Read before any time passes, so it is the number the animation starts from, not the
            // one it ends at.
            string first = badge.Find("Count")!.Get<Label>()!.Text;
            // Sixty steps of 0.05 seconds make three seconds, in which the count can finish before
            // the next visit.
            for (int i = 0; i < 60; i++) App.Advance(0.05f);
            return first;
        }
    }

    [Fact]
    public void The_player_with_the_most_points_comes_first_and_is_the_only_one_with_a_crown()
    {
        GameManager.GetInstance().GameData.State = new Protocol.Rooms.State();
        // The names are neither in order of points nor in reverse, so a view that kept the given
        // order would fail.
        var points = new Dictionary<string, int> { ["Ann"] = 3, ["Bob"] = 9, ["Cat"] = 6 };
        var players = points.Keys.Select(name => new Protocol.Rooms.Player { Id = name, Avatar = new() { DisplayName = name } });
        var template = Content.Get<Template>("BoxOfficeRack")!;
        // The view fills its parent, which can be any node with a size. Here, another copy of the view serves as the parent.
        var parent = template.Make();
        parent.Rect!.Size = new(1490, 556);
        var view = template.Make(parent).Get<QZGameEndPlayerCardsView>()!;
        // Squads, kill counts and winners are null, which leaves the points to decide the order
        // and the crown.
        view.InitializePlayerCardsView(players, points, playerSquadDict: null, playerKillCountDict: null, mvpPlayerID: "", winners: null);
        App.Advance(0.1f);
        var cards = parent.GetAllBelow<PlayerStatsCard>().Select(card => card.Node);
        Assert.Equal([("Bob", true), ("Cat", false), ("Ann", false)],
            cards.Select(card => (card.Find("Name")!.Get<Label>()!.Text, card.Find("Crown")!.Active)));
    }

    /// <summary>
    /// One reward reason covers both kills and assists, so the kill count picks the heading. With 0
    /// kills, the payment can only be for assists.
    /// </summary>
    [Theory]
    [InlineData(1, "KILLS")]
    [InlineData(0, "ASSISTS")]
    public void A_player_with_assists_but_no_kills_is_paid_for_the_assists(int kills, string heading) =>
        Assert.Equal(heading, MatchRewards.GetHeaderTxtFor(GameEndReward.eKills, MatchRewards.kCoinKey, GAME_END.WIN, kills));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_receipt_turns_while_it_is_torn_off_but_the_next_one_is_straight(bool isSkipped)
    {
        var receipt = Content.Get<Template>("BoxOfficeTill")!.Make().Find("Receipt")!.Get<GameEndRewardRow>()!;
        // Zero durations are what SKIP amounts to here. They must be set before the coroutine
        // starts.
        if (isSkipped) receipt.ChangeTweenDuration(cellDuration: 0, itemDuration: 0);
        receipt.Run(receipt.TearOff());
        // After 0.15 seconds, a normal receipt is still turned, while a skipped one is straight
        // again. At 0.45 seconds in total, both must be straight.
        App.Advance(0.15f);
        // After SKIP, the next receipt is already there.
        Assert.Equal(isSkipped, receipt.Node.Angle == 0);
        App.Advance(0.3f);
        Assert.Equal(0, receipt.Node.Angle);
    }

    [Fact]
    public void Match_earnings_are_summed_by_reason_and_lost_trophies_are_negative()
    {
        var reply = new EndMatchReply { Status = new Status() };
        // The keys of Earnings are the reasons for payment. Each holds a list of its own, in which
        // a currency may occur more than once, as gold does under "kills".
        reply.Earnings["win"] = new RewardList { Rewards = { Pay("gold", 70), Pay("trp", -8), Pay("bppt", 14) } };
        reply.Earnings["kills"] = new RewardList { Rewards = { Pay("gold", 5), Pay("gold", 12) } };
        reply.Earnings["sp"] = new RewardList { Rewards = { Pay("gold", 150), Pay("gem", 5) } };
        var stats = new GameEndDisplayStats(new GameEndResponse(reply));

        // The win entry has 70 gold, and the two gold rewards for kills add up to 5 + 12 = 17. The
        // reply has nothing for eAlive, which must give 0 rather than fail.
        Assert.Equal(70, stats.GetEarnedValueFor(GameEndReward.eWinLose, "gold"));
        Assert.Equal(17, stats.GetEarnedValueFor(GameEndReward.eKills, "gold"));
        Assert.Equal(0, stats.GetEarnedValueFor(GameEndReward.eAlive, "gold"));
        // The totals leave out the prizes of events, which are in "sp".
        Assert.Equal((87, -8), (stats.GetTotalGold(), stats.GetTrophies()));
        // Here "sp" is included, so gold is 70 + 17 + 150 = 237.
        Assert.Equal((237, 5), (stats.GetAllEarned("gold"), stats.GetAllEarned("gem")));

        static Reward Pay(string item, int amount) => new() { ItemId = item, Quantity = amount };
    }

    [Fact]
    public void Gold_that_is_still_flying_is_not_yet_counted_in_the_currency_display()
    {
        var wallet = Content.Get<Template>("WalletHeader")!.Make().Get<StoreHUDUI>()!;
        var shown = wallet.Node.Find("Gold/Value")!.Get<Label>()!;
        SetGold(100);
        // While the display is held, a new wallet amount must not reach the label, so it stays at
        // 100 although the player has 140.
        wallet.Hold();
        SetGold(140);
        Assert.Equal("100", shown.Text);
        wallet.Release();
        // From here, the label shows the wallet less what is still flying: 140 - 40 = 100.
        wallet.Expect("gold", 40);
        Assert.Equal("100", shown.Text);
        // A change from elsewhere shows at once, while the 40 in flight stay hidden: 145 - 40 =
        // 105.
        SetGold(145);
        Assert.Equal("105", shown.Text);
        // The 40 expected may land in parts. After 30 and 10, nothing is in flight and the full
        // 145 shows.
        wallet.Land("gold", 30);
        wallet.Land("gold", 10);
        Assert.Equal("145", shown.Text);

        static void SetGold(int gold)
        {
            VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { Wallet = new() { ["gold"] = gold } };
            // Replacing the player's record doesn't notify the display, so the event is raised by
            // hand.
            GameManager.GetInstance().OnProfileStatsUpdated?.Invoke(ProfileStats.Mine);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_earnings_of_a_match_are_never_shown_as_those_of_the_next(bool hasNextBegun)
    {
        var reports = new Reports();
        var answers = 0;
        var match = new GameDataMatchEventHandler(() => reports, GameManager.GetInstance(), _ => answers++);
        Start(match, "first");
        // The end is now requested, but Ended isn't complete, so the answer can be overtaken by
        // the next match.
        match.HandleMatchEnd([], didQuit: true, isAlive: true);
        if (hasNextBegun) Start(match, "second");
        reports.Ended.SetResult(new GameEndResponse(new EndMatchReply { Status = new Status() }));
        // One short frame lets the code that awaits the answer go on.
        App.Advance(0.02f);

        Assert.Equal(hasNextBegun ? 0 : 1, answers);
        Assert.Equal(!hasNextBegun, match.GetGameEndDisplayStats().gameEndResponse.HasValue);
        // After a normal answer, the handler resets the reports and the id becomes empty. If the
        // second match has begun, such a reset would wipe the id of the running match, so it must
        // not happen.
        Assert.Equal(hasNextBegun ? "second" : "", reports.GetCurrentMatchId());
    }

    [Fact]
    public void The_result_of_a_match_is_not_shown_to_another_player_who_has_signed_in_since()
    {
        var reports = new Reports();
        // The handler gets its reports through a function that reads this variable, so assigning
        // another object later switches the player without a new handler.
        var current = reports;
        int answers = 0;
        var match = new GameDataMatchEventHandler(() => current, GameManager.GetInstance(), _ => answers++);
        Start(match, "first");
        match.HandleMatchEnd([], didQuit: true, isAlive: true);
        // Another player signs in.
        current = new Reports();
        // The answer belongs to the first player's request, which still holds the old object.
        reports.Ended.SetResult(new GameEndResponse(GRPCClientBase.kTooLate, message: ""));
        App.Advance(0.02f);
        Assert.Equal(0, answers);
    }

    [Fact]
    public void A_rejoined_match_has_not_ended_while_the_backend_has_no_result_yet()
    {
        var reports = new Reports();
        int answers = 0;
        var match = new GameDataMatchEventHandler(() => reports, GameManager.GetInstance(), _ => answers++);
        Start(match, "first");
        match.RequestMissedResult();
        // The player rejoins.
        Start(match, "first");
        reports.Ended.SetResult(new GameEndResponse(ErrorCode.UnknownError, message: ""));
        // A wait longer than the retry delay also catches an answer that a repeated request would
        // give.
        WaitForRetry();
        Assert.Equal(0, answers);
    }

    [Theory]
    [InlineData(false, "unknown paid")]
    [InlineData(true, "unknown")]
    public void Unknown_match_earnings_are_requested_again_until_the_next_match_begins(bool hasNextBegun, string expected)
    {
        var reports = new Reports();
        var answers = new List<string>();
        void Note(GameEndResponse response) => answers.Add(response.IsSuccess ? "paid" : "unknown");
        var match = new GameDataMatchEventHandler(() => reports, GameManager.GetInstance(), Note);
        Start(match, "first");
        match.HandleMatchEnd([], didQuit: false, isAlive: true);
        // The first answer is an error, which is passed on at once as "unknown".
        reports.Ended.SetResult(new GameEndResponse(ErrorCode.UnknownError, message: ""));
        App.Advance(0.02f);

        // A completed source can't take a second result, so the retry gets a new one. It is
        // completed in advance, and a repeated request succeeds immediately.
        reports.Ended = new();
        reports.Ended.SetResult(new GameEndResponse(new EndMatchReply { Status = new Status() }));
        if (hasNextBegun) Start(match, "second");
        WaitForRetry();
        Assert.Equal(expected, string.Join(' ', answers));
    }

    static void Start(GameDataMatchEventHandler match, string matchId) => match.HandleMatchStart([], mode: 1, eventId: "", matchId);

    /// <summary>Waits longer than the game does before it asks the backend again for an unknown result.</summary>
    static void WaitForRetry() => TestGame.Wait(Clock.Delay(6));

    [Fact]
    public void A_request_for_a_video_ad_that_cannot_be_shown_is_answered_once()
    {
        // Offline, no ad can be shown, so both ways of asking for one must fail.
        TestGame.GoOffline();
        var answers = new List<AdStatus>();
        AdManager.GetInstance()
            .ShowRewardedVideoAdAfterRegisterRequest(new WatchAdRequestArgs { placementId = "cspd", callback = response => answers.Add(response.adStatus) });
        AdManager.GetInstance()
            .ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs { escrowId = "", callback = response => answers.Add(response.adStatus) });
        // No time passes before this check, so the callbacks must have run during the calls. A
        // second callback for either request would make the list longer.
        Assert.Equal([AdStatus.FAILED, AdStatus.FAILED], answers);
    }

    /// <summary>Reports the end of a match. The answer comes when the test completes <see cref="Ended"/>.</summary>
    sealed class Reports : IGameMatchHandler
    {
        public TaskCompletionSource<GameEndResponse> Ended = new();
        string mMatchId = "";

        public Action<GameEndResponse>? ResentEndConfirmed { get; set; }
        public string GetCurrentMatchId() => mMatchId;
        public bool IsEndRequested { get; private set; }
        public void SetMatchDetails(bool isTutorial, string matchId, Dictionary<string, object?>? context)
        {
            mMatchId = matchId;
            // A new match has not been reported as ended, whatever happened to the one before.
            IsEndRequested = false;
        }
        public void Reset() => mMatchId = "";
        // Cancelled, so that the game doesn't go on to fetch the player's data.
        public Task<VLAPIResponse<StartMatchReply>> SendGameStart() =>
            Task.FromCanceled<VLAPIResponse<StartMatchReply>>(new(canceled: true));

        public Task<GameEndResponse> SendGameEndResults(Dictionary<string, object?>? matchEndStats, bool didQuit, bool isAlive)
        {
            IsEndRequested = true;
            // Ended is read at the time of the call, so a source swapped in later serves only
            // later requests.
            return Ended.Task;
        }

        public int GetCurrentMode() => 0;
        public void SetGameMode(int mode) { }
        public void SetEventDetails(string eventId) { }
        public void AddRoundStat(Dictionary<string, object?> roundStats) { }
    }
}
