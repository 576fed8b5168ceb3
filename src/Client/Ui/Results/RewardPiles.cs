using System.Collections;

namespace Client;

/// <summary>Shows the rewards of a match as piles, and offers to double the gold for watching a video ad.</summary>
public sealed class RewardPiles : Component
{
    const int kMaxWidePiles = 4;
    const float kPileDistance = 158, kNarrowPileDistance = 116, kPileInterval = 0.2f, kMoveTime = 0.25f;

    /// <summary>The currencies that are shown as piles, each with the sprite of a disc and the amount that one disc stands for.</summary>
    static readonly (string Item, string Sprite, int Worth)[] sDiscs =
        [(MatchRewards.kCoinKey, "coin_disc", 5), (MatchRewards.kSpKey, "point_disc", 3), (GameEndDisplayStats.GEM_KEY, "gem_disc", 1)];

    [Field] Node mGridRewards = null!;
    [Field] Template tDMRewardsRowPrefab = null!;
    [Field] Button m_doubleBtn = null!;
    [Field] CoinFlight mCoins = null!;

    readonly List<TDMRewardsRow> mGold = [];

    /// <summary>ID of the reward that the server holds until the player has watched the video ad; empty if there is none.</summary>
    string mEscrow = "";

    protected override void OnCreated() => m_doubleBtn.Tapped += DoubleRewards;

    public IEnumerator ShowRewards(GameEndDisplayStats stats, GAME_END result, int kills)
    {
        UnseenRewards.MarkRewardsShown();
        // Points for a season pass that is still locked would be confusing. The player has them when the pass unlocks.
        bool isPassOpen = GameManager.GetInstance().UnlockBattelPass();
        var paid = (from reward in Enum.GetValues<GameEndReward>()
                    from disc in sDiscs
                    where isPassOpen || disc.Item != MatchRewards.kSpKey
                    let earned = stats.GetEarnedValueFor(reward, disc.Item)
                    where earned > 0
                    select (reward, disc, earned)).ToList();
        int gold = stats.GetAllEarned(MatchRewards.kCoinKey);
        // The wallet already contains the gold, but the currency display only counts it as the coins arrive.
        mCoins.HoldBack(gold);
        float distance = paid.Count <= kMaxWidePiles ? kPileDistance : kNarrowPileDistance;
        for (int i = 0; i < paid.Count; i++)
        {
            var (reward, disc, earned) = paid[i];
            var row = tDMRewardsRowPrefab.Make(mGridRewards).Get<TDMRewardsRow>()!;
            float pilesFromCentre = i - (paid.Count - 1) / 2f;
            row.Rect.Position = new(distance * pilesFromCentre, row.Rect.Position.Y);
            row.SetRow(MatchRewards.GetHeaderTxtFor(reward, disc.Item, result, kills), earned, Content.Get<Sprite>(disc.Sprite), disc.Worth);
            yield return row.Drop();
            yield return Wait.Seconds(kPileInterval);
            if (disc.Item != MatchRewards.kCoinKey) continue;
            mGold.Add(row);
            mCoins.ShowRewardCreditAnimation(row.Top, earned);
        }
        mEscrow = stats.GetEscrow();
        OfferToDouble(gold);
    }

    /// <summary>Shows the button that doubles the gold for watching a video ad, if the player has earned gold and an ad is available.</summary>
    void OfferToDouble(int gold)
    {
        bool canDouble = gold != 0 && mEscrow.Length > 0 && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleGameEnd);
        if (!canDouble) return;
        m_doubleBtn.Node.Scale = Vector2.Zero;
        m_doubleBtn.Node.Active = true;
        m_doubleBtn.Node.ScaleTo(1, 1, kMoveTime).With(Ease.OutBack);
    }

    /// <summary>Folds the piles away, to make room for the missions.</summary>
    public Tween FoldDown() => mGridRewards.ScaleTo(1, 0, kMoveTime).With(Ease.InBack).OnEnd(() => mGridRewards.Active = false);

    void DoubleRewards()
    {
        m_doubleBtn.Interactable = false;
        AdManager.GetInstance().ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DoubleGameEnd,
            escrowId = mEscrow,
            purpose = "double_gameend",
            autoClaimReward = true,
            callback = OnAdEnded,
        });
    }

    /// <summary>Called when the video ad ends. Players who didn't watch all of it may try again.</summary>
    void OnAdEnded(AdWatchResponse response)
    {
        if (response.adStatus == AdStatus.FAILED) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        if (!this.IsAlive()) return;
        bool wasWatched = response.adStatus == AdStatus.SUCCESS;
        m_doubleBtn.Interactable = !wasWatched;
        m_doubleBtn.Node.Active = !wasWatched;
        if (!wasWatched) return;
        int gold = response.QuantityOf(MatchRewards.kCoinKey);
        mCoins.HoldBack(gold);
        mCoins.ShowRewardCreditAnimation(m_doubleBtn.Node.WorldPosition, gold);
        foreach (var pile in mGold) pile.Double();
    }
}
