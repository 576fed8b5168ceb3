namespace Client;

/// <summary>Lets the player try a hero before he has him.</summary>
static class HeroTrial
{
    public static void Start(IPlayerHero hero)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var game = GameManager.GetInstance();
        (game.IsZombieMode, game.pWPlayerConfig) = (false, hero);
        game.QuorrelTryHeroScene();
    }
}
