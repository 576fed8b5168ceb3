/*
 * Uses the shop of a running server as a client would: reads the offers, pays pocket money to the
 * pretend store and claims the goods. PayAsync yields a payment with a token, and ClaimAsync puts
 * that token into a receipt to get the items, while purchases with gems need neither step. All
 * tests share one server and its clock, which they only move forward. So each test gets a new
 * player, and none may expect a certain date at its start. Two tests only check the rules in the
 * content folder.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Api;

namespace Server.Tests;

/// <summary>Tests the offers of the shop, and purchases with pocket money.</summary>
public sealed class ShopTests(SharedServer shared) : IClassFixture<SharedServer>, IAsyncLifetime
{
    /// <summary>
    /// A pack has two names, the item ID and the product ID. Payments and claims send both, and the
    /// server refuses a pair that doesn't belong together.
    /// </summary>
    const string kGemPack = "IAG-1", kGemPackProduct = "quorrels.gems.80";
    const string kLargestPack = "IAG-6", kLargestPackProduct = "quorrels.gems.6500";
    const int kGemPackCents = 99, kGemPackGems = 80;

    /// <summary>
    /// The fixture owns this server and disposes of it after the last test, so a test must not do
    /// so.
    /// </summary>
    readonly RunningServer _server = shared.Server;
    /// <summary>
    /// Set by InitializeAsync, which xUnit awaits before each test, because a constructor can't
    /// await.
    /// </summary>
    TestPlayer _player = null!;

    PretendStore.PretendStoreClient Store => new(_player.Channel);

    /// <summary>
    /// A random device ID registers a new player. A fixed one would sign in the player of an
    /// earlier test again, with the money and purchases left from it.
    /// </summary>
    public async Task InitializeAsync() => _player = await _server.NewPlayerAsync(Guid.NewGuid().ToString());

    public Task DisposeAsync() => Task.CompletedTask;

    [Fact]
    public async Task A_payment_delivers_its_items_exactly_once_and_only_to_the_player_who_paid()
    {
        var cents = (await LookAsync()).Cents;
        var first = await PayAsync("order 1", kGemPackProduct, kGemPack);
        // The same order ID stands for the same payment, so the repetition returns the first one
        // and charges nothing: 500 cents become 401, not 302.
        var again = await PayAsync("order 1", kGemPackProduct, kGemPack);
        Assert.Equal(first.Payment, again.Payment);
        int centsLeft = cents - kGemPackCents;
        Assert.Equal(centsLeft, again.Cents);
        Assert.Equal(centsLeft, (await LookAsync()).Cents);
        Assert.Equal(first.Payment, Assert.Single((await LookAsync()).Unclaimed));

        // Read after paying but before claiming, so that the sum at the end shows what the claims
        // alone have brought.
        var gems = await _player.CoinsAsync("gem");
        var token = first.Payment.PurchaseToken;
        var stranger = await _server.NewPlayerAsync(Guid.NewGuid().ToString());
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInvalidReceipt, (await ClaimAsync(stranger, kGemPack, kGemPackProduct, token)).Status.Code);
        // The token was paid for the small pack. The first round names the large pack
        // consistently, the second mixes the paid product with the large item, and both must fail.
        foreach (var product in new[] { kLargestPackProduct, kGemPackProduct })
            Assert.Equal(ErrorCode.PurchaseMakePurchaseInvalidReceipt, (await ClaimAsync(_player, kLargestPack, product, token)).Status.Code);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInvalidReceipt, (await ClaimAsync(_player, kGemPack, kGemPackProduct, "made up")).Status.Code);
        // The refused claims above must not have used up the token.
        Assert.Equal(ErrorCode.Success, (await ClaimAsync(_player, kGemPack, kGemPackProduct, token)).Status.Code);
        // A repeated claim pays nothing, but its reply says again what the payment has brought.
        var repeated = await ClaimAsync(_player, kGemPack, kGemPackProduct, token);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseAlreadyConsumed, repeated.Status.Code);
        Assert.Equal(kGemPackGems, Assert.Single(repeated.Rewards).Quantity);
        Assert.Equal(gems + kGemPackGems, await _player.CoinsAsync("gem"));
        Assert.Empty((await LookAsync()).Unclaimed);
    }

    [Fact]
    public async Task Pocket_money_grows_weekly_up_to_the_price_of_the_dearest_pack_and_cannot_be_overdrawn()
    {
        const int kFirstCents = 500, kWeeklyCents = 100, kMaxCents = 6000, kLargestPackCents = 5999;
        Assert.Equal(kFirstCents, (await LookAsync()).Cents);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInsufficientCurrency, (await PayAsync("too dear", "quorrels.gems.950", "IAG-4")).Status.Code);
        // The player could afford the product, which costs 99 of the 500 cents. The refusal comes
        // from naming the item of another pack.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await PayAsync("other goods", kGemPackProduct, kLargestPack)).Status.Code);
        // Only full weeks count: 15 days contain two, so 500 cents grow to 700.
        _server.Local.Clock.Advance(TimeSpan.FromDays(15));
        Assert.Equal(kFirstCents + 2 * kWeeklyCents, (await LookAsync()).Cents);
        // Without the limit, more than 140 further weeks would bring over 14,000 cents. The
        // balance stops at 6000, which leaves 1 cent after the dearest pack.
        _server.Local.Clock.Advance(TimeSpan.FromDays(1000));
        Assert.Equal(kMaxCents, (await LookAsync()).Cents);
        Assert.Equal(kMaxCents - kLargestPackCents, (await PayAsync("at last", kLargestPackProduct, kLargestPack)).Cents);
    }

    [Fact]
    public async Task An_offer_that_was_paid_before_its_end_is_still_delivered_afterwards()
    {
        OfferDetail? bundle = await FindBundleAsync();
        // Other tests may have moved the shared clock to any day, so this steps from day to day
        // until the bundle is on sale.
        while (bundle is null)
        {
            _server.Local.Clock.Advance(TimeSpan.FromDays(1));
            bundle = await FindBundleAsync();
        }
        var paid = await PayAsync("bundle", "quorrels.offer.2", bundle.OfferId);
        // A new order ID makes this a second purchase rather than a repetition of the first. It is
        // refused although the first payment hasn't been claimed yet.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await PayAsync("twice", "quorrels.offer.2", bundle.OfferId)).Status.Code);
        // The bundle is offered for three days.
        _server.Local.Clock.Advance(TimeSpan.FromDays(4));
        Assert.DoesNotContain(await OffersAsync(), offer => offer.OfferId == bundle.OfferId);
        // The claim depends on the payment, not on whether the shop still shows the offer.
        Assert.Equal(ErrorCode.Success, (await ClaimAsync(_player, bundle.OfferId, "quorrels.offer.2", paid.Payment.PurchaseToken)).Status.Code);

        async Task<OfferDetail?> FindBundleAsync() => (await OffersAsync()).FirstOrDefault(offer => offer.OfferId == "OFF-STARTER");
    }

    [Fact]
    public void No_bundle_costs_more_than_its_parts_even_without_the_tokens()
    {
        // Rate for comparing gold with gems: 300 gold are worth 10 gems.
        const double kGoldForOneGem = 30;
        var content = new GameContent(GameFolders.Content);
        var catalogue = new Catalogue(content);
        var rules = content.Rules.Read<OfferRules>();
        // Only offers that take turns in the shop are compared. Others in the rules are left out.
        HashSet<string> offersInTurn = [.. rules.Turns.SelectMany(turns => turns.Offers)];
        foreach (var offer in rules.Offers.Where(offer => offersInTurn.Contains(offer.OfferId)))
        {
            int price = GemsFor(offer.Packages[0]);
            double worth = offer.Goods.Sum(goods => WorthOf(goods));
            Assert.True(worth >= price, $"{offer.OfferId} costs {price} gems and brings {worth:0}");
        }

        // Counts gems, gold and outfits with a gem price. Anything else is worth 0, which can only
        // make the comparison stricter for the bundle.
        double WorthOf(Goods goods)
        {
            if (goods.Id == "gem") return goods.Quantity;
            if (goods.Id == "gold") return goods.Quantity / kGoldForOneGem;
            if (catalogue.Find(goods.Id) is not { Kind: "skin" } outfit) return 0;
            return outfit.PriceIn("gem") ?? 0;
        }

        // Returns a price in gems. A price in money is converted to the gems that the same money buys.
        int GemsFor(OfferPrice price)
        {
            var cost = double.Parse(price.Cost, CultureInfo.InvariantCulture);
            if (price.Currency == "gem") return (int)cost;
            // Looks for the gem pack with exactly the same price in money. Single throws if none
            // or several of the six packs match, so a bundle must cost as much as one of them.
            var packs = Enumerable.Range(1, 6).Select(number => catalogue.Find($"IAG-{number}")!);
            return packs.Single(pack => pack.Prices[0].Amount == cost).Value;
        }
    }

    [Fact]
    public void No_offer_sells_what_a_level_gives()
    {
        var content = new GameContent(GameFolders.Content);
        var levels = new Levels(content);
        var goodsOnSale = content.Rules.Read<OfferRules>().Offers.SelectMany(offer => offer.Goods);
        Assert.DoesNotContain(goodsOnSale, goods => IsGivenByLevel(goods));

        // LevelGiving returns null for goods that no level gives.
        bool IsGivenByLevel(Goods goods) => levels.LevelGiving(goods.Id) is not null;
    }

    [Fact]
    public async Task The_gold_rush_offer_can_be_bought_three_times_a_day()
    {
        AccountEditor.Fill(_server.DataFolder, _player.Id, "gem", 500);
        // The order matters: three purchases succeed and the fourth meets the daily limit. Its
        // code says that the offer isn't available, not that gems are lacking.
        foreach (var expected in new[] { ErrorCode.Success, ErrorCode.Success, ErrorCode.Success, ErrorCode.PurchaseMakePurchaseRewardNotAvailable })
            Assert.Equal(expected, (await _player.BuyAsync("OFF-GOLD-RUSH", "gem")).Status.Code);
        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("OFF-GOLD-RUSH", "gem")).Status.Code);
    }

    /// <summary>
    /// The pass ends at level 40. From level 30, ten more levels just fit, while from 31 they would
    /// lead to 41.
    /// </summary>
    [Theory]
    [InlineData(30, true)]
    [InlineData(31, false)]
    public async Task The_pass_with_ten_levels_is_sold_once_and_only_while_ten_levels_are_left(int level, bool isSold)
    {
        const string kBundle = "OFF-PASS-10";
        const int kPrice = 540, kPointsForLevel = 200, kLastLevel = 40;
        AccountEditor.Fill(_server.DataFolder, _player.Id, "gem", 2000);
        int gems = await _player.CoinsAsync("gem");
        // Points and level are stored separately, so both are set to agree. Level 30 needs 29
        // times 200, or 5800 points.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Pass.Points", $"{(level - 1) * kPointsForLevel}");
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Pass.Level", $"{level}");
        // A refused purchase must leave level, tier and gems as they were.
        var (expectedCode, expectedLevel, expectedTier, expectedGems) = isSold
            ? (ErrorCode.Success, kLastLevel, "golden", gems - kPrice)
            : (ErrorCode.PurchaseMakePurchaseRewardNotAvailable, level, "free", gems);

        // The list of offers and the purchase must agree, so an offer that isn't shown can't be
        // bought by its ID either.
        Assert.Equal(isSold, (await OffersAsync()).Any(offer => offer.OfferId == kBundle));
        Assert.Equal(expectedCode, (await _player.BuyAsync(kBundle, "gem")).Status.Code);
        // Nobody can buy it a second time.
        Assert.NotEqual(ErrorCode.Success, (await _player.BuyAsync(kBundle, "gem")).Status.Code);

        var request = new FetchAvailableRequest { TournamentTypes = { TournamentType.Battlepass } };
        var reply = await new Tournament.TournamentClient(_player.Channel).FetchAvailableAsync(request, _player.Headers);
        // Passes of past seasons, if any, come before the present one.
        var pass = reply.Tournaments.Last().Properties;
        Assert.Equal(expectedLevel, pass["bplvl"].IntValue);
        Assert.Equal(expectedTier, pass["bptp"].StringValue);
        Assert.Equal(expectedGems, await _player.CoinsAsync("gem"));
    }

    [Fact]
    public async Task A_crate_contains_as_much_gold_and_as_many_cards_as_its_offer_promises()
    {
        var offer = (await OffersAsync()).Single(offer => offer.OfferId == "OFF-10-GEM-CRATE");
        // The client reads the promise from JSON inside the offer's attribute. Here "gc" is
        // compared with the gold and "cc" with the cards.
        var promise = JsonNode.Parse(offer.Attribute.DataAsJson)!["ccData"]!;
        int gold = (int)promise["gc"]!, cards = (int)promise["cc"]!;
        var reply = await _player.BuyAsync(offer.OfferId, "gem");

        Assert.Equal(ErrorCode.Success, reply.Status.Code);
        Assert.Equal(gold, reply.Rewards.Single(reward => reward.ItemId == "gold").Quantity);
        // Everything except gold counts as a card. Quantities are summed, so three copies of one
        // card count as three.
        Assert.Equal(cards, reply.Rewards.Where(reward => reward.ItemId != "gold").Sum(reward => reward.Quantity));
    }

    [LongFact]
    public async Task The_shop_has_every_kind_of_offer_on_each_of_400_days_for_new_and_old_players()
    {
        // Owns the heroes 2 to 10, so offers must still turn up for a player who has little left
        // to buy.
        var collector = await _server.NewPlayerAsync(Guid.NewGuid().ToString());
        AccountEditor.Fill(_server.DataFolder, collector.Id, "gem", 5000);
        for (var hero = 2; hero <= 10; hero++)
            Assert.Equal(ErrorCode.Success, (await collector.BuyAsync($"OFF-HERO-{hero}", "gem")).Status.Code);
        for (var day = 0; day < 400; day++)
        {
            foreach (var player in new[] { _player, collector })
            {
                var offers = await OffersAsync(player);
                var now = _server.Local.Clock.UtcSeconds;
                // Takes only offers that are still running and end within seven days.
                var endingSoon = offers.Where(offer => offer.EndTime > now && offer.EndTime < now + 7 * Seasons.kDay);
                Assert.Contains(endingSoon, offer => !offer.Attribute.DataAsJson.Contains("\"bp\"")); // not only the pass
                foreach (var stall in new[] { "resourceOffer", "dailyCrateOffer", "skinOffer" })
                    Assert.Contains(offers, offer => offer.Attribute.DataAsJson.Contains(stall));
                // The golden pass is on sale every day. Its offer ends with the season.
                Assert.InRange(offers.Single(offer => offer.OfferId == "BP-PR").EndTime, now + 1, now + 40 * Seasons.kDay);
            }
            _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        }
    }

    async Task<LookReply> LookAsync() => await Store.LookAsync(new LookRequest(), _player.Headers);

    async Task<PayReply> PayAsync(string order, string product, string item) =>
        await Store.PayAsync(new PayRequest { OrderId = order, ProductId = product, ItemId = item }, _player.Headers);

    /// <summary>
    /// Without a player, asks for the one that belongs to the test.
    /// </summary>
    async Task<IEnumerable<OfferDetail>> OffersAsync(TestPlayer? player = null)
    {
        player ??= _player;
        var request = new GetOffersRequest { OfferTypes = { "default" } };
        return (await new Offer.OfferClient(player.Channel).GetOffersAsync(request, player.Headers)).Offers;
    }

    static async Task<MakePurchaseReply> ClaimAsync(TestPlayer player, string item, string product, string token)
    {
        // With two dollar signs, only double braces insert a value, so the single braces remain
        // part of the JSON.
        string receipt = $$"""{"productId":"{{product}}","purchaseToken":"{{token}}"}""";
        var request = new MakePurchaseRequest { ItemId = item, ProductId = product, CostId = PretendTill.kCostId, Receipt = receipt };
        return await new Purchase.PurchaseClient(player.Channel).MakePurchaseAsync(request, player.Headers);
    }
}
