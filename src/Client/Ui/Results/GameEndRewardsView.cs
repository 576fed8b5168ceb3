using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>The till that prints what a match has paid: first the gold, then the experience.</summary>
public class GameEndRewardsView : Component
{
    const float kHead = 142, kRow = 66, kLowRow = 56, kPrint = 0.25f, kBetween = 0.35f, kRings = 0.4f, kStands = 1.1f, kTear = 0.3f, kTornUp = 900;
    const int kHighRows = 3;

    [Field] Node mReceipt = null!;
    [Field] Label m_rewardHeaderTxt = null!;
    [Field] Image m_rewardHeaderIcon = null!;
    [Field] Template m_rewardRow = null!;
    [Field] Label mTotalTitle = null!;
    [Field] Label mTotalValue = null!;
    [Field] Image mTotalIcon = null!;
    [Field] Button m_SkipButton = null!;
    [Field] CoinFlight mCoins = null!;
    [Field] LevelProgressBar m_levelInfoItem = null!;
    [Field] Sprite mGold = null!, mGoldPile = null!, mExperience = null!;

    readonly List<Node> mRows = [];
    float mReceiptStands;

    /// <summary>He wants to get on.</summary>
    public bool mIsSkipped { get; private set; }

    /// <summary>What is counted out, in this order, and the words above and below it.</summary>
    protected virtual (string Item, string Header, string Total)[] Stages =>
        [(MatchRewards.kCoinKey, QZ_UI_Screen_Strings.GOLD_EARNED, QZ_UI_Screen_Strings.TOTAL_GOLD),
            (MatchRewards.kExperienceKey, ScriptLocalization.Get("EARNED"), ScriptLocalization.Get("TOTAL XP"))];

    protected override void OnCreated()
    {
        mReceiptStands = mReceipt.Rect!.Position.Y;
        m_SkipButton.Tapped += OnSkipButtonClick;
        Clear();
    }

    /// <summary>The wallet has it all already: purse and bar begin without.</summary>
    public void SetLevelItemInfo(GameEndDisplayStats stats)
    {
        mCoins.Begin(stats.GetTotalGold());
        m_levelInfoItem.Begin(stats.GetTotalEarnedPointsFor(MatchRewards.kExperienceKey));
    }

    public IEnumerator ShowGameEndRewardView(GameEndDisplayStats stats, bool didMyPlayerWin)
    {
        foreach (var (item, header, total) in Stages)
        {
            int earned = stats.GetTotalEarnedPointsFor(item);
            if (earned <= 0) continue;
            m_SkipButton.Node.Active = !mIsSkipped;
            if (mRows.Count > 0) yield return TearOff();
            yield return Print(stats, item, didMyPlayerWin, header, total);
            if (item == MatchRewards.kCoinKey) mCoins.Fly(mTotalIcon.Node.WorldPosition, earned);
            else yield return m_levelInfoItem.Gain(earned);
            yield return Pause(kStands);
        }
        m_SkipButton.Node.Active = false;
    }

    IEnumerator Print(GameEndDisplayStats stats, string item, bool didWin, string header, string total)
    {
        bool isGold = item == MatchRewards.kCoinKey;
        var icon = isGold ? mGold : mExperience;
        var rows = Enum.GetValues<GameEndReward>().Select(reward => (Reward: reward, Earned: stats.GetEarnedValueFor(reward, item)))
            .Where(row => row.Earned != 0).ToList();
        float height = rows.Count > kHighRows ? kLowRow : kRow;
        m_rewardHeaderTxt.Text = header;
        (m_rewardHeaderIcon.Sprite, mTotalIcon.Sprite) = (isGold ? mGoldPile : icon, icon);
        mTotalTitle.Text = total;
        mTotalValue.Text = "0";
        mReceipt.Rect!.SizeTo(null, kHead, Time(kPrint));
        yield return Pause(kPrint);
        var result = didWin ? GAME_END.WIN : GAME_END.LOST;
        int sum = 0;
        foreach (var (index, (reward, earned)) in rows.Index())
        {
            var row = m_rewardRow.Make(mReceipt);
            row.Rect!.Position += new Vector2(0, -index * height);
            row.Get<ProfileStatsRow>()!.SetPlayerProfileStatsRow(Util.ToTitleCaseMultipleWords(MatchRewards.GetHeaderTxtFor(reward, item, result)),
                earned.ToString(CultureInfo.InvariantCulture), icon, Time(kPrint));
            mRows.Add(row);
            QZ_SoundManager.Instance.PlayAudioClip("Vault_Notch");
            mReceipt.Rect!.SizeTo(null, kHead + (index + 1) * height, Time(kPrint));
            sum += earned;
            yield return Pause(kBetween);
        }
        QZ_SoundManager.Instance.PlayAudioClip("Cash_Bag");
        yield return Tween.Value(this, 0, sum, Time(kRings), value => mTotalValue.Text = ((int)value).ToString(CultureInfo.InvariantCulture));
        mTotalValue.Text = sum.ToString(CultureInfo.InvariantCulture);
        mTotalValue.Node.Punch(new(0.2f, 0.2f), 0.3f, 2);
    }

    /// <summary>The first receipt goes up and away.</summary>
    IEnumerator TearOff()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        mReceipt.TurnTo(-12, kTear);
        yield return mReceipt.Rect!.SlideTo(null, mReceiptStands + kTornUp, Time(kTear)).With(Ease.InBack);
        Clear();
    }

    void Clear()
    {
        foreach (var row in mRows) row.Destroy();
        mRows.Clear();
        mReceipt.Angle = 0;
        mReceipt.Rect!.Position = mReceipt.Rect.Position with { Y = mReceiptStands };
        mReceipt.Rect.SizeDelta = mReceipt.Rect.SizeDelta with { Y = 0 };
        mTotalTitle.Text = mTotalValue.Text = "";
    }

    void OnSkipButtonClick()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mIsSkipped = true;
        m_SkipButton.Node.Active = false;
    }

    float Time(float usual) => mIsSkipped ? 0 : usual;
    object Pause(float usual) => Wait.Seconds(Time(usual));
}
