/*
 * Tests how match statistics move a mission, which missions the results pick, and what remains
 * claimable after an error or an outdated response. Conditions and increments are JSON expressions
 * that an ObjectEvaluator works out against an object holding the statistics under "match_sfs".
 * The claim test runs MissionManager against the nested Server, whose stored reward state and
 * claim answer can disagree, while the test of outdated responses uses a MissionHandler directly.
 */
using Api;
using Conditions;
using VelMora.Core;
using Mission = VelMora.Core.Models.Mission;

namespace Client.Tests;

/// <summary>How missions progress, which of them the results show, and when they can be claimed.</summary>
public sealed class MissionTests
{
    const string kKills = """{"#field":"match_sfs.tk"}""";
    /// <summary>
    /// In this raw string, double braces insert kKills and single braces remain JSON. The condition
    /// needs the statistic to be present and at least 1.
    /// </summary>
    const string kHasKills = $$"""{"#and":[{"#exists":"match_sfs.tk"},{"#gte":[{{kKills}},1]}]}""";

    /// <summary>
    /// Each mission starts at 3 of 10. Four kills give 7, and 40 stop at the target. A text "4"
    /// doesn't equal the number 4 in a condition, yet as an increment it adds 4. Missing values,
    /// unknown operators and empty expressions leave the mission at 3.
    /// </summary>
    [Theory]
    [InlineData(kHasKills, kKills, 4, 7)]
    [InlineData(kHasKills, kKills, 40, 10)]
    [InlineData(kHasKills, kKills, 0, 3)]
    [InlineData(kHasKills, kKills, null, 3)]
    [InlineData($$"""{"#eq":[{{kKills}},4]}""", """{"#add":[1,0]}""", 4, 4)]
    [InlineData($$"""{"#eq":[{{kKills}},"4"]}""", """{"#add":[1,0]}""", 4, 3)]
    [InlineData("""{"#alwaystrue":1}""", kKills, null, 3)]
    [InlineData("""{"#alwaystrue":1}""", """{"#concat":["4"]}""", null, 7)]
    [InlineData("""{"#what":[]}""", "1", 4, 3)]
    [InlineData("", "", 4, 3)]
    public void A_mission_moves_by_its_increment_when_its_condition_holds(string condition, string increment, int? kills, int expected)
    {
        var mission = new Mission(new PlayerMission { CurrentValue = 3, TargetValue = 10, ConditionAsJson = condition, IncrementByAsJson = increment });
        var match = new ObjectValue();
        // With null, the statistic is left out altogether, which differs from a count of 0.
        if (kills is { } count) match["tk"] = new IntegerValue(count);

        var evaluator = new ObjectEvaluator(new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, startOfDayOffsetInSecs: 0)));
        mission.Evaluate(evaluator, new ObjectValue { ["match_sfs"] = match });

        // The expected value 3 equals the starting value, so it means no movement, and then the
        // mission must not be marked for syncing.
        bool hasMoved = expected != 3;
        Assert.Equal(expected, mission.currentValue);
        Assert.Equal(hasMoved, mission.canSync);
        Assert.Equal(expected == 10, mission.isCompleted);
    }

    /// <summary>
    /// Up to one moved mission is filled up to three with unfinished ones, while two or more stand
    /// alone, as "a e" shows. Completed ones come first. Without the golden pass, c drops out of "b
    /// c", which leaves only b and lets a and d fill up.
    /// </summary>
    [Theory]
    [InlineData("", true, "a c d")]
    [InlineData("d", true, "d a c")]
    [InlineData("b", true, "b a c")]
    [InlineData("a e", true, "a e")]
    [InlineData("a b c d", true, "b a c d")]
    [InlineData("b c", false, "b a d")]
    public void The_results_show_missions_with_progress_and_add_others_if_there_is_at_most_one(string moved, bool hasGoldenPass, string shown)
    {
        List<IMission> missions = [.. "abcde".Select(MakeMission)];
        // A mission has progress if its earlier value is lower than its current one. Moved
        // missions get 1 here, against 2 or 5 now, and the others get their current value.
        var before = missions.ToDictionary(mission => mission.id, mission => moved.Contains(mission.id) ? 1 : mission.currentValue);

        var picked = GameEndMissionHolder.Pick(missions, before, hasGoldenPass);
        Assert.Equal(shown, string.Join(' ', picked.Select(mission => mission.id)));

        // Mission b is complete, and c needs the golden pass.
        static Mission MakeMission(char id) => new(new PlayerMission
        {
            MissionId = $"{id}",
            Type = id == 'c' ? "daily-golden" : "daily-free",
            CurrentValue = id == 'b' ? 5 : 2,
            TargetValue = 5,
        });
    }

    [Theory]
    [InlineData(ErrorCode.PlayerClaimNoRewardsAvailable, true, false)] // paid before
    [InlineData(ErrorCode.UnknownError, true, true)] // paid now, but the response got lost
    [InlineData(ErrorCode.UnknownError, false, false)] // not paid
    public async Task A_mission_can_be_claimed_until_the_server_has_paid_even_if_the_response_got_lost(ErrorCode answer, bool isRewarded, bool isPaid)
    {
        var server = new Server { Answer = answer };
        // MissionManager is shared, so missions from an earlier test are released before it is
        // used.
        PlayerObjects.ReleaseAll();
        var missions = MissionManager.Instance;
        missions.Init(server);
        var mission = Assert.Single(missions.Missions);
        Assert.True(missions.IsMissionAvailableToClaim());

        // Fetches report the new state from here on, but the claim still returns an error. The
        // client can tell what happened only from the error code and a new fetch.
        server.IsRewarded = isRewarded;
        var response = await missions.ClaimMission(mission);

        // The two results are separate: a reward paid earlier gives no payment now, yet the
        // mission must no longer be claimable.
        Assert.Equal((isPaid, !isRewarded), (response.IsPaid, missions.IsMissionAvailableToClaim()));
    }

    [Fact]
    public void An_outdated_response_does_not_offer_a_claimed_mission_again()
    {
        using var game = new TestGame();
        var handler = new MissionHandler("daily", _ => { });
        handler.SetMissions([Finished()]);
        Assert.Single(handler.missionsToClaim);
        handler.MarkMissionsAsRewarded(["one"]);
        // This is a new object that isn't marked as rewarded, so the handler has to remember the
        // claim by the mission's id.
        handler.SetMissions([Finished()]);
        Assert.Empty(handler.missionsToClaim);

        static Mission Finished() => new(new PlayerMission { MissionId = "one", CurrentValue = 5, TargetValue = 5 });
    }

    /// <summary>A server with one finished mission. It answers each claim with an error, even if it has paid the reward.</summary>
    sealed class Server : IMissionService
    {
        public bool IsRewarded { get; set; }
        public ErrorCode Answer { get; init; }

        public Task<VLAPIResponse<List<IMission>>> FetchMissions(string gameId, string playerId, IEnumerable<string> types)
        {
            // Built anew for each fetch, so it carries the reward state of that moment. It takes
            // the first requested type, so at least one must be given.
            var finished = new PlayerMission { MissionId = "one", Type = types.First(), CurrentValue = 5, TargetValue = 5, IsRewarded = IsRewarded };
            return Task.FromResult(new VLAPIResponse<List<IMission>>(ErrorCode.Success, message: "", [new Mission(finished)]));
        }

        public Task<VLAPIResponse<bool>> UpdateMissions(string gameId, string playerId, IEnumerable<IMission> missions) =>
            Task.FromResult(new VLAPIResponse<bool>(ErrorCode.Success, message: "", response: true));

        public Task<ClaimMissionResponse> ClaimReward(string gameId, string playerId, IEnumerable<string> missionIds) =>
            Task.FromResult(new ClaimMissionResponse(new Status { Code = Answer }, []));
    }
}
