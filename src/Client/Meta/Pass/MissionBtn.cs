/*
 * Sets the button up on its first frame and shows a lock while the pass is closed to the player. A
 * tap is logged first, then handed to PumblePassBtn.Enter, which checks the connection and opens
 * the missions.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Button that opens the missions of the season pass.</summary>
public sealed class MissionBtn : Component
{
    [Field] CustomButtonView btn = null!;
    [Field] Node mLock = null!;

    protected override void OnFirstFrame()
    {
        btn.Init(text: "", AudioClipHandler.ClickDefault, OnMissionBtnClicked);
        bool isPassOpen = GameManager.GetInstance().UnlockBattelPass();
        // The lock is only a picture: a tap still reaches Enter, which then names the matches
        // needed.
        mLock.Active = !isPassOpen;
    }

    static void OnMissionBtnClicked()
    {
        LogMissionButtonClickEvent();
        PumblePassBtn.Enter(missions: true);
    }

    static void LogMissionButtonClickEvent() => QZGameAnalyticsDataHandler.LogUIInteractionEvent(
        "Click", QZGameAnalyticsDataHandler.GetGameScreenForTracking(GameManager.GetInstance().gameState), "Mission", "Mission_UI");
}
