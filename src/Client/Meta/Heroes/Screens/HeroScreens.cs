namespace Client;

/// <summary>The way out of all the hero screens at once.</summary>
static class HeroScreens
{
    /// <summary>Who lies below may show him as he was.</summary>
    public static void TellChange()
    {
        GameActionManager.StarScreen.HeroUpgradeCallback?.Invoke();
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
    }

    /// <summary>The home screen is opened anew, so that it shows the hero as he is now.</summary>
    public static void GoHome()
    {
        var stack = UIManager.Instance;
        foreach (var screen in (PopUp.Id[])[ScreenId.HeroProgressionScreenId, ScreenId.StarInfoScreenId, ScreenId.StarScreenId, ScreenId.HomeScreenId])
            if (stack.GetScreen(screen) is not null) stack.CloseScreenById(screen.name);
        if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName) return;
        // also what they were opened from
        MenuRoad.CloseScreens();
        stack.QueuePush(ScreenId.HomeScreenId);
    }
}
