/*
 * Checks what players can earn, buy, open and claim, mostly by sending the requests of a real
 * client to a running server and comparing the wallet, inventory or held rewards before and after.
 * Each test has a new player, but the server and its clock are shared, so tests move the clock
 * forward and expect no particular date. Give and AccountEditor change the stored account directly
 * to set up states that would take long to reach, and PlayAsync reports a finished match without
 * playing it. Tests of pure rules, such as seasons and trophies, build the rule classes from the
 * game content and work on a GameRecord without a server.
 */
using Api;
using Protocol;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;
using MatchStats = Protocol.Rooms.MatchStats;

namespace Server.Tests;

/// <summary>
/// The test framework creates a new instance of this class for each test case but passes the same
/// SharedServer to all of them. Anything that a test changes on the server outside its own player,
/// above all the clock, is still changed for the tests after it.
/// </summary>
public sealed class EconomyTests(SharedServer shared) : IClassFixture<SharedServer>, IAsyncLifetime
{
    readonly RunningServer _server = shared.Server;
    /// <summary>
    /// InitializeAsync sets this before the test runs, so tests can use it without a check for
    /// null.
    /// </summary>
    TestPlayer _player = null!;

    /// <summary>
    /// The random GUID keeps the player of one test apart from those of all other tests on the
    /// shared server.
    /// </summary>
    public async Task InitializeAsync() => _player = await _server.NewPlayerAsync(Guid.NewGuid().ToString());

    /// <summary>
    /// There is nothing to release here, because the server belongs to the fixture and is needed by
    /// the next test.
    /// </summary>
    public Task DisposeAsync() => Task.CompletedTask;

    /// <summary>
    /// The cases run with the wallet and inventory of a new player. The expected code tells which
    /// check refuses the order, so a case also fails if the right purchase is refused for the wrong
    /// reason.
    /// </summary>
    [Theory]
    [InlineData("IGS-1-MIN-1", "gold", ErrorCode.Success)]
    [InlineData("IGS-1-MIN-2", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // the upgrade before it is missing
    [InlineData("IGS-2-MIN-1", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // the hero isn't owned
    [InlineData("IGS-1-MIN-1", "gem", ErrorCode.PurchaseMakePurchaseInvalidCost)]
    [InlineData("IGS-2", "gem", ErrorCode.PurchaseMakePurchaseInsufficientCurrency)]
    [InlineData("IGE-001", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // owned
    [InlineData("IGSK-3-2", "gem", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // an outfit of a hero that isn't owned
    [InlineData("IGH-003", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // opens at a later level
    [InlineData("crate_tutorial", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // can only be won
    [InlineData("crate_common", "IGB-BCUK", ErrorCode.PurchaseMakePurchaseInvalidCost)] // keys open crates, but don't buy them
    [InlineData("IAG-1", "USD", ErrorCode.PurchaseMakePurchaseInvalidCost)]
    [InlineData("IGB-RSF", "custom", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // brings back the crate of the day, which hasn't been bought
    [InlineData("OFF-DAILY-GIFT", "custom", ErrorCode.Success)]
    [InlineData("OFF-AD-GOLD", "custom", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // costs a video ad
    [InlineData("no such thing", "gold", ErrorCode.PurchaseMakePurchaseRewardNotAvailable)]
    public async Task The_till_sells_what_is_open_at_its_own_price(string item, string currency, ErrorCode expected)
    {
        // The whole record is compared by value afterwards, so a refused purchase may change
        // neither the wallet nor anything else in it.
        var before = await _player.RecordAsync();
        Assert.Equal(expected, (await _player.BuyAsync(item, currency)).Status.Code);
        if (expected != ErrorCode.Success)
            Assert.Equal(before, await _player.RecordAsync());
    }

    [Fact]
    public async Task A_repeated_order_is_charged_once_and_returns_the_same_rewards()
    {
        // New players have 50 gold and 20 gems. The first pack costs 20 gems and contains 500 gold, the second one costs 45.
        Give(gold: 0, gems: 100);
        // The player now has 50 gold and 20 + 100 = 120 gems. This order turns them into 550 gold
        // and 100 gems, and the repeated one below must leave them so.
        var first = await _player.BuyAsync("IAC-1", "gem", order: "one");
        Assert.Equal(first.Rewards, (await _player.BuyAsync("IAC-1", "gem", order: "one")).Rewards);
        Assert.Equal((550, 100), (await _player.CoinsAsync("gold"), await _player.CoinsAsync("gem")));
        // A new order number makes it a new purchase of the same pack, so it is charged again: 100
        // - 20 = 80 gems.
        await _player.BuyAsync("IAC-1", "gem", order: "two");
        Assert.Equal((1050, 80), (await _player.CoinsAsync("gold"), await _player.CoinsAsync("gem")));
        await _player.BuyAsync("IAC-2", "gem", order: "two"); // another item with the same order number
        // An order counts as repeated only if the item is the same, too. This one is charged,
        // which leaves 80 - 45 = 35 gems.
        Assert.Equal(35, await _player.CoinsAsync("gem"));
    }

    [Fact]
    public async Task A_reset_brings_back_the_crate_of_the_day_that_was_bought()
    {
        const string kCrateOfDay = "OFF-10-GEM-CRATE", kReset = "IGB-RS";
        Give(gold: 0, gems: 100);
        int gems = await _player.CoinsAsync("gem");
        // There is nothing to bring back yet, so the reset is refused and must cost nothing.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync(kReset, "gem")).Status.Code);
        Assert.Equal(gems, await _player.CoinsAsync("gem"));
        // The order matters: the second purchase of the crate succeeds only because the reset
        // comes between the two.
        foreach (string bought in (string[])[kCrateOfDay, kReset, kCrateOfDay])
            Assert.Equal(ErrorCode.Success, (await _player.BuyAsync(bought, "gem")).Status.Code);
        // One reset allows one more purchase, not any number of them.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync(kCrateOfDay, "gem")).Status.Code);
    }

    [Theory]
    [InlineData("OFF-GOLD-RUSH", 3, ErrorCode.Success)]
    [InlineData("OFF-HERO-2", 1, ErrorCode.PurchaseMakePurchaseRewardNotAvailable)] // can be bought only once
    public async Task An_offer_cannot_be_bought_more_often_than_its_limit_allows(string offer, int times, ErrorCode expectedTomorrow)
    {
        // More than enough gems, so that a refusal comes from the limit and not from an empty
        // wallet.
        Give(gold: 0, gems: 1000);
        for (int sold = 0; sold < times; sold++) Assert.Equal(ErrorCode.Success, (await _player.BuyAsync(offer, "gem")).Status.Code);
        // Takes the hero away again, so that only the limit can stop the purchase.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Unlocked", "[]");
        // The number of purchases allowed has just been used up, and the clock hasn't moved, so
        // one more must be refused.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync(offer, "gem")).Status.Code);
        // A step of exactly one day reaches the next day whatever the time is now. The daily limit
        // of the first offer starts again, while the hero stays sold out.
        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(expectedTomorrow, (await _player.BuyAsync(offer, "gem")).Status.Code);
    }

    [Fact]
    public async Task An_upgrade_strengthens_the_weapon_and_a_hero_level_replaces_the_previous_one()
    {
        Give(gold: 10_000, gems: 0);
        // Each upgrade requires the one before it, so they have to be bought in this order.
        foreach (var step in new[] { "IGS-1-MIN-1", "IGS-1-MIN-2", "IGS-1-MIN-3" })
            Assert.Equal(ErrorCode.Success, (await _player.BuyAsync(step, "gold")).Status.Code);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync("IGS-1-MIN-1", "gold")).Status.Code); // already owned
        // There is enough gold and all upgrades are owned, so the missing cards are the one thing
        // left that can stop the purchase.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInsufficientCard, (await _player.BuyAsync("IGS-1-2", "gold")).Status.Code);
        await PlayAndOpenFirstCrateAsync(); // it contains the missing cards

        // The reply to the purchase already contains the updated record, so the checks below need
        // no further request.
        var record = (await _player.BuyAsync("IGS-1-2", "gold")).PlayerForGame;

        // The first upgrade brings three percent more damage.
        Assert.Contains(record.Inventory.Mods, mod => mod is { ItemId: "IGW-DMG", AppliedTo: "WPN-1-1", Quantity: 3 });
        Assert.Contains("WPN-1-2", record.Inventory.Items);
        Assert.DoesNotContain("IGS-1-1", record.Inventory.Items);
        // The player never sent a change of equipment. The purchase itself must replace the old
        // level in the hero slot, because that level is no longer owned.
        Assert.Contains(record.Inventory.Equipped, slot => slot is { Slot: "hero", ItemId: "IGS-1-2" });
    }

    [Fact]
    public async Task Gems_keys_and_video_ads_shorten_the_wait_for_a_crate()
    {
        // The gems pay for shortening a wait below. Four wins then fill the four slots for crates.
        Give(gold: 0, gems: 100);
        for (var i = 0; i < 4; i++)
            await PlayAsync(won: true);
        // The wait for a crate begins only when the player starts to unlock it, so this hour doesn't count.
        _server.Local.Clock.Advance(TimeSpan.FromHours(1));
        // Unlock reads the IDs of the crates from this copy, which was taken before any of them
        // was opened or unlocked.
        var row = (await _player.RecordAsync()).Inventory.BattleCase;
        Assert.All(row, crate => Assert.NotEqual("", crate.ItemId));

        // The last crate takes 120 seconds, less than the 15 minutes that one gem saves.
        var gems = await _player.CoinsAsync("gem");
        // Even a short rest of the wait costs a whole gem: 120 seconds are charged like up to 15
        // minutes.
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("IGB-SP", "gem", slot: 3)).Status.Code);
        Assert.Equal(gems - 1, await _player.CoinsAsync("gem"));
        // The player has only one key. It unlocks a crate immediately, so there is no key left for the next crate.
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("IGB-BCUK", "custom", slot: 2)).Status.Code);
        Assert.Equal(0, await _player.CoinsAsync("IGB-BCUK"));
        // The order for slot 1 fails for lack of a key, so this crate stays locked until the end
        // of the test.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInsufficientCurrency, (await _player.BuyAsync("IGB-BCUK", "custom", slot: 1)).Status.Code);

        // A video ad shortens the wait only once the crate is being unlocked.
        var held = new Escrow.EscrowClient(_player.Channel);
        // The number after the # is the slot of the crate whose wait the video ad shortens.
        var watch = new RegisterWatchAdRequest { PlayerId = _player.Id, GameId = "zun", PlacementId = "cspd#0" };
        // No crate is being unlocked at this point: two are ready and two haven't been started.
        Assert.Equal(ErrorCode.PlayerClaimescrowNoRewards, (await held.RegisterWatchAdAsync(watch, _player.Headers)).Status.Code);
        // As if all video ads for an earlier crate had been watched.
        AccountEditor.Put(_server.DataFolder, _player.Id, $"$.Game.Tasks.\"{Crates.kSpeedUpTask}\"", """{"Round": 1, "Progress": 3, "Expires": 4102444800}""");
        // Beginning to unlock this crate must also start its count of video ads afresh. Otherwise
        // the three ads recorded above would leave none for it, and the request for a reward below
        // would fail.
        Assert.Equal(ErrorCode.Success, await Unlock(0));
        Assert.Equal(ErrorCode.PlayerClaimLockedItem, await Unlock(1)); // only one at a time
        // Watching the ad only creates a held reward. The wait becomes shorter when that reward is
        // claimed.
        string reward = (await held.RegisterWatchAdAsync(watch, _player.Headers)).Escrow.EscrowId;
        var claim = new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = reward };
        Assert.Equal(ErrorCode.Success, (await held.ClaimEscrowAsync(claim, _player.Headers)).Status.Code);
        // A claimed reward is gone, so the second claim doesn't shorten the wait again.
        Assert.Equal(ErrorCode.PlayerClaimescrowNotFound, (await held.ClaimEscrowAsync(claim, _player.Headers)).Status.Code);
        var ready = await _player.Account.GetPlayerCrateAsync(new GetPlayerCrateRequest { PlayerId = _player.Id }, _player.Headers);
        // Slot 0 is ready because of the video ad, slot 2 because of the key and slot 3 because of
        // the gem. Nothing was done for slot 1. The clock hasn't moved since the unlocking began,
        // so no crate can have become ready by waiting.
        Assert.Equal([true, false, true, true], ready.Crates.Select(crate => crate.IsAvailable));

        // The slot has to be sent along in the context, because two slots may hold crates with the
        // same ID.
        async Task<ErrorCode> Unlock(int slot)
        {
            var request = new UnlockItemRequest
            {
                PlayerId = _player.Id,
                ItemId = row[slot].ItemId,
                Context = { ["slotIndex"] = new Value { IntValue = slot } },
            };
            return (await _player.Account.UnlockItemAsync(request, _player.Headers)).Status.Code;
        }
    }

    [Theory]
    [InlineData("IGH-000")]
    [InlineData("IGH-001")]
    public async Task When_a_borrowed_hat_expires_the_player_wears_the_previous_hat_again(string before)
    {
        // The hat worn before must be known to the server, since it is the one that has to come
        // back.
        await PutOn(before);
        var held = new Escrow.EscrowClient(_player.Channel);
        // The ID after the # names the item to lend. As with other video ads, the player has it
        // only after claiming the held reward.
        var watch = await held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlayerId = _player.Id, PlacementId = "free_skin#IGH-004" }, _player.Headers);
        await held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = watch.Escrow.EscrowId }, _player.Headers);
        // Claiming the hat doesn't put it on, so a separate update is needed.
        var worn = await PutOn("IGH-004");
        Assert.Equal("IGH-004", HatOf(worn));
        // The borrowed hat has an entry among the mods, which must disappear with it when the loan
        // ends.
        Assert.Contains(worn.Inventory.Mods, mod => mod.AppliedTo == "IGH-004");

        // Hats are lent for half an hour.
        _server.Local.Clock.Advance(TimeSpan.FromMinutes(30));

        // The clock is exactly at the end of the loan, so this also checks that the last moment no
        // longer belongs to it. Reading the record is enough to see the hat returned.
        var later = await _player.RecordAsync();
        Assert.DoesNotContain("IGH-004", later.Inventory.Items);
        Assert.Equal(before, HatOf(later));
        Assert.Empty(later.Inventory.Mods);

        // Fails if the record has no hat slot or more than one.
        static string HatOf(PlayerGame record) => record.Inventory.Equipped.Single(slot => slot.Slot == "hat").ItemId;

        // Changes the hat in a fresh copy of the whole record and sends that back. The result is
        // the record as the server accepted it, which may differ from the one sent.
        async Task<PlayerGame> PutOn(string hat)
        {
            var sent = await _player.RecordAsync();
            sent.Inventory.Equipped.Single(slot => slot.Slot == "hat").ItemId = hat;
            return (await _player.Account.UpdatePlayerForGameAsync(
                new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = sent }, _player.Headers)).PlayerForGame;
        }
    }

    /// <summary>
    /// The room is a JSON object that maps slots to furniture. The accepted case uses the same
    /// table twice, and the refused ones each break a rule about ownership, the kind of slot, the
    /// number of slots or the form of the JSON.
    /// </summary>
    [Theory]
    [InlineData("""{"slot_lb_sofa_1":"IGD-005","slot_lb_tble_1":"IGD-008","slot_lb_tble_2":"IGD-008"}""", true)]
    [InlineData("""{"slot_lb_sofa_1":"IGLP-015"}""", false)] // neither owned nor a sofa
    [InlineData("""{"slot_lb_furni_1":"IGLP-015"}""", false)] // not owned
    [InlineData("""{"slot_lb_tble_1":"IGD-005"}""", false)] // a sofa is no table
    [InlineData("""{"slot_lb_sofa_1":"IGD-005","slot_lb_sofa_2":"IGD-005"}""", false)] // a lobby has only one place for a sofa
    [InlineData("""{"slot_lb_sofa_1":{"big":"tree"}}""", false)]
    public async Task A_lobby_accepts_only_furniture_that_its_owner_has_and_that_fits_the_slot(string room, bool isAccepted)
    {
        var record = await _player.RecordAsync();
        record.CustomInfo["lobby"] = new Value { StringValue = room };
        var saved = await _player.Account.UpdatePlayerForGameAsync(
            new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = record }, _player.Headers);
        // The server doesn't have to report an error for a refused room, so the test looks at what
        // was saved. After a refusal the lobby may be missing altogether, which counts as not
        // saved.
        bool isSaved = saved.PlayerForGame.CustomInfo.TryGetValue("lobby", out var lobby) && lobby.StringValue == room;
        Assert.Equal(isAccepted, isSaved);
    }

    [Fact]
    public async Task A_rented_hero_changes_only_the_looks()
    {
        var held = new Escrow.EscrowClient(_player.Channel);
        // Here the ID after the # is a hero, lent in the same way as a hat.
        var watch = await held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlayerId = _player.Id, PlacementId = "free_skin#IGS-3" }, _player.Headers);
        await held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = watch.Escrow.EscrowId }, _player.Headers);
        var worn = await _player.RecordAsync();
        // Asks for the rented hero both as a skin and as the character that is played. The entries
        // are added behind those already in the record.
        worn.Inventory.Equipped.Add([new EquippedItem { Slot = "skin", ItemId = "IGS-3" }, new EquippedItem { Slot = "character", ItemId = "IGS-3" }]);
        worn = (await _player.Account.UpdatePlayerForGameAsync(
            new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = worn }, _player.Headers)).PlayerForGame;
        Assert.Contains(worn.Inventory.Equipped, slot => slot is { Slot: "skin", ItemId: "IGS-3" });
        // The skin was accepted, but the character is still the hero that the player owns, so a
        // loan gives no other abilities.
        Assert.Contains(worn.Inventory.Equipped, slot => slot is { Slot: "character", ItemId: "IGS-1" });
    }

    [Fact]
    public async Task A_player_who_chooses_another_hero_looks_like_that_hero_until_the_next_change_of_skin()
    {
        Give(gold: 0, gems: 100);
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("OFF-HERO-2", "gem")).Status.Code);
        // The steps build on each other, because each one starts from the record that the last one
        // left. The new hero brings its own skin, then the player chooses the old skin, and at
        // last a change of hat must not bring the skin of the hero back.
        foreach (var (slot, item, expected) in new[] { ("hero", "IGS-2-1", "IGS-2"), ("skin", "IGS-1", "IGS-1"), ("hat", "IGH-001", "IGS-1") })
        {
            var sent = await _player.RecordAsync();
            // Adds an entry for a slot that may have one already, and leaves it to the server to
            // settle which of them counts.
            sent.Inventory.Equipped.Add(new EquippedItem { Slot = slot, ItemId = item });
            var updated = await _player.Account.UpdatePlayerForGameAsync(
                new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = sent }, _player.Headers);
            Assert.Contains(updated.PlayerForGame.Inventory.Equipped, worn => worn.Slot == "skin" && worn.ItemId == expected);
        }
    }

    [Fact]
    public async Task Buying_the_golden_pass_also_gives_the_rewards_of_levels_already_reached()
    {
        Give(gold: 0, gems: 1000);
        var pass = new Tournament.TournamentClient(_player.Channel);
        var held = new Escrow.EscrowClient(_player.Channel);
        // Each purchase brings the 200 points that a level takes, so the player is at level 3 afterwards.
        for (var i = 0; i < 2; i++)
            Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("BPP-1", "gem")).Status.Code);
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("BP-PR", "gem")).Status.Code);
        // The golden pass can be bought once in a season, however many gems are left.
        Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync("BP-PR", "gem")).Status.Code);

        // A new player has no pass of an earlier season with rewards left, so exactly one is
        // listed.
        var entry = (await pass.FetchAvailableAsync(new FetchAvailableRequest { TournamentTypes = { TournamentType.Battlepass } },
            _player.Headers)).Tournaments.Single();
        Assert.Equal((3, "golden"), (entry.Properties["bplvl"].IntValue, entry.Properties["bptp"].StringValue));
        // Asks for rewards of the pass alone, because the player may hold others that would spoil
        // the count.
        var ofPass = new GetEscrowsRequest { PlayerId = _player.Id, EscrowTypes = { (int)HeldFor.Pass } };
        var waiting = (await held.GetEscrowsAsync(ofPass, _player.Headers)).Escrows;
        Assert.Equal(3 * 2, waiting.Count); // each level has a free and a golden reward

        // Claims all six rewards with one request. The reply adds up equal items, which is why
        // there is a single entry for gold below.
        var claimed = await held.ClaimEscrowAsync(new ClaimEscrowRequest
        {
            PlayerId = _player.Id,
            EscrowIds = { waiting.Select(reward => reward.EscrowId) },
        }, _player.Headers);
        Assert.Equal(ErrorCode.Success, claimed.Status.Code);
        // The free reward of level 1 is 500 gold, and the golden one of level 2 is 300.
        Assert.Equal(500 + 300, claimed.Rewards.Single(reward => reward.ItemId == "gold").Quantity);
        // Fetches the pass again, since the entry read before the claim still has the old state.
        var after = (await pass.FetchAsync(new FetchRequest { TournamentId = entry.Id }, _player.Headers)).Tournament;
        // The highest levels of which the free and the golden reward have been claimed.
        Assert.Equal((3, 3), (after.Properties["bpfc"].IntValue, after.Properties["bpgc"].IntValue));
    }

    [Fact]
    public async Task A_video_ad_after_a_match_doubles_its_gold_five_times_a_day()
    {
        var held = new Escrow.EscrowClient(_player.Channel);
        // Holds for each match the gold with the held reward divided by the gold without it: 2 if
        // the reward doubles the pay, and 1 if there is none.
        var factors = new List<double>();
        for (var match = 0; match < 6; match++)
        {
            // Read anew for each match, so the pay of earlier matches doesn't count.
            var before = await _player.CoinsAsync("gold");
            await PlayAsync(won: true);
            // This is the plain pay of the match, before any held reward is claimed.
            var pay = await _player.CoinsAsync("gold") - before;
            var waiting = (await held.GetEscrowsAsync(new GetEscrowsRequest { PlayerId = _player.Id, EscrowTypes = { (int)HeldFor.MatchEnd } },
                _player.Headers)).Escrows;
            // Claiming a reward for the second time pays nothing.
            foreach (var reward in waiting.Concat(waiting))
                await held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = reward.EscrowId }, _player.Headers);
            // If the second claims paid as well, the factor would be 3 instead of 2.
            int payWithAd = await _player.CoinsAsync("gold") - before;
            factors.Add(payWithAd / (double)pay);
        }
        // The clock doesn't move during the test, so all six matches are on the same day and the
        // last one finds the limit of five used up.
        Assert.Equal([2, 2, 2, 2, 2, 1], factors);
    }

    [Fact]
    public async Task Missions_progress_only_by_real_actions_and_pay_once()
    {
        // Pays for the upgrade that completes the mission below.
        Give(gold: 10_000, gems: 0);
        var client = new Mission.MissionClient(_player.Channel);
        var fetch = new FetchMissionsRequest { PlayerId = _player.Id, MissionTypes = { "daily", "daily-free", "stage-free", "daily-golden" } };
        // Each call fetches the missions again, so the checks see the present state and not an old
        // copy.
        async Task<IList<PlayerMission>> Missions() => (await client.FetchMissionsAsync(fetch, _player.Headers)).Missions;
        var missions = await Missions();
        int CountOf(string type) => missions.Count(mission => mission.Type == type);
        // There is no type "daily".
        Assert.Equal([0, 3, 4, 2], fetch.MissionTypes.Select(CountOf));
        // Picks a mission that a single purchase completes, so the test can finish it with one
        // real action.
        var upgrade = missions.Single(mission => mission.Name.StartsWith("Upgrade a hero", StringComparison.Ordinal) && mission.Type == "daily-free");
        // An unknown mission doesn't keep the player from claiming the other one.
        var claim = new ClaimMissionRewardsRequest { PlayerId = _player.Id, MissionIds = { "no mission", upgrade.MissionId } };
        async Task<ErrorCode> Claim() => (await client.ClaimMissionRewardsAsync(claim, _player.Headers)).Status.Code;

        // Claims a progress far beyond any target for every mission, with the valid ID and token
        // of each.
        var forged = missions.Select(
            mission => new PlayerMissionUpdate { MissionId = mission.MissionId, UniqueToken = mission.UniqueToken, CurrentValue = 999 });
        var update = new UpdateMissionsRequest { PlayerId = _player.Id, MissionUpdates = { forged } };
        // The update is answered with success although it is ignored. That is why the test has to
        // read the values again.
        Assert.Equal(ErrorCode.Success, (await client.UpdateMissionAsync(update, _player.Headers)).Status.Code);
        Assert.All(await Missions(), mission => Assert.Equal(0, mission.CurrentValue));
        // The forged progress hasn't completed the mission, so there is nothing to claim.
        Assert.NotEqual(ErrorCode.Success, await Claim());

        await _player.BuyAsync("IGS-1-MIN-1", "gold");
        Assert.True((await Missions()).Single(mission => mission.MissionId == upgrade.MissionId).IsCompleted);
        // Sends two claims at the same time. Exactly one may succeed, which holds only if checking
        // and paying a mission can't be interleaved with another claim.
        var answers = await Task.WhenAll(Claim(), Claim());
        Assert.Single(answers, ErrorCode.Success);
        var entry = (await new Tournament.TournamentClient(_player.Channel).FetchAvailableAsync(
            new FetchAvailableRequest { TournamentTypes = { TournamentType.Battlepass } }, _player.Headers)).Tournaments.Single();
        // Had both claims been paid, there would be 100 points.
        Assert.Equal(50, entry.Properties["bppt"].IntValue); // what one daily mission pays

        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        // The mission was claimed, so it isn't kept after its day.
        Assert.DoesNotContain(await Missions(), mission => mission.MissionId == upgrade.MissionId);
    }

    [Theory]
    [InlineData("daily-free", false, true)]
    [InlineData("daily-golden", true, true)]
    [InlineData("daily-golden", false, false)]
    public async Task A_finished_mission_can_be_claimed_after_its_day_and_season(string type, bool isGolden, bool isPaid)
    {
        var client = new Mission.MissionClient(_player.Channel);
        async Task<IList<PlayerMission>> MissionsOf(string listedType) => (await client.FetchMissionsAsync(
            new FetchMissionsRequest { PlayerId = _player.Id, MissionTypes = { listedType } }, _player.Headers)).Missions;
        // This fetch has to come before the edits below, because the missions of the player are
        // created by it. The edit of the value relies on the first mission listed being the first
        // one stored.
        var mission = (await MissionsOf(type))[0];
        // Written in all cases, so the test doesn't depend on how a new pass begins.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Pass.IsGolden", isGolden ? "true" : "false");
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Missions[0].Value", "99"); // more than any daily mission asks for

        // A season has 30 days.
        _server.Local.Clock.Advance(TimeSpan.FromDays(31));

        // Finished missions of past days are listed among today's free ones.
        var left = (await MissionsOf("daily-free")).SingleOrDefault(kept => kept.MissionId == mission.MissionId);
        // A golden mission is kept only if the player had the golden pass. Without it, the mission
        // is missing from the list and left is null.
        Assert.Equal(isPaid ? "daily-free" : null, left?.Type);
        // The day of the mission is long over, so the server must give a kept mission a new end in
        // the future, or it would be listed as expired.
        Assert.True(left is null || left.ValidTill > _server.Local.Clock.UtcSeconds);
        var claim = new ClaimMissionRewardsRequest { PlayerId = _player.Id, MissionIds = { mission.MissionId } };
        var answers = new List<ErrorCode>();
        // Claims twice, so that the count below shows both whether the mission is paid and that it
        // isn't paid again.
        for (int i = 0; i < 2; i++) answers.Add((await client.ClaimMissionRewardsAsync(claim, _player.Headers)).Status.Code);
        Assert.Equal(isPaid ? 1 : 0, answers.Count(code => code == ErrorCode.Success));
        // Holds in all cases: the mission was either paid and removed, or never kept.
        Assert.DoesNotContain(await MissionsOf("daily-free"), kept => kept.MissionId == mission.MissionId);
    }

    [Fact]
    public async Task A_player_whose_heroes_are_fully_upgraded_gets_no_mission_to_upgrade_heroes()
    {
        var client = new Mission.MissionClient(_player.Channel);
        var fetch = new FetchMissionsRequest { PlayerId = _player.Id, MissionTypes = { "stage-golden" } };
        async Task<List<string>> MissionNames() => [.. (await client.FetchMissionsAsync(fetch, _player.Headers)).Missions.Select(mission => mission.Name)];
        // Shows first that a player with upgrades left does get this mission. Without that, its
        // absence later would prove nothing.
        var before = await MissionNames();
        Assert.Contains("Upgrade heroes {0} times", before);

        // Lists every step in the tree of the hero that a new player has, each in quotation marks,
        // ready to be joined into a JSON array.
        var steps = new Catalogue(new GameContent(GameFolders.Content)).FindHero("IGS-1")!.Tree.Values.Select(step => $"\"{step.Item}\"");
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Owned", $"[{string.Join(",", steps)}]");
        // The missions drawn before would otherwise stay. Without them, the next fetch has to
        // choose new ones for the changed inventory.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Missions", "[]");
        var after = await MissionNames();
        Assert.DoesNotContain("Upgrade heroes {0} times", after);
        // Another mission takes the place of the one left out, so the player has no fewer missions
        // than others.
        Assert.Equal(before.Count, after.Count);
    }

    [Fact]
    public void A_step_of_the_trophy_road_pays_once_however_often_it_is_reached()
    {
        // Uses the real rules of the game, but no server. The seasons are counted from day 0, so
        // the test doesn't depend on the clock.
        var league = new League(new GameContent(GameFolders.Content).Rules.Read<LeagueRules>(), new Seasons(firstDay: 0));
        var game = new GameRecord();
        league.AddTrophies(game, 1000);
        // The rewards of the road are held until the player claims them, so their number tells how
        // many steps have been paid.
        var paid = game.Held.Count;
        league.AddTrophies(game, -900);
        // Brings the player from 100 back to 1,000 trophies, past steps that were paid on the way
        // up the first time.
        league.AddTrophies(game, 900);
        Assert.Equal(paid, game.Held.Count);
        league.AddTrophies(game, 1000);
        // Between 1,000 and 2,000 trophies there are steps not reached before, and these must
        // still pay.
        Assert.True(game.Held.Count > paid);
    }

    /// <summary>Of the trophies above 2,100, players keep six tenths.</summary>
    [Theory]
    [InlineData(2100, 2100)]
    [InlineData(3100, 2700)]
    public void A_new_season_takes_trophies_from_players_with_very_many_and_notifies_them(int trophies, int left)
    {
        // The first case is exactly at the limit and loses nothing. In the second one, 1,000
        // trophies are above it, of which 600 stay: 2,100 + 600 = 2,700.
        var league = new League(new GameContent(GameFolders.Content).Rules.Read<LeagueRules>(), new Seasons(firstDay: 0));
        var game = new GameRecord();
        // Puts the record into the first season before it wins trophies, so that the calls below
        // see a change of season.
        league.BeginSeason(game, now: 0);
        league.AddTrophies(game, trophies);
        // The second call in the same season takes nothing more.
        for (int i = 0; i < 2; i++) league.BeginSeason(game, now: league.Rules.Lasts + i);
        // The message is expected only if trophies were lost, so a player at the limit isn't
        // bothered.
        Assert.Equal((left, left < trophies), (game.Statistic(PlayerStatistics.TROPHIES), game.Inbox.ContainsKey("msg-league")));
    }

    [Fact]
    public void A_date_that_was_a_year_ahead_neither_takes_the_golden_pass_nor_prolongs_its_season()
    {
        var pass = new SeasonPass(new GameContent(GameFolders.Content).Rules.Read<PassRules>(), new Seasons(firstDay: 0));
        var game = new GameRecord();
        long length = pass.Rules.Lasts;
        const int kSeasonsAhead = 12;
        // Season 1 starts at 0, so the time 12 * length is the start of season 13.
        pass.BuyGolden(game, now: kSeasonsAhead * length);
        // Counted while the date is still wrong, to check below that the correction neither loses
        // nor adds a reward.
        var rewards = game.Held.Count;
        // With the right date, the golden pass and its rewards belong to the first season.
        pass.UpdateSeason(game, now: 1);
        // Counts only the rewards whose subject is the pass of season 1, so each of them must have
        // been moved there together with the pass.
        Assert.Equal((1, true, rewards), (game.Pass.Season, game.Pass.IsGolden, game.Held.Count(held => held.Subject == pass.IdOf(1))));
        // The second season begins without the golden pass.
        pass.UpdateSeason(game, now: length);
        // The time length is the first second of season 2. If the wrong date had prolonged the
        // pass, it would still be golden here.
        Assert.Equal((2, false), (game.Pass.Season, game.Pass.IsGolden));
    }

    [Fact]
    public void Every_mission_can_be_completed_but_a_match_that_the_player_leaves_does_not_count()
    {
        var rules = new GameContent(GameFolders.Content).Rules.Read<MissionRules>();
        var deeds = new Deeds(rules);
        var game = new GameRecord();
        // Takes every goal of the pool once with the last of its targets, instead of the few that
        // a player would draw. All events below happen at time 1, before the missions end at 100.
        foreach (var (name, goal) in rules.Pool)
            game.Missions.Add(new MissionProgress { Id = name, Type = "", Goal = name, Target = goal.Targets[^1], Ends = 100 });
        string[] counts = [MatchStats.KILLS, MatchStats.ASSISTS, MatchStats.POWER_UPS_USED, MatchStats.BEST_STREAK, MatchStats.TASKS];
        // A won match with something to count for each statistic. The calls below vary this
        // outcome by its mode or by leaving.
        var outcome = new MatchOutcome
        {
            RoomMatchId = "m",
            PlayerId = "p",
            Mode = (int)GameMode.BATTLE_ROYALE,
            Map = (int)GameMap.MUMBAI_BR,
            Rules = "royale",
            Result = MatchResult.Win,
            IsMvp = true,
            Statistics = counts.ToDictionary(name => name, _ => 5),
        };

        game.Equipped["hero"] = "IGS-1-1";
        // The match is the best possible apart from the player having left, so any progress would
        // come from a match that must not count.
        deeds.CountMatch(game, outcome with { Quit = true }, trophies: 30, now: 1);
        Assert.All(game.Missions, mission => Assert.Equal(0, mission.Value));
        // The crimes of Jailbreak don't count as tasks of Devil Hunt.
        deeds.CountMatch(game, outcome with { Mode = (int)GameMode.COPS_N_ROBBERS }, trophies: 30, now: 1);
        // Only this goal is checked, because the same match may well count for other missions.
        Assert.Equal(0, game.Missions.Single(mission => mission.Goal == "tasks").Value);
        // Enough matches for the highest targets, with each hero in turn.
        for (int i = 0; i < 200; i++)
        {
            // Goes through IGS-1-1 to IGS-10-1, so each of the ten heroes plays 20 rounds, for
            // missions that ask for a certain hero or for several.
            game.Equipped["hero"] = $"IGS-{i % 10 + 1}-1";
            // Plays both modes in each round, because some goals can be reached in only one of
            // them.
            foreach (GameMode mode in new[] { GameMode.MURDER_MYSTERY, GameMode.BATTLE_ROYALE })
                deeds.CountMatch(game, outcome with { Mode = (int)mode }, trophies: 30, now: 1);
            foreach (string deed in new[] { Deeds.kCrates, Deeds.kUpgrades, Deeds.kSpins, Deeds.kFreeOffers }) game.CountAction(deed);
            // CountAction only notes what the player did. This call carries the notes over to the
            // missions.
            deeds.CountDone(game, now: 1);
        }
        // The progress must be exactly the target although far more was done, so it also has to
        // stop there. The goal is given as the message, to show which mission can't be completed.
        Assert.All(game.Missions, mission => Assert.True(mission.Value == mission.Target, mission.Goal));
    }

    [Fact]
    public async Task The_first_crate_and_the_rewards_of_video_ads_also_count_for_missions()
    {
        long ends = _server.Local.Clock.UtcSeconds + 80_000; // daily missions end within a day
        // Replaces the drawn missions with two known ones. The target of 3 crates is more than the
        // test reaches, so the exact count stays visible.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Missions", $$"""
            [{"Id": "crates", "Type": "daily-free", "Goal": "crates", "Target": 3, "Ends": {{ends}}},
             {"Id": "gift", "Type": "daily-free", "Goal": "gift", "Target": 1, "Ends": {{ends}}}]
            """);
        await PlayAndOpenFirstCrateAsync();
        // The first crate has been opened and its slot is free again, so the crate of this win
        // goes into slot 0.
        await PlayAsync(won: true);
        // The wait must be running before a video ad can shorten it.
        await _player.Account.UnlockItemAsync(
            new UnlockItemRequest { PlayerId = _player.Id, ItemId = "crate_free", Context = { ["slotIndex"] = new Value { IntValue = 0 } } }, _player.Headers);
        var held = new Escrow.EscrowClient(_player.Channel);
        // The first video ad shortens the wait for the crate in slot 0, and the second one counts as a free offer.
        foreach (string place in new[] { "cspd#0", "free_ad_crate" })
        {
            // Both rewards follow the same path: the ad creates a held reward, and the claim
            // carries it out. The missions must count the claim as well as direct actions.
            var ad = await held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlayerId = _player.Id, PlacementId = place }, _player.Headers);
            await held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowId = ad.Escrow.EscrowId }, _player.Headers);
        }
        // Expects 2 crates: the first one, which was opened by a claim, and the one whose wait the
        // ad shortened.
        var missions = await new Mission.MissionClient(_player.Channel).FetchMissionsAsync(
            new FetchMissionsRequest { PlayerId = _player.Id, MissionTypes = { "daily-free" } }, _player.Headers);
        // A shortened wait counts as an opened crate.
        Assert.Equal([("crates", 2), ("gift", 1)], missions.Missions.Select(mission => (mission.MissionId, mission.CurrentValue)));
    }

    /// <summary>
    /// The player has no golden pass, wins every second match, and each day opens crates, upgrades a hero, turns the wheel and takes the free offer.
    /// </summary>
    [Fact]
    public async Task Ten_matches_a_day_fill_the_pass_within_its_season_but_not_in_a_week()
    {
        var client = new Mission.MissionClient(_player.Channel);
        var fetch = new FetchMissionsRequest { PlayerId = _player.Id, MissionTypes = { "daily-free", "stage-free" } };
        // Passes of past seasons, if any, come before the present one.
        async Task<TournamentEntry> Pass() => (await new Tournament.TournamentClient(_player.Channel).FetchAvailableAsync(
            new FetchAvailableRequest { TournamentTypes = { TournamentType.Battlepass } }, _player.Headers)).Tournaments.Last();
        // Other tests share the clock, so this one begins and ends on the first day of a season.
        async Task WaitForNextSeason()
        {
            // Moves a day at a time until the ID of the pass changes, and so stops on the first
            // day of the next season.
            string season = (await Pass()).Id;
            while ((await Pass()).Id == season) _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        }
        await WaitForNextSeason();
        var levels = new List<int>();
        for (int day = 0; day < 30; day++)
        {
            // The player gets the day's missions by fetching them, and only matches after that count for them.
            await client.FetchMissionsAsync(fetch, _player.Headers);
            // The even matches are won, so there are five wins and five defeats a day.
            for (int match = 0; match < 10; match++) await PlayAsync(won: match % 2 == 0, kills: 5);
            // Writes the other actions of the day straight into the record as counts not yet added
            // to the missions, instead of sending many requests.
            string actions = $$"""{"{{Deeds.kCrates}}": 4, "{{Deeds.kUpgrades}}": 1, "{{Deeds.kSpins}}": 1, "{{Deeds.kFreeOffers}}": 1}""";
            AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Done", actions);
            // This fetch also adds the noted actions to the missions. It leaves out those already
            // paid, which stay in the list.
            var done = (await client.FetchMissionsAsync(fetch, _player.Headers)).Missions.Where(mission => mission is { IsCompleted: true, IsRewarded: false });
            await client.ClaimMissionRewardsAsync(
                new ClaimMissionRewardsRequest { PlayerId = _player.Id, MissionIds = { done.Select(mission => mission.MissionId) } }, _player.Headers);
            // Read after the claims, so it includes the points of this day.
            levels.Add((await Pass()).Properties["bplvl"].IntValue);
            _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        }
        await WaitForNextSeason();
        const int kLastLevel = 40;
        // The list starts with the first day at index 0, so index 6 is the end of day 7 and index
        // 27 the end of day 28.
        int afterOneWeek = levels[6], afterFourWeeks = levels[27];
        // The pass must be less than half full after a week, below level 20, and at level 40 after
        // four weeks. The message lists the levels of all days, which helps when the rules are
        // tuned.
        Assert.True(afterOneWeek < kLastLevel / 2 && afterFourWeeks == kLastLevel, string.Join(" ", levels));
    }

    [Fact]
    public async Task Rewards_of_an_ended_pass_wait_until_they_are_taken()
    {
        Give(gold: 0, gems: 200);
        // Brings the 200 points of one level, so the player reaches level 2 without the golden
        // pass.
        await _player.BuyAsync("BPP-1", "gem");
        var client = new Tournament.TournamentClient(_player.Channel);
        var held = new Escrow.EscrowClient(_player.Channel);
        async Task<List<string>> Passes() => [.. (await client.FetchAvailableAsync(
            new FetchAvailableRequest { TournamentTypes = { TournamentType.Battlepass } }, _player.Headers)).Tournaments.Select(entry => entry.Id)];
        // Returns the ID of the only pass, which is needed to recognise it and its rewards after
        // the season.
        string ended = Assert.Single(await Passes());

        _server.Local.Clock.Advance(TimeSpan.FromDays(30));

        // The ended pass stays in the list next to the new one because it still has rewards.
        Assert.Equal(2, (await Passes()).Count);
        // Searches the data of each held reward for the ID of the ended pass, since the new pass
        // may have put rewards there as well.
        var waiting = (await held.GetEscrowsAsync(new GetEscrowsRequest { PlayerId = _player.Id }, _player.Headers)).Escrows
            .Where(reward => reward.JsonData.Contains(ended, StringComparison.Ordinal)).Select(reward => reward.EscrowId).ToList();
        Assert.Equal(2, waiting.Count); // the free rewards of levels 1 and 2
        await held.ClaimEscrowAsync(new ClaimEscrowRequest { PlayerId = _player.Id, EscrowIds = { waiting } }, _player.Headers);
        // With its last reward taken, the ended pass has no reason to be listed any more.
        Assert.DoesNotContain(ended, await Passes());
    }

    [Fact]
    public async Task The_login_calendar_opens_one_day_at_a_time_skips_none_and_starts_again_at_the_end()
    {
        const int kDaysInRound = 28;
        var client = new CalendarReward.CalendarRewardClient(_player.Channel);
        // 60 claims pass the end of the round twice, after the claims 28 and 56.
        for (var day = 0; day < 60; day++)
        {
            var days = (await client.GetCalendarRewardStatusAsync(new GetCalendarRewardStatusRequest { CalendarType = "daily" },
                _player.Headers)).CalendarRewardStatusList;
            var open = days.Single(entry => entry.IsAvailable);
            // The open day depends on the number of claims and not on the date. On the 29th claim,
            // day is 28, and the first entry is open again.
            Assert.Equal(day % kDaysInRound, days.IndexOf(open));
            var claim = new CalendarRewardClaimRequest { Token = open.Token };
            Assert.Equal(ErrorCode.Success, (await client.CalendarRewardClaimAsync(claim, _player.Headers)).Status.Code);
            // The same token on the same day is refused with a code of its own, different from
            // that of a day not yet open.
            Assert.Equal(ErrorCode.CalenderRewardAlreadyCliamed, (await client.CalendarRewardClaimAsync(claim, _player.Headers)).Status.Code);
            // The list also contains the next round.
            var tomorrow = new CalendarRewardClaimRequest { Token = days[day % kDaysInRound + 1].Token };
            // On the last day of a round, the index is 27 + 1 = 28, the first entry of the next
            // round, which must be just as closed.
            Assert.Equal(ErrorCode.CalenderRewardNotAvailable, (await client.CalendarRewardClaimAsync(tomorrow, _player.Headers)).Status.Code);
            // The player returns after one, two or three days.
            _server.Local.Clock.Advance(TimeSpan.FromDays(1 + day % 3));
        }
    }

    [Fact]
    public async Task The_wheel_pays_what_it_showed_and_turns_four_times_a_day()
    {
        var client = new SpinnerReward.SpinnerRewardClient(_player.Channel);
        for (var turn = 0; turn < 4; turn++)
        {
            // The result is drawn before the wheel turns, because the client has to know where it
            // stops.
            var wheel = await client.GetSpinnerRewardsAsync(new SpinnerRewardGetRequest(), _player.Headers);
            var drawn = Assert.Single(wheel.FinalRewards);
            Assert.Contains(wheel.Rewards, piece => piece.ItemId == drawn.ItemId && piece.Quantity == drawn.Quantity);
            // The first turn of the day is free, and the other three cost a video ad.
            Assert.Equal(turn == 0 ? SpinStatusType.Freespin : SpinStatusType.Adspin, Assert.Single(wheel.SpinStatusInfo).Type);
            // Asks for a reward that the wheel didn't show. The server has to pay the one it drew
            // and ignore this one.
            var forged = new SpinnerRewardClaimRequest { ClaimRewards = { new Reward { ItemId = "gem", Quantity = 5000 } } };
            var won = Assert.Single((await client.ClaimSpinnerRewardAsync(forged, _player.Headers)).Rewards);
            Assert.Equal(drawn.Quantity, won.Quantity);
        }
        // The fifth turn on the same day is refused.
        Assert.NotEqual(ErrorCode.Success, (await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest(), _player.Headers)).Status.Code);

        // The wheel in the shop costs something.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Wallet", "{}");
        // The wallet has been emptied, so this shows that the wheel in the shop asks for a price
        // even from a player who hasn't turned it yet.
        var unpaid = await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest { Type = SpinnerType.Store }, _player.Headers);
        Assert.Equal(ErrorCode.PurchaseMakePurchaseInsufficientCurrency, unpaid.Status.Code);

        // There are only two wheels. If the server accepted other numbers, players could look for the one with the best reward.
        const SpinnerType kThird = (SpinnerType)2;
        var look = await client.GetSpinnerRewardsAsync(new SpinnerRewardGetRequest { Type = kThird }, _player.Headers);
        var turned = await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest { Type = kThird }, _player.Headers);
        // Both looking and turning must be refused.
        Assert.Equal((ErrorCode.MissingData, ErrorCode.MissingData), (look.Status.Code, turned.Status.Code));
    }

    [Fact]
    public async Task A_repeated_wheel_request_returns_the_same_reward_without_another_turn()
    {
        var client = new SpinnerReward.SpinnerRewardClient(_player.Channel);
        // Sends the reward seen back, as a client does. A request with the reward of an earlier
        // turn can thus be told from a new one.
        async Task<SpinnerRewardClaimReply> Turn(SpinnerRewardGetReply seen) =>
            await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest { ClaimRewards = { seen.FinalRewards } }, _player.Headers);
        var first = await client.GetSpinnerRewardsAsync(new SpinnerRewardGetRequest(), _player.Headers);
        var won = await Turn(first);
        // Read after the first turn was paid, so a second payment would show.
        var wallet = (await _player.CoinsAsync("gold"), await _player.CoinsAsync("gem"));

        var again = await Turn(first);
        // The status is compared as well, so the repeated request must not use up a turn.
        Assert.Equal((won.Rewards, won.SpinStatusInfo), (again.Rewards, again.SpinStatusInfo));
        Assert.Equal(wallet, (await _player.CoinsAsync("gold"), await _player.CoinsAsync("gem")));

        var second = await client.GetSpinnerRewardsAsync(new SpinnerRewardGetRequest(), _player.Headers);
        Assert.Equal(ErrorCode.Success, (await Turn(second)).Status.Code);
        // Only the latest turn can be repeated. Once another has followed, the old request is
        // refused instead of being paid again.
        Assert.NotEqual(ErrorCode.Success, (await Turn(first)).Status.Code);
    }

    [Fact]
    public async Task A_video_ad_watched_before_midnight_does_not_use_up_the_free_turn_of_the_new_day()
    {
        var client = new SpinnerReward.SpinnerRewardClient(_player.Channel);
        // Uses up today's free turn, so that the next one costs a video ad.
        await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest(), _player.Headers);
        // Shows the wheel for the second turn of the day, which the player could take after a
        // video ad.
        var turnForAd = await client.GetSpinnerRewardsAsync(new SpinnerRewardGetRequest(), _player.Headers);
        _server.Local.Clock.Advance(TimeSpan.FromDays(1));
        // The turn was shown yesterday but is claimed today, as when midnight passes during the
        // ad.
        var turned = await client.ClaimSpinnerRewardAsync(new SpinnerRewardClaimRequest { ClaimRewards = { turnForAd.FinalRewards } }, _player.Headers);
        var spins = Assert.Single(turned.SpinStatusInfo);
        // The turn succeeds, yet none of the new day's turns is used and the free one is still
        // there.
        Assert.Equal((ErrorCode.Success, SpinStatusType.Freespin, 0), (turned.Status.Code, spins.Type, spins.Used));
    }

    /// <summary>A player who buys pods for gold and keeps trading the pets from them for new pods must make a loss.</summary>
    [Fact]
    public void Every_pet_hatches_from_some_pod_and_trading_pets_for_pods_never_makes_a_profit()
    {
        var content = new GameContent(GameFolders.Content);
        var file = content.Config("jsons/zor_pets");
        // Pods are among these elements as well as pets, so one table serves for the rarity of
        // both.
        var rarities = content.Config("jsons/gameelements").GetProperty("gameelements").EnumerateArray()
            .ToDictionary(item => item.GetProperty("id").GetString()!, item => item.GetProperty("rty").GetString()!);
        // The species is a number in the pets, but a property name in the trades of the pods, so
        // it is kept as text.
        var species = file.GetProperty("pets").EnumerateArray()
            .ToDictionary(pet => pet.GetProperty("id").GetString()!, pet => $"{pet.GetProperty("sp").GetInt32()}");
        HashSet<string> hatched = [];
        foreach (var pod in file.GetProperty("pods").EnumerateArray())
        {
            // Adds up the chances of all pets of this pod, and the pods that an average pet from
            // it brings when traded.
            double shares = 0, podsBack = 0;
            foreach (var pet in pod.GetProperty("items").EnumerateArray())
            {
                var id = pet.GetProperty("id").GetString()!;
                var share = pet.GetProperty("dis").GetDouble();
                hatched.Add(id);
                shares += share;
                // The chance is in percent. A pet with a chance of 50 that is traded two for one
                // adds 0.5 * 0.5 = 0.25 pods.
                podsBack += share / 100 * PodsForOne(id);
            }
            Assert.Equal(100, shares);
            // Only common pods cost gold. The others cost gems, and may bring several common ones back.
            bool costsGold = rarities[pod.GetProperty("id").GetString()!] == "common";
            // Below 1, each round of buying and trading leaves fewer pods than before. At 1 or
            // more, a player could go on for ever without paying.
            if (costsGold) Assert.True(podsBack < 1, $"{pod.GetProperty("nm")} gives back {podsBack}");
        }
        // Compares in both directions: no pet is missing from the pods, and no pod contains an
        // unknown pet.
        Assert.Equal(species.Keys.Order(), hatched.Order());

        // The "ex" of a pod lists the pets that can be traded for it, by species and rarity. "i" pets bring "o" pods.
        double PodsForOne(string pet)
        {
            var trades = file.GetProperty("pods").EnumerateArray().Select(pod => pod.GetProperty("ex"));
            // Takes the first pod that accepts the species. Fails with an exception if there is
            // none, or if it has no rate for the rarity of the pet.
            var tradesOfSpecies = trades.First(trade => trade.TryGetProperty(species[pet], out _)).GetProperty(species[pet]);
            var rate = tradesOfSpecies.GetProperty(rarities[pet]);
            // If two pets bring one pod, one pet is worth 1 / 2 = 0.5 pods.
            return rate.GetProperty("o").GetDouble() / rate.GetProperty("i").GetDouble();
        }
    }

    [Fact]
    public async Task A_level_gives_a_pod_that_hatches_into_a_pet_and_spare_pets_can_be_traded_for_pods()
    {
        // The same request takes the reward of a level and opens a pod that the player has. Which
        // of the two happens depends on the state of the account.
        async Task<ClaimItemReply> Claim(string item) => await _player.Account.ClaimItemAsync(new ClaimItemRequest { ItemId = item }, _player.Headers);
        Assert.Equal(ErrorCode.PlayerLevelprogressionRewardNotUnlocked, (await Claim("IGPD-001")).Status.Code);
        // After three wins, the player has reached the level whose reward is the pod.
        for (var i = 0; i < 3; i++)
            await PlayAsync(won: true);

        // The first claim takes the pod, and the next one opens it.
        Assert.Equal("IGPD-001", Assert.Single((await Claim("IGPD-001")).Rewards).ItemId);
        var hatched = await Claim("IGPD-001");
        var pet = Assert.Single(hatched.Rewards).ItemId;
        Assert.Contains(pet, hatched.PlayerGame.Inventory.Items);
        // The reward has been taken and the pod is used up, so a third claim has nothing left to
        // do.
        Assert.Equal(ErrorCode.PlayerLevelprogressionRewardAlreadyClaimed, (await Claim("IGPD-001")).Status.Code);

        // Two common pets can be traded for a pod, but the player has only one pet.
        var sale = new SellItemRequest { ItemId = "IGP-002", Quantity = 2 };
        Assert.NotEqual(ErrorCode.Success, (await _player.Account.SellItemAsync(sale, _player.Headers)).Status.Code);
        Give(gold: 8000, gems: 0);
        // The wallet also counts pets.
        while (await _player.CoinsAsync("IGP-002") < 2)
        {
            // The pet from a pod is drawn by chance, so the number of rounds isn't known. The gold
            // given above has to last until two pets of this kind have hatched.
            await _player.BuyAsync("IGPD-001", "gold");
            await Claim("IGPD-001");
        }
        sale.Order = "one";
        var before = await _player.CoinsAsync("IGP-002");
        var sold = await _player.Account.SellItemAsync(sale, _player.Headers);
        // A client that hasn't received the response sends the same order again.
        var again = await _player.Account.SellItemAsync(sale, _player.Headers);
        // The time differs between two replies, even to the same order. With the time made equal,
        // the comparison covers everything else.
        again.Status.ServerTime = sold.Status.ServerTime;
        Assert.Equal(sold, again);
        // The order was sent twice, but the two pets are taken once.
        Assert.Equal(before - 2, await _player.CoinsAsync("IGP-002"));
        // The new pod contains pets of another species.
        Assert.Equal((2, "IGPD-002"), (sold.SoldItem.Quantity, Assert.Single(sold.Rewards).ItemId));
        // The loop stopped as soon as there were two of these pets, so the trade took the last
        // ones and the species leaves the inventory.
        Assert.DoesNotContain("IGP-002", sold.PlayerGame.Inventory.Items);
    }

    [Fact]
    public async Task A_player_who_leaves_earns_nothing_and_loses_trophies_as_for_a_defeat()
    {
        // Gives the player trophies to lose, as a new player may have too few for a defeat to
        // show.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Statistics." + PlayerStatistics.TROPHIES, "2000");
        var before = await _player.RecordAsync();
        // Reports a win with kills, so leaving has to outweigh everything that would otherwise be
        // paid.
        await PlayAsync(won: true, kills: 5, quit: true);
        var after = await _player.RecordAsync();
        Assert.Equal(before.Wallet, after.Wallet);
        var trophies = after.Stats[PlayerStatistics.TROPHIES].IntValue;
        Assert.True(trophies < 2000);
        // A trophy guard also protects players who leave.
        AccountEditor.Put(_server.DataFolder, _player.Id, "$.Game.Mods", """[{"Item": "TRP-IM", "Expires": 99999999999}]""");
        await PlayAsync(won: true, quit: true);
        // The match differs from the one above by the guard, so the unchanged trophies are due to
        // it.
        Assert.Equal(trophies, (await _player.RecordAsync()).Stats[PlayerStatistics.TROPHIES].IntValue);

        // A match pays for ten kills at most.
        var gold = await _player.CoinsAsync("gold");
        await PlayAsync(won: true, kills: 1000);
        // Without the limit of ten kills, a thousand would pay far more than the 300 gold allowed
        // here. The lower bound makes sure that the match pays at all.
        Assert.InRange(await _player.CoinsAsync("gold") - gold, 1, 300);
    }

    /// <summary>Rooms choose easier bots after several lost matches in a row.</summary>
    [Fact]
    public async Task Lost_matches_in_a_row_are_counted_until_a_win()
    {
        var row = new List<int>();
        foreach (var won in new[] { false, false, true, false })
        {
            await PlayAsync(won);
            row.Add((await _player.RecordAsync()).Stats["lostRow"].IntValue);
        }
        // The win sets the count back to 0, and the next defeat starts again at 1 instead of going
        // on from 2.
        Assert.Equal([1, 2, 0, 1], row);
    }

    [Fact]
    public async Task Ten_playground_wins_earn_the_paper_crown()
    {
        for (var win = 1; win <= 10; win++)
        {
            // Tried before each win, so the last attempt in the loop comes after nine wins and
            // must still fail.
            Assert.Equal(ErrorCode.PurchaseMakePurchaseRewardNotAvailable, (await _player.BuyAsync("IGH-006", "gold")).Status.Code);
            await PlayAsync(won: true, mode: GameMode.SQUID_ROYALE);
        }
        // The tenth win only makes the hat available. The player still has to buy it.
        Assert.Contains("IGH-006", (await _player.RecordAsync()).Inventory.Unlocked);
        Assert.Equal(ErrorCode.Success, (await _player.BuyAsync("IGH-006", "gold")).Status.Code);
    }

    [Fact]
    public async Task Tasks_progress_only_by_watched_video_ads_or_elapsed_time_and_pay_once()
    {
        var tasks = new TimeBoundTask.TimeBoundTaskClient(_player.Channel);
        var held = new Escrow.EscrowClient(_player.Channel);
        // Reports that the task is complete. The server counts one step at most, and returns the task as it really is.
        async Task<PlayerTask> Step(PlayerTask task)
        {
            var update = new PlayerTaskUpdate { TaskId = task.TaskId, Progress = task.Target };
            return (await tasks.UpdateTasksAsync(new UpdateTasksRequest { TaskUpdates = { update } }, _player.Headers)).Tasks.Single();
        }
        async Task<ErrorCode> Claim(PlayerTask task) =>
            (await held.ClaimEscrowAsync(new ClaimEscrowRequest { EscrowId = task.Reward.EscrowId }, _player.Headers)).Status.Code;

        var hatTask = (await tasks.FetchTaskAsync(new FetchTaskRequest { TaskId = "TSK-EARN-IGH-003" }, _player.Headers)).Task;
        // No video ad has been watched yet, so the report of a complete task changes nothing.
        Assert.Equal(0, (await Step(hatTask)).Progress);
        for (var ad = 1; ad <= hatTask.Target; ad++)
        {
            await held.RegisterWatchAdAsync(new RegisterWatchAdRequest { PlacementId = "earn_skin" }, _player.Headers);
            // Each ad allows one step, although the request always asks for the full target.
            Assert.Equal(ad, (await Step(hatTask)).Progress);
        }
        // The reward of a task is held like others and is claimed by the ID that the task names.
        Assert.Equal(ErrorCode.Success, await Claim(hatTask));
        Assert.Equal(ErrorCode.PlayerClaimescrowNotFound, await Claim(hatTask));
        Assert.Contains("IGH-003", (await _player.RecordAsync()).Inventory.Items);

        // There is one piggy bank at a time, and a new one takes its place after the claim.
        async Task<PlayerTask> Piggy() => (await tasks.FetchTasksAsync(new FetchTasksRequest { Type = TaskType.Piggybank }, _player.Headers)).Tasks.Single();
        var piggy = await Piggy();
        // No time has passed since the piggy bank was fetched, so it can't have filled.
        Assert.Equal(0, (await Step(piggy)).Progress);
        // The piggy bank takes four hours to fill, and then pays 50 gold.
        _server.Local.Clock.Advance(TimeSpan.FromHours(4));
        Assert.True((await Piggy()).IsComplete);
        // The bank is full by now, so the missing pet is the one thing that stops this step.
        Assert.Equal(0, (await Step(piggy)).Progress); // no reward without a pet
        await TakePetAlongAsync("IGP-001");
        // The same report as before now succeeds, because the player has a pet along.
        await Step(piggy);
        // Read just before the claim, so nothing that happened earlier counts towards the 50 gold.
        var gold = await _player.CoinsAsync("gold");
        Assert.Equal(ErrorCode.Success, await Claim(piggy));
        Assert.Equal(gold + 50, await _player.CoinsAsync("gold"));
        // A different ID shows that a new bank has begun, which can't be claimed with the old
        // reward.
        Assert.NotEqual(piggy.TaskId, (await Piggy()).TaskId);
    }

    /// <summary>Opens pods until the player has this pet, and takes it along.</summary>
    async Task TakePetAlongAsync(string pet)
    {
        // Pods hatch by chance, so this repeats until the pet appears. Each round adds a pod
        // straight to the account, so it costs no gold and can't fail for lack of it.
        while (await _player.CoinsAsync(pet) == 0)
        {
            AccountEditor.Fill(_server.DataFolder, _player.Id, "IGPD-003", 1);
            await _player.Account.ClaimItemAsync(new ClaimItemRequest { ItemId = "IGPD-003" }, _player.Headers);
        }
        var worn = await _player.RecordAsync();
        // Expects the record to have exactly one slot for a pet, even if it is empty so far.
        worn.Inventory.Equipped.Single(slot => slot.Slot == "pet").ItemId = pet;
        await _player.Account.UpdatePlayerForGameAsync(new UpdatePlayerForGameRequest { PlayerId = _player.Id, PlayerForGame = worn }, _player.Headers);
    }

    /// <summary>
    /// Adds to what the player has instead of setting it, so a new player with 20 gems who is given
    /// 100 has 120. Zero leaves an amount as it is.
    /// </summary>
    void Give(int gold, int gems)
    {
        AccountEditor.Fill(_server.DataFolder, _player.Id, "gold", gold);
        AccountEditor.Fill(_server.DataFolder, _player.Id, "gem", gems);
    }

    async Task PlayAsync(bool won, GameMode mode = GameMode.QUORREL, int kills = 0, bool quit = false)
    {
        // Each match has an ID of its own, so several in one test are separate matches. The other
        // statistics follow from the kills and are rounded down: 5 kills bring 2 assists and 2
        // power-ups.
        var outcome = new MatchOutcome
        {
            RoomMatchId = Guid.NewGuid().ToString(),
            PlayerId = _player.Id,
            Mode = (int)mode,
            Map = (int)GameMap.PUMBLE_WAR,
            Rules = "rumble",
            Result = won ? MatchResult.Win : MatchResult.Loss,
            Quit = quit,
            Seconds = 100,
            Statistics = new Dictionary<string, int>
            {
                [MatchStats.KILLS] = kills,
                [MatchStats.ASSISTS] = kills / 2,
                [MatchStats.POWER_UPS_USED] = kills / 2,
            },
        };
        // Hands the result directly to the accounts of the server, in place of a room, and returns
        // once it has been processed. The caller can read the changed record straight away.
        await _server.Local.Accounts.MatchEndedAsync(outcome);
    }

    /// <summary>
    /// Works only as the first match of a player, because it expects the crate of that match in
    /// slot 0.
    /// </summary>
    async Task PlayAndOpenFirstCrateAsync()
    {
        await PlayAsync(won: true);
        // The first crate can be opened early for nothing.
        var gems = await _player.CoinsAsync("gem");
        await _player.BuyAsync("IGB-SP", "gem", slot: 0);
        // Uses the same item that costs a gem for later crates, so the unchanged number of gems
        // shows that the first time is free.
        Assert.Equal(gems, await _player.CoinsAsync("gem"));
        var claim = new ClaimItemRequest { ItemId = "crate_tutorial", Type = ClaimType.Battlecase, Context = { ["slotIndex"] = new Value { IntValue = 0 } } };
        // The wait is over, but the content is paid out only by this claim, which needs the slot
        // as well as the ID of the crate.
        Assert.Equal(ErrorCode.Success, (await _player.Account.ClaimItemAsync(claim, _player.Headers)).Status.Code);
    }
}
