namespace Client;

/// <summary>Steps that the hero screens share when they close.</summary>
static class HeroScreens
{
    /// <summary>Notifies the screens below that the equipped hero, its skin or its level may have changed.</summary>
    public static void NotifyChange()
    {
        GameActionManager.StarScreen.HeroUpgradeCallback?.Invoke();
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
    }

    /// <summary>Closes the hero screens. In the main menu, also opens the home screen again, so that it shows the current hero.</summary>
    public static void GoHome()
    {
        var stack = UIManager.Instance;
        PopUp.Id[] screens = [ScreenId.HeroProgressionScreenId, ScreenId.StarInfoScreenId, ScreenId.StarScreenId, ScreenId.HomeScreenId];
        foreach (var screen in screens)
            if (stack.GetScreen(screen) is not null) stack.CloseScreenById(screen.name);
        if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName) return;
        // Also closes the screens from which the hero screens were opened.
        MenuNavigation.CloseScreens();
        stack.QueuePush(ScreenId.HomeScreenId);
    }
}
