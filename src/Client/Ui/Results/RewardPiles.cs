using System.Collections;

namespace Client;

/// <summary>The pay of a match, pile after pile, and the offer to have its gold once more for a clip.</summary>
public sealed class RewardPiles : Component
{
    const int kWidePiles = 4;
    const float kPitch = 158, kNarrowPitch = 116, kBetweenPiles = 0.2f, kMove = 0.25f;

    /// <summary>What lies on the piles, and what a disc of it is worth.</summary>
    static readonly (string Item, string Disc, int Worth)[] sDiscs =
        [(MatchRewards.kCoinKey, "coin_disc", 5), (MatchRewards.kSpKey, "point_disc", 3), (GameEndDisplayStats.GEM_KEY, "gem_disc", 1)];

    [Field] Node mGridRewards = null!;
    [Field] Template tDMRewardsRowPrefab = null!;
    [Field] Button m_doubleBtn = null!;
    [Field] CoinFlight mCoins = null!;

    readonly List<TDMRewardsRow> mGold = [];
    string mEscrow = "";

    protected override void OnCreated() => m_doubleBtn.Tapped += DoubleRewards;

    public IEnumerator ShowRewards(GameEndDisplayStats stats, GAME_END result, int kills)
    {
        UnseenRewards.ForgetPay();
        // points of a pass that is still closed would only puzzle him; he finds them when it opens
        bool knowsPass = GameManager.GetInstance().UnlockBattelPass();
        var paid = (from reward in Enum.GetValues<GameEndReward>()
                    from disc in sDiscs
                    where knowsPass || disc.Item != MatchRewards.kSpKey
                    let earned = stats.GetEarnedValueFor(reward, disc.Item)
                    where earned > 0
                    select (reward, disc, earned)).ToList();
        int gold = stats.GetAllEarned(MatchRewards.kCoinKey);
        mCoins.Begin(gold);
        float pitch = paid.Count <= kWidePiles ? kPitch : kNarrowPitch;
        for (int i = 0; i < paid.Count; i++)
        {
            var (reward, disc, earned) = paid[i];
            var row = tDMRewardsRowPrefab.Make(mGridRewards).Get<TDMRewardsRow>()!;
            row.Rect.Position = new(pitch * (i - (paid.Count - 1) / 2f), row.Rect.Position.Y);
            row.SetRow(MatchRewards.GetHeaderTxtFor(reward, disc.Item, result, kills), earned, Content.Get<Sprite>(disc.Disc), disc.Worth);
            yield return row.Drop();
            yield return Wait.Seconds(kBetweenPiles);
            if (disc.Item != MatchRewards.kCoinKey) continue;
            mGold.Add(row);
            mCoins.ShowRewardCreditAnimation(row.Top, earned);
        }
        mEscrow = stats.GetEscrow();
        if (gold == 0 || mEscrow.Length == 0 || !AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleGameEnd)) yield break;
        (m_doubleBtn.Node.Active, m_doubleBtn.Node.Scale) = (true, Vector2.Zero);
        m_doubleBtn.Node.ScaleTo(1, 1, kMove).With(Ease.OutBack);
    }

    /// <summary>Into the boards, to make room.</summary>
    public Tween Sink() => mGridRewards.ScaleTo(1, 0, kMove).With(Ease.InBack).OnEnd(() => mGridRewards.Active = false);

    void DoubleRewards()
    {
        m_doubleBtn.Interactable = false;
        AdManager.GetInstance().ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DoubleGameEnd,
            escrowId = mEscrow,
            purpose = "double_gameend",
            autoClaimReward = true,
            callback = OnClipEnded,
        });
    }

    /// <summary>Who broke the clip off may try again.</summary>
    void OnClipEnded(AdWatchResponse response)
    {
        if (response.adStatus == AdStatus.FAILED) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        if (!this.IsAlive()) return;
        m_doubleBtn.Interactable = m_doubleBtn.Node.Active = response.adStatus != AdStatus.SUCCESS;
        if (response.adStatus != AdStatus.SUCCESS) return;
        int gold = response.QuantityOf(MatchRewards.kCoinKey);
        mCoins.Begin(gold);
        mCoins.ShowRewardCreditAnimation(m_doubleBtn.Node.WorldPosition, gold);
        foreach (var pile in mGold) pile.Double();
    }
}
