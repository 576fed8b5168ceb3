using Api;
using Client;
using QZ.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>A day of the login calendar on its sheet of paper, pegged to the line.</summary>
public sealed class CalenderRewardItem : Component
{
    const string kTitleForDailyItemFormat = "DAY_NUM", kTitleForHourlyItemFormat = "HOUR_NUM";
    const float kSwing = 6, kSwingTime = 0.7f, kStamp = 1.4f, kStampTime = 0.25f, kShrink = 0.3f, kSmall = 0.6f;

    /// <summary>How much of the line it takes.</summary>
    [Field] float mWidth;
    [Field] Label m_dayCount = null!;
    [Field] Image m_rewardIcon = null!;
    [Field] Label m_rewardQuantity = null!;
    [Field] Label m_rewardNameTxt = null!;

    /// <summary>Shows what can be worn, in the picture's place.</summary>
    [Field] AvatarHolderWithBase m_rewardSpine = null!;
    [Field] Node? m_claimedIcon;
    [Field] Node? m_lockedIcon;
    [Field] DailyLoginCardSkinner m_DailyLoginCardSkinner = null!;

    float mHang;

    public float Width => mWidth;

    /// <summary>From where the reward flies off.</summary>
    public Vector2 RewardPlace => m_rewardIcon.Node.WorldPosition;

    public void InitializeCalenderRewardItem(CalendarType calendarType, VLCalendarRewardStatus day, bool isTodaysReward)
    {
        Node.Name = $"Day{day.TimeUnit + 1}";
        // one to the left, one to the right
        Node.Angle = mHang = day.TimeUnit % 2 == 0 ? Node.Angle : -Node.Angle;
        m_dayCount.Text = GetDayCountTitle(calendarType, day, isTodaysReward);
        SetCardUI(day);
    }

    void SetCardUI(VLCalendarRewardStatus day)
    {
        bool isLocked = !day.Claimed && !day.IsAvailable;
        if (m_lockedIcon != null) m_lockedIcon.Active = isLocked;
        m_DailyLoginCardSkinner.SetImageColorDataForProgressIcon(isLocked);
        if (day.Rewards is not [var reward, ..]) return;
        SetLoweSectionText(reward, day.Claimed);
        SetRewardIcon(new(reward));
    }

    void SetLoweSectionText(Reward reward, bool isClaimed)
    {
        m_rewardQuantity.Text = RewardLook.AmountOf(reward);
        m_rewardNameTxt.Text = isClaimed ? CLAIMED : RewardLook.NameOf(reward).ToUpperInvariant();
    }

    /// <summary>What can be worn is shown on a figure.</summary>
    void SetRewardIcon(CalendarItemDetails calendarItemDetails)
    {
        var worn = calendarItemDetails.IsWorn ? Store.GetStoreItemById(calendarItemDetails.ItemReward.ItemId) : null;
        m_rewardSpine.Node.Active = worn != null;
        m_rewardIcon.Sprite = worn == null ? RewardLook.PictureOf(calendarItemDetails.ItemReward) : null;
        if (worn != null) m_rewardSpine.InitializeAvatarWithBase(worn, false);
    }

    /// <summary>Swings in on its peg.</summary>
    public void SwingIn(float delay)
    {
        Node.Angle = mHang + kSwing;
        Node.TurnTo(mHang, kSwingTime).After(delay).With(Ease.OutElastic);
    }

    /// <summary>The check lands on what has just been taken.</summary>
    public void Stamp()
    {
        if (m_claimedIcon == null) return;
        m_claimedIcon.Scale = new(kStamp);
        m_claimedIcon.ScaleTo(1, 1, kStampTime).With(Ease.OutBack);
    }

    /// <summary>Makes room for the small sheet of a day that is over.</summary>
    public Tween Shrink() => Node.ScaleTo(kSmall, kSmall, kShrink);

    static string GetDayCountTitle(CalendarType calendarType, VLCalendarRewardStatus day, bool isTodaysReward) => day.IsAvailable || isTodaysReward
        ? TODAY
        : ScriptLocalization.Format(calendarType == CalendarType.Hourly ? kTitleForHourlyItemFormat : kTitleForDailyItemFormat, day.TimeUnit + 1);
}
