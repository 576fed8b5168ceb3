/*
 * Drives running games by text commands and checks hats, colours, skins and emotes in their
 * screens, their state and the stored record. Tests that need a prepared player run a first game
 * up to the home screen, end it, edit the record with StoredRecord.Change and start a second game
 * on the same directory. Do sends a command and Tap presses something by name, while Wait and
 * WaitForState hold the test until the game has got that far. The short runs between the steps
 * give a screen time to change before it is touched or read. What a friend sees is read from the
 * state of a second game, the guest, and not from the host's own.
 */
using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Tests what players can buy, rent and put on, and that their friends see it.</summary>
public sealed class WardrobeTests
{
    /// <summary>
    /// The ids are written into the stored record and also searched for in screens and states, with
    /// regard to case, so both uses depend on the same spelling.
    /// </summary>
    const string kRentedHat = "IGH-004", kNoHat = "IGH-000", kOwnHat = "IGH-001", kEmote = "IGE-006", kSkin = "IGS-2";

    [Fact]
    public async Task A_friend_in_the_lobby_sees_a_rented_hat_expire_and_a_new_colour_and_skin_being_put_on()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            // The braceless using ends the first game before the record is changed. A game still
            // running could neither see the edit nor be kept from writing over it.
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                // The skin is owned and unlocked, so it can later be put on without a purchase.
                // The own hat is worn from the start, so there is one to return to when the rental
                // ends. The gems stay as the first game left them, and CannotAffordRental expects
                // 20.
                record["Owned"]!.AsArray().Add(kSkin);
                record["Unlocked"]!.AsArray().Add(kSkin);
                record["Equipped"]!["hat"] = kOwnHat;
                record["Wallet"]!["gold"] = 100;
                record["Statistics"]!["lvl"] = 13;
            });
            await DressBeforeAFriend(data);
        }
        finally
        {
            // Both games have ended by now, even after a failure, because they are disposed when
            // the called method is left.
            data.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Needs the record that the caller has prepared: the own hat worn, the skin owned and 100
    /// gold. The host changes one thing at a time, and the guest must show each change before the
    /// next one.
    /// </summary>
    static async Task DressBeforeAFriend(DirectoryInfo data)
    {
        await using var host = await PlayedGame.StartAsync(speed: 4, data: data);
        await OpenTab(host, "Hats");
        // The hat may be further down. The list is dragged upwards then.
        for (int pull = 0; pull < 2; pull++)
        {
            // Looks before each drag, so a hat that is already visible is not dragged away. After
            // the second drag there is no further look, and the tap below is tried anyway.
            string inventory = (await host.Do("tree InventoryScreen")).ToJsonString();
            if (inventory.Contains(kRentedHat, StringComparison.Ordinal)) break;
            await host.Do("drag 480 300 480 700 0.4");
            await host.Do("run 1");
        }
        await host.Tap(kRentedHat);
        await host.Tap("RentalView/Rent");
        // Shows a video ad, which pays for the rental.
        await host.Do("run 9");
        Assert.Contains("Expires", await Texts(host));
        // The rented hat's remaining time must not be shown among the colours.
        await host.Tap("ColorsTab");
        await host.Do("run 1");
        Assert.DoesNotContain("Expires", await Texts(host));
        await host.Do("key Escape");
        await host.Do("run 1");
        // Has to come while the rental is running, and ends on the home screen, from where the
        // lobby is opened.
        await CannotAffordRental(host);
        await host.Do("host MURDER_MYSTERY");
        await host.Wait("Scene_ClassicLobby");
        // Declared after the host, so it is disposed first and the guest leaves before the host's
        // game ends.
        await using var guest = await host.Invite(speed: 4);
        await guest.Wait("Home_Screen", 60);
        await guest.Do("run 1.5");
        await LobbyTests.JoinByCode(guest, await host.State(), "Scene_ClassicLobby");
        await SeesOnHost(guest, kRentedHat);

        // A hat is rented for half an hour.
        await host.Do("clock +1900");
        // Half an hour is 1800 seconds, so a step of 1900 passes its end. Nobody taps anything
        // here: the hat from the prepared record must come back by itself.
        await SeesOnHost(guest, kOwnHat);

        await host.RefuseMicrophone();
        await host.Tap("Me/Inventory");
        await host.Do("run 1");
        await host.Tap("HatsTab");
        await host.Do("run 1");
        await host.Tap(kNoHat);
        await host.Tap("InventoryScreen/Stage/Action");
        await SeesOnHost(guest, kNoHat);

        await host.Tap("ColorsTab");
        await host.Do("run 1");
        // A colour is put on by this tap alone, whereas the hat above and the skin below also need
        // the Action button.
        await host.Tap("InventoryPaints/Things/8");
        await SeesOnHost(guest, "colour 8");
        await host.Tap("SkinsTab");
        await host.Do("run 1");
        await host.Tap(kSkin);
        await host.Tap("InventoryScreen/Stage/Action");
        await SeesOnHost(guest, kSkin + "-"); // followed by the hero's level
    }

    /// <summary>Tries twice to buy the rented hat with too little gold, and then buys gold for gems. The hat must not count as bought.</summary>
    static async Task CannotAffordRental(PlayedGame game)
    {
        await game.Do("open PlayerCustomization");
        await game.Do("run 1");
        await game.Tap("HatTab");
        await game.Do("run 1");
        // Shows that the hat is still only rented. Without a running rental the attempts below
        // would test something else.
        Assert.Contains("Expires", await Texts(game));
        await game.Tap("PlayerCustomization/Stage/Action");
        await game.Wait("FreeGoldAlertPopUp");
        await game.Do("run 1");
        await game.Do("key Escape");
        await game.Wait("PlayerCustomization");
        // The failed attempt must have cost nothing, so the wallet is as it was before.
        await game.WaitForState(state => IsWallet(state, gold: 100, gems: 20));
        await game.Tap("PlayerCustomization/Stage/Action");
        await game.Wait("FreeGoldAlertPopUp");
        await game.Do("run 1");
        // This buys 500 gold for 20 gems.
        await game.Tap("Beside/GetGold");
        // 100 + 500 gold and 20 - 20 gems. All 600 gold are still there, so getting the gold did
        // not buy the hat along with it. The caller checks this again when the hat expires.
        await game.WaitForState(state => IsWallet(state, gold: 600, gems: 0));
        await game.Wait("PlayerCustomization");
        await game.Do("key Escape");
        await game.Wait("Home_Screen");
        await game.Do("run 1");
    }

    [Fact]
    public async Task Shelves_fill_the_whole_height_of_a_high_window()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Home_Screen", 60);
        await game.Do("open CustomLobbyShopScreen");
        await game.Do("run 1");
        // The size changes while the shop is open, so the shelves must adapt to it and not just be
        // right when the screen is built.
        await game.Do("window 960 720");
        await game.Do("run 0.2");
        var collector = new Collector(game);
        float gridBottom = (await collector.Boxes("Van/Grid")).Single().Bottom;
        // Heights count upwards, so the smallest Bottom belongs to the lowest shelf. With the grid
        // ending at 40, a lowest shelf that ends at 40 or 30 passes, and one that ends at 60
        // leaves a gap and fails.
        Assert.True((await collector.Boxes("/MoversShelf")).Min(shelf => shelf.Bottom) <= gridBottom);
    }

    [Fact]
    public async Task An_emote_can_be_bought_with_gems_replace_another_one_and_be_shown_in_a_match()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                record["Wallet"]!["gold"] = 100;
                record["Wallet"]!["gem"] = 12;
                record["Statistics"]!["lvl"] = 13;
                // The emote is unlocked but not added to the owned items, so it has to be bought
                // before it can be used.
                record["Unlocked"]!.AsArray().Add(kEmote);
            });
            // The block ends this game before the record and the event log are read below.
            await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
            {
                await OpenTab(game, "Emotes");
                await game.Tap(kEmote);
                // Declining comes first and must leave all 12 gems. Accepting then takes the price
                // of 10, so 2 are left. The gold stays at 100 both times.
                foreach (var (answer, gems) in new[] { ("Negative", 12), ("Positive", 2) })
                {
                    await game.Tap("InventoryScreen/Stage/Action");
                    await game.Wait("DefaultAlertDialog");
                    await game.Tap($"Buttons/{answer}");
                    await game.Wait("InventoryScreen");
                    await game.WaitForState(state => IsWallet(state, gold: 100, gems));
                }
                await game.Do("run 0.2");
                // The currency display shows the price that was paid.
                Assert.Contains("\"-10\"", (await game.Do("texts")).ToJsonString());
                await game.Do("run 1");
                // The same button that bought the emote now offers to put it in the place of
                // another one.
                await game.Tap("InventoryScreen/Stage/Action");
                await game.Wait("EmoteShopReplacement");
                await game.Do("run 1");
                await game.Tap("Replace");
                await game.Do("run 2");
                await game.Do("key Escape");
                await game.Do("run 1");
                await game.Do("match MURDER_MYSTERY");
                await game.WaitForState(state => (string?)state["room"]?["status"] == "IN_PROGRESS");
                await game.Do("run 1");
                await game.Do("key T");
                await game.Do("run 1");
                await game.Tap("EmoteWheel/Wheel/Emote1");
                await game.Do("run 0.5");
                Assert.Contains("EmotePlace", (await game.Do("tree People")).ToJsonString());
            }
            Assert.Contains(kEmote, StoredRecord.Read(data)["Equipped"]!.ToJsonString());
            Assert.Contains("Inventory_Shop", await File.ReadAllTextAsync(Path.Combine(data.FullName, "events.log")));
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [LongFact]
    public async Task After_500_taps_with_a_bad_connection_client_and_server_agree_and_worn_items_are_owned()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record => record["Wallet"]!["gold"] = 3000);
            // Declared outside the block, because the last state of the client is compared with
            // the record after the game has ended.
            JsonObject seen;
            await using (var game = await PlayedGame.StartAsync(speed: 8, data: data))
            {
                await OpenTab(game, "Hats");
                // The fixed seed gives the same sequence of random numbers in each run, which
                // helps to repeat a failure.
                var chance = new Random(5);
                for (int tap = 0; tap < 500; tap++)
                {
                    // GoBackToInventory repairs the connection, so every 50 taps it is made bad again: 40% of the requests or of the responses get lost.
                    if (tap % 50 == 0) await game.Do(chance.Next(2) == 0 ? "net lose 40 replies" : "net lose 40");
                    bool isInventoryOpen = (await game.State())["screens"]!.AsArray().Any(screen => (string?)screen == "InventoryScreen");
                    // The connection stays good after this until the next multiple of 50. If the
                    // inventory is left at tap 60, for example, nothing gets lost from then until
                    // tap 100.
                    if (!isInventoryOpen) await GoBackToInventory(game);
                    // The upper limits are exclusive, so x is at most 1899 and y at most 999.
                    try { await game.Do(FormattableString.Invariant($"tap {chance.Next(160, 1900)} {chance.Next(20, 1000)}")); }
                    catch (InvalidOperationException) { } // nothing is there
                    await game.Do("run 0.2");
                }
                // Client and server may disagree while messages get lost. They are compared only
                // after a good connection and some time to catch up.
                await game.Do("net on");
                await game.Do("run 20");
                seen = await game.State();
            }
            var record = StoredRecord.Read(data);
            Assert.Equal((int)record["Wallet"]!["gold"]!, (int)seen["wallet"]!["gold"]!);
            var owned = record["Owned"]!.AsArray().Select(item => (string?)item);
            foreach (string slot in (string[])["hat", "pet"])
            {
                // A slot that is missing from the record means that nothing is worn there, which
                // is fine.
                if (record["Equipped"]!.AsObject().TryGetPropertyValue(slot, out var worn)) Assert.Contains((string?)worn, owned);
            }
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    /// <summary>Ends the bad connection, closes the screen in front, and opens the inventory if the player is at home then.</summary>
    static async Task GoBackToInventory(PlayedGame game)
    {
        await game.Do("key Escape");
        await game.Do("net on");
        await game.Do("run 2");
        // Only one screen is closed per call. If another one is still in front, the caller taps on
        // that, and the next round calls this again.
        if ((string?)(await game.State())["screens"]![0] == "Home_Screen") await OpenTab(game, "Hats");
    }

    /// <summary>
    /// Both amounts must match in the same state, so a wait cannot end on the gold of one moment
    /// and the gems of another.
    /// </summary>
    static bool IsWallet(JsonObject state, int gold, int gems) => (int)state["wallet"]!["gold"]! == gold && (int)state["wallet"]!["gem"]! == gems;

    /// <summary>
    /// Waits for the home screen itself, so it may be called right after the start. The name is
    /// given without its ending: "Hats" taps "HatsTab".
    /// </summary>
    static async Task OpenTab(PlayedGame game, string tab)
    {
        await game.Wait("Home_Screen", 120);
        await game.Do("run 1.5");
        await game.Tap("Home_Screen/Inventory");
        await game.Wait("InventoryScreen");
        await game.Do("run 1");
        await game.Tap(tab + "Tab");
        await game.Do("run 1");
    }

    static async Task<string> Texts(PlayedGame game) => (await game.Do("texts")).ToJsonString();

    /// <summary>Waits until the guest's game shows the host with this item or colour.</summary>
    static Task SeesOnHost(PlayedGame guest, string worn) => guest.WaitForState(state =>
    {
        // Throws if no player is marked as host. The worn things form one text, so a part of it is
        // searched for instead of comparing the whole.
        var host = state["players"]!.AsArray().First(player => (bool)player!["host"]!)!;
        return ((string)host["wears"]!).Contains(worn, StringComparison.Ordinal);
    }, $"a host who wears {worn}");
}
