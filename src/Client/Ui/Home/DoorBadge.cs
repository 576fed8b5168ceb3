using System.Globalization;
using VelMora;
using VelMora.Core;
using VelMora.UI;

namespace Client;

/// <summary>A badge on a button of the home screen. Shows how many things can be claimed behind it.</summary>
public sealed class DoorBadge : Component
{
    const int kMaxShown = 99;
    const float kPopTime = 0.3f, kPadding = 12;

    /// <summary>Counts the things behind each button, by its name. Called every second, so the functions only use cached data.</summary>
    static readonly Dictionary<string, Func<int>> sCounts = new()
    {
        ["Shop"] = () => GameManager.GetInstance().GameOfferManager?.GetFreeDailyOffersToClaim().Count ?? 0,
        ["Pass"] = () => TutorialManager.Instance?.IsTutorialInProgress() == true || !GameManager.GetInstance().UnlockBattelPass()
            ? 0 : GameManager.GetInstance().BattlePassManager.CanRewardBeClaimed(),
        ["Missions"] = () => GameManager.GetInstance().UnlockBattelPass() ? GameManager.GetInstance().BattlePassManager.MissionsToClaim : 0,
        ["Chat"] = () => InboxButton.UnreadCount,
        ["Friends"] = () => VLRequestManager.FriendRequestsReceivedCount,
        ["League"] = () => GameManager.GetInstance().TrophyLeagueManager.RewardsToClaim,
        ["Levels"] = () => LevelManager.Instance.CountRewardsToClaim(),
        ["Inbox"] = () => InboxButtonScript.UnreadCount,
        ["Gift"] = () => DailyGift.IsWaiting ? 1 : 0,
        ["Pets"] = () => PetGift.IsReady || HasFreePod ? 1 : 0,
        ["PetGift"] = () => PetGift.IsReady ? 1 : 0,
        ["Pods"] = () => HasFreePod ? 1 : 0,
        ["Spin"] = () => GameManager.GetInstance().GetSpinner(false)?.CurrentSpinStatus.GetCurrentSpinInfo() is { } spins ? spins.Total - spins.Used : 0,
    };

    [Field] string mDoor = "";

    /// <summary>Text to show in place of the number, or empty.</summary>
    [Field] string mText = "";
    [Field] Label mCount = null!;

    /// <summary>True if the player can hatch a pod, or claim one as the reward of a level.</summary>
    static bool HasFreePod =>
        GameManager.GetInstance().PlayerPetManager?.GetAllPods().Exists(pod => PodOffer.Of(pod).Kind is PodOfferKind.Hatch or PodOfferKind.LevelReward) == true;

    protected override void OnFirstFrame()
    {
        Node.Active = false;
        if (!sCounts.ContainsKey(mDoor)) return;
        Refresh();
        Schedule(Refresh, 1, 1);
    }

    void Refresh()
    {
        int count = sCounts[mDoor]();
        string number = count > kMaxShown ? $"{kMaxShown}+" : count.ToString(CultureInfo.InvariantCulture);
        mCount.Text = mText != "" ? mText : number;
        // The badge becomes wider for three characters.
        Rect.Size = Rect.Size with { X = count > kMaxShown ? mCount.WantedWidth + kPadding : Rect.Size.Y };
        if ((count > 0) == Node.Active) return;
        Node.Active = count > 0;
        Node.Scale = new(0.2f);
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
