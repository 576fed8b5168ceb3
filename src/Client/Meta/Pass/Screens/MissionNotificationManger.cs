using System.Collections;
using Client;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>At home, shows and pays the missions that were finished and not yet claimed.</summary>
public sealed class MissionNotificationManger : Component
{
    const float kLooksEvery = 1, kAfterRefusal = 60;

    [Field] MissionNotification m_notification = null!;

    bool m_missionClaim;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        GameActionManager.PumblePassUIAction.HasMissionClaim = HasMissionToClaim;
        HideMissionNotification();
        Schedule(GetAllMissionInfo, kLooksEvery, kLooksEvery);
    }

    protected override void OnDisabled()
    {
        GameActionManager.PumblePassUIAction.HasMissionClaim = null;
        Unschedule(GetAllMissionInfo);
    }

    /// <summary>Only while the player looks at home, and not across what a friend has just asked.</summary>
    void GetAllMissionInfo()
    {
        if (m_missionClaim || !Game.ShowMissionAutoClaim() || UIManager.Instance is not { IsBusy: false } screens || screens.GetTopScreen() is not HomeScreen)
            return;
        if (QZPopUpManager.Instance?.IsInGameNotificationActive() == false) return;
        var missions = Game.BattlePassManager.Missions.FindAll(Game.BattlePassManager.CanClaimBattlePassMission);
        if (missions.Count > 0) Run(ShowMissionNotfication(missions));
    }

    bool HasMissionToClaim() => m_missionClaim;
    void HideMissionNotification() => m_notification.Node.Active = m_missionClaim = false;

    IEnumerator ShowMissionNotfication(List<IMission> missions)
    {
        m_missionClaim = m_notification.Node.Active = true;
        yield return m_notification.Show(missions);
        HideMissionNotification();
        yield return Wait.Until(() => UIManager.Instance.GetTopScreen() is not HomeScreen { IsHandAtRest: false });
        // what he has opened meanwhile is not covered: he hears of it when he returns
        if (UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() is HomeScreen) BattlePassRewardPopup.WhenDue()?.Invoke();
        if (!Game.BattlePassManager.IsMissionAvailableToClaim()) yield break;
        // what can't be paid now would come down again and again
        Unschedule(GetAllMissionInfo);
        Schedule(GetAllMissionInfo, kAfterRefusal, kLooksEvery);
    }
}
