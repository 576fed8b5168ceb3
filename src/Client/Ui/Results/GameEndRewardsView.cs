using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>The till that prints what a match has paid: first the gold, then the experience.</summary>
public class GameEndRewardsView : Component
{
    const float kRings = 0.4f, kStands = 1.1f;

    [Field] GameEndRewardRow m_rewardRow = null!;
    [Field] Label mTotalTitle = null!;
    [Field] Label mTotalValue = null!;
    [Field] Image mTotalIcon = null!;
    [Field] Button m_SkipButton = null!;
    [Field] CoinFlight mCoins = null!;
    [Field] LevelProgressBar m_levelInfoItem = null!;
    [Field] Sprite mGold = null!, mGoldPile = null!, mExperience = null!;

    /// <summary>He wants to get on.</summary>
    public bool mIsSkipped { get; private set; }

    /// <summary>What is counted out, in this order, and the words above and below it.</summary>
    protected virtual (string Item, string Header, string Total)[] Stages =>
        [(MatchRewards.kCoinKey, QZ_UI_Screen_Strings.GOLD_EARNED, QZ_UI_Screen_Strings.TOTAL_GOLD),
            (MatchRewards.kXPKey, ScriptLocalization.Get("EARNED"), ScriptLocalization.Get("TOTAL XP"))];

    protected override void OnCreated()
    {
        m_SkipButton.Tapped += OnSkipButtonClick;
        mTotalTitle.Text = mTotalValue.Text = "";
    }

    /// <summary>The wallet has it all already: purse and bar begin without.</summary>
    public void SetLevelItemInfo(GameEndDisplayStats stats)
    {
        mCoins.Begin(stats.GetTotalGold());
        m_levelInfoItem.SetProgressBarAtPreviousXp(stats.GetTotalEarnedPointsFor(MatchRewards.kXPKey));
    }

    public IEnumerator ShowGameEndRewardView(GameEndDisplayStats stats, bool didMyPlayerWin)
    {
        foreach (var (item, header, total) in Stages)
        {
            int earned = stats.GetTotalEarnedPointsFor(item);
            if (earned <= 0) continue;
            m_SkipButton.Node.Active = !mIsSkipped;
            if (m_rewardRow.IsPrinted) yield return m_rewardRow.TearOff();
            yield return ShowReward(stats, item, didMyPlayerWin, header, total);
            if (item == MatchRewards.kCoinKey) mCoins.ShowRewardCreditAnimation(mTotalIcon.Node.WorldPosition, earned);
            else yield return m_levelInfoItem.ShowProgressAnim(earned);
            yield return Pause(kStands);
        }
        m_SkipButton.Node.Active = false;
    }

    IEnumerator ShowReward(GameEndDisplayStats stats, string item, bool didWin, string header, string total)
    {
        bool isGold = item == MatchRewards.kCoinKey;
        var icon = isGold ? mGold : mExperience;
        var result = didWin ? GAME_END.WIN : GAME_END.LOST;
        var rows = (from reward in Enum.GetValues<GameEndReward>()
                    let earned = stats.GetEarnedValueFor(reward, item)
                    where earned != 0
                    select (Util.ToTitleCaseMultipleWords(MatchRewards.GetHeaderTxtFor(reward, item, result)), earned)).ToList();
        mTotalIcon.Sprite = icon;
        (mTotalTitle.Text, mTotalValue.Text) = (total, "0");
        yield return m_rewardRow.ShowRewardInfo(header, isGold ? mGoldPile : icon, rows, icon);
        int sum = rows.Sum(row => row.earned);
        QZ_SoundManager.Instance.PlayAudioClip("Cash_Bag");
        yield return Tween.Value(this, 0, sum, mIsSkipped ? 0 : kRings, value => mTotalValue.Text = ((int)value).ToString(CultureInfo.InvariantCulture));
        mTotalValue.Text = sum.ToString(CultureInfo.InvariantCulture);
        mTotalValue.Node.Punch(new(0.2f, 0.2f), 0.3f, 2);
    }

    void OnSkipButtonClick()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mIsSkipped = true;
        m_rewardRow.ChangeTweenDuration(0, 0);
        m_SkipButton.Node.Active = false;
    }

    object Pause(float usual) => Wait.Seconds(mIsSkipped ? 0 : usual);
}
