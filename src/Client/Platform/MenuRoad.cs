using Protocol.Rooms;

namespace Client;

/// <summary>The way back to the menus for somebody who followed a link in a room.</summary>
static class MenuRoad
{
    const float kPatience = 20;

    static GameManager Game => GameManager.GetInstance();

    static bool IsAtHome => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

    /// <summary>A match runs in which others count on the player.</summary>
    public static bool IsInMatch => !IsAtHome && !QZ_UtilityClass.IsLobbyScene(Scenes.Active) && Game.SFS.IsConnectedToGameRoom();

    /// <summary>Over when the menus are open and nothing loads any more.</summary>
    public static async Task GoHome()
    {
        if (IsAtHome) return;
        var args = new ScreenNavigationArgs(
            true, ScreenId.HomeScreenId)
        { shouldLeaveGameLobby = true, leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE };
        if (IsInMatch) Game.QuitMatch(args, goHome: true);
        else QZUIManager.Instance.GoHome(args);
        double end = Clock.AppNow + kPatience;
        while (!IsOpen && Clock.AppNow < end) await Task.Yield();
    }

    static bool IsOpen => IsAtHome && UIManager.Instance is { IsBusy: false, IsLoading: false } screens && screens.GetTopScreen() != null;
}
