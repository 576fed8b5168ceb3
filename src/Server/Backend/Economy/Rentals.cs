namespace Server;

/// <summary>Rented outfits, which players wear like their own until the time is up.</summary>
public sealed class Rentals(PlayerRules rules, AccountRules limits)
{
    const string kPrefix = "rent_";

    /// <summary>How often the same outfit can be rented each day.</summary>
    public int PerDay => limits.Rental.Daily;

    public static bool IsRented(GameRecord game, string item) => game.Mods.Exists(mod => mod.Item == kPrefix + item);

    /// <summary>Rents an outfit to the player. Only one can be rented at a time, so the one before is taken back.</summary>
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

    /// <summary>Ends a rental without taking the outfit off, because the player has got it for good.</summary>
    public static void End(GameRecord game, string item) => game.Mods.RemoveAll(mod => mod.Item == kPrefix + item);

    /// <summary>Equips an item. If it is rented, stores which item it replaces, so that the player wears that again after the rental.</summary>
    public static void PutOn(GameRecord game, string slot, string item)
    {
        var before = game.Equipped.GetValueOrDefault(slot, "");
        if (before != item && game.Mods.Find(mod => mod.Item == kPrefix + item) is { } rental)
            rental.MadeRoom[slot] = before;
        game.Equipped[slot] = item;
    }

    /// <summary>
    /// Continues a rental or booster that ended too early because the server's date was wrong. Does nothing if the player now has the item for good or for
    /// longer.
    /// </summary>
    public static void Restore(GameRecord game, AppliedMod mod)
    {
        // Rented items count as owned, too. Only a shorter rental is worth replacing.
        var hasForGoodOrLonger = game.Owns(mod.AppliedTo) && !game.Mods.Exists(IsShorter);
        if (hasForGoodOrLonger)
            return;
        game.Mods.RemoveAll(IsShorter);
        game.Mods.Add(mod);
        GameRecord.AddOnce(game.Owned, mod.AppliedTo);

        // A shorter rental of the item may already run, such as an earlier one that has also been restored.
        bool IsShorter(AppliedMod other) => other.Item == mod.Item && other.Expires < mod.Expires;
    }

    /// <summary>Takes a rented item back. The player wears again what the item had replaced if they still own it, otherwise the default.</summary>
    public void TakeBack(GameRecord game, AppliedMod rental)
    {
        game.Owned.Remove(rental.AppliedTo);
        foreach (var (slot, worn) in game.Equipped.ToList())
        {
            if (worn != rental.AppliedTo)
                continue;
            if (rental.MadeRoom.TryGetValue(slot, out var before) && game.Owns(before))
                game.Equipped[slot] = before;
            else if (slot == GameRecord.kLooks)
                game.Equipped[slot] = game.ChosenHero; // Players look like their hero unless they choose otherwise.
            else
                game.Equipped[slot] = rules.NewPlayer.Equipped.GetValueOrDefault(slot, "");
        }
    }
}
