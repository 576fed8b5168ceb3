using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Buying pods, hatching them, and what pets do then.</summary>
public sealed class PetTests
{
    const int kGold = 900, kPodPrice = 400;

    /// <summary>Greatest length of a pet's name.</summary>
    const int kLongestName = 13;

    /// <summary>Gold that a player with a pet can claim every four hours.</summary>
    const int kPetGift = 50;

    [Fact]
    public async Task A_paid_pod_can_be_hatched_later_if_the_game_was_killed_before_the_response()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                record["Wallet"]!["gold"] = kGold;
                record["Statistics"]!["lvl"] = 13;
                // The pod is the reward of a level that the player has passed. It is only for sale once the reward has been claimed.
                record["ClaimedLevelRewards"] = new JsonArray("IGPD-001");
            });

            await using var game = await PlayedGame.StartAsync(speed: 4, data: data);
            await OpenPetShop(game);
            await game.Tap("IGPD-001");
            await game.Do("net lose 100 replies");
            await game.Tap("PetShopScreen/Stage/Action");
            await StoredRecord.Until(game, record => (int)record["Wallet"]!["gold"]! == kGold - kPodPrice);
            await game.KillAndStartAgain();

            await OpenPetShop(game);
            Assert.Equal(kGold - kPodPrice, (int)(await game.State())["wallet"]!["gold"]!);
            Assert.Contains("HATCH", await Texts(game));
            await game.Tap("PetShopScreen/Stage/Action");
            await game.Wait("Pod_Hatching_screen");
            await game.Tap("EggButton");
            await game.Do("run 5");
            await Name(game, "two words");
            await Name(game, "Waffle_7");
            await game.Do("key Enter"); // presses NEXT, and buys no other pod
            await game.Do("run 2");
            Assert.Equal(kGold - kPodPrice, (int)(await game.State())["wallet"]!["gold"]!);
            var texts = await Texts(game);
            Assert.Contains("PET INVENTORY", texts);
            Assert.Contains("Waffle_7", texts);
            Assert.DoesNotContain("two words", texts);
            Assert.Contains("UN-EQUIP", texts); // the first pet is equipped at once

            await game.Do("clock +14500"); // a little more than four hours
            await game.Do("key Escape");
            await game.Do("run 2");
            await OpenPetShop(game);
            await game.Tap("Tabs/PetInventoryTab");
            await game.Do("run 1");
            await game.Tap("GiftClaim");
            await game.Wait("StorePurchaseSuccessDialog");
            await game.Tap("StorePurchaseSuccessDialog/Card/Take");
            await game.Do("run 2");
            Assert.Equal(kGold - kPodPrice + kPetGift, (int)(await game.State())["wallet"]!["gold"]!);
            Assert.DoesNotContain("CLAIM", await Texts(game)); // the next gift takes a while

            await game.Do("key Escape");
            await game.Do("run 1");
            await game.Tap("Home_Screen/Inventory");
            await game.Do("run 2");
            await game.Tap("InventoryScreen/Stage/Action"); // says UN-EQUIP
            await game.Do("run 1");
            Assert.DoesNotContain("UN-EQUIP", await Texts(game));
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task A_guest_sees_the_hosts_pet_and_furniture_and_an_open_shop_does_not_delay_the_match()
    {
        const string pet = "IGP-008", globe = "IGLP-017", globeNode = "globe1";
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
            StoredRecord.Change(data, record =>
            {
                // Pets are also counted in the wallet, like coins.
                record["Wallet"]![pet] = 1;
                record["Owned"]!.AsArray().Add(pet);
                record["Owned"]!.AsArray().Add(globe);
                record["Equipped"]!["pet"] = pet;
            });
            await using var host = await PlayedGame.StartAsync(speed: 4, data: data);
            await host.Wait("Home_Screen", 120);
            await host.Do("run 1.5");
            await host.Do("host MURDER_MYSTERY");
            await host.Wait("Scene_ClassicLobby");
            await using var guest = await host.Invite(speed: 4);
            await guest.Wait("Home_Screen", 120);
            await guest.Do("run 1.5");
            await LobbyTests.JoinByCode(guest, await host.State(), "Scene_ClassicLobby");
            await guest.Do("run 2");
            string owner = (string)(await host.State())["me"]!["name"]!;
            await guest.WaitToSee($"Pet of {owner}");

            foreach (var game in new[] { host, guest }) await game.RefuseMicrophone();
            await host.Tap("Me/Furniture");
            await host.Wait("CustomLobbyShopScreen");
            await host.Do("run 1");
            await host.Tap("Van/Tabs/PropsTab");
            await host.Do("run 1");
            await host.Tap(globe);
            await host.Tap("CustomLobbyShopScreen/Stage/Action");
            await host.Do("run 1");
            // A ring marks the button that Enter presses. "astray" would list rings around other buttons.
            Assert.Null((await host.State())["astray"]);
            await host.Tap("Trial/KeepIt");
            await host.Do("run 2");
            await guest.WaitToSee(globeNode);

            await guest.Tap("Me/Pet");
            await guest.WaitForState(state => state["screens"]!.AsArray().Count > 0);
            await CloseIntroduction(guest);
            await host.Tap("CustomLobbyShopScreen/Back");
            await host.Do("run 1");
            await host.Tap("StartButton");
            await guest.Wait("QZ_GameScene", 120);
            await guest.WaitForState(state => (string?)state["room"]!["status"] == "IN_PROGRESS" && state["screens"]!.AsArray().Count == 0);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    /// <summary>Types another name for the pet. The game keeps the old one if the new one isn't valid.</summary>
    static async Task Name(PlayedGame game, string name)
    {
        await game.Tap("PetName/Edit");
        await game.Do("run 0.2");
        for (int letter = 0; letter < kLongestName; letter++) await game.Do("key Backspace");
        await game.Do($"type {name}");
        await game.Do("key Enter");
        await game.Do("run 3");
    }

    static async Task OpenPetShop(PlayedGame game)
    {
        await game.Wait("Home_Screen", 120);
        await game.Do("run 1");
        await game.Tap("Home_Screen/Pets");
        await game.Do("run 1");
        await CloseIntroduction(game);
        await game.Wait("PetShopScreen");
    }

    /// <summary>Closes the popup that introduces pets, if it is open. Only games that are started with "--new" open it.</summary>
    static async Task CloseIntroduction(PlayedGame game)
    {
        bool isOpen = (await game.State())["screens"]!.AsArray().Any(screen => (string?)screen == "PetNewFeaturePopUp");
        if (isOpen) await game.Tap("PetNewFeaturePopUp/Card/Close");
    }

    static async Task<string> Texts(PlayedGame game) => string.Join('\n', (await game.Do("texts"))["texts"]!.AsArray().Select(line => (string?)line!["text"]));
}
