using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>
/// Lists the rewards of a shooter match on receipts, experience first. Only the developers' gallery of screens uses it. After a shooter match,
/// players see <see cref="RewardPiles"/>.
/// </summary>
public sealed class TDMGameEndRewardsView : GameEndRewardsView
{
    protected override (string Item, string Header, string Total)[] Stages =>
        [(MatchRewards.kXPKey, IQ_EARNED, TOTAL_IQ), (MatchRewards.kCoinKey, GOLD_EARNED, TOTAL_GOLD)];
}
