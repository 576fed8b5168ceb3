/*
 * Fills the pills of an event's card with its fee, the trophies for a win and the remaining time.
 * Show stores the event and redraws everything, and a change of the server's rules runs it again
 * with the stored event. The countdown keeps itself going by scheduling its own next run.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the entry fee of an event, the trophies for a win, and the time until the event ends.</summary>
public sealed class ModeStakes : Component
{
    const float kRefreshInterval = 1;
    const int kShownTimeUnits = 2;

    [Field] Node? mTrophyPill;
    [Field] Label? mTrophies;
    [Field] Node mFeePill = null!;
    [Field] Image mFeeIcon = null!;
    [Field] Label mFee = null!;
    [Field] Node? mTimePill;
    [Field] Label? mTime;

    GameEventEntryDetail? mEvent;

    protected override void OnEnabled() => MatchRules.ServerRulesChanged += Refresh;

    protected override void OnDisabled() => MatchRules.ServerRulesChanged -= Refresh;

    public void Show(GameEventEntryDetail? shown)
    {
        mEvent = shown;
        var fee = shown?.eventCustomData?.eventFee;
        // An event without a fee hides the pill, but a fee of 0 still shows it.
        mFeePill.Active = fee != null;
        if (fee != null)
        {
            mFeeIcon.Sprite = IconManager.Instance.GetIconSprite(fee.Type);
            mFee.Text = $"{fee.Value:0}";
        }
        if (mTrophyPill != null && mTrophies != null)
        {
            int trophies = shown == null ? 0 : TrophiesForAWin(shown, ProfileStats.Mine.GetTrophies());
            mTrophies.Text = $"+{trophies}";
            mTrophyPill.Active = trophies > 0;
        }
        ShowTimeLeft();
    }

    /// <summary>The trophies for a win, by the same tables that the server uses.</summary>
    public static int TrophiesForAWin(GameEventEntryDetail entry, int owned)
    {
        var rewards = MatchRules.Of<RewardRules>();
        var events = MatchRules.Of<EventStakes>();
        // RewardRules lists modes by enum member name, so renaming a GameMode member would stop it
        // from matching.
        string modeName = $"{(GameMode?)entry.eventCustomData?.Mode}";
        if (!rewards.TrophyModes.Contains(modeName)) return 0;
        string? rulesName = events.Events.FirstOrDefault(row => row.Id == entry.eventEntry?.Id)?.Rules;
        // If Win is 30 at the owned trophies and the event's factor is 2, the result is 60.
        return rewards.TrophiesFrom(owned).Win * events.TrophyFactorFor(rulesName);
    }

    void Refresh() => Show(mEvent);

    void ShowTimeLeft()
    {
        // Cancels the pending run first, so that repeated calls to Show don't leave several
        // countdowns running side by side.
        Unschedule(ShowTimeLeft);
        if (mTimePill == null || mTime == null) return;
        // A null event fails this pattern too, which hides the pill and ends the countdown, as
        // nothing schedules the next run.
        mTimePill.Active = mEvent is { IsIndefiniteEvent: false, HasEventEnded: false };
        if (!mTimePill.Active) return;
        mTime.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(mEvent!.eventEntry!.EndTime - VLSDKManager.ServerTimestamp), kShownTimeUnits);
        Schedule(ShowTimeLeft, kRefreshInterval);
    }
}
