/*
 * Fills the match-end rewards view with made-up earnings as soon as the popup is pushed, so that
 * the view can be seen without playing a match.
 */
using Api;

namespace Client;

/// <summary>Gallery page for the receipt with the rewards of a shooter match, which no screen uses.</summary>
public sealed class FightReceiptPage : PopUp
{
    [Field] TDMGameEndRewardsView mTill = null!;

    /// <summary>
    /// Each read builds a new object, so the two calls in OnPush get separate instances with equal
    /// contents: 14 gold and 130 experience in total.
    /// </summary>
    static GameEndDisplayStats SampleStats => new(new GameEndResponse(ErrorCode.Success, message: "")
    {
        earnings = new()
        {
            [GameEndDisplayStats.KILLS_KEY] = Earned(gold: 4, experience: 30),
            [GameEndDisplayStats.WIN_KEY] = Earned(gold: 10, experience: 100),
        },
    });

    public override void OnPush(Data data)
    {
        PushFinished();
        mTill.SetLevelItemInfo(SampleStats);
        Run(mTill.ShowGameEndRewardView(SampleStats, didMyPlayerWin: true));
    }

    public override void OnPop() => PopFinished();

    static List<Reward> Earned(int gold, int experience) =>
        [new() { ItemId = MatchRewards.kCoinKey, Quantity = gold }, new() { ItemId = MatchRewards.kXPKey, Quantity = experience }];
}
