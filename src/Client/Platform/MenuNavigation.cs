using Protocol.Rooms;
using QZ_UIScreens;

namespace Client;

/// <summary>Leads the player from a room back to the menus, before a link or another screen is opened there.</summary>
static class MenuNavigation
{
    /// <summary>Seconds to wait for the menus to open.</summary>
    const float kMenuTimeout = 20;

    static GameManager Game => GameManager.GetInstance();

    static bool IsAtHome => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

    public static bool IsInLobby => QZ_UtilityClass.IsLobbyScene(Scenes.Active) && Game.SFS.IsConnectedToGameRoom();

    public static bool IsInMatch => !IsAtHome && !QZ_UtilityClass.IsLobbyScene(Scenes.Active) && Game.SFS.IsConnectedToGameRoom();

    /// <summary>Whether the player is in the room with that code already.</summary>
    public static bool IsIn(string? room) => !string.IsNullOrEmpty(room) && Game.SFS.IsConnectedToGameRoom() && Game.GameData.GetRoomCode() == room;

    /// <summary>Leaves the room, closes all screens and waits for the menus. Does nothing at home.</summary>
    public static async Task GoHome()
    {
        if (IsAtHome) return;
        CloseScreens();
        var args = new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE,
        };
        if (IsInMatch) Game.QuitMatch(args, goHome: true);
        else QZUIManager.Instance.GoHome(args);
        await WaitForMenus();
    }

    /// <summary>Leaves the results of a match and opens the page of its event, if the event is still listed.</summary>
    public static async Task GoToEvent(string id)
    {
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId) { shouldLeaveGameLobby = true });
        await WaitForMenus();
        if (GameEventManager.GetInstance()?.GetEventDetails(id) != null) EventSeasonDetailScreen.Open(id, ScreenId.HomeScreenId);
    }

    /// <summary>
    /// Closes the open screens before a link from outside the game is followed, so that the link's destination opens directly above the home screen or the
    /// lobby.
    /// </summary>
    public static async Task PrepareForLink()
    {
        CloseScreens();
        if (!IsAtHome) return;
        if (!UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
        await WaitForMenus();
    }

    /// <summary>Closes all screens except the home screen.</summary>
    public static void CloseScreens()
    {
        var open = new List<PopUp>();
        for (int index = 0; UIManager.Instance.GetScreen(index) is { } screen; index++) open.Add(screen);
        foreach (var screen in open)
        {
            bool staysOpen = IsAtHome && (screen.id == ScreenId.HomeScreenId || screen.id == ScreenId.ScreenBgId);
            if (!staysOpen) UIManager.Instance.CloseScreenById(screen.id.name);
        }
    }

    static async Task WaitForMenus()
    {
        double end = Clock.AppNow + kMenuTimeout;
        while (!AreMenusOpen && Clock.AppNow < end) await Task.Yield();
    }

    static bool AreMenusOpen => IsAtHome && UIManager.Instance is { IsBusy: false, IsLoading: false } screens && screens.GetTopScreen() != null;
}
