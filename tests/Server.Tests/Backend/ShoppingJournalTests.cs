using Api;
using Protocol;

namespace Server.Tests;

/// <summary>Records what a rich player pays and gets by buying everything twice, selling each pet and watching every video ad.</summary>
public sealed class ShoppingJournalTests : IDisposable
{
    /// <summary>Level of all heroes, which some outfits require.</summary>
    const int kHeroLevel = 5;

    readonly StagedLife mLife = new();

    public void Dispose() => mLife.Dispose();

    [Fact]
    public void Whatever_can_be_bought_costs_and_brings_what_it_did() => mLife.Do((call, game) =>
    {
        var journal = new Journal("shopping", () => []);
        GameRecord newcomer = StagedLife.Copy(game);
        foreach (string coins in (string[])["gold", "gem", "IGB-BCUK"]) newcomer.Wallet[coins] = 100_000;
        GameRecord rich = StagedLife.Copy(newcomer);
        string[] deeds = [PlayerStatistics.MATCHES, PlayerStatistics.WINS, PlayerStatistics.PLAYGROUND_WINS, PlayerStatistics.LEVEL];
        foreach (string statistic in deeds) rich.Statistics[statistic] = 100;
        foreach (Hero hero in The<Catalogue>().Heroes)
        {
            mLife.Give(rich, hero.Id);
            rich.Owned[rich.Owned.IndexOf(HeroRules.LevelItem(hero.Id, 1))] = HeroRules.LevelItem(hero.Id, kHeroLevel);
        }
        string[] things = [.. The<GameContent>().Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            .Select(entry => entry.GetProperty("id").GetString()!)];
        journal.Note("buys each thing twice", things.Where(The<Storefront>().Shows).SelectMany(id => The<Catalogue>().Find(id)!.Prices
            .Where(price => price.Currency is "gold" or "gem").Select(price => Buy(call, rich, id, price.Currency))));
        journal.Note("a newcomer buys each hero twice", The<Catalogue>().Heroes.Select(hero => Buy(call, newcomer, hero.Id, "gem")));
        foreach (var (who, buyer) in new[] { ("he", rich), ("a newcomer", newcomer) })
            journal.Note($"{who} takes each offer twice", The<OfferRules>().Offers.SelectMany(offer => offer.Packages
                .Where(price => price.Currency is "gold" or "gem" or "custom").Select(price => Buy(call, buyer, offer.OfferId, price.Currency))));
        journal.Note("sells ten of each pet", things.Where(id => The<Catalogue>().Find(id)!.Kind == "pet").Select(id => Twice(rich, id, customer =>
        {
            customer.Wallet[id] = 10;
            return The<Pets>().Sell(customer, id, 10, call.Now, new Grant()) == ErrorCode.Success ? "" : "nobody wants it";
        })));
        journal.Note("watches clips as long as they pay", The<AdRules>().PerDay.Keys.Select(place => Twice(rich, place, customer =>
        {
            int seen = 0;
            for (; seen < 100 && The<HeldRewards>().ForClip(customer, place, call.Now) is { } clip; seen++)
                The<HeldRewards>().Claim(customer, clip.EscrowId, call.Now, new Grant());
            return $"{seen} times";
        })));
        journal.Close();
    });

    string Buy(PlayerCall call, GameRecord rich, string id, string currency) => Twice(rich, $"{id} for {currency}", customer =>
    {
        ErrorCode answer = The<Purchases>().BuyOnce(call, customer, new() { ItemId = id, Quantity = 1, Currency = currency, CostId = "3" }, new Grant());
        return answer == ErrorCode.Success ? "" : $"{answer}".Replace("PurchaseMakePurchase", "");
    });

    /// <summary>Does something twice with a copy of the player's record, and describes what each time has changed.</summary>
    static string Twice(GameRecord rich, string what, Func<GameRecord, string> deed)
    {
        GameRecord customer = StagedLife.Copy(rich);
        return $"{what}: {Once()}, then {Once()}";

        string Once()
        {
            GameRecord before = StagedLife.Copy(customer);
            string answer = deed(customer);
            IEnumerable<string> changes =
            [
                .. customer.Wallet.Keys.Select(coins => (coins, By: customer.Coins(coins) - before.Coins(coins))).Where(coins => coins.By != 0)
                    .Select(coins => $"{coins.By:+#;-#} {coins.coins}"),
                .. customer.Owned.Except(before.Owned).Select(item => $"owns {item}"),
                .. customer.Mods.Select(mod => mod.Item).Except(before.Mods.Select(mod => mod.Item)).Select(mod => $"has {mod}"),
                .. customer.Pass.Points > before.Pass.Points ? [$"{customer.Pass.Points - before.Pass.Points} points"] : Array.Empty<string>(),
            ];
            return string.Join(' ', changes.Prepend(answer).Where(part => part.Length > 0).DefaultIfEmpty("nothing"));
        }
    }

    T The<T>() where T : notnull => mLife.The<T>();
}
