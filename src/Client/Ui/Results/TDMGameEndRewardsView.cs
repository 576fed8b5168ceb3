using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The same till for a fight: there experience counts more than gold.</summary>
public sealed class TDMGameEndRewardsView : GameEndRewardsView
{
    protected override (string Item, string Header, string Total)[] Stages =>
        [(MatchRewards.kXPKey, IQ_EARNED, TOTAL_IQ), (MatchRewards.kCoinKey, GOLD_EARNED, TOTAL_GOLD)];
}
