using Protocol.Rooms;

namespace Client;

/// <summary>How to go home, and what to open there.</summary>
public struct ScreenNavigationArgs(bool showLoadingAnim, PopUp.Id? popupId = null)
{
    public bool showLoadingAnim = showLoadingAnim;
    public PopUp.Id? popupId = popupId;
    public PopUp.Data? data = null;
    public bool shouldLeaveGameLobby = false;
    public LeaveGameReason leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE;

    // Nobody asks for these: home is always its own scene, loaded anew, and what opens there takes the place of what was open.
    public bool forceLoadScene = false;
    public bool shouldClosePreviousScreen = true;
    public string sceneAddress = "";
}
