using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Presses buttons that cost, give or decide something, answers with yes and with no, and checks what the server has stored then.</summary>
public sealed class PressTests
{
    const string kMorningCrate = "home > Menu/Shop > Tabs/Resource > :run 1 > :drag 500 500 900 500 0.4 > Offer_OFF-10-GEM-CRATE/Building/Buy";

    /// <summary>Positions of the first two heroes in the list.</summary>
    const string kFirstHero = "250 540", kSecondHero = "664 500";

    /// <summary>
    /// Ways for <see cref="Go"/>, each with a place in the player's record and what it contains afterwards. Each row goes on where the one before has ended.
    /// The player begins with 20,000 gold and 500 gems.
    /// </summary>
    static readonly (string Way, string Place, string Says)[] sPurchases =
    [
        // Some rewards of a level have to be bought, such as this emote.
        ("Player/Star > LevelReward_13_IGE-012/Take", "Wallet.gold", "18500"),
        ($"home > Menu/Heroes > :run 1.5 > {kFirstHero} > Right/Upgrades > :run 1 > IGS-1-MIN-1/Sign/Minor/MinorButton > Offer/Close", "Wallet.gold", "18500"),
        ("IGS-1-MIN-1/Sign/Minor/MinorButton > Offer/Buy", "Wallet.gold", "18480"),
        // The player has more than enough cards for the next level.
        ($"home > Menu/Heroes > :run 1.5 > {kSecondHero} > InfoLeft > HeroUpgradePopup/Card/Close", "Wallet.IGT-2", "40"),
        ("InfoLeft > Fitting/Upgrade", "Wallet.IGT-2", "6"),
        ("CharactorRevealScreen/Close", "Owned[#-1]", "IGSK-2-1"),
        ("home > Menu/Shop > Tabs/Resource > Offer_gold/Building/Pack2 > Negative", "Wallet.gem", "500"),
        ("Offer_gold/Building/Pack2 > Positive", "Wallet.gem", "480"),
        ("home > Menu/Shop > :run 1 > Offer_OFF-PICNIC/Building/Info > OfferPopup/Card/Buy > Negative", "Wallet.gem", "480"),
        ("OfferPopup/Card/Buy > Positive", "Wallet.gem", "385"),
        ("home > Menu/Shop > Tabs/Daily > :run 1 > Offer_OFF-DAILY-GIFT/Building/Buy", "Wallet.gold", "22650"),
        ("home > Menu/Shop > Tabs/Daily > :run 1 > Offer_OFF-AD-GOLD/Building/Buy > :run 40", "Wallet.gold", "22730"),
        ("home > Menu/Shop > Tabs/Daily > :run 1 > Offer_crate_uncommon/Building/Buy > Positive", "Wallet.gem", "371"),
        ("home > crate_0 > Actions/Start > :clock +1800 > crate_0 > Actions/Now > Negative", "Wallet.gem", "371"),
        // Half of the wait is over, so opening the crate now costs half the price.
        ("Actions/Now > Positive", "Wallet.gem", "369"),
        ("home > crate_1 > Actions/Keys", "Wallet.IGB-BCUK", "4"),
        ($"{kMorningCrate} > Positive", "Wallet.gem", "359"),
        // A ticket brings the offer back, even if the response gets lost. The next time costs another ticket.
        ($"{kMorningCrate} > :net lose 100 replies > Positive > :run 3 > :net on", "Wallet.IGB-RCT", "2"),
        ($"{kMorningCrate} > Positive", "Wallet.gem", "349"),
        ($"{kMorningCrate} > Negative", "Wallet.IGB-RCT", "2"),
        ($"{kMorningCrate} > Positive", "Wallet.IGB-RCT", "1"),
        ("home > Home_Screen/League > Reward/Claim", "CrateLuck.Opened", "6"),
        // The third crate is ready, but Escape must not open it.
        ("home > :open TDMGameEndStatsScreen > :run 1 > :key Escape", "CrateLuck.Opened", "6"),
        ("home > Home_Screen/Inbox > :run 2 > [Row] A small hello/Paper/Open", "Wallet.gem", "359"),
        ("home > Home_Screen/Gift > CalenderPopup/Card/Claim", "Calendar.Claimed", "1"),
        ($"home > Menu/Heroes > :run 1.5 > {kFirstHero} > Left/Skins > [Row] Space Quiff/Row > GenericPurchaseView/Card/Close", "Wallet.gem", "359"),
        ("[Row] Space Quiff/Row > Card/Buttons/Buy", "Equipped.IGS-1-Skin", "IGSK-1-2"),
        ("home", "Wallet.gem", "299"),
        ($"Menu/Heroes > :run 1.5 > {kSecondHero} > Left/Equip", "Equipped.hero", "IGS-2-5"),
        ("home > Home_Screen/Creator > Card/Code > :type QUACK > Buttons/Enter", "CreatorCode", "QUACK"),
        ("home > Menu/Shop > Tabs/Resource > :run 1 > :drag 1500 500 300 500 0.3 > :drag 1500 500 300 500 0.3 > :run 1 > Buttons/Stop",
            "CreatorCode", ""),
        ("home > :open PlayerCustomization > HatTab > :run 1 > Things/IGH-007 > Stage/Action", "Equipped.hat", "IGH-007"),
        ("Things/IGH-003 > RentalView/Unlock > :run 9", "Tasks.TSK-EARN-IGH-003.Progress", "1"),
        ("home > Home_Screen/Pets > PetInventoryTab > Things/IGP-008 > Stage/Action", "Equipped.pet", "IGP-008"),
        ("Stage/Sell > PetSellPopup/Card/Cancel", "Wallet.IGP-008", "5"),
        ("Tabs/PodShopTab > Things/IGPD-001 > Stage/Action", "Wallet.IGPD-001", "2"),
        // The pod is already hatched. This only cracks its shell.
        ("EggButton > :run 5", "Wallet.IGPD-001", "2"),
    ];

    const string kMe = "from accounts where id not like 'bot%'";

    /// <summary>
    /// Gives 1 if the player wears the skin that they have rented. The server stores a rental as the last of the "mods", which applies to the rented item.
    /// </summary>
    const string kWearsRentedSkin = "json_extract(data, '$.Game.Mods[#-1].AppliedTo') = json_extract(data, '$.Game.Equipped.skin') " + kMe;

    const string kChannels = "group_concat(channel) from chat_lines";

    /// <summary>The player's name, country, looks and chats. Each way is followed by a query to the server's database and its result.</summary>
    static readonly (string Way, string Question, string Answer)[] sProfile =
    [
        ("home > Player/Face > MyName/NameField > :type Waffles > :key Enter", $"json_extract(data, '$.DisplayName') {kMe}", "Waffles"),
        ("home > Home_Screen/Settings > CountryCard/CountryField > Countries/Content/Argentina", $"json_extract(data, '$.Country') {kMe}", "AR"),
        ("home > Home_Screen/Chat > Typing/Entry > :type hello > Typing/Send", kChannels, "global"),
        ("Tabs/CountryTab > Typing/Entry > :type hola > Typing/Send", kChannels, "AR,global"),
        ("Typing/OtherCountry > Countries/Content/Brazil > :run 1 > Typing/Entry > :type oi > Typing/Send", kChannels, "AR,BR,global"),
        ("home > Home_Screen/Inventory > ColorsTab > InventoryPaints/Things/8", $"json_extract(data, '$.Game.Equipped.color') {kMe}", "8"),
        ("home > :open AvatarRentPopup > :run 1 > RentalView/Rent > :run 9", kWearsRentedSkin, "1"),
    ];

    /// <summary>Ways to actions that can't be undone. Enter and Space alone must not complete them, since they are easily pressed once too often.</summary>
    static readonly string[] sIrreversible =
    [
        "Home_Screen/Settings > AccountTab > GamesAccount/SignIn", "Home_Screen/Pets > PetInventoryTab > Things/IGP-008 > Stage/Sell",
        "Home_Screen/Friends > FriendHugo14/Info > Remove", "Menu/Shop > Tabs/Resource > Offer_gold/Building/Pack2",
    ];

    const string kBelongings = $"json_extract(data, '$.Game.Wallet') || (select count(*) from identities) || (select count(*) from friends) {kMe}";

    const string kSilent = "server doesn't answer";

    /// <summary>
    /// The connection breaks at the end of each way, and then the button is pressed. `Reads` are the words that the player sees then. The place in the record
    /// contains `Before` until the player presses the button again online, and `After` from then on.
    /// </summary>
    static readonly (string Way, string Press, string Reads, string Place, string Before, string After)[] sCutOff =
    [
        ("Home_Screen/Inventory > ColorsTab", "InventoryPaints/Things/8", kSilent, "Equipped.color", "random", "8"),
        ("Home_Screen/Pets > PetInventoryTab > Things/IGP-008", "Stage/Action", kSilent, "Equipped.pet", "IGP-000", "IGP-008"),
        (":open PlayerCustomization > HatTab > :run 1 > Things/IGH-007", "Stage/Action", kSilent, "Equipped.hat", "IGH-000", "IGH-007"),
        (":open PlayerCustomization > HatTab > :run 1 > Things/IGH-003", "RentalView/Unlock", "Ad failed", "Tasks.TSK-EARN-IGH-003.Progress", "0", "1"),
        ("Home_Screen/Menu/Shop > Tabs/Resource > Offer_gold/Building/Pack2", "Positive", "so no 500 GOLD yet", "Wallet.gem", "500", "480"),
        // A search changes nothing in the record.
        ("Home_Screen/Friends > :run 1 > SearchBox/Search", ":type Waffles", kSilent, "Wallet.gem", "480", "480"),
    ];

    const string kIdentities = "type from identities join accounts on id = account where id not like 'bot%'";
    const string kAsked = "count(*) from requests", kBlocked = "count(*) from blocks";
    const string kFriends = "count(*) from friends where account not like 'bot%' and friend not like 'bot%'";
    const string kReported = "json_extract(data, '$.DisplayName') || ' ' || reasons from reports join accounts on id = reported";

    const string kNames = "json_extract(data, '$.DisplayName') from accounts where id not like 'bot%' order by json_extract(data, '$.RegisteredAt')";

    /// <summary>Ways of the guest or the host, each followed by a query to the host's database and its result.</summary>
    static readonly (bool IsGuest, string Way, string Question, string Answer)[] sMeet =
    [
        (true, "Home_Screen/Friends > :run 1 > SearchBox/Search > :type {host} > :key Enter > Friend{host}/Add", kAsked, "1"),
        (false, "Home_Screen/Friends > SubTabs/Requests > Answer/Decline", kAsked, "0"),
        (false, "home", kFriends, "0"),
        (true, "home > Home_Screen/Friends > :run 1 > SearchBox/Search > :type {host} > :key Enter > Friend{host}/Add", kAsked, "1"),
        (false, "Home_Screen/Friends > SubTabs/Requests > Answer/Accept", kFriends, "2"), // one row for each of the two friends
    ];

    /// <summary>
    /// Like <see cref="sMeet"/>. The question about blocking a player has NO on the button Positive, and YES on Negative. Once the player is blocked, the same
    /// button asks whether to unblock them.
    /// </summary>
    static readonly (bool IsGuest, string Way, string Question, string Answer)[] sPart =
    [
        (false, "home > Home_Screen/Friends > SubTabs/Friends > Friend{guest}/Avatar > Actions/Report > Reasons/Reason4 > ReportPopup/Card/Report > Positive",
            kReported, "{guest} AbusiveLanguage"),
        (false, "PlayerProfileCanvas/Card/Actions/Block > Positive", kBlocked, "0"),
        (false, "PlayerProfileCanvas/Card/Actions/Block > Negative", kBlocked, "1"),
        (false, "PlayerProfileCanvas/Card/Actions/Block > Positive", kBlocked, "1"),
        (false, "PlayerProfileCanvas/Card/Actions/Block > Negative", kBlocked, "0"),
        (false, "PlayerProfileCanvas/Card/Close", kFriends, "0"), // blocking has ended the friendship
    ];

    [Fact]
    public async Task Confirming_a_purchase_costs_and_brings_what_it_says_and_declining_costs_nothing()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            // Several of each, so that some are left.
            (string Item, int Amount)[] wallet =
                [("gold", 20_000), ("gem", 500), ("IGB-BCUK", 5), ("IGB-RCT", 3), ("IGT-2", 40), ("IGP-008", 5), ("IGPD-001", 3)];
            foreach (var (item, amount) in wallet) record["Wallet"]![item] = amount;
            record["Statistics"]!["gms"] = 6; // matches played, so that no button on the home screen is locked
            record["Statistics"]!["lvl"] = 13;
            record["Statistics"]!["trp"] = 300; // has no effect: trophies are stored as "trpLC", and the league's first crate needs none
            // With these upgrades, the next level of the hero IGS-2 brings an outfit.
            string[] owned = ["IGP-008", "IGS-2", "IGS-2-4", "WPN-2-1", "WPN-2-2", .. Enumerable.Range(1, 12).Select(step => $"IGS-2-MIN-{step}")];
            foreach (string item in owned) record["Owned"]!.AsArray().Add(item);
            record["ClaimedLevelRewards"] = new JsonArray("IGPD-001"); // otherwise the player would get another pod instead of hatching one
            record["Unlocked"]!.AsArray().Add("IGS-2");
            // Offers take turns by the date. A player who has just bought the others sees the picnic on any date.
            foreach (string other in (string[])["OFF-STARTER", "OFF-ROAD", "OFF-BAND"])
                record["Offers"]![other] = new JsonObject { ["Bought"] = 1, ["BoughtAt"] = Noon.Machine.GetUtcNow().ToUnixTimeSeconds() };
            // Two locked crates (`AvailableAt` is -1), and one that has long been ready. `First` is -1 because their contents are drawn.
            record["Slots"]![0] = new JsonObject { ["Crate"] = "crate_uncommon", ["AvailableAt"] = -1, ["Duration"] = 3600, ["First"] = -1 };
            record["Slots"]![1] = new JsonObject { ["Crate"] = "crate_common", ["AvailableAt"] = -1, ["Duration"] = 1800, ["First"] = -1 };
            record["Slots"]![2] = new JsonObject { ["Crate"] = "crate_common", ["AvailableAt"] = 1, ["Duration"] = 1800, ["First"] = -1 };
        });
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await game.Wait("Home_Screen", 120);
            foreach (var (way, place, says) in sPurchases)
            {
                await Go(game, way);
                await game.Do("run 1");
                Expect(way, says, StoredRecord.ValueOf(data, place));
            }

            foreach (var (way, question, answer) in sProfile)
            {
                await Go(game, way);
                await game.Do("run 1");
                Expect(way, answer, StoredRecord.Query(data, question)[0]);
            }

            string has = StoredRecord.Query(data, kBelongings)[0];
            foreach (string way in sIrreversible)
            {
                await Go(game, $"home > {way} > :run 1 > :key Enter > :run 1 > :key Space > :run 1 > :key Enter > :run 1");
                Expect(way, has, StoredRecord.Query(data, kBelongings)[0]);
            }

            // The wheel must show the prize that the player has got.
            await Go(game, "home");
            var before = StoredRecord.Read(data)["Wallet"]!;
            await Go(game, "Home_Screen/Spin > Side/Spin > :wait LuckySpinnerScreen > :run 4");
            var after = StoredRecord.Read(data)["Wallet"]!.AsObject();
            int prize = after.Select(coin => (int)coin.Value! - (int)(before[coin.Key] ?? 0)).Single(gain => gain != 0);
            Assert.Contains(await new Collector(game).Texts("Amount"), text => text.TrimStart('+', 'x') == $"{prize:N0}");

            // An account key that has never reached the server must not sign the player in.
            await Go(game, "home > Home_Screen/Settings > AccountTab > SignIn > Make > :net lose 100 > Done > Positive");
            Assert.Contains("SIGN IN", await new Collector(game).Texts("GamesAccount/SignIn"));
            Assert.Single(StoredRecord.Query(data, kIdentities));

            // All messages are still lost, so nothing is sold until the connection is back. A press on the middle of the slider selects three of five pets, and
            // once these are sold, both of the last two.
            const string sell = "home > Home_Screen/Pets > PetInventoryTab > Things/IGP-008 > Stage/Sell > PetSellPopup/Card/Count > PetSellPopup/Card/Confirm";
            await Go(game, $"{sell} > :run 6");
            Assert.Equal("5", StoredRecord.ValueOf(data, "Wallet.IGP-008"));
            await Go(game, $":net on > :run 8 > {sell}");
            await new Collector(game).Until(async () => StoredRecord.ValueOf(data, "Wallet.IGP-008") == "2");

            // The sale has opened an alert whose only button hatches all the new pods. A restart skips that. When the last pet of a kind is sold, the player
            // no longer has it equipped.
            await game.KillAndStartAgain();
            await Go(game, $"{sell} > :run 1");
            Assert.Equal("0", StoredRecord.ValueOf(data, "Wallet.IGP-008"));
            Assert.Equal("IGP-000", StoredRecord.ValueOf(data, "Equipped.pet"));
        }
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task An_action_that_fails_offline_is_reported_costs_nothing_and_can_be_repeated()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            record["Wallet"]!["gem"] = 500;
            record["Wallet"]!["IGP-008"] = 5;
            record["Statistics"]!["gms"] = 6; // matches played, so that no button on the home screen is locked
            record["Owned"]!.AsArray().Add("IGP-008");
        });
        await using (var game = await PlayedGame.StartAsync(speed: 8, data: data))
        {
            var player = new Collector(game);
            await game.Wait("Home_Screen", 120);
            await player.GoHome();
            foreach (var (way, press, reads, place, before, after) in sCutOff)
            {
                await Go(game, $"{way} > :net off");
                await Press(press);
                await player.Reads(reads);
                await game.Do("run 0.8");
                // Only one text on the whole screen reports the error, and it covers no name.
                Assert.Single(await player.Texts(""), text => text.Contains(reads, StringComparison.Ordinal));
                Assert.DoesNotContain((await game.Do("look"))["findings"]!.AsArray(), IsNameUnderToast);
                Expect(press, before, StoredRecord.ValueOf(data, place));
                await Leave();
                await game.Do("net on");
                await game.WaitForState(state => (bool)state["online"]!);
                await Go(game, way);
                await Press(press);
                await player.Until(async () => StoredRecord.ValueOf(data, place) == after);
                await Leave();
            }

            static bool IsNameUnderToast(JsonNode? finding) =>
                (string?)finding!["by"] == "Toast/Slot/Strip" && ((string)finding["path"]!).Contains("Name", StringComparison.Ordinal);

            Task Leave() => player.Until(async () =>
            {
                if (await player.Front() == "Home_Screen") return true;
                await game.Do("key Escape");
                return false;
            });

            async Task Press(string button)
            {
                if (button[0] == ':') await game.Do(button[1..]);
                else await player.Press(button);
            }
        }
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task A_disconnection_is_reported_once_and_an_offline_chat_does_not_claim_to_be_empty()
    {
        await using var game = await PlayedGame.StartAsync(speed: 2);
        var player = new Collector(game);
        await game.Wait("Home_Screen", 120);
        await player.GoHome();
        await Go(game, "Home_Screen/Chat");
        await player.Reads("Nobody has said a word");
        await Go(game, ":key Escape > :net off > Home_Screen/Chat");
        await player.Reads(kSilent);
        await game.Do("net on");
        await player.Reads("Nobody has said a word");
        await Go(game, ":key Escape > Home_Screen/Menu/Party > :net off");
        await game.Tap("PartyPopup/Card/Create");
        await player.Reads("CAN'T REACH THE GAME");
        await game.Do("run 2");
        Assert.Equal("PartyPopup", await player.Front()); // no alert repeats the message
    }

    [Fact]
    public async Task A_request_whose_response_got_lost_is_carried_out_once()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: data)) await first.Wait("Home_Screen", 120);
        StoredRecord.Change(data, record =>
        {
            record["Wallet"]!["IGP-002"] = 8;
            record["Statistics"]!["gms"] = 6; // matches played, so that no button on the home screen is locked
            record["Owned"]!.AsArray().Add("IGP-002");
        });
        await using (var game = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            var player = new Collector(game);
            await game.Wait("Home_Screen", 120);
            await player.GoHome();
            await Go(game, "Home_Screen/Pets > PetInventoryTab > Things/IGP-002");
            // The slider begins at two of the eight pets, the price of a pod. They are sold by the first press, although its response gets lost.
            foreach (var (connection, says) in new[] { ("net lose 100 replies", kSilent), ("net on", "Bye-bye, 2x") })
            {
                await game.Do(connection);
                await game.WaitForState(state => (bool)state["online"]!);
                await Go(game, "PetShopScreen/Stage/Sell > PetSellPopup/Card/Confirm");
                await player.Reads(says);
                Expect(connection, "6", StoredRecord.ValueOf(data, "Wallet.IGP-002"));
                await Go(game, ":key Escape");
            }
            await game.Do("home");
            await Go(game, "Home_Screen/Settings > :net off > CountryField > Countries/Content/Austria > :net on");
            await player.Until(async () => StoredRecord.Query(data, "json_extract(data, '$.Country') from accounts where id not like 'bot%'")[0] == "AT");
        }
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task The_server_stores_friend_requests_their_answers_reports_and_blocks()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var host = await PlayedGame.StartAsync(speed: 4, data: data))
        {
            await host.Wait("Home_Screen", 120);
            await using var guest = await host.Invite(speed: 4);
            await guest.Wait("Home_Screen", 120);
            await guest.Do("run 2");
            var names = StoredRecord.Query(data, kNames);
            await Follow(sMeet);
            await Follow(sPart);

            async Task Follow((bool, string, string, string)[] steps)
            {
                foreach (var (isGuest, way, question, answer) in steps)
                {
                    await Go(isGuest ? guest : host, Named(way));
                    string expected = Named(answer);
                    await new Collector(host).Until(async () => StoredRecord.Query(data, question).Contains(expected), $"{expected} after {way}");
                }
            }

            // Puts the players' names into a text.
            string Named(string text) => text.Replace("{host}", names[0]).Replace("{guest}", names[1]);
        }
        data.Delete(recursive: true);
    }

    /// <summary>Bots don't vote. At a higher speed the vote would be over before a busy machine has shown it to the other player.</summary>
    [Fact]
    public async Task A_vote_to_kick_a_player_fails_with_no_and_succeeds_with_yes()
    {
        await using var host = await PlayedGame.StartAsync(speed: 2);
        await host.Wait("Home_Screen", 120);
        await using var guest = await host.Invite(speed: 2);
        await host.Do("run 1.5");
        await host.Do("host HIDE_N_SEEK");
        await host.Wait("Scene_ClassicLobby");
        await guest.Wait("Home_Screen", 120);
        await guest.Do("run 1.5");
        await LobbyTests.JoinByCode(guest, await host.State(), "Scene_ClassicLobby");
        await host.RefuseMicrophone();
        await Go(host, "Start");
        foreach (var game in (PlayedGame[])[host, guest])
            await game.WaitForState(state => (string?)state["room"]?["status"] == "IN_PROGRESS" && state["screens"]!.AsArray().Count == 0);

        var expectedOthers = await Others();
        foreach (var (starts, answers, button) in new[] { (host, guest, "Cancel"), (guest, host, "Confirm") })
        {
            await Go(starts, ":key Enter > KickTab"); // Enter opens the chat
            var player = new Collector(starts);
            string suspect = "";
            await player.Until(async () =>
            {
                // The list begins with the other player. All rows after that are bots, so the third certainly is one.
                suspect = (await player.Texts("KickRow/Name")).ElementAtOrDefault(2) ?? "";
                return suspect != "";
            }, "a third player in the list");
            await player.TapThat("KickRow", "Name", suspect);
            await Go(starts, "Kicks/KickList/Vote");
            await Go(answers, $"KickStrip/Page/{button} > :run 2");
            if (button == "Confirm")
            {
                expectedOthers.Remove(suspect);
                await player.Until(async () =>
                {
                    // For a moment, the host's game may report no players at all.
                    var others = await Others();
                    return others.Count > 0 && !others.Contains(suspect);
                }, $"a room without {suspect}");
            }
            Assert.Equal(expectedOthers, await Others());
            await Go(starts, ":key Escape");
        }

        async Task<List<string>> Others() => [.. (await host.State())["players"]!.AsArray().Select(player => (string)player!["name"]!)];
    }

    static void Expect(string way, string says, string found) => Assert.True(says == found, $"After {way} it is \"{found}\", not \"{says}\"");

    /// <summary>Takes the steps of a route through the game one after the other. They are separated by " > ".</summary>
    /// <param name="way">Names of buttons, positions to tap, "home" to return to the home screen, and commands of drive mode with a colon before them.</param>
    static async Task Go(PlayedGame game, string way)
    {
        var player = new Collector(game);
        foreach (string step in way.Split(" > "))
        {
            if (step == "home") await player.GoHome();
            else if (step[0] == ':') await game.Do(step[1..]);
            else await player.Press(step);
            await game.Do("run 0.7");
        }
    }
}
