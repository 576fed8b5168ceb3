using Api;

namespace Server;

/// <summary>Upgrades heroes along their trees. A step is open once the player has taken a step that leads to it. Levels also cost tokens of the hero.</summary>
public sealed class Upgrades(Catalogue catalogue)
{
    public ErrorCode Buy(GameRecord game, UpgradeNode node, string currency)
    {
        var hero = catalogue.FindHero(node.Hero)!;
        if (!IsOpen(game, hero, node))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        // The request names one of the currencies, but the player pays all prices.
        if (!node.Prices.Any(price => price.Currency == currency))
            return ErrorCode.PurchaseMakePurchaseInvalidCost;
        if (node.Prices.FirstOrDefault(price => game.Coins(price.Currency) < price.Amount) is { } missing)
            return missing.Currency == hero.Token ? ErrorCode.PurchaseMakePurchaseInsufficientCard : ErrorCode.PurchaseMakePurchaseInsufficientCurrency;

        foreach (var price in node.Prices)
            game.Add(price.Currency, -(int)price.Amount);
        if (IsLevel(hero, node))
            RaiseLevel(game, hero, node.Level);
        GameRecord.AddOnce(game.Owned, node.Item);
        foreach (var item in node.Unlocks.Keys)
        {
            Rentals.End(game, item);
            GameRecord.AddOnce(game.Owned, item);
        }
        foreach (var mod in node.Mods)
            AddEffect(game, mod, TargetOf(hero, mod));
        game.CountAction(Deeds.kUpgrades);
        return ErrorCode.Success;
    }

    /// <summary>Whether there is an upgrade that the player could buy now if they had enough gold.</summary>
    public bool IsAnyOpen(GameRecord game) =>
        catalogue.Heroes.Any(hero => hero.Tree.Values.Any(node => HasTokensFor(game, hero, node) && IsOpen(game, hero, node)));

    static bool HasTokensFor(GameRecord game, Hero hero, UpgradeNode node) =>
        node.Prices.Where(price => price.Currency == hero.Token).All(price => game.Coins(hero.Token) >= price.Amount);

    static bool IsOpen(GameRecord game, Hero hero, UpgradeNode node)
    {
        if (!HeroRules.IsUnlocked(game, hero.Id) || IsReached(game, hero, node))
            return false;
        return hero.Tree.Values.Any(before => IsReached(game, hero, before) && Leads(hero, before, node));
    }

    /// <summary>
    /// Whether the player has this upgrade. Of a hero's levels the player owns only the highest one, but those below it count, too.
    /// </summary>
    static bool IsReached(GameRecord game, Hero hero, UpgradeNode node) =>
        IsLevel(hero, node) ? node.Level <= HeroRules.LevelOf(game, hero.Id) : game.Owns(node.Item);

    static bool IsLevel(Hero hero, UpgradeNode node) => node.Item == HeroRules.LevelItem(hero.Id, node.Level);

    static bool Leads(Hero hero, UpgradeNode before, UpgradeNode to) => before.Next.Any(key => hero.Tree[key].Item == to.Item);

    /// <summary>Removes the item of the hero's old level, and equips the new one instead. With both, the client would go on showing the lower level.</summary>
    static void RaiseLevel(GameRecord game, Hero hero, int level)
    {
        var old = HeroRules.LevelItem(hero.Id, level - 1);
        game.Owned.Remove(old);
        foreach (var slot in game.Equipped.Where(slot => slot.Value == old).Select(slot => slot.Key).ToList())
            game.Equipped[slot] = HeroRules.LevelItem(hero.Id, level);
    }

    static string TargetOf(Hero hero, UpgradeMod mod) => mod.Target switch
    {
        "p" => hero.Weapons[0], // primary weapon
        "s" => hero.Weapons[1], // secondary weapon
        _ => hero.Id,
    };

    /// <summary>
    /// Adds the effect of an upgrade to the player's mods. All effects on the same stat of a hero or weapon are added up in one entry, since the client would
    /// read only the last of several.
    /// </summary>
    static void AddEffect(GameRecord game, UpgradeMod mod, string target)
    {
        var entry = game.Mods.Find(applied => applied.Item == mod.Id && applied.AppliedTo == target);
        if (entry is null)
        {
            entry = new AppliedMod { Item = mod.Id, AppliedTo = target };
            game.Mods.Add(entry);
        }
        // Effects of upgrades are stored in hundredths.
        entry.Quantity += (int)Math.Round(mod.Value * 100);
    }
}
