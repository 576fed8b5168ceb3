/*
 * Plays the rewards of a match as a sequence of coroutines that print receipts, count up totals
 * and credit gold and experience on screen. SetLevelItemInfo comes first and puts the displays
 * back to their earlier values; then either ShowGameEndRewardView or ShowWithoutReceipt brings
 * them up to date. The mode decides whether gold and experience share one receipt or go through
 * ShowReward one by one. SKIP shortens the waits through mIsSkipped and the row durations, but the
 * remaining receipts are still printed and credited.
 */
using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Lists the rewards of a match on printed receipts: gold, experience, and last the gems won in an event.</summary>
public class GameEndRewardsView : Component
{
    const float kCountTime = 0.4f, kReceiptTime = 1.1f, kTotalsTime = 2.5f, kFadeTime = 0.5f;

    [Field] GameEndRewardRow m_rewardRow = null!;
    [Field] Label mTotalTitle = null!;
    [Field] Label mTotalValue = null!;
    [Field] Image mTotalIcon = null!;
    [Field] Button m_SkipButton = null!;
    [Field] CoinFlight mCoins = null!;
    [Field] LevelProgressBar m_levelInfoItem = null!;
    [Field] Sprite mGoldPile = null!;

    /// <summary>Icons of gold and experience, by <see cref="ProfileRewardType"/>.</summary>
    [Field] List<Sprite> m_rewardIcons = [];
    [Field] Template m_profileRow = null!;
    [Field] Node m_profileDataHolder = null!;

    /// <summary>True once the player has pressed SKIP. The rest is then shown without pauses.</summary>
    public bool mIsSkipped { get; private set; }

    /// <summary>
    /// Item id, header of the receipt and label of the total, in the order that the receipt loop
    /// unpacks them.
    /// </summary>
    static (string Item, string Header, string Total) Gems =>
        (GameEndDisplayStats.GEM_KEY, ScriptLocalization.Get("GEMS EARNED"), ScriptLocalization.Get("TOTAL GEMS"));

    /// <summary>Gold and experience in the order of their receipts, each with the receipt's header and the label of the total.</summary>
    protected virtual (string Item, string Header, string Total)[] Stages =>
        [(MatchRewards.kCoinKey, QZ_UI_Screen_Strings.GOLD_EARNED, QZ_UI_Screen_Strings.TOTAL_GOLD),
            (MatchRewards.kXPKey, ScriptLocalization.Get("EARNED"), ScriptLocalization.Get("TOTAL XP"))];

    protected override void OnCreated()
    {
        m_SkipButton.Tapped += OnSkipButtonClick;
        mTotalTitle.Text = "";
        mTotalValue.Text = "";
    }

    /// <summary>Resets the currency display and the level bar to the values before the match, until the rewards are shown.</summary>
    public void SetLevelItemInfo(GameEndDisplayStats stats)
    {
        // Held back by the same GetAllEarned sums that are credited later, so the displays end at
        // the right values. These sums include the prize of an event.
        mCoins.HoldBack(stats.GetAllEarned(MatchRewards.kCoinKey));
        m_levelInfoItem.SetProgressBarAtPreviousXp(stats.GetAllEarned(MatchRewards.kXPKey));
    }

    public IEnumerator ShowGameEndRewardView(GameEndDisplayStats stats, bool didMyPlayerWin)
    {
        UnseenRewards.MarkRewardsShown();
        // Gold and experience have a receipt together, or one each. Gems always have their own.
        bool isCombined = MatchTraits.Current.CombinesGoldAndExperience;
        if (isCombined) yield return SetRewardedByRowDetails(stats, didMyPlayerWin);
        // The combined receipt has already covered gold and experience, so Stages, and with it any
        // override, counts only when they are separate.
        IEnumerable<(string Item, string Header, string Total)> receipts = isCombined ? [Gems] : Stages.Append(Gems);
        foreach (var (item, header, total) in receipts)
        {
            int earned = stats.GetAllEarned(item);
            // An item with nothing earned gets no receipt and no pause.
            if (earned <= 0) continue;
            m_SkipButton.Node.Active = !mIsSkipped;
            // The combined receipt or the one from the previous round may still hang there. The
            // last receipt is not torn off and stays visible.
            if (m_rewardRow.IsPrinted) yield return m_rewardRow.TearOff();
            yield return ShowReward(stats, item, didMyPlayerWin, header, total);
            // The coins fly while the sequence goes on, but the level bar is waited for.
            if (item == MatchRewards.kCoinKey) mCoins.ShowRewardCreditAnimation(mTotalIcon.Node.WorldPosition, earned);
            else if (item == MatchRewards.kXPKey) yield return m_levelInfoItem.ShowProgressAnim(earned);
            yield return Pause(kReceiptTime);
        }
        m_SkipButton.Node.Active = false;
    }

    /// <summary>Adds the rewards to the currency display and the level bar without printing a receipt.</summary>
    public IEnumerator ShowWithoutReceipt(GameEndDisplayStats stats, Vector2 from)
    {
        UnseenRewards.MarkRewardsShown();
        if (stats.GetAllEarned(MatchRewards.kCoinKey) is > 0 and var gold) mCoins.ShowRewardCreditAnimation(from, gold);
        // Runs even with 0 experience, unlike the coins, which need more than 0.
        yield return m_levelInfoItem.ShowProgressAnim(stats.GetAllEarned(MatchRewards.kXPKey));
    }

    /// <summary>Prints experience and gold on one receipt, and shows the player's new totals below.</summary>
    IEnumerator SetRewardedByRowDetails(GameEndDisplayStats stats, bool didWin)
    {
        List<(string For, string Experience, string Gold)> rows = [];
        // Rows follow the declaration order of GameEndReward.
        foreach (var reward in Enum.GetValues<GameEndReward>())
        {
            // The prize of an event has a receipt of its own.
            if (reward == GameEndReward.eSP || stats.GetRewardListFor(reward) is not { Count: > 0 }) continue;
            int experience = stats.GetEarnedValueFor(reward, MatchRewards.kXPKey);
            int gold = stats.GetEarnedValueFor(reward, MatchRewards.kCoinKey);
            rows.Add((HeaderOf(reward, MatchRewards.kXPKey, didWin), Signed(experience), Signed(gold)));
        }
        // With no rows, neither the receipt nor the totals below it appear.
        if (rows.Count == 0) yield break;
        mTotalIcon.Node.Active = false;
        m_SkipButton.Node.Active = !mIsSkipped;
        yield return m_rewardRow.ShowPlainRows(ScriptLocalization.Get("EARNED"), mGoldPile, rows);
        LoadPlayerProfieStats();
        // Can exceed the sum of the printed rows, because it includes the prize of an event: rows
        // of +40 and +10 with a prize of 100 credit 150.
        int totalGold = stats.GetAllEarned(MatchRewards.kCoinKey);
        if (totalGold > 0) mCoins.ShowRewardCreditAnimation(m_profileDataHolder.WorldPosition, totalGold);
        yield return m_levelInfoItem.ShowProgressAnim(stats.GetAllEarned(MatchRewards.kXPKey));
        yield return Pause(kTotalsTime);
        m_SkipButton.Node.Active = false;
    }

    void LoadPlayerProfieStats()
    {
        ShowStat(ProfileRewardType.eIq, ScriptLocalization.Get("TOTAL XP"), ProfileStats.Mine.GetXPPoints());
        ShowStat(ProfileRewardType.eCoin, QZ_UI_Screen_Strings.TOTAL_GOLD, ProfileStats.Mine.GetPlayerCoins());
    }

    /// <summary>
    /// Adds a new row to the holder on each call. The icon is picked by the number of the enum
    /// value, so m_rewardIcons must keep the order of ProfileRewardType. A value of 12500 is shown
    /// as 12,500.
    /// </summary>
    void ShowStat(ProfileRewardType type, string name, int value) => m_profileRow.Make(m_profileDataHolder).Get<ProfileStatsRow>()!
        .SetPlayerProfileStatsRow(name, value.ToString("N0", CultureInfo.InvariantCulture), m_rewardIcons[(int)type], kFadeTime);

    /// <summary>
    /// Gives +12 for 12, -5 for -5, and an empty cell for 0.
    /// </summary>
    static string Signed(int earned) => earned == 0 ? "" : earned.ToString("+0;-0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Passes no number of kills, so the default of 1 applies and the reward for kills is never
    /// listed as assists.
    /// </summary>
    static string HeaderOf(GameEndReward reward, string item, bool didWin)
    {
        var result = didWin ? GAME_END.WIN : GAME_END.LOST;
        return Util.ToTitleCaseMultipleWords(MatchRewards.GetHeaderTxtFor(reward, item, result));
    }

    IEnumerator ShowReward(GameEndDisplayStats stats, string item, bool didWin, string header, string total)
    {
        bool isGold = item == MatchRewards.kCoinKey;
        var icon = item switch
        {
            GameEndDisplayStats.GEM_KEY => IconManager.Instance.GetIconSprite(item)!,
            MatchRewards.kCoinKey => m_rewardIcons[(int)ProfileRewardType.eCoin],
            _ => m_rewardIcons[(int)ProfileRewardType.eIq],
        };
        // Drops reasons that earned none of this item but keeps the prize of an event: 50 for the
        // win, 0 for kills and a prize of 20 make two rows and a total of 70.
        var rows = (from reward in Enum.GetValues<GameEndReward>()
                    let earned = stats.GetEarnedValueFor(reward, item)
                    where earned != 0
                    select (HeaderOf(reward, item, didWin), earned)).ToList();
        mTotalIcon.Sprite = icon;
        mTotalIcon.Node.Active = true;
        // The totals of a combined receipt make way for the single total of this one.
        m_profileDataHolder.Active = false;
        mTotalTitle.Text = total;
        mTotalValue.Text = "0";
        yield return m_rewardRow.ShowRewardInfo(header, headerIcon: isGold ? mGoldPile : icon, rows, icon);
        int sum = rows.Sum(row => row.earned);
        QZ_SoundManager.Instance.PlayAudioClip("Cash_Bag");
        // Read only after the rows are printed, so pressing SKIP during printing also removes the
        // count.
        float countTime = mIsSkipped ? 0 : kCountTime;
        yield return Tween.Value(this, 0, sum, countTime, value => mTotalValue.Text = ((int)value).ToString(CultureInfo.InvariantCulture));
        // The count cuts off fractions, so the exact sum is written at the end.
        mTotalValue.Text = sum.ToString(CultureInfo.InvariantCulture);
        mTotalValue.Node.Punch(new(0.2f, 0.2f), time: 0.3f, swings: 2);
    }

    void OnSkipButtonClick()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mIsSkipped = true;
        // Lines printed from now on take no time, and IsSkipped of the row turns true, which also
        // makes tearing off instant. A wait that has already begun keeps its length.
        m_rewardRow.ChangeTweenDuration(cellDuration: 0, itemDuration: 0);
        m_SkipButton.Node.Active = false;
    }

    /// <summary>
    /// Checks mIsSkipped when the pause starts, so a press during a pause affects only the next
    /// one.
    /// </summary>
    object Pause(float seconds) => Wait.Seconds(mIsSkipped ? 0 : seconds);
}
