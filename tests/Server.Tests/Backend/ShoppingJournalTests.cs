using Api;
using Protocol;

namespace Server.Tests;

/// <summary>Somebody with a full purse buys everything that there is, twice, sells each pet and watches each clip: what he pays and gets.</summary>
public sealed class ShoppingJournalTests : IDisposable
{
    /// <summary>Some outfits are for heroes who have got as far.</summary>
    const int kLevel = 5;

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
            rich.Owned[rich.Owned.IndexOf(HeroRules.LevelItem(hero.Id, 1))] = HeroRules.LevelItem(hero.Id, kLevel);
        }
        string[] things = [.. The<GameContent>().Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            .Select(entry => entry.GetProperty("id").GetString()!)];
        journal.Note("buys each thing twice", things.Where(The<Storefront>().Shows).SelectMany(id => The<Catalogue>().Find(id)!.Prices
            .Where(price => price.Currency is "gold" or "gem").Select(price => Buy(call, rich, id, price.Currency))));
        journal.Note("a newcomer buys each hero twice", The<Catalogue>().Heroes.Select(hero => Buy(call, newcomer, hero.Id, "gem")));
        foreach (var (who, buyer) in new[] { ("he", rich), ("a newcomer", newcomer) })
            journal.Note($"{who} takes each offer twice", The<OfferRules>().Offers.SelectMany(offer => offer.Packages
                .Where(price => price.Currency is "gold" or "gem" or "custom").Select(price => Buy(call, buyer, offer.OfferId, price.Currency))));
        journal.Note("sells ten of each pet", things.Where(id => The<Catalogue>().Find(id)!.Kind == "pet").Select(id => Twice(rich, id, his =>
        {
            his.Wallet[id] = 10;
            return The<Pets>().Sell(his, id, 10, call.Now, new Grant()) == ErrorCode.Success ? "" : "nobody wants it";
        })));
        journal.Note("watches clips as long as they pay", The<AdRules>().PerDay.Keys.Select(place => Twice(rich, place, his =>
        {
            int seen = 0;
            for (; seen < 100 && The<HeldRewards>().ForClip(his, place, call.Now) is { } clip; seen++)
                The<HeldRewards>().Claim(his, clip.EscrowId, call.Now, new Grant());
            return $"{seen} times";
        })));
        journal.Close();
    });

    string Buy(PlayerCall call, GameRecord rich, string id, string currency) => Twice(rich, $"{id} for {currency}", his =>
    {
        ErrorCode answer = The<Purchases>().BuyOnce(call, his, new() { ItemId = id, Quantity = 1, Currency = currency, CostId = "3" }, new Grant());
        return answer == ErrorCode.Success ? "" : $"{answer}".Replace("PurchaseMakePurchase", "");
    });

    /// <summary>What he has then that he had not before, and what he has no longer.</summary>
    static string Twice(GameRecord rich, string what, Func<GameRecord, string> deed)
    {
        GameRecord his = StagedLife.Copy(rich);
        return $"{what}: {string.Join(", then ", Enumerable.Range(0, 2).Select(_ =>
        {
            GameRecord before = StagedLife.Copy(his);
            string answer = deed(his);
            IEnumerable<string> changes =
            [
                .. his.Wallet.Keys.Select(coins => (coins, By: his.Coins(coins) - before.Coins(coins))).Where(coins => coins.By != 0)
                    .Select(coins => $"{coins.By:+#;-#} {coins.coins}"),
                .. his.Owned.Except(before.Owned).Select(item => $"owns {item}"),
                .. his.Mods.Select(mod => mod.Item).Except(before.Mods.Select(mod => mod.Item)).Select(mod => $"has {mod}"),
                .. his.Pass.Points > before.Pass.Points ? [$"{his.Pass.Points - before.Pass.Points} points"] : Array.Empty<string>(),
            ];
            return string.Join(' ', changes.Prepend(answer).Where(part => part.Length > 0).DefaultIfEmpty("nothing"));
        }))}";
    }

    T The<T>() where T : notnull => mLife.The<T>();
}
