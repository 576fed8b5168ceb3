namespace Server;

/// <summary>What having a hero means in a player's record.</summary>
public sealed class HeroRules(PlayerRules rules)
{
    public const int kTopLevel = 10;

    public static bool IsUnlocked(GameRecord game, string hero) => game.Unlocked.Contains(hero);

    /// <summary>A hero's level is the one level item that is owned; 0 while he is missing.</summary>
    public static int LevelOf(GameRecord game, string hero)
    {
        for (var level = kTopLevel; level > 0; level--)
            if (game.Owns(LevelItem(hero, level)))
                return level;
        return 0;
    }

    /// <summary>Tokens that he still lacks on his way to the top.</summary>
    public static int TokensWanted(GameRecord game, Hero hero)
    {
        var level = LevelOf(game, hero.Id);
        var prices = hero.Tree.Values.Where(node => node.Level > level).SelectMany(node => node.Prices).Where(price => price.Currency == hero.Token);
        return Math.Max(0, (int)prices.Sum(price => price.Amount) - game.Coins(hero.Token));
    }

    public static string LevelItem(string hero, int level) => $"{hero}-{level}";

    /// <summary>Whose level that item is.</summary>
    public static string OfLevel(string item) => item[..Math.Max(0, item.LastIndexOf('-'))];

    public void Unlock(GameRecord game, string hero)
    {
        // Else he would be taken back with what was only rented.
        Rentals.End(game, hero);
        foreach (var item in rules.HeroUnlock.Unlocks)
            GameRecord.AddOnce(game.Unlocked, Named(item, hero));
        foreach (var item in rules.HeroUnlock.Owns)
            GameRecord.AddOnce(game.Owned, Named(item, hero));
    }

    static string Named(string item, string hero) => item.Replace("{hero}", hero).Replace("{n}", Catalogue.NumberOf(hero));
}
