/*
 * Checks how battle pass data is read, which missions can be claimed, when purchases are refused
 * and how the tutorial advances. Most tests build small tournament entries or missions and pass
 * them straight to the class concerned, without a running game. Only the tutorial test starts one,
 * because it needs the real screen. PurchaseRecorder takes the place of the shop and notes whether
 * anything was sold.
 */
using Api;
using Engine;
using Quorrels.UI.Screens;
using VelMora.Core;
using VelMora.Core.Models;
using Mission = VelMora.Core.Models.Mission;

namespace Client.Tests;

public sealed class BattlePassTests
{
    /// <summary>
    /// Levels below 1 become 1. The type has to match exactly, so "Golden" with a capital letter
    /// counts as the free pass.
    /// </summary>
    [Theory]
    [InlineData(7, "golden", 7, true)]
    [InlineData(0, "Golden", 1, false)]
    [InlineData(-3, null, 1, false)]
    [InlineData(7L, 3, 1, false)] // The level must be an int, and the type a string.
    [InlineData(null, null, 1, false)]
    public void Missing_or_invalid_battle_pass_data_counts_as_level_one_of_the_free_pass(object? level, object? type, int expectedLevel, bool isGolden)
    {
        var entry = new VLTournamentEntry();
        // A null leaves the property out altogether, which is a different case from a property
        // with an unusable value.
        if (level != null) entry.properties["bplvl"] = new VLValue(level);
        if (type != null) entry.properties["bptp"] = new VLValue(type);

        var stats = new PlayerBattlePassTournamentStats(entry);

        Assert.Equal((expectedLevel, isGolden, 0), (stats.BattlePassLevel, stats.IsGoldPassUser, stats.BattlePassPoints));
    }

    /// <summary>
    /// A mission can be claimed if its value has reached the target of 5, it has not been rewarded
    /// yet and the pass covers it. At 4 of 5 it is still open.
    /// </summary>
    [Theory]
    [InlineData("daily-free", "free", 5, false, true)]
    [InlineData("daily-free", "free", 4, false, false)]
    [InlineData("daily-free", "free", 5, true, false)]
    [InlineData("stage-golden", "free", 5, false, false)]
    [InlineData("stage-golden", "golden", 5, false, true)]
    public void Only_the_golden_pass_pays_golden_missions(string type, string pass, int value, bool isRewarded, bool expected)
    {
        var missions = new BattlePassMissionHandler();
        missions.SetBattlePassStats(new PlayerBattlePassTournamentStats(new VLTournamentEntry { properties = { ["bptp"] = new VLValue(pass) } }));
        var mission = new Mission(new PlayerMission { Type = type, CurrentValue = value, TargetValue = 5, IsRewarded = isRewarded });

        Assert.Equal(expected, missions.CanClaimBattlePassMission(mission));
    }

    [Fact]
    public void Nothing_is_bought_for_a_season_that_does_not_run()
    {
        var purchases = new PurchaseRecorder();
        var passes = new BattlePassManager(purchases);
        var answers = new List<VLPurchaseFailureReason>();

        passes.PurchaseBattlePass("season-1", response => answers.Add(response.FailureReason));
        passes.PurchaseBattlePassTierSkip("season-1", response => answers.Add(response.FailureReason));

        // Each purchase has to answer its caller exactly once, even though no season is found.
        Assert.Equal([VLPurchaseFailureReason.PurchasingUnavailable, VLPurchaseFailureReason.PurchasingUnavailable], answers);
        Assert.False(purchases.HasSold);
    }

    /// <summary>
    /// If the screen opens on the missions, the step that asks for that tab is skipped. The same
    /// holds for the rewards tab in the last case.
    /// </summary>
    [Theory]
    [InlineData(BattlePassTutroialSteps.QuestPoint, true, BattlePassTutroialSteps.RewardButtonTap)]
    [InlineData(BattlePassTutroialSteps.QuestPoint, false, BattlePassTutroialSteps.QuestPoint)]
    [InlineData(BattlePassTutroialSteps.RewardButtonTap, false, BattlePassTutroialSteps.RewardInfo)]
    public void The_battle_pass_tutorial_skips_a_tab_that_is_already_open(BattlePassTutroialSteps step, bool startsWithMissions, BattlePassTutroialSteps next)
    {
        using var game = TestGame.BeforeTest();
        TestGame.Boot();
        var profile = GameManager.GetInstance().ProfileManager;
        // The count in the profile is the number of the current step. It is set before the screen
        // opens, because the screen continues from there.
        profile.BattlePassFTUECount = (int)step;
        _ = PumblePassScreen.Open(startsWithMissions);
        App.Advance(0.5f);
        Assert.Equal(next, (BattlePassTutroialSteps)profile.BattlePassFTUECount);
    }

    sealed class PurchaseRecorder : IPurchaseUIController
    {
        public bool HasSold { get; private set; }
        /// <summary>
        /// Does not call back, so the answers in the test can come only from the manager.
        /// </summary>
        public void PurchaseItem(PurchaseUIArgs purchaseUIArgs) => HasSold = true;
    }
}
