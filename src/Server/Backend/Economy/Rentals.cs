namespace Server;

/// <summary>Outfits on loan: worn like owned ones until their time is up.</summary>
public sealed class Rentals(PlayerRules rules)
{
    const string kPrefix = "rent_";

    /// <summary>How often a day the same outfit can be borrowed.</summary>
    public int PerDay => rules.Rental.Daily;

    public static bool IsRented(GameRecord game, string item) => game.Mods.Exists(mod => mod.Item == kPrefix + item);

    /// <summary>One thing at a time: the one before goes back.</summary>
    public void Begin(GameRecord game, string item, long now)
    {
        foreach (var earlier in game.Mods.FindAll(mod => mod.Item.StartsWith(kPrefix, StringComparison.Ordinal)))
        {
            game.Mods.Remove(earlier);
            TakeBack(game, earlier.AppliedTo);
        }
        game.Mods.Add(new AppliedMod { Item = kPrefix + item, AppliedTo = item, Expires = now + rules.Rental.Seconds, Quantity = 1 });
        GameRecord.AddOnce(game.Owned, item);
    }

    /// <summary>Ends a rental without taking the outfit off, because it was bought.</summary>
    public static void End(GameRecord game, string item) => game.Mods.RemoveAll(mod => mod.Item == kPrefix + item);

    /// <summary>Takes back what is over and puts the player's default things on again.</summary>
    public void TakeBack(GameRecord game, string item)
    {
        game.Owned.Remove(item);
        foreach (var (slot, worn) in game.Equipped.ToList())
            if (worn == item)
                game.Equipped[slot] = slot == GameRecord.kLooks ? game.ChosenHero : rules.NewPlayer.Equipped.GetValueOrDefault(slot, "");
    }
}
