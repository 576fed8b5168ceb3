namespace Client;

/// <summary>Leads out of a full screen to where the player came from.</summary>
public static class WayBack
{
    static readonly PlayerOwned<PopUp.Id> sLast = new(() => ScreenId.HomeScreenId);

    /// <summary>Home and the entry screen, when they are in front.</summary>
    internal static void Remember(PopUp.Id menu) => sLast.Value = menu;

    /// <summary>What the screen lies over is seen again, or else the menu that has made room for it.</summary>
    public static void From(PopUp.Id screen)
    {
        UIManager.Instance.CloseScreenById(screen.name);
        ToMenu();
    }

    /// <summary>Opens that menu where nothing else is open; not in a lobby or match.</summary>
    public static void ToMenu()
    {
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName && !UIManager.Instance.ShowsAnything)
            UIManager.Instance.QueuePush(sLast.Value, shouldHideCurrentScreen: true);
    }
}
