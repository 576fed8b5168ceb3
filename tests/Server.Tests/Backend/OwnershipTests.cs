using System.Text.Json;
using Api;

namespace Server.Tests;

/// <summary>Tests how rewards and purchases depend on what the player has already got.</summary>
public sealed class OwnershipTests(SharedServer shared) : IClassFixture<SharedServer>, IAsyncLifetime
{
    const string kHat = "IGH-004";
    const int kHatPrice = 900, kGoldInsteadOfHat = 250;

    /// <summary>Gold that the player gets in place of each token that the first hero no longer needs.</summary>
    const int kGoldForToken = 4;

    readonly RunningServer _server = shared.Server;
    TestPlayer _player = null!;

    Escrow.EscrowClient Held => new(_player.Channel);

    public async Task InitializeAsync() => _player = await _server.NewPlayerAsync(Guid.NewGuid().ToString());

    public Task DisposeAsync() => Task.CompletedTask;

    [Fact]
    public async Task A_pass_reward_can_be_traded_for_gold_only_if_the_player_already_owns_it()
    {
        Put("$.Game.Held", Waiting((kHat, 1)));
        Assert.NotEqual(ErrorCode.Success, await TradeAsync());
        Assert.Equal(ErrorCode.Success, await ClaimAsync("0"));
        Put("$.Game.Held", Waiting((kHat, 1)));
        var gold = await _player.CoinsAsync("gold");
        Assert.Equal(ErrorCode.PlayerClaimescrowItemAlreadyOwned, await ClaimAsync("0"));
        Assert.Equal(ErrorCode.Success, await TradeAsync());
        Assert.NotEqual(ErrorCode.Success, await TradeAsync());
        Assert.Equal(gold + kGoldInsteadOfHat, await _player.CoinsAsync("gold"));
    }

    [Fact]
    public async Task A_borrowed_hat_can_be_bought_and_then_stays()
    {
        Put("$.Game.Statistics.lvl", 30); // beginners can't buy the hat
        Put("$.Game.Wallet.gold", kHatPrice);
        Assert.Equal(ErrorCode.Success, await WatchAsync("free_skin#" + kHat));
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync(kHat, "gold")).Status.Code);
        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Contains(kHat, (await _player.RecordAsync()).Inventory.Items);
        Assert.Equal(0, await _player.CoinsAsync("gold"));
    }

    [Fact]
    public async Task Borrowing_another_hat_returns_the_first_one()
    {
        const string kOther = "IGH-005";
        Assert.Equal(ErrorCode.Success, await WatchAsync("free_skin#" + kHat));
        Assert.Equal(ErrorCode.Success, await WatchAsync("free_skin#" + kOther));
        var inventory = (await _player.RecordAsync()).Inventory;
        Assert.Equal([kOther], inventory.Mods.Select(mod => mod.AppliedTo));
        Assert.Contains(kOther, inventory.Items);
        Assert.DoesNotContain(kHat, inventory.Items);
    }

    [Fact]
    public async Task After_a_borrowed_outfit_expires_each_slot_has_its_previous_item_again()
    {
        const string kOutfit = "IGSK-1-2";
        Assert.Equal(ErrorCode.Success, await WatchAsync("free_skin#" + kOutfit));
        foreach (var slot in new[] { "IGS-1-Skin", "skin" })
        {
            var sent = await _player.RecordAsync();
            sent.Inventory.Equipped.Add(new EquippedItem { Slot = slot, ItemId = kOutfit });
            await _player.Account.UpdatePlayerForGameAsync(new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = sent }, _player.Headers);
        }
        Assert.Equal((kOutfit, kOutfit), await Worn());
        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(("IGSK-1-DEFAULT", "IGS-1"), await Worn());

        async Task<(string OfHero, string Skin)> Worn()
        {
            var equipped = (await _player.RecordAsync()).Inventory.Equipped;
            return (equipped.Single(worn => worn.Slot == "IGS-1-Skin").ItemId, equipped.Single(worn => worn.Slot == "skin").ItemId);
        }
    }

    [Fact]
    public async Task The_same_hat_can_be_borrowed_three_times_a_day()
    {
        foreach (bool isLent in new[] { true, true, true, false })
        {
            Assert.Equal(isLent, await WatchAsync("free_skin#" + kHat) == ErrorCode.Success);
            // Gives the hat back.
            Put("$.Game.Mods", Array.Empty<string>());
            Put("$.Game.Owned", Array.Empty<string>());
        }
    }

    [Fact]
    public async Task Video_ads_and_shop_resets_are_limited_to_three_a_day()
    {
        const int kCratePrice = 10, kResetPrice = 3;
        Put("$.Game.Wallet.gem", 100);
        // The reward for a video ad can't be claimed through a list of IDs.
        var adReward = (await Held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlayerId = _player.Id, PlacementId = "home" }, _player.Headers)).Escrow;
        var claimByList = new ClaimEscrowRequest { PlayerId = _player.Id, EscrowIds = { adReward.EscrowId } };
        Assert.Equal(ErrorCode.PlayerClaimescrowNotFound, (await Held.ClaimEscrowAsync(claimByList, _player.Headers)).Status.Code);
        foreach (var isAllowed in new[] { true, true, true, false })
        {
            Assert.Equal(isAllowed, await WatchAsync("home") == ErrorCode.Success);
            // The reset (IGB-RS) puts the crate on sale again.
            await _player.BuyAsync("OFF-10-GEM-CRATE", "gem");
            Assert.Equal(isAllowed, (await _player.BuyAsync("IGB-RS", "gem")).Status.Code == ErrorCode.Success);
        }
        Assert.Equal(100 - 4 * kCratePrice - 3 * kResetPrice, await _player.CoinsAsync("gem"));
    }

    [Fact]
    public async Task Tokens_of_a_fully_upgraded_hero_become_gold_and_repeated_boosters_last_longer()
    {
        const string kLastHeroLevel = "IGS-1-10", kDiscount = "IGB-DIS", kDoublePoints = "BP-X";
        Put("$.Game.Owned[#]", kLastHeroLevel);
        // The quantity of a booster is the number of days for which it lasts.
        Put("$.Game.Held", Waiting(("IGT-1", 5), (kDiscount, 1), (kDiscount, 2), (kDoublePoints, 1)));
        var gold = await _player.CoinsAsync("gold");
        var discountEnds = _server.Local.Clock.UtcSeconds + (1 + 2) * Seasons.kDay;
        await Held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowIds = { "0", "1", "2", "3" } }, _player.Headers);
        Assert.Equal((gold + 5 * kGoldForToken, 0), (await _player.CoinsAsync("gold"), await _player.CoinsAsync("IGT-1")));
        var boosters = (await _player.RecordAsync()).Inventory.Mods;
        var discount = Assert.Single(boosters, booster => booster.ItemId == kDiscount);
        Assert.InRange(discount.ExpiryTime, discountEnds, discountEnds + 60);

        // A crate costs 6 gems. The discount takes a fifth off, which leaves 5 after rounding.
        Put("$.Game.Wallet.gem", 55);
        await _player.BuyAsync("crate_common", "gem");
        Assert.Equal(50, await _player.CoinsAsync("gem"));
        // The other 50 gems buy 200 points for the pass, which are doubled.
        var points = Assert.Single((await _player.BuyAsync("BPP-1", "gem")).Rewards);
        Assert.Equal(400, points.Quantity);
    }

    [Fact]
    public async Task Tokens_that_a_hero_no_longer_needs_become_gold()
    {
        const string kLastHeroLevelButOne = "IGS-1-9";
        const int kTokensForLastLevel = 190;
        Put("$.Game.Owned[#]", kLastHeroLevelButOne);
        AccountEditor.Fill(_server.DataFolder, _player.Id, "IGT-1", kTokensForLastLevel - 3);
        Put("$.Game.Held", Waiting(("IGT-1", 5)));
        var gold = await _player.CoinsAsync("gold");
        Assert.Equal(ErrorCode.Success, await ClaimAsync("0"));
        Assert.Equal((gold + 2 * kGoldForToken, kTokensForLastLevel), (await _player.CoinsAsync("gold"), await _player.CoinsAsync("IGT-1")));
    }

    /// <summary>
    /// In earlier versions, levels didn't unlock modes. Players who have already passed the levels of Hide &amp; Seek and Jailbreak get both modes when they
    /// next gain experience.
    /// </summary>
    [Fact]
    public async Task Gaining_experience_also_unlocks_missing_modes_of_earlier_levels()
    {
        Put("$.Game.Statistics.xp", 400);
        Put("$.Game.Statistics.lvl", 3);
        Put("$.Game.Held", Waiting(("xp", 1)));
        Assert.Equal(ErrorCode.Success, await ClaimAsync("0"));
        Assert.Superset(new HashSet<string> { "FEAT-2-0", "FEAT-3-0" }, (await _player.RecordAsync()).Inventory.Unlocked.ToHashSet());
    }

    [Fact]
    public async Task Cards_go_to_heroes_who_still_need_them()
    {
        // Heroes 6 and 7 are the rare ones, and 6 is at the highest level. Hero 8 is the only epic one.
        Put("$.Game.Unlocked", new[] { "IGS-1", "IGS-6", "IGS-7" });
        Put("$.Game.Owned", new[] { "IGS-1-1", "IGS-6-10", "IGS-7-1" });
        for (var i = 0; i < 20; i++)
        {
            Put("$.Game.Held", Waiting(("IRR-R", 1)));
            Assert.Equal(ErrorCode.Success, await ClaimAsync("0"));
        }
        Assert.Equal(20, await _player.CoinsAsync("IGT-7"));
        Put("$.Game.Held", Waiting(("IRR-E", 1)));
        Assert.Equal(ErrorCode.Success, await ClaimAsync("0"));
        Assert.Equal(1, await _player.CoinsAsync("IGT-8"));
    }

    [Fact]
    public async Task The_next_crate_contains_a_new_hero_once_one_is_due()
    {
        for (var hero = 2; hero <= 10; hero++)
        {
            Put("$.Game.Wallet.gem", 6); // the price of the crate
            // After so many crates without a new hero, even an iconic one is due.
            Put("$.Game.CrateLuck.SinceNewHero", 250);
            await _player.BuyAsync("crate_common", "gem");
        }
        var unlocked = (await _player.RecordAsync()).Inventory.Unlocked;
        // IGS-000 is a skin.
        Assert.Equal(10, unlocked.Count(item => item.StartsWith("IGS-", StringComparison.Ordinal) && item != "IGS-000"));
    }

    [Fact]
    public async Task No_level_is_sold_beyond_the_last_of_the_pass()
    {
        const int kLastLevel = 40, kLevelPrice = 50;
        Put("$.Game.Wallet.gem", 100);
        Put("$.Game.Pass.Level", kLastLevel - 1);
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("BPTS-1", "gem")).Status.Code);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync("BPTS-1", "gem")).Status.Code);
        Assert.Equal(100 - kLevelPrice, await _player.CoinsAsync("gem"));
    }

    /// <summary>Sets a part of the account. If the path ends with "[#]", the value is added to the end of a list.</summary>
    void Put(string place, object value) => AccountEditor.Put(_server.DataFolder, _player.Id, place, JsonSerializer.Serialize(value));

    /// <summary>Creates rewards of the pass that wait to be claimed. Their IDs are "0", "1" and so on.</summary>
    static object[] Waiting(params (string Id, int Quantity)[] goods) =>
        [.. goods.Select((item, i) => new { Id = $"{i}", For = HeldFor.Pass, Goods = new[] { new { id = item.Id, qt = item.Quantity } } })];

    async Task<ErrorCode> ClaimAsync(string id) =>
        (await Held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = id }, _player.Headers)).Status.Code;

    async Task<ErrorCode> TradeAsync() => (await _player.Account.ConvertRewardV2Async(
        new ConvertRewardRequestV2 { PlayerId = _player.Id, ItemId = kHat, Type = ConvertRewardType.PumblePass }, _player.Headers)).Status.Code;

    async Task<ErrorCode> WatchAsync(string place)
    {
        var ad = await Held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlayerId = _player.Id, PlacementId = place }, _player.Headers);
        return ad.Status.Code == ErrorCode.Success ? await ClaimAsync(ad.Escrow.EscrowId) : ad.Status.Code;
    }
}
