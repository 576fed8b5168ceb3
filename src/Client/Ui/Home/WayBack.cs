namespace Client;

/// <summary>Leads out of a full screen to the menu from which the player came.</summary>
public static class WayBack
{
    static readonly PopUp.Id[] sMenus = [ScreenId.HomeScreenId, ScreenId.MainEntryScreenId, ScreenId.FriendsScreenId, ScreenId.EventLeaderBoardScreenId];

    static readonly PlayerOwned<PopUp.Id> sLast = new(() => ScreenId.HomeScreenId);

    /// <summary>Home and the entry screen, when they are in front.</summary>
    internal static void Remember(PopUp.Id menu) => sLast.Value = menu;

    /// <summary>Opens that menu in place of the screen in front; nothing where one lies open behind it, or in a lobby or match.</summary>
    public static void ToMenu()
    {
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName && !Array.Exists(sMenus, UIManager.Instance.IsOpen))
            UIManager.Instance.QueuePush(sLast.Value, shouldHideCurrentScreen: true);
    }
}
