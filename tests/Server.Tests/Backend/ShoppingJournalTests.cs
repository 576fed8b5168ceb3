/*
 * Buys, sells and watches ads with staged players and hands a line about each deed to the journal
 * named "shopping". Buy, SellTen and WatchAds each pass one deed to Twice, which does it two times
 * on a copy of the player's record and lists the differences. Since every deed starts from a fresh
 * copy, purchases in one line don't change the player of the next. The services come from
 * StagedLife and are called directly, without a network.
 */
using Api;
using Protocol;

namespace Server.Tests;

/// <summary>Records what players pay and get when they buy everything twice, sell each pet and watch every video ad.</summary>
public sealed class ShoppingJournalTests : IDisposable
{
    /// <summary>Level of the rich player's heroes. Some outfits require it.</summary>
    const int kHeroLevel = 5;

    readonly StagedLife mLife = new();

    public void Dispose() => mLife.Dispose();

    [Fact]
    public void Purchases_sales_and_video_ads_cost_and_pay_what_was_recorded() => mLife.Do((call, game) =>
    {
        // This journal needs no function that looks for changes, since each step below passes the lines to record.
        var journal = new Journal("shopping");
        // Both players are copies, so the staged record itself stays as it was. The newcomer has
        // only money, while the rich player also gets heroes and statistics.
        GameRecord newcomer = StagedLife.Copy(game);
        foreach (string currency in (string[])["gold", "gem", KnownItems.CrateKey]) newcomer.Wallet[currency] = 100_000;
        // Copied after the wallet is filled, so both players start with equal amounts.
        GameRecord rich = StagedLife.Copy(newcomer);
        string[] statistics = [PlayerStatistics.MATCHES, PlayerStatistics.WINS, PlayerStatistics.PLAYGROUND_WINS, PlayerStatistics.LEVEL];
        foreach (string statistic in statistics) rich.Statistics[statistic] = 100;
        foreach (Hero hero in The<Catalogue>().Heroes)
        {
            mLife.Give(rich, hero.Id);
            // Give adds the hero at level 1, and that entry is then replaced in place. If it were
            // missing, the index of -1 would make the assignment throw.
            int index = rich.Owned.IndexOf(HeroRules.LevelItem(hero.Id, level: 1));
            rich.Owned[index] = HeroRules.LevelItem(hero.Id, kHeroLevel);
        }
        // The IDs keep the order of the content file, and the journal's lines follow it.
        // Reordering that file therefore reorders the lines.
        string[] itemIds = [.. The<GameContent>().Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            .Select(entry => entry.GetProperty("id").GetString()!)];
        // Runs only when it is enumerated. A thing with prices in both gold and gems yields two
        // lines.
        IEnumerable<string> purchases =
            from id in itemIds
            where The<Storefront>().Shows(id)
            from price in The<Catalogue>().Find(id)!.Prices
            where price.Currency is "gold" or "gem"
            select Buy(call, rich, id, price.Currency);
        journal.Note("buys each thing twice", purchases);
        journal.Note("a newcomer buys each hero twice", The<Catalogue>().Heroes.Select(hero => Buy(call, newcomer, hero.Id, "gem")));
        journal.Note("the rich player takes each offer twice", TakeOffers(call, rich));
        journal.Note("a newcomer takes each offer twice", TakeOffers(call, newcomer));
        IEnumerable<string> pets = itemIds.Where(id => The<Catalogue>().Find(id)!.Kind == "pet");
        journal.Note("sells ten of each pet", pets.Select(pet => SellTen(call, rich, pet)));
        journal.Note("watches clips as long as they pay", The<AdRules>().PerDay.Keys.Select(place => WatchAds(call, rich, place)));
        journal.Close();
    });

    IEnumerable<string> TakeOffers(PlayerCall call, GameRecord buyer) =>
        from offer in The<OfferRules>().Offers
        from price in offer.Packages
        where price.Currency is "gold" or "gem" or "custom" // offers that cost nothing have a price of 0 in "custom"
        select Buy(call, buyer, offer.OfferId, price.Currency);

    string SellTen(PlayerCall call, GameRecord rich, string pet) => Twice(rich, pet, customer =>
    {
        // Happens inside the deed, so each of the two sales has ten pets to offer, whatever the
        // first one left.
        customer.Wallet[pet] = 10;
        ErrorCode answer = The<Pets>().Sell(customer, pet, 10, call.Now, new Grant());
        return answer == ErrorCode.Success ? "" : "nobody wants it";
    });

    string WatchAds(PlayerCall call, GameRecord rich, string place) => Twice(rich, place, customer =>
    {
        int seen = 0;
        // Stops when no reward is held for the place any more. A place without a limit ends at 100
        // and is recorded as "100 times".
        while (seen < 100)
        {
            if (The<HeldRewards>().HoldForAd(customer, place, call.Now) is not { } reward) break;
            The<HeldRewards>().Claim(customer, reward.EscrowId, call.Now, new Grant());
            seen++;
        }
        return $"{seen} times";
    });

    /// <summary>
    /// A success adds no word of its own, only its changes. A refusal is shortened, for example to
    /// "InsufficientCurrency".
    /// </summary>
    string Buy(PlayerCall call, GameRecord buyer, string id, string currency) => Twice(buyer, $"{id} for {currency}", customer =>
    {
        var request = new MakePurchaseRequest { ItemId = id, Quantity = 1, Currency = currency, CostId = StagedLife.kCostId };
        ErrorCode answer = The<Purchases>().BuyOnce(call, customer, request, new Grant());
        return answer == ErrorCode.Success ? "" : $"{answer}".Replace("PurchaseMakePurchase", "");
    });

    /// <summary>Does something twice with a copy of the player's record, and describes what each time has changed.</summary>
    static string Twice(GameRecord player, string what, Func<GameRecord, string> deed)
    {
        // Both times use this one copy, so the second meets what the first left behind, such as a
        // used-up limit or an owned hero.
        GameRecord customer = StagedLife.Copy(player);
        string first = Once();
        string second = Once();
        return $"{what}: {first}, then {second}";

        string Once()
        {
            // A new snapshot for each time keeps the changes of the first out of the description
            // of the second.
            GameRecord before = StagedLife.Copy(customer);
            string answer = deed(customer);
            List<string> changes = [];
            if (answer.Length > 0) changes.Add(answer);
            foreach (string currency in customer.Wallet.Keys)
            {
                int change = customer.Coins(currency) - before.Coins(currency);
                // Gains get a plus sign and losses a minus sign, such as "+80 gem" or "-540 gem".
                if (change != 0) changes.Add($"{change:+#;-#} {currency}");
            }
            // Except lists only items that weren't in the record before.
            changes.AddRange(customer.Owned.Except(before.Owned).Select(item => $"owns {item}"));
            IEnumerable<string> newMods = customer.Mods.Select(mod => mod.Item).Except(before.Mods.Select(mod => mod.Item));
            changes.AddRange(newMods.Select(mod => $"has {mod}"));
            int points = customer.Pass.Points - before.Pass.Points;
            if (points > 0) changes.Add($"{points} points");
            return changes.Count > 0 ? string.Join(' ', changes) : "nothing";
        }
    }

    T The<T>() where T : notnull => mLife.The<T>();
}
