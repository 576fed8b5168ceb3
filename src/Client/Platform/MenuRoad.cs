using Protocol.Rooms;
using QZ_UIScreens;

namespace Client;

/// <summary>The way back to the menus for somebody who leaves a room to go on from there, as links and other devices ask him to.</summary>
static class MenuRoad
{
    const float kPatience = 20;

    static GameManager Game => GameManager.GetInstance();

    static bool IsAtHome => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

    /// <summary>He has a seat in a room that waits for its match.</summary>
    public static bool IsInLobby => QZ_UtilityClass.IsLobbyScene(Scenes.Active) && Game.SFS.IsConnectedToGameRoom();

    /// <summary>A match runs in which others count on the player.</summary>
    public static bool IsInMatch => !IsAtHome && !QZ_UtilityClass.IsLobbyScene(Scenes.Active) && Game.SFS.IsConnectedToGameRoom();

    /// <summary>The player sits in the room with that code already.</summary>
    public static bool IsIn(string? room) => !string.IsNullOrEmpty(room) && Game.SFS.IsConnectedToGameRoom() && Game.GameData.GetRoomCode() == room;

    /// <summary>Over when the menus are open and nothing loads any more.</summary>
    public static async Task GoHome()
    {
        if (IsAtHome) return;
        CloseScreens();
        var args = new ScreenNavigationArgs(
            true, ScreenId.HomeScreenId)
        { shouldLeaveGameLobby = true, leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE };
        if (IsInMatch) Game.QuitMatch(args, goHome: true);
        else QZUIManager.Instance.GoHome(args);
        await Opened();
    }

    /// <summary>From the end of an event's match to the page of that event, if it is still listed.</summary>
    public static async Task GoToEvent(string id)
    {
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId) { shouldLeaveGameLobby = true });
        await Opened();
        if (GameEventManager.GetInstance()?.GetEventDetails(id) != null) EventSeasonDetailScreen.Open(id, ScreenId.HomeScreenId);
    }

    /// <summary>For somebody who comes from outside: the place to which he is led opens over home, or over the lobby, and over nothing else.</summary>
    public static async Task ClearTheWay()
    {
        CloseScreens();
        if (!IsAtHome) return;
        if (!UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
        await Opened();
    }

    /// <summary>All but home. They would stay open behind it, or over the place to which the player is led.</summary>
    public static void CloseScreens()
    {
        var open = new List<PopUp>();
        while (UIManager.Instance.GetScreen(open.Count) is { } screen) open.Add(screen);
        foreach (var screen in open)
            if (!IsAtHome || (screen.id != ScreenId.HomeScreenId && screen.id != ScreenId.ScreenBgId)) UIManager.Instance.CloseScreenById(screen.id.name);
    }

    static async Task Opened()
    {
        double end = Clock.AppNow + kPatience;
        while (!IsOpen && Clock.AppNow < end) await Task.Yield();
    }

    static bool IsOpen => IsAtHome && UIManager.Instance is { IsBusy: false, IsLoading: false } screens && screens.GetTopScreen() != null;
}
