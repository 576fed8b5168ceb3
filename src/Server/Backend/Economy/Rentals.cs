namespace Server;

/// <summary>Outfits on loan: worn like owned ones until their time is up.</summary>
public sealed class Rentals(PlayerRules rules, AccountRules limits)
{
    const string kPrefix = "rent_";

    /// <summary>How often a day the same outfit can be borrowed.</summary>
    public int PerDay => limits.Rental.Daily;

    public static bool IsRented(GameRecord game, string item) => game.Mods.Exists(mod => mod.Item == kPrefix + item);

    /// <summary>One thing at a time: the one before goes back.</summary>
    public void Begin(GameRecord game, string item, long now)
    {
        foreach (var earlier in game.Mods.FindAll(mod => mod.Item.StartsWith(kPrefix, StringComparison.Ordinal)))
        {
            game.Mods.Remove(earlier);
            TakeBack(game, earlier);
        }
        game.Mods.Add(new AppliedMod { Item = kPrefix + item, AppliedTo = item, Expires = now + limits.Rental.Seconds, Quantity = 1 });
        GameRecord.AddOnce(game.Owned, item);
    }

    /// <summary>Ends a rental without taking the outfit off, because it was bought.</summary>
    public static void End(GameRecord game, string item) => game.Mods.RemoveAll(mod => mod.Item == kPrefix + item);

    /// <summary>Puts on what the player may wear, and remembers what a rented thing takes the place of.</summary>
    public static void PutOn(GameRecord game, string slot, string item)
    {
        if (game.Equipped.GetValueOrDefault(slot, "") is var before && before != item && game.Mods.Find(mod => mod.Item == kPrefix + item) is { } rental)
            rental.MadeRoom[slot] = before;
        game.Equipped[slot] = item;
    }

    /// <summary>Gives again what a wrong date had ended, unless it was bought or begun anew meanwhile.</summary>
    public static void GoOn(GameRecord game, AppliedMod mod)
    {
        // an earlier one, which has really ended, may have been given again first
        var isLonger = game.Mods.RemoveAll(other => other.Item == mod.Item && other.Expires < mod.Expires) > 0;
        if (!isLonger && game.Owns(mod.AppliedTo))
            return;
        game.Mods.Add(mod);
        GameRecord.AddOnce(game.Owned, mod.AppliedTo);
    }

    /// <summary>Takes back what is over. The player wears again what he wore before; if that has gone too, his default things.</summary>
    public void TakeBack(GameRecord game, AppliedMod over)
    {
        game.Owned.Remove(over.AppliedTo);
        foreach (var (slot, worn) in game.Equipped.ToList())
        {
            if (worn != over.AppliedTo)
                continue;
            if (over.MadeRoom.TryGetValue(slot, out var before) && game.Owns(before))
                game.Equipped[slot] = before;
            else
                game.Equipped[slot] = slot == GameRecord.kLooks ? game.ChosenHero : rules.NewPlayer.Equipped.GetValueOrDefault(slot, "");
        }
    }
}
