using Api;
using Client;
using QZ.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>The card for one day of the login calendar, pegged to a washing line.</summary>
public sealed class CalenderRewardItem : Component
{
    const string kTitleForDailyItemFormat = "DAY_NUM", kTitleForHourlyItemFormat = "HOUR_NUM";
    const float kSwingAngle = 6, kSwingTime = 0.7f, kStampScale = 1.4f, kStampTime = 0.25f, kShrinkTime = 0.3f, kShrunkScale = 0.6f;

    /// <summary>Width of the card on the washing line.</summary>
    [Field] float mWidth;
    [Field] Label m_dayCount = null!;
    [Field] Image m_rewardIcon = null!;
    [Field] Label m_rewardQuantity = null!;
    [Field] Label m_rewardNameTxt = null!;

    /// <summary>The figure that wears the reward. Shown instead of the icon if the reward can be worn.</summary>
    [Field] AvatarHolderWithBase m_rewardSpine = null!;
    [Field] Node? m_claimedIcon;
    [Field] Node? m_lockedIcon;
    [Field] DailyLoginCardSkinner m_DailyLoginCardSkinner = null!;

    float mRestAngle;

    public float Width => mWidth;

    /// <summary>World position from which a claimed reward flies to the currency display.</summary>
    public Vector2 RewardPlace => m_rewardIcon.Node.WorldPosition;

    public void InitializeCalenderRewardItem(CalendarType calendarType, VLCalendarRewardStatus day, bool isTodaysReward)
    {
        Node.Name = $"Day{day.TimeUnit + 1}";
        // Every second card tilts the other way.
        mRestAngle = day.TimeUnit % 2 == 0 ? Node.Angle : -Node.Angle;
        Node.Angle = mRestAngle;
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

    void SetRewardIcon(CalendarItemDetails calendarItemDetails)
    {
        var worn = calendarItemDetails.IsWearable ? Store.GetStoreItemById(calendarItemDetails.ItemReward.ItemId) : null;
        m_rewardSpine.Node.Active = worn != null;
        m_rewardIcon.Sprite = worn == null ? RewardLook.PictureOf(calendarItemDetails.ItemReward) : null;
        if (worn != null) m_rewardSpine.InitializeAvatarWithBase(worn, loop: false);
    }

    /// <summary>Lets the card swing on its peg, after a delay in seconds.</summary>
    public void SwingIn(float delay)
    {
        Node.Angle = mRestAngle + kSwingAngle;
        Node.TurnTo(mRestAngle, kSwingTime).After(delay).With(Ease.OutElastic);
    }

    /// <summary>Animates the check mark of a card whose reward has just been claimed.</summary>
    public void Stamp()
    {
        if (m_claimedIcon == null) return;
        m_claimedIcon.Scale = new(kStampScale);
        m_claimedIcon.ScaleTo(1, 1, kStampTime).With(Ease.OutBack);
    }

    /// <summary>Shrinks the card, before a card for a claimed day replaces it.</summary>
    public Tween Shrink() => Node.ScaleTo(kShrunkScale, kShrunkScale, kShrinkTime);

    static string GetDayCountTitle(CalendarType calendarType, VLCalendarRewardStatus day, bool isTodaysReward)
    {
        if (day.IsAvailable || isTodaysReward) return TODAY;
        string format = calendarType == CalendarType.Hourly ? kTitleForHourlyItemFormat : kTitleForDailyItemFormat;
        return ScriptLocalization.Format(format, day.TimeUnit + 1);
    }
}
