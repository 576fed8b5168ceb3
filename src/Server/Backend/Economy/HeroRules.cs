namespace Server;

/// <summary>Unlocks heroes, and finds out from a player's record which heroes they have and at which level.</summary>
public sealed class HeroRules(PlayerRules rules)
{
    public const int kTopLevel = 10;

    public static bool IsUnlocked(GameRecord game, string hero) => game.Unlocked.Contains(hero);

    /// <summary>The hero's level, according to the level item that the player owns; 0 if they don't have the hero.</summary>
    public static int LevelOf(GameRecord game, string hero)
    {
        for (var level = kTopLevel; level > 0; level--)
            if (game.Owns(LevelItem(hero, level)))
                return level;
        return 0;
    }

    /// <summary>Tokens that the player still needs to bring the hero to the top level.</summary>
    public static int TokensWanted(GameRecord game, Hero hero)
    {
        var level = LevelOf(game, hero.Id);
        var prices = hero.Tree.Values.Where(node => node.Level > level).SelectMany(node => node.Prices).Where(price => price.Currency == hero.Token);
        return Math.Max(0, (int)prices.Sum(price => price.Amount) - game.Coins(hero.Token));
    }

    public static string LevelItem(string hero, int level) => $"{hero}-{level}";

    /// <summary>The hero to which a level item belongs; empty if no item is given.</summary>
    public static string OfLevel(string item) => item[..Math.Max(0, item.LastIndexOf('-'))];

    public void Unlock(GameRecord game, string hero)
    {
        // Otherwise the hero would be taken back at the end of the rental.
        Rentals.End(game, hero);
        foreach (var item in rules.HeroUnlock.Unlocks)
            GameRecord.AddOnce(game.Unlocked, WithHero(item, hero));
        foreach (var item in rules.HeroUnlock.Owns)
            GameRecord.AddOnce(game.Owned, WithHero(item, hero));
    }

    static string WithHero(string item, string hero) => item.Replace("{hero}", hero).Replace("{n}", Catalogue.NumberOf(hero));
}
