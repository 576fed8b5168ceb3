using System.Globalization;
using Api;

namespace Server;

/// <summary>The packs that a player can buy at the moment.</summary>
public sealed class Offers(OfferRules rules, Tasks tasks, SeasonPass pass)
{
    public IEnumerable<OfferDetail> Open(GameRecord game, IReadOnlyCollection<string> types, long now) =>
        rules.Offers.Where(offer => (types.Count == 0 || types.Contains(offer.Attribute.Type)) && IsOpen(game, offer, now)).Select(offer => Describe(game, offer));

    public OfferPack? Find(string id) => rules.Offers.FirstOrDefault(offer => offer.OfferId == id);

    /// <summary>Can the player take this pack now? One behind a task can be taken once a round.</summary>
    public bool IsForSale(GameRecord game, OfferPack offer, long now) =>
        !offer.IsForClip && IsOpen(game, offer, now) && (offer.Rules.Task is null || !tasks.IsClaimed(game, offer.Rules.Task, now));

    public void Sold(GameRecord game, OfferPack offer, long now)
    {
        HistoryOf(game, offer, now).Bought++;
        if (offer.Rules.Task is not null)
            tasks.Complete(game, offer.Rules.Task, now);
    }

    bool IsOpen(GameRecord game, OfferPack offer, long now)
    {
        var terms = offer.Rules;
        if (offer.OfferId == pass.Rules.GoldenItem)
            return !pass.Progress(game, now).IsGolden;
        if (game.Statistic("gms") < (terms.From?.Matches ?? 0) || (terms.Until is { } until && game.Unlocked.Contains(until.Unlocked)))
            return false;
        var history = HistoryOf(game, offer, now);
        return !(terms.Once && history.Bought > 0) && (terms.Lasts == 0 || now < history.Since + terms.Lasts);
    }

    static OfferHistory HistoryOf(GameRecord game, OfferPack offer, long now)
    {
        if (!game.Offers.TryGetValue(offer.OfferId, out var history))
            game.Offers[offer.OfferId] = history = new OfferHistory { Since = now };
        return history;
    }

    OfferDetail Describe(GameRecord game, OfferPack offer)
    {
        var since = game.Offers.GetValueOrDefault(offer.OfferId)?.Since ?? 0;
        var detail = new OfferDetail
        {
            OfferId = offer.OfferId,
            StartTime = since,
            EndTime = offer.Rules.Lasts > 0 ? since + offer.Rules.Lasts : rules.Endless,
            Attribute = new OfferAttribute
            {
                Title = offer.Attribute.Title,
                Description = offer.Attribute.Description,
                Type = offer.Attribute.Type,
                SelectionMode = offer.Attribute.SelectionMode,
                Priority = offer.Attribute.Priority,
                IsConsumable = offer.Attribute.IsConsumable,
                DataAsJson = offer.Attribute.Data.GetRawText(),
            },
        };
        detail.Packages.Add(offer.Packages.Select(price => new OfferPackage { Currency = price.Currency, Cost = price.Cost, ProductId = price.ProductId, Quantity = price.Quantity }));
        detail.Contents.Add(offer.Contents.Select(contents => new OfferContent
        {
            Quantity = 1,
            Rewards = { contents.Rewards.Select(reward => new Reward { ItemId = reward.ItemId, Quantity = reward.Quantity }) },
        }));
        return detail;
    }

    public static int CostIn(OfferPack offer, string currency) =>
        offer.Packages.FirstOrDefault(price => price.Currency == currency) is { } price ? (int)decimal.Parse(price.Cost, CultureInfo.InvariantCulture) : -1;
}
