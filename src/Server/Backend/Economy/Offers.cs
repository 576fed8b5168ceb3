using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Api;
using Protocol;

namespace Server;

/// <summary>The packs that a player can buy at the moment.</summary>
public sealed class Offers(OfferRules rules, Tasks tasks, SeasonPass pass, Grants grants, Catalogue catalogue, GameContent content)
{
    const string kIsCrate = "crateOffer", kCrate = "ccData";

    /// <summary>Fields in the data of a crate that tell what the crate surely or probably contains.</summary>
    static readonly string[] sPromises = ["prob", "cc", "gc", "gcc"];

    /// <summary>The packs that the player sees now.</summary>
    /// <param name="types">Types of the packs that are wanted; empty for all.</param>
    public IEnumerable<OfferDetail> Open(GameRecord game, IReadOnlyCollection<string> types, long now)
    {
        return rules.Offers.Where(offer => IsWanted(offer) && IsOpen(game, offer, now)).Select(offer => Describe(offer, now));

        bool IsWanted(OfferPack offer) => types.Count == 0 || types.Contains(offer.Attribute.Type);
    }

    public OfferPack? Find(string id) => rules.Offers.FirstOrDefault(offer => offer.OfferId == id);

    /// <summary>Whether the player can buy this pack now. One that belongs to a task can be bought once in each round of the task.</summary>
    public bool IsForSale(GameRecord game, OfferPack offer, long now)
    {
        if (offer.IsForAd || !IsOpen(game, offer, now))
            return false;
        return offer.Rules.Task is null || !tasks.IsClaimed(game, offer.Rules.Task, now);
    }

    public long EndOf(OfferPack offer, long now) => TimesOf(offer, now).End;

    /// <summary>Notes that the player has got a pack, for the limits on buying it and for missions.</summary>
    public void NoteSale(GameRecord game, OfferPack offer, long now)
    {
        if (!game.Offers.TryGetValue(offer.OfferId, out var history))
        {
            history = new OfferHistory();
            game.Offers[offer.OfferId] = history;
        }
        history.Bought++;
        history.BoughtAt = now;
        var isFree = offer.Packages.All(price => decimal.Parse(price.Cost, CultureInfo.InvariantCulture) == 0);
        if (isFree)
            game.CountAction(Deeds.kFreeOffers);
        if (offer.Rules.PerDay > 0)
            DailyCounts.Of(game, now).Increment(offer.OfferId);
        if (offer.Rules.Task is not null)
            tasks.Complete(game, offer.Rules.Task, now);
    }

    bool IsOpen(GameRecord game, OfferPack offer, long now)
    {
        var terms = offer.Rules;
        if (SellsPass(offer))
        {
            // The record was updated at the start of the call. This changes it only if a new season has begun since then.
            pass.UpdateSeason(game, now);
            return !game.Pass.IsGolden && LevelsIn(offer) <= pass.LevelsLeft(game);
        }
        if (!IsUseful(game, offer))
            return false;
        if (TurnsOf(offer) is { } turns)
            return CurrentOf(game, turns, now) == offer;
        if (terms.Once && game.Offers.GetValueOrDefault(offer.OfferId)?.Bought > 0)
            return false;
        var hasNoDailyLimit = terms.PerDay == 0;
        return hasNoDailyLimit || DailyCounts.Of(game, now)[offer.OfferId] < terms.PerDay;
    }

    /// <summary>
    /// Whether the pack suits the player's progress, and they can use all of it: no item is a duplicate, and they have or get each outfit's hero.
    /// </summary>
    bool IsUseful(GameRecord game, OfferPack offer)
    {
        var terms = offer.Rules;
        if (terms.From is { } from && game.Statistic(PlayerStatistics.MATCHES) < from.Matches)
            return false;
        if (terms.Until is { } until && game.Unlocked.Contains(until.Unlocked))
            return false;
        return offer.Goods.All(goods => !grants.IsDuplicate(game, goods.Id) && CanUse(game, offer, goods.Id));
    }

    /// <summary>Whether the player can use an item of the pack. Only outfits need a hero.</summary>
    bool CanUse(GameRecord game, OfferPack offer, string item)
    {
        if (catalogue.Find(item) is not { Kind: "skin" } outfit) return true;
        return outfit.For.All(hero => WillHave(game, offer, hero));
    }

    /// <summary>Whether the player has the hero, or gets the hero with the pack: tokens of a hero also unlock the hero.</summary>
    bool WillHave(GameRecord game, OfferPack offer, string hero) =>
        HeroRules.IsUnlocked(game, hero) || offer.Goods.Any(goods => goods.Id == catalogue.FindHero(hero)!.Token);

    OfferTurns? TurnsOf(OfferPack offer) => rules.Turns.FirstOrDefault(turns => turns.Offers.Contains(offer.OfferId));

    /// <summary>
    /// Of several packs that take turns, the one that the player can buy now; null if none is left. Buying it makes the next one available at once.
    /// </summary>
    OfferPack? CurrentOf(GameRecord game, OfferTurns turns, long now)
    {
        long round = now / turns.Lasts;
        int count = turns.Offers.Count;
        // Begins with the pack whose turn it is, and goes on to those that follow.
        for (int step = 0; step < count; step++)
        {
            var offer = Find(turns.Offers[(int)((round + step) % count)])!;
            long boughtAt = game.Offers.GetValueOrDefault(offer.OfferId)?.BoughtAt ?? 0;
            bool wasBoughtThisRound = boughtAt / turns.Lasts == round;
            if (!wasBoughtThisRound && IsUseful(game, offer))
                return offer;
        }
        return null;
    }

    /// <summary>Whether the pack contains the golden season pass, alone or with levels of it.</summary>
    bool SellsPass(OfferPack offer) => offer.Goods.Any(goods => goods.Id == pass.Rules.GoldenItem);

    int LevelsIn(OfferPack offer) => offer.Goods.Where(goods => catalogue.Find(goods.Id) is { Kind: "bpts" }).Sum(goods => goods.Quantity);

    (long Start, long End) TimesOf(OfferPack offer, long now)
    {
        if (SellsPass(offer))
            return (pass.Season(now).Start, pass.Season(now).End);
        if (TurnsOf(offer) is not { } turns)
            return (0, rules.Endless);
        var round = now / turns.Lasts;
        return (round * turns.Lasts, (round + 1) * turns.Lasts);
    }

    OfferDetail Describe(OfferPack offer, long now)
    {
        var (start, end) = TimesOf(offer, now);
        var detail = new OfferDetail
        {
            OfferId = offer.OfferId,
            StartTime = start,
            EndTime = end,
            Attribute = new OfferAttribute
            {
                Title = offer.Attribute.Title,
                Description = offer.Attribute.Description,
                Type = offer.Attribute.Type,
                SelectionMode = offer.Attribute.SelectionMode,
                Priority = offer.Attribute.Priority,
                IsConsumable = offer.Attribute.IsConsumable,
                DataAsJson = LookOf(offer),
            },
        };
        detail.Packages.Add(offer.Packages.Select(price => new OfferPackage
        {
            Currency = price.Currency,
            Cost = price.Cost,
            ProductId = price.ProductId,
            Quantity = price.Quantity,
        }));
        detail.Contents.Add(offer.Contents.Select(contents => new OfferContent
        {
            Quantity = 1,
            Rewards = { contents.Rewards.Select(reward => new Reward { ItemId = reward.ItemId, Quantity = reward.Quantity }) },
        }));
        return detail;
    }

    /// <summary>Data with which the client shows the offer. If it sells a crate, this includes what is promised about the crate.</summary>
    string LookOf(OfferPack offer)
    {
        var look = offer.Attribute.Data;
        if (!look.TryGetProperty(kIsCrate, out var isCrate) || !isCrate.GetBoolean())
            return look.GetRawText();
        var crate = content.Config("jsons/crates").GetProperty("crates").EnumerateArray()
            .First(known => known.GetProperty("id").GetString() == offer.Goods.First().Id);
        var data = JsonObject.Create(look)!;
        var promise = new JsonObject();
        foreach (var key in sPromises)
            promise[key] = JsonSerializer.SerializeToNode(crate.GetProperty(key));
        data[kCrate] = promise;
        return data.ToJsonString();
    }

    /// <summary>The price of the pack in this currency; -1 if it has none.</summary>
    public static int CostIn(OfferPack offer, string currency)
    {
        var price = offer.Packages.FirstOrDefault(price => price.Currency == currency);
        return price is null ? -1 : (int)decimal.Parse(price.Cost, CultureInfo.InvariantCulture);
    }
}
