namespace Client;

/// <summary>Lets the player try out a hero in the practice arena.</summary>
static class HeroTrial
{
    public static void Start(IPlayerHero hero)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var game = GameManager.GetInstance();
        game.IsZombieMode = false;
        game.pWPlayerConfig = hero;
        game.QuorrelTryHeroScene();
    }
}
