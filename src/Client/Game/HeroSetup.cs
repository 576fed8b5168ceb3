namespace Client;

/// <summary>Builds what the game knows of heroes, once the player has signed in.</summary>
static class HeroSetup
{
    const string kDefaultHero = "IGS-1-1";

    public static void SetupHeroServices(this GameManager game, VLPlayerGame record)
    {
        if (game.HeroManager is not null) return;
        var tracker = new HeroSystemDataTracker();
        game.SkinManager = new SkinManager(PurchaseManager.Instance, tracker);
        game.HeroManager = new HeroService(game.SkinManager, tracker);
        game.ProgressionManager = new HeroProgression(game.HeroManager, tracker);
        game.HeroManager.AddBuilder(new PlayerStatsBuilder(game.ProgressionManager.GetMod));
        game.HeroManager.AddInventory(record);
        game.HeroManager.BotConfiguration.LoadBotData();
        if (game.HeroManager.CurrentHeroInventory?.GetEquippedHeroId() is null or "") game.EquipDefaultHero();
    }

    /// <summary>The hero that the player has chosen, as his record says now.</summary>
    public static void SetCurrentHeroInProfile(this GameManager game, VLPlayerGame record)
    {
        if (game.HeroManager is not { } heroes) return;
        heroes.AddInventory(record);
        heroes.CurrentHeroInventory?.Refresh();
    }

    static void EquipDefaultHero(this GameManager game)
    {
        if (game.HeroManager?.BuildHeroConfigWithHeroId(kDefaultHero) is { } hero) game.HeroManager.CurrentHeroInventory?.EquipHero(hero, null);
    }
}
