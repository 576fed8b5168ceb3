using Protocol.Rooms;

namespace Client;

/// <summary>How to return to the main menu, and which screen to open there.</summary>
public struct ScreenNavigationArgs(bool showLoadingAnim, PopUp.Id? popupId = null)
{
    public bool showLoadingAnim = showLoadingAnim;
    public PopUp.Id? popupId = popupId;
    public PopUp.Data? data = null;
    public bool shouldLeaveGameLobby = false;
    public LeaveGameReason leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE;

    // The fields below are not used.
    public bool forceLoadScene = false;
    public bool shouldClosePreviousScreen = true;
    public string sceneAddress = "";
}
