namespace Client;

/// <summary>Lets the player try a hero before he has him.</summary>
static class HeroTrial
{
    public static void Start(IPlayerHero hero)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        ToastMessageHandler.Instance?.ShowToastmessage("COMING SOON");
    }
}
