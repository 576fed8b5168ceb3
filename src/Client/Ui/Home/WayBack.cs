namespace Client;

/// <summary>Leads from a screen that fills the window back to where the player came from.</summary>
public static class WayBack
{
    static readonly PlayerOwned<PopUp.Id> sLastMenu = new(() => ScreenId.HomeScreenId);

    /// <summary>Remembers the menu to return to. The home screen and the entry screen call it when they come to the front.</summary>
    internal static void Remember(PopUp.Id menu) => sLastMenu.Value = menu;

    /// <summary>Closes a screen. If nothing else is open then, the last menu opens again.</summary>
    public static void From(PopUp.Id screen)
    {
        UIManager.Instance.CloseScreenById(screen.name);
        ToMenu();
    }

    /// <summary>Opens the last menu if no other screen is open. Does nothing in a lobby or match.</summary>
    public static void ToMenu()
    {
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName && !UIManager.Instance.ShowsAnything)
            UIManager.Instance.QueuePush(sLastMenu.Value, shouldHideCurrentScreen: true);
    }
}
