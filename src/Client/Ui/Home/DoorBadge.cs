using System.Globalization;
using VelMora;
using VelMora.Core;
using VelMora.UI;

namespace Client;

/// <summary>The badge on a door of the home screen: how many things can be taken behind it now.</summary>
public sealed class DoorBadge : Component
{
    const int kMost = 99;
    const float kPopTime = 0.3f, kBesideCount = 12;

    /// <summary>One line for each door; asked every second, so it must answer from what is known already.</summary>
    static readonly Dictionary<string, Func<int>> sWaiting = new()
    {
        ["Shop"] = () => GameManager.GetInstance().GameOfferManager?.GetFreeDailyOffersToClaim().Count ?? 0,
        ["Pass"] = () => TutorialManager.Instance?.IsTutorialInProgress() == true || !GameManager.GetInstance().UnlockBattelPass()
            ? 0 : GameManager.GetInstance().BattlePassManager.CanRewardBeClaimed(),
        ["Missions"] = () => GameManager.GetInstance().UnlockBattelPass() ? GameManager.GetInstance().BattlePassManager.MissionsToClaim : 0,
        ["Chat"] = () => InboxButton.Waiting,
        ["Friends"] = () => VLRequestManager.FriendRequestsReceivedCount,
        ["League"] = () => GameManager.GetInstance().TrophyLeagueManager.RewardsToClaim,
        ["Levels"] = () => LevelManager.Instance.CountRewardsToClaim(),
        ["Inbox"] = () => InboxButtonScript.Waiting,
        ["Gift"] = () => DailyGift.IsWaiting ? 1 : 0,
        ["Pets"] = () => PetGift.IsReady || HasFreePod ? 1 : 0,
        ["PetGift"] = () => PetGift.IsReady ? 1 : 0,
        ["Pods"] = () => HasFreePod ? 1 : 0,
        ["Spin"] = () => GameManager.GetInstance().GetSpinner(false)?.CurrentSpinStatus.GetCurrentSpinInfo() is { } spins ? spins.Total - spins.Used : 0,
    };

    [Field] string mDoor = "";

    /// <summary>In place of the number.</summary>
    [Field] string mText = "";
    [Field] Label mCount = null!;

    /// <summary>One to hatch, or one that a level has brought.</summary>
    static bool HasFreePod =>
        GameManager.GetInstance().PlayerPetManager?.GetAllPods().Exists(pod => PodOffer.Of(pod).Way is PodWay.Hatch or PodWay.LevelReward) == true;

    protected override void OnFirstFrame()
    {
        Node.Active = false;
        if (!sWaiting.ContainsKey(mDoor)) return;
        Refresh();
        Schedule(Refresh, 1, 1);
    }

    void Refresh()
    {
        int waiting = sWaiting[mDoor]();
        mCount.Text = mText != "" ? mText : waiting > kMost ? $"{kMost}+" : waiting.ToString(CultureInfo.InvariantCulture);
        // three signs make the badge wider
        Rect.Size = Rect.Size with { X = waiting > kMost ? mCount.WantedWidth + kBesideCount : Rect.Size.Y };
        if ((waiting > 0) == Node.Active) return;
        Node.Active = waiting > 0;
        Node.Scale = new(0.2f);
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
