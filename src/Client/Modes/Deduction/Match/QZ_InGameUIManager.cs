/*
 * Clears the screen at two strengths, both through the shared UIManager: a full sweep, used for
 * example when the local player enters a maze, and a narrow one that runs before the maze
 * announcement is queued.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Closes the panels that cover the map when something more urgent happens.</summary>
static class QZ_InGameUIManager
{
    internal static readonly IReadOnlyList<PopUp.Id> OverMap =
    [
        ScreenId.EmergencyMeetingPopupId, ScreenId.CameraRoomPopupId, ScreenId.AdminScreenPopupId, ScreenId.SabotageScreenId, ScreenId.MiniMapnPopupId,
        ScreenId.TaskSelectionPopupId,
    ];

    static UIManager Screens => UIManager.Instance;

    public static MeetingUI? GetMettingUIRef() => Screens.GetScreen<MeetingUI>(ScreenId.MeetingScreenId);

    public static void HideInMapUI()
    {
        foreach (var id in OverMap) Screens.CloseScreen(id);
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        // Does nothing as long as no action has been set in MatchTasks.
        MatchTasks.Close?.Invoke();
        QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>Closes popups that would cover an important overlay.</summary>
    public static void ClosePopupsForOverlay()
    {
        Screens.CloseScreen(ScreenId.TaskSelectionPopupId);
        // Settings are not in OverMap, so HideInMapUI leaves them open.
        Screens.CloseScreen(ScreenId.SettingScreen);
    }
}
