using Api;

namespace Client;

/// <summary>The page of the gallery that counts out the pay of a fight at the till; no screen does it that way.</summary>
public sealed class FightReceiptPage : PopUp
{
    [Field] TDMGameEndRewardsView mTill = null!;

    static GameEndDisplayStats Pay => new(new GameEndResponse(ErrorCode.Success, "")
    {
        earnings = new() { [GameEndDisplayStats.KILLS_KEY] = Earned(4, 30), [GameEndDisplayStats.WIN_KEY] = Earned(10, 100) },
    });

    public override void OnPush(Data data)
    {
        PushFinished();
        mTill.SetLevelItemInfo(Pay);
        Run(mTill.ShowGameEndRewardView(Pay, didMyPlayerWin: true));
    }

    public override void OnPop() => PopFinished();

    static List<Reward> Earned(int gold, int experience) =>
        [new() { ItemId = MatchRewards.kCoinKey, Quantity = gold }, new() { ItemId = MatchRewards.kXPKey, Quantity = experience }];
}
