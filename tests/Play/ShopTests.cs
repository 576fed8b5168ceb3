/*
 * Drives the shop of a running game by taps and text commands, and checks what the player sees,
 * what the wallet holds and what the server has stored. The helpers at the end lead from the home
 * screen to the shop, its shelves and the checkout, and build on each other in that order. Tests
 * that inspect or edit stored data use a data folder of their own and do so between or after
 * games, when the game that used it has been disposed of. Failures are provoked by "net" commands,
 * which delay or lose traffic, and by killing the game.
 */
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Xunit;

namespace Play;

/// <summary>Tests the shop, including purchases with pocket money in the pretend store.</summary>
public sealed class ShopTests
{
    /// <summary>Gems of a new player, and those in the pack that the tests buy.</summary>
    const int kGems = 20, kPackGems = 80;

    /// <summary>Prices in gems: a crate with a discount, a pack of gold, the daily Morning Crate, and restocking that.</summary>
    const int kReducedCratePrice = 28, kGoldPackPrice = 20, kMorningCratePrice = 10, kRestockPrice = 3;

    /// <summary>
    /// Gold paid for one video ad, the number of ads that pay in a day, and how many times
    /// ReopenCheckout acts before it gives up.
    /// </summary>
    const int kAdGold = 40, kAdsADay = 3, kMostLooks = 60;
    const string kDiscount = "IGB-DIS";

    /// <summary>Sixty weeks in seconds, after which a player has as much pocket money as can be saved.</summary>
    const long kSavingTime = 36288000;

    /// <summary>
    /// Goes from an offer that 20 gems can't buy to the checkout, first cancels, which must leave
    /// the 20 gems alone, and then buys. The pack has to arrive after the first restart and must
    /// not arrive again after the second.
    /// </summary>
    [Fact]
    public async Task A_player_short_of_gems_is_led_to_a_pack_which_is_delivered_once_despite_a_killed_game()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await OpenShop(game);
        await game.Tap("Offer_BP-PR/Building/Buy");
        await game.Wait("InsufficientFundsPopup");
        await game.Do("key Enter");
        await OpenCheckout(game);
        await game.Tap("PretendStoreSheet/Card/Cancel");
        await game.Wait("StarShopScreen");
        Assert.Equal(kGems, await Gems(game));

        // The store carries out the order, but its answer gets lost.
        await OpenCheckout(game);
        await game.Do("net lose 100 replies");
        await game.Tap("PretendStoreSheet/Card/Buy");
        // The game never hears of its order, so the stored record is the sign that the server has
        // it. Killing the game sooner could stop the order before it is stored.
        await StoredRecord.Until(game, record => record["PocketMoney"]!["Orders"]!.AsArray().Count == 1);
        await game.KillAndStartAgain();
        await game.Wait("Home_Screen", 120);
        // 20 gems and a pack of 80 make 100. A repeated delivery would make 180, which the second
        // restart and the extra five seconds below give a chance to show.
        await game.WaitForState(state => Gems(state) == kGems + kPackGems);
        await game.KillAndStartAgain();
        await game.Wait("Home_Screen", 120);
        await game.Do("run 5");
        Assert.Equal(kGems + kPackGems, await Gems(game));
    }

    [Fact]
    public async Task A_paid_item_that_was_not_delivered_comes_with_the_next_attempt_at_no_cost()
    {
        // The folder outlives the game, so that the payments can be read from it afterwards.
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await OpenShop(game);
            await OpenCheckout(game);
            await game.Do("net lose 100 replies");
            await game.Tap("PretendStoreSheet/Card/Buy");
            await game.Wait("DefaultAlertDialog", 60);
            await game.Do("net on");
            await game.Do("key Escape");
            await game.Do("run 6");
            // The same pack is tapped again, but nobody presses Buy this time: the success dialog
            // has to come straight away, because the pack is already paid for. A second charge
            // would show up below as two payments.
            await game.Tap("Offer_gem/Building/Pack2");
            await game.Wait("StorePurchaseSuccessDialog");
        }
        Assert.Equal((Paid: 1, Delivered: 1, Gems: kGems + kPackGems), Payments(data));
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task A_discount_lowers_the_gems_needed_for_a_crate_until_it_ends()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        // This first game just creates the stored record, which is then edited before the next
        // start.
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data)) await game.Wait("Home_Screen", 120);
        // One hour ahead in Unix seconds. The "clock +3600" below skips that hour, so the discount
        // is over by then.
        long ends = Noon.Machine.GetUtcNow().AddHours(1).ToUnixTimeSeconds();
        StoredRecord.Change(data, record =>
        {
            // The wallet holds exactly the reduced price. If the discount were shown but not
            // applied to the payment, the crate could not be bought.
            record["Wallet"]!["gem"] = kReducedCratePrice;
            record["Owned"]!.AsArray().Add(kDiscount);
            record["Mods"]!.AsArray().Add(new JsonObject { ["Item"] = kDiscount, ["AppliedTo"] = kDiscount, ["Quantity"] = 20, ["Expires"] = ends });
        });
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await OpenCrates(game);
            await game.Tap("Offer_crate_rare/Building/Buy");
            await game.Do("run 1");
            await game.Tap("Positive");
            await game.Wait("CardOpeningScreen");
        }
        // A fresh start puts the player back on the home screen without going through the opened
        // crate. It also shows that the discount outlasts a purchase.
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await OpenCrates(game);
            // The list is searched for a whole text, not for a part of one: "128" would not count
            // as "28". The same goes for the check after the hour has passed.
            Assert.Contains($"{kReducedCratePrice}", await TextsOn(game, "Offer_crate_rare"));
            await game.Tap("Offer_crate_rare/Building/Info");
            await game.Wait("OfferPopup");
            await game.Do("run 1");
            Assert.Contains("-20%", await TextsOn(game, "OfferPopup"));
            await game.Tap("OfferPopup/Card/Close");
            await game.Wait("StarShopScreen");
            await game.Do("clock +3600");
            await game.Do("run 3");
            Assert.DoesNotContain($"{kReducedCratePrice}", await TextsOn(game, "Offer_crate_rare"));
        }
        data.Delete(recursive: true);

        static async Task OpenCrates(PlayedGame game)
        {
            await OpenShop(game);
            await game.Tap("Tabs/Crate");
            await game.Do("run 1");
        }

        // Returns the visible texts whose path contains the place, so it also finds those of
        // nested elements.
        static async Task<List<string>> TextsOn(PlayedGame game, string place)
        {
            var texts = (await game.Do("texts"))["texts"]!.AsArray();
            return [.. texts.Where(text => ((string)text!["path"]!).Contains(place, StringComparison.Ordinal)).Select(text => (string)text!["text"]!)];
        }
    }

    /// <summary>
    /// Follows the price on the cart through 42 gems. The crate costs 10 and leaves 32, enough for
    /// restocking and another crate (3 + 10), so restocking is offered. The gold pack costs 20 and
    /// leaves 12, one too few, so the cart says CLAIMED. A pack of 80 gems raises that to 92 and
    /// the offer returns.
    /// </summary>
    [Fact]
    public async Task Restocking_the_crate_of_the_day_is_offered_only_if_the_gems_also_pay_for_the_crate()
    {
        const string kCart = "Offer_OFF-10-GEM-CRATE";
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data)) await game.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            // After a crate and a pack of gold, one gem is missing for restocking and a second crate. There is no ticket for free restocking.
            record["Wallet"]!["gem"] = kMorningCratePrice + kGoldPackPrice + kRestockPrice + kMorningCratePrice - 1;
            record["Wallet"]!["IGB-RCT"] = 0;
        });
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await OpenShelves(game);
            Assert.Equal($"{kMorningCratePrice}", await CartSays(game));
            await game.Tap($"{kCart}/Building/Buy");
            await game.Do("run 1");
            await game.Tap("Positive");
            await game.Wait("CardOpeningScreen");
            await new Collector(game).GoHome();
            await OpenShelves(game);
            Assert.Equal($"{kRestockPrice} NOW", await CartSays(game));
            await game.Tap("Offer_gold/Building/Pack2");
            await game.Do("run 1");
            await game.Tap("Positive");
            await game.Wait("StorePurchaseSuccessDialog");
            await game.Tap("StorePurchaseSuccessDialog/Card/Take");
            Assert.Equal("CLAIMED", await CartSays(game));
            await OpenCheckout(game);
            await game.Tap("PretendStoreSheet/Card/Buy");
            await game.Wait("StorePurchaseSuccessDialog");
            await game.Tap("StorePurchaseSuccessDialog/Card/Take");
            Assert.Equal($"{kRestockPrice} NOW", await CartSays(game));
        }
        data.Delete(recursive: true);

        // Reads the price text of the cart. Single fails if the text is missing or there twice, so
        // the cart has to be scrolled into view first.
        static async Task<string> CartSays(PlayedGame game)
        {
            await game.Do("run 2");
            // The cart is to the left of the gold and gems.
            await game.Do("drag 500 500 900 500 0.4");
            await game.Do("run 1");
            return (await new Collector(game).Texts($"{kCart}/Building/Buy/Price/PriceText")).Single();
        }
    }

    [Fact]
    public async Task A_shop_tab_pressed_while_the_offers_are_still_loading_opens_afterwards()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 120);
        await game.Do("run 1");
        // Slows the network before the shop opens, so that the tab is pressed while the offers are
        // still on their way.
        await game.Do("net delay 500");
        await game.Tap("Menu/Shop");
        await new Collector(game).Press("Tabs/Resource");
        await game.WaitToSee("Offer_gold");
    }

    [Fact]
    public async Task After_buying_a_crate_on_the_way_to_a_game_the_player_returns_the_same_way()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 120);
        await game.Do("run 2");
        // Walks from the home screen through the game modes and the progress road to the shop, and
        // confirms the purchase of a crate there. The way back is checked below in reverse.
        foreach (string step in (string[])["Families/Devil", "GameModeScreen/Player/Star", "ProgressRoadScreen/Wallet/Gold", "Tabs/Crate",
            "Offer_crate_common/Building/Buy", "Positive"])
        {
            await game.Tap(step);
            await game.Do("run 2");
        }
        // How many screens follow depends on what the crate holds, so this goes on until neither
        // the cards nor a revealed character is in front.
        while (await Front(game) is "CardOpeningScreen" or "CharactorRevealScreen")
        {
            await game.Do("tap 960 540");
            await game.Do("key Escape");
            await game.Do("run 1");
        }
        // Escape has to close one screen at a time. Each name is checked before the key is
        // pressed, so a skipped screen fails at once.
        foreach (string screen in (string[])["StarShopScreen", "ProgressRoadScreen", "GameModeScreen"])
        {
            Assert.Equal(screen, await Front(game));
            await game.Do("key Escape");
            await game.Do("run 2");
        }
    }

    [Fact]
    public async Task Gold_for_a_video_ad_is_paid_despite_a_second_request_a_disconnection_and_a_killed_game()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await OpenShelves(game);
        int gold = (int)(await game.State())["wallet"]!["gold"]!;
        await game.Do("net delay 1500");
        await game.Tap("Offer_gold/Building/Pack1");
        await game.Do("run 1");
        // The delay of 1500 keeps the first request unanswered, so this second tap falls into the
        // wait for it.
        await game.Tap("Offer_gold/Building/Pack1");
        await game.Wait("ClipScreen");
        await game.Do("net lose 100");
        await game.Wait("StarShopScreen");
        // Long enough for the first claim to fail.
        await game.Do("run 12");
        await game.Do("net on");
        // Nothing was tapped since the connection came back, so the game has to repeat the failed
        // claim by itself.
        await game.Wait("StorePurchaseSuccessDialog");
        await game.KillAndStartAgain();
        await game.Wait("Home_Screen", 120);
        // Waits for exactly one payment of 40. If both taps had been paid, the wallet would hold
        // 80 more and never match.
        await game.WaitForState(state => (int)state["wallet"]!["gold"]! == gold + kAdGold);
    }

    [Fact]
    public async Task A_player_who_has_watched_all_video_ads_of_the_day_is_told_that_none_are_left()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await OpenShelves(game);
        // Uses up the ads of the day. The reward is taken each time, since its dialog would
        // otherwise cover the button for the next ad.
        for (int ad = 0; ad < kAdsADay; ad++)
        {
            await game.Tap("Offer_gold/Building/Pack1");
            await game.Wait("StorePurchaseSuccessDialog");
            await game.Tap("StorePurchaseSuccessDialog/Card/Take");
            await game.Do("run 3");
        }
        await game.Tap("Offer_gold/Building/Pack1");
        await game.Wait("DefaultAlertDialog");
        Assert.Contains("No more clips", (await game.Do("texts")).ToJsonString(), StringComparison.Ordinal);
    }

    /// <summary>
    /// Ten rounds of 20 payments, each followed by one more that is cut off by a kill, make 210
    /// attempts. All rounds share one data folder, so the totals are counted once at the end.
    /// </summary>
    [LongFact]
    public async Task Each_of_200_payments_brings_its_gems_once_despite_a_bad_connection_and_ten_kills()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            for (int round = 0; round < 10; round++)
            {
                await using var game = await PlayedGame.StartAsync(speed: 8, data: data);
                // Waits for the home screen before moving the clock. Round 0 goes sixty weeks
                // ahead and round 9 six hundred, so that pocket money has been saved up again for
                // every round.
                await game.Wait("Home_Screen", 120);
                // The game always starts at the same date, so each round has to go further into the future.
                await game.Do(FormattableString.Invariant($"clock {kSavingTime * (round + 1)}"));
                // A season has ended, which the home screen announces.
                await game.Do("run 10");
                for (int payment = 0; payment < 20; payment++) await PayDespiteLostResponses(game);
                await ReopenCheckout(game);
                await game.Do("net lose 50 replies");
                // The kill comes between 0 and 0.9 seconds after this tap, in steps of a tenth, so
                // that it hits the order at different stages. Invariant formatting keeps the
                // decimal point on machines that write a comma.
                await game.Tap("PretendStoreSheet/Card/Buy");
                // Each round kills the game a little later.
                await game.Do(FormattableString.Invariant($"run {0.1f * round}"));
                await game.KillAndStartAgain();
                await game.Wait("Home_Screen", 120);
            }
            // One more start on a good connection, so that a pack still owed from the last kill
            // can arrive before the books are compared.
            await using (var last = await PlayedGame.StartAsync(speed: 8, data: data))
            {
                await last.Wait("Home_Screen", 120);
                await last.Do("run 10");
            }
            var (paid, delivered, gems) = Payments(data);
            // Not every attempt is a payment: some only deliver what was paid before.
            Assert.InRange(paid, 180, 220);
            Assert.Equal(paid, delivered);
            // With 200 payments the wallet has to hold 20 + 80 * 200 = 16020 gems. A lost or
            // doubled pack would change the sum.
            Assert.Equal(kGems + kPackGems * paid, gems);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Pays while some of the replies get lost, then restores the connection and leaves the game
    /// time to recover before the next payment.
    /// </summary>
    static async Task PayDespiteLostResponses(PlayedGame game)
    {
        await ReopenCheckout(game);
        await game.Do("net lose 40 replies");
        await game.Tap("PretendStoreSheet/Card/Buy");
        await game.Do("run 6");
        await game.Do("net on");
        await game.Do("run 6");
    }

    /// <summary>Opens the checkout for another pack of gems. Closes whatever still reports on the last payment.</summary>
    static async Task ReopenCheckout(PlayedGame game)
    {
        // Looks at the front screen and takes one step towards the checkout, then looks again,
        // since dialogs about the last payment may come at any moment. OpenCheckout can't be used
        // for this, as it expects the shop to be in front. After 60 steps without success the next
        // look throws, with the state and the log.
        for (int look = 0; ; look++)
        {
            string front = await Front(game);
            if (front == "PretendStoreSheet") return;
            if (look == kMostLooks) throw new TimeoutException($"The checkout does not open: {await game.State()}\n{game.Log}");
            if (front == "StarShopScreen") await game.Tap("Offer_gem/Building/Pack2");
            else if (front == "Home_Screen") await OpenShelves(game);
            else await game.Do("key Escape");
            await game.Do("run 1");
        }
    }

    /// <summary>
    /// The first screen in the list is the one in front. The list must not be empty, or the index
    /// throws.
    /// </summary>
    static async Task<string> Front(PlayedGame game) => (string)(await game.State())["screens"]![0]!;

    /// <summary>The numbers of payments and of delivered packs, and the gems in the wallet, as stored by the server.</summary>
    static (int Paid, int Delivered, int Gems) Payments(DirectoryInfo data)
    {
        // Without pooling, disposing of the connection really closes the file, so that the folder
        // can be deleted afterwards.
        using var store = new SqliteConnection($"Data Source={Path.Combine(data.FullName, "server", "accounts.db")};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        // Picks an account that has at least one order, and the first such row is used. Without
        // any order there is no row and parsing fails, so call this only after a payment.
        command.CommandText = "SELECT data FROM accounts WHERE json_array_length(data, '$.Game.PocketMoney.Orders') > 0";
        var game = JsonNode.Parse((string)command.ExecuteScalar()!)!["Game"]!;
        var orders = game["PocketMoney"]!["Orders"]!.AsArray();
        // An order counts as delivered once its "Brought" is set.
        return (orders.Count, orders.Count(order => order!["Brought"] != null), (int)game["Wallet"]!["gem"]!);
    }

    static async Task OpenShop(PlayedGame game)
    {
        await game.Wait("Home_Screen", 120);
        await game.Do("run 1");
        await game.Tap("Menu/Shop");
        await game.Wait("StarShopScreen");
        await game.Do("run 2");
    }

    /// <summary>
    /// Leaves the tab with gold and gems open. Has to start from the home screen, because OpenShop
    /// waits for that.
    /// </summary>
    static async Task OpenShelves(PlayedGame game)
    {
        await OpenShop(game);
        await game.Tap("Tabs/Resource");
        await game.Do("run 1");
    }

    /// <summary>
    /// Starts from any tab of the shop and stops with the checkout open. Nothing is paid until the
    /// caller taps Buy.
    /// </summary>
    static async Task OpenCheckout(PlayedGame game)
    {
        await game.Wait("StarShopScreen");
        await game.Tap("Tabs/Resource");
        await game.Do("run 1");
        await game.Tap("Offer_gem/Building/Pack2");
        await game.Wait("PretendStoreSheet");
        await game.Do("run 1");
    }

    static async Task<int> Gems(PlayedGame game) => Gems(await game.State());
    static int Gems(JsonObject state) => (int)state["wallet"]!["gem"]!;
}
