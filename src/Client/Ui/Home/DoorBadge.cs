using System.Globalization;
using VelMora;
using VelMora.Core;
using VelMora.UI;

namespace Client;

/// <summary>A badge on a button or tab. Shows how many rewards, messages or requests are waiting behind it.</summary>
public sealed class DoorBadge : Component
{
    const int kMaxShown = 99;
    const float kRefreshInterval = 1, kPopFrom = 0.2f, kPopTime = 0.3f, kPadding = 12;

    /// <summary>Functions that count what is waiting behind a button, by the name in <see cref="mDoor"/>. They run every second.</summary>
    static readonly Dictionary<string, Func<int>> sCounts = new()
    {
        ["Shop"] = () => GameManager.GetInstance().GameOfferManager?.GetFreeDailyOffersToClaim().Count ?? 0,
        ["Pass"] = CountPassRewards,
        ["Missions"] = () => IsPassOpen ? GameManager.GetInstance().BattlePassManager.MissionsToClaim : 0,
        ["Chat"] = () => InboxButton.UnreadCount,
        ["Friends"] = () => VLRequestManager.FriendRequestsReceivedCount,
        ["League"] = () => GameManager.GetInstance().TrophyLeagueManager.RewardsToClaim,
        ["Levels"] = () => LevelManager.Instance.CountRewardsToClaim(),
        ["Inbox"] = () => InboxButtonScript.UnreadCount,
        ["Gift"] = () => DailyGift.IsWaiting ? 1 : 0,
        ["Pets"] = () => PetGift.CheckIfReady() || HasFreePod ? 1 : 0,
        ["PetGift"] = () => PetGift.CheckIfReady() ? 1 : 0,
        ["Pods"] = () => HasFreePod ? 1 : 0,
        ["Spin"] = CountSpins,
    };

    [Field] string mDoor = "";

    /// <summary>Text to show in place of the number, or empty.</summary>
    [Field] string mText = "";
    [Field] Label mCount = null!;

    /// <summary>True once the season pass is open to the player.</summary>
    static bool IsPassOpen => GameManager.GetInstance().UnlockBattelPass();

    /// <summary>True if the player can hatch a pod, or claim one as the reward of a level.</summary>
    static bool HasFreePod =>
        GameManager.GetInstance().PlayerPetManager?.GetAllPods().Exists(pod => PodOffer.Of(pod).Kind is PodOfferKind.Hatch or PodOfferKind.LevelReward) == true;

    protected override void OnFirstFrame()
    {
        Node.Active = false;
        if (!sCounts.ContainsKey(mDoor)) return;
        Refresh();
        // Also runs while the badge is hidden.
        Schedule(Refresh, kRefreshInterval, kRefreshInterval);
    }

    static int CountPassRewards()
    {
        bool isGuided = TutorialManager.Instance?.IsTutorialInProgress() == true;
        if (isGuided || !IsPassOpen) return 0;
        // Despite its name, CanRewardBeClaimed returns the number of rewards.
        return GameManager.GetInstance().BattlePassManager.CanRewardBeClaimed();
    }

    static int CountSpins()
    {
        if (GameManager.GetInstance().GetSpinner(force: false)?.CurrentSpinStatus.GetCurrentSpinInfo() is not { } spins) return 0;
        return spins.Total - spins.Used;
    }

    void Refresh()
    {
        int count = sCounts[mDoor]();
        string number = count > kMaxShown ? $"{kMaxShown}+" : count.ToString(CultureInfo.InvariantCulture);
        mCount.Text = mText != "" ? mText : number;
        // The badge is round, but wider for "99+".
        float width = count > kMaxShown ? mCount.WantedWidth + kPadding : Rect.Size.Y;
        Rect.Size = Rect.Size with { X = width };
        bool isShown = count > 0;
        if (isShown == Node.Active) return;
        Node.Active = isShown;
        // If the badge has just been hidden, nobody sees this.
        Node.Scale = new(kPopFrom);
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
