using System.Collections;
using Client;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>Announces finished missions on the home screen, and claims their rewards.</summary>
public sealed class MissionNotificationManger : Component
{
    const float kCheckInterval = 1, kRetryDelay = 60;

    [Field] MissionNotification m_notification = null!;

    /// <summary>True while finished missions are being announced.</summary>
    bool m_missionClaim;

    static GameManager Game => GameManager.GetInstance();
    static bool IsHomeInFront => UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() is HomeScreen;

    /// <summary>True if the player seems to be about to press a button on the home screen.</summary>
    static bool IsAboutToPress => UIManager.Instance.GetTopScreen() is HomeScreen { IsPointerAtRest: false };

    protected override void OnEnabled()
    {
        GameActionManager.PumblePassUIAction.HasMissionClaim = HasMissionToClaim;
        HideMissionNotification();
        Schedule(GetAllMissionInfo, kCheckInterval, kCheckInterval);
    }

    protected override void OnDisabled()
    {
        GameActionManager.PumblePassUIAction.HasMissionClaim = null;
        Unschedule(GetAllMissionInfo);
    }

    /// <summary>Announces unclaimed missions if the home screen is in front and shows no other notification.</summary>
    void GetAllMissionInfo()
    {
        if (m_missionClaim) return;
        bool isPassUnlocked = Game.ShowMissionAutoClaim();
        if (!isPassUnlocked || !IsHomeInFront) return;
        if (QZPopUpManager.Instance is { IsBannerShown: true }) return;
        var missions = Game.BattlePassManager.Missions.FindAll(Game.BattlePassManager.CanClaimBattlePassMission);
        if (missions.Count > 0) Run(ShowMissionNotfication(missions));
    }

    /// <summary>Despite its name, true only while finished missions are being announced.</summary>
    bool HasMissionToClaim() => m_missionClaim;
    void HideMissionNotification() => m_notification.Node.Active = m_missionClaim = false;

    IEnumerator ShowMissionNotfication(List<IMission> missions)
    {
        m_missionClaim = m_notification.Node.Active = true;
        // This also claims the rewards.
        yield return m_notification.Show(missions);
        HideMissionNotification();
        // From here on, GetAllMissionInfo can start the next announcement, even while this routine still waits.
        yield return Wait.Until(() => !IsAboutToPress);
        // If the player has opened another screen, the new level is announced when they return.
        if (IsHomeInFront) BattlePassRewardPopup.WhenDue()?.Invoke();
        if (!Game.BattlePassManager.IsMissionAvailableToClaim()) yield break;
        // Waits before the next attempt, or missions that can't be claimed would be announced again and again.
        Unschedule(GetAllMissionInfo);
        Schedule(GetAllMissionInfo, kRetryDelay, kCheckInterval);
    }
}
