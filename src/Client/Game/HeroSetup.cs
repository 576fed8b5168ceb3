/*
 * Builds the skin, hero and progression services from a player's record and stores them on
 * GameManager, where the other methods find them. SetupHeroServices has to run first: while
 * HeroManager is null, a new record or a reloaded file is silently ignored. After that, newer
 * records go through SetCurrentHeroInProfile and newer configuration files through ReloadHeroes.
 */
namespace Client;

/// <summary>Builds what the game knows of heroes, once the player has signed in.</summary>
static class HeroSetup
{
    const string kDefaultHero = "IGS-1-1";

    public static void SetupHeroServices(this GameManager game, VLPlayerGame record)
    {
        // A repeated call changes nothing, even if it brings a newer record.
        if (game.HeroManager is not null) return;
        var tracker = new HeroSystemDataTracker();
        // The order matters: heroes need the skins, progression needs the heroes, and the stats
        // builder needs progression's GetMod. One tracker is shared by all three.
        game.SkinManager = new SkinManager(PurchaseManager.Instance, tracker);
        game.HeroManager = new HeroService(game.SkinManager, tracker);
        game.ProgressionManager = new HeroProgression(game.HeroManager, tracker);
        game.HeroManager.AddBuilder(new PlayerStatsBuilder(game.ProgressionManager.GetMod));
        game.HeroManager.AddInventory(record);
        game.HeroManager.BotConfiguration.LoadBotData();
        // A missing inventory also counts as no hero, but then EquipDefaultHero has nothing to
        // equip it in.
        if (game.HeroManager.CurrentHeroInventory?.GetEquippedHeroId() is null or "") game.EquipDefaultHero();
    }

    /// <summary>The hero that the player has chosen, as his record says now.</summary>
    public static void SetCurrentHeroInProfile(this GameManager game, VLPlayerGame record)
    {
        if (game.HeroManager is not { } heroes) return;
        heroes.AddInventory(record);
        heroes.CurrentHeroInventory?.Refresh();
        // Read only after the refresh, and sent to the room server only while connected.
        if (game.SFS.IsConnected() && heroes.CurrentHeroInventory?.GetCurrentHero() is { } hero) game.SFS.UpdateHero(hero);
    }

    /// <summary>A newer file of heroes, weapons or skins has come.</summary>
    public static void ReloadHeroes(this GameManager game, string file)
    {
        if (game.HeroManager is not { } heroes) return;
        // Names must match exactly; any other file reloads nothing.
        switch (file)
        {
            case "heros": heroes.HeroConfiguration.LoadHeros(); break;
            case "herolevels": heroes.HeroConfiguration.LoadLevels(); break;
            case "zor_weapons": heroes.WeaponConfiguration.LoadWeapons(); break;
            case "zor_bullets": heroes.WeaponConfiguration.LoadBullets(); break;
            case "bots": heroes.BotConfiguration.LoadBotData(); break;
            case "skins": game.SkinManager?.Configuration.LoadSkins(); break;
        }
    }

    static void EquipDefaultHero(this GameManager game)
    {
        if (game.HeroManager?.BuildHeroConfigWithHeroId(kDefaultHero) is { } hero) game.HeroManager.CurrentHeroInventory?.EquipHero(hero, null);
    }
}
