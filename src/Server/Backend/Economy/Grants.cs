using Api;

namespace Server;

/// <summary>Gives goods of any kind to players, and reports what they really got.</summary>
public sealed class Grants(AccountRules rules, Catalogue catalogue, HeroRules heroes,
    Crates crates, Levels levels, League league, SeasonPass pass, Random chance)
{
    public const string kGold = "gold";
    public const string kGem = "gem";
    public const string kPassPoints = "bppt";

    public Grant Give(GameRecord game, IEnumerable<Goods> goods, long now, Grant? into = null)
    {
        var grant = into ?? new Grant();
        foreach (var (id, quantity) in goods)
            Give(game, id, quantity, now, grant);
        return grant;
    }

    /// <summary>Gives a player the contents of a crate and counts the crate as opened.</summary>
    public Grant GiveCrate(GameRecord game, IEnumerable<Goods> contents, long now)
    {
        var heroesBefore = catalogue.Heroes.Count(hero => HeroRules.IsUnlocked(game, hero.Id));
        var grant = Give(game, contents, now);
        game.CrateLuck.Opened++;
        game.CountAction(Deeds.kCrates);
        var broughtHero = catalogue.Heroes.Count(hero => HeroRules.IsUnlocked(game, hero.Id)) > heroesBefore;
        game.CrateLuck.SinceNewHero = broughtHero ? 0 : game.CrateLuck.SinceNewHero + 1;
        return grant;
    }

    /// <summary>What a player gets instead of an item that they already have.</summary>
    public IEnumerable<Goods> InsteadOf(string item) =>
        rules.Duplicates[catalogue.Find(item)?.Rarity ?? "common"].Select(pay => new Goods(pay.Key, pay.Value));

    /// <summary>Whether the player already has an item that can be owned only once.</summary>
    public bool IsDuplicate(GameRecord game, string id)
    {
        if (catalogue.Find(id) is { Kind: "hero" })
            return HeroRules.IsUnlocked(game, id);
        return IsOwnedOnce(id) && game.Owns(id) && !Rentals.IsRented(game, id);
    }

    void Give(GameRecord game, string id, int quantity, long now, Grant grant)
    {
        var item = catalogue.Find(id);
        switch (item?.Kind)
        {
            case "gold" or "gem":
                Pay(game, item.Kind, quantity * item.Value, grant);
                break;
            case "token":
                GiveTokens(game, catalogue.HeroOfToken(id)!, quantity, grant);
                break;
            case "cards":
                GiveTokens(game, HeroOfCards(game, id), quantity, grant);
                break;
            case "crate":
                for (var i = 0; i < quantity; i++)
                    grant.Add(GiveCrate(game, crates.Draw(game, id), now));
                break;
            case "trophy":
                league.AddTrophies(game, quantity);
                grant.Rewards.Add(new Goods(id, quantity));
                break;
            case "xp":
                levels.AddExperience(game, quantity);
                grant.Rewards.Add(new Goods(id, quantity));
                break;
            case "points" or "sppt":
                grant.Rewards.Add(new Goods(kPassPoints, pass.AddPoints(game, quantity * item.Value, now)));
                break;
            case "bp":
                pass.BuyGolden(game, now);
                grant.Rewards.Add(new Goods(id, 1));
                break;
            case "bpts":
                for (var i = 0; i < quantity; i++)
                    pass.SkipLevel(game, now);
                grant.Rewards.Add(new Goods(id, quantity));
                break;
            case "discount" or "booster" or "immunity":
                Apply(game, id, quantity, now);
                grant.Rewards.Add(new Goods(id, quantity));
                break;
            case "pet":
                // Players can have several pets of one kind.
                game.Add(id, quantity);
                GameRecord.AddOnce(game.Owned, id);
                grant.Rewards.Add(new Goods(id, quantity));
                break;
            default:
                if (IsOwnedOnce(id))
                    GiveOnce(game, id, grant);
                else
                    Pay(game, id, quantity, grant);
                break;
        }
    }

    bool IsOwnedOnce(string id) =>
        id == Pets.kNoPet || catalogue.FindUpgrade(id) is not null
        || catalogue.Find(id)?.Kind is "hero" or "skin" or "hat" or "frame" or "emote" or "lobby" or "weapon" or "level" or "feat";

    static void Pay(GameRecord game, string currency, int amount, Grant grant)
    {
        game.Add(currency, amount);
        grant.Rewards.Add(new Goods(currency, amount));
    }

    /// <summary>Gives tokens of a hero, and also unlocks the hero if necessary. Tokens beyond those needed for the top level become gold.</summary>
    void GiveTokens(GameRecord game, Hero hero, int quantity, Grant grant)
    {
        if (!HeroRules.IsUnlocked(game, hero.Id))
            heroes.Unlock(game, hero.Id);
        var used = Math.Min(quantity, HeroRules.TokensWanted(game, hero));
        if (used > 0)
            Pay(game, hero.Token, used, grant);
        if (used == quantity)
            return;
        var rates = crates.Rules.MaxedTokensAsGold;
        Pay(game, kGold, (quantity - used) * rates.GetValueOrDefault(hero.Rarity, rates["common"]), grant);
    }

    /// <summary>
    /// Chooses the hero for a pack of cards: one that the player has, if possible one that still needs tokens. Players with none of the pack's heroes get
    /// the first.
    /// </summary>
    Hero HeroOfCards(GameRecord game, string cards)
    {
        var unlocked = pass.Rules.Cards[cards].Where(hero => HeroRules.IsUnlocked(game, hero)).ToList();
        if (unlocked.Exists(NeedsTokens))
            unlocked.RemoveAll(hero => !NeedsTokens(hero));
        var chosen = unlocked.Count > 0 ? unlocked[chance.Next(unlocked.Count)] : pass.Rules.Cards[cards][0];
        return catalogue.FindHero(chosen)!;

        bool NeedsTokens(string hero) => HeroRules.TokensWanted(game, catalogue.FindHero(hero)!) > 0;
    }

    /// <summary>Starts an effect that lasts for some time, such as a booster. If it is running already, it lasts longer.</summary>
    void Apply(GameRecord game, string id, int quantity, long now)
    {
        var timed = pass.Rules.Timed[id];
        var running = game.Mods.Find(mod => mod.Item == id);
        game.Mods.RemoveAll(mod => mod.Item == id);
        var start = Math.Max(now, running?.Expires ?? 0);
        // Clients look the effect up by `AppliedTo`, so it holds the item itself.
        game.Mods.Add(new AppliedMod { Item = id, AppliedTo = id, Quantity = timed.Quantity, Expires = start + timed.Seconds * quantity });
        GameRecord.AddOnce(game.Owned, id);
    }

    void GiveOnce(GameRecord game, string id, Grant grant)
    {
        if (IsDuplicate(game, id))
        {
            var instead = InsteadOf(id).ToList();
            foreach (var (currency, amount) in instead)
                game.Add(currency, amount);
            // The table replaces each item by a single currency.
            grant.Duplicates[id] = instead[0];
            return;
        }
        if (catalogue.FindHero(id) is not null)
            heroes.Unlock(game, id);
        Rentals.End(game, id);
        GameRecord.AddOnce(game.Owned, id);
        GameRecord.AddOnce(game.Unlocked, id);
        grant.Rewards.Add(new Goods(id, 1));
    }
}
