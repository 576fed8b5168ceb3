/*
 * Plays thirty matches with one new player over gRPC and checks the server's bookkeeping after
 * each. PlayAsync reports a match both as the client and as the room server, OpenCratesAsync opens
 * the crates won, and TryBuyUpgradeAsync spends the earnings. All three kinds of change go into a
 * ledger, which CheckWalletAsync compares with the wallet that the server returns. At the end, the
 * player links a second profile and restores the same record from another device.
 */
using Api;
using Protocol;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;
using MatchStats = Protocol.Rooms.MatchStats;

namespace Server.Tests;

public sealed class ThirtyMatchesTests
{
    /// <summary>
    /// The balances expected, by currency. They start as a copy of the new player's wallet, so
    /// gifts at registration are not counted as errors.
    /// </summary>
    readonly Dictionary<string, int> _ledger = [];
    /// <summary>
    /// Upgrades already bought. They are skipped in later searches, which also makes the buying
    /// loop end.
    /// </summary>
    readonly HashSet<string> _upgrades = [];

    /// <summary>The test keeps a ledger of what the player earns and pays, and compares it with the player's wallet.</summary>
    [Fact]
    public async Task A_new_player_plays_thirty_matches_and_every_balance_adds_up()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var catalogue = new Catalogue(new GameContent(GameFolders.Content));
        foreach (var (currency, amount) in (await player.RecordAsync()).Wallet)
            _ledger[currency] = amount;

        var openedCrates = 0;
        for (var match = 0; match < 30; match++)
        {
            // Matches 0, 2, 4 and so on up to 28 are won, which gives the 15 wins expected below.
            var end = await PlayAsync(player, match, won: match % 2 == 0);
            AddToLedger(end.Earnings.Values.SelectMany(list => list.Rewards));
            // Checked before any crate is opened, so a difference here comes from the match's pay
            // and not from crates or purchases.
            var record = await CheckWalletAsync(player);
            openedCrates += await OpenCratesAsync(player, record);
            // Buys upgrades until the player can't afford another one.
            while (await TryBuyUpgradeAsync(player, catalogue))
            {
            }
            // This second check covers the contents of the crates and the prices of the upgrades.
            await CheckWalletAsync(player);
        }

        var last = await player.RecordAsync();
        Assert.Equal((30, 15), (last.Stats[PlayerStatistics.MATCHES].IntValue, last.Stats[PlayerStatistics.WINS].IntValue));
        // The bounds equal the number of wins and the number of matches.
        Assert.InRange(openedCrates, 15, 30);
        Assert.InRange(_upgrades.Count, 30, 80);
        Assert.Contains("IGS-2", last.Inventory.Unlocked); // the second hero
        Assert.InRange(last.Stats[PlayerStatistics.LEVEL].IntValue, 3, 12);

        // The same player continues on another device.
        var link = new ProfileRegistrationRequest { Type = ProfileType.Facebook, ProfileId = "pip", Proof = "secret", PlayerId = player.Id };
        Assert.Equal(ErrorCode.Success, (await player.Account.RegisterProfileAsync(link, player.Headers)).Status.Code);
        // This device first gets a player of its own, whose headers are needed to ask for the
        // restoration.
        var elsewhere = await server.NewPlayerAsync("device-2");
        var restored = await elsewhere.Account.RestoreProfileAsync(new ProfileRestoreRequest
        {
            Type = ProfileType.Facebook,
            ProfileId = "pip",
            Proof = "secret",
        }, elsewhere.Headers);
        // Id and Headers follow Profile and Token, so from here on this object acts as the first
        // player.
        elsewhere.Profile = restored.Profile;
        elsewhere.Token = restored.Token;
        // Protobuf messages compare by value, so this covers the whole record and not just the
        // balances.
        Assert.Equal(last, await elsewhere.RecordAsync());
    }

    static async Task<EndMatchReply> PlayAsync(TestPlayer player, int number, bool won)
    {
        // The room's name ties the client's match to the server's reports, so it has to differ
        // from match to match.
        var room = "room-match-" + number;
        var client = new Match.MatchClient(player.Channel);
        var start = new StartMatchRequest
        {
            GameId = "zun",
            PlayerId = player.Id,
            EventId = "QVTDM",
            Context = { [Matches.kRoomMatch] = new Value { StringValue = room } },
        };
        var begun = await client.StartMatchAsync(start, player.Headers);
        await player.Server.Local.Accounts.MatchStartedAsync(new MatchStart(room, (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, "QVTDM", [player.Id]));
        // Starting again with the same room must lead to the same match and not open a second one.
        Assert.Equal(begun.MatchId, (await client.StartMatchAsync(start, player.Headers)).MatchId);

        var outcome = new MatchOutcome
        {
            RoomMatchId = room,
            PlayerId = player.Id,
            Mode = (int)GameMode.QUORREL,
            Map = (int)GameMap.PUMBLE_WAR,
            EventId = "QVTDM",
            Rules = "rumble",
            Result = won ? MatchResult.Win : MatchResult.Loss,
            Seconds = 150,
            SecondsAlive = 120,
            Statistics = new Dictionary<string, int> { [MatchStats.KILLS] = 4, [MatchStats.DEATHS] = 2, [MatchStats.ASSISTS] = 1 },
        };
        // After a defeat, the second report claims a win. If it counted, the player would end with
        // more than the 15 wins expected.
        await player.Server.Local.Accounts.MatchEndedAsync(outcome);
        // Only the first report of a match counts.
        await player.Server.Local.Accounts.MatchEndedAsync(outcome with { Result = MatchResult.Win });

        // The server ignores what the client claims about the match.
        var end = new EndMatchRequest { GameId = "zun", PlayerId = player.Id, MatchId = begun.MatchId, EventId = "QVTDM" };
        // The 999 knock-outs contradict the 4 in the outcome above.
        end.RoundStats.Add(new RoundStats { RoundId = room, Stats = { [MatchStats.KILLS] = new Value { IntValue = 999 } } });
        var first = await client.EndMatchAsync(end, player.Headers);
        // Ending the match twice must show the same earnings. The caller books them once, so a
        // second payment would also make the wallet differ from the ledger.
        var again = await client.EndMatchAsync(end, player.Headers);
        Assert.Equal(ErrorCode.Success, first.Status.Code);
        Assert.Equal(first.Earnings, again.Earnings);
        return first;
    }

    /// <summary>Unlocks and opens all crates that the player has, and returns their number.</summary>
    async Task<int> OpenCratesAsync(TestPlayer player, PlayerGame record)
    {
        var opened = 0;
        // The loop goes through the record fetched before the first crate was opened, so the slot
        // numbers hold while crates are claimed.
        for (var slot = 0; slot < record.Inventory.BattleCase.Count; slot++)
        {
            var crate = record.Inventory.BattleCase[slot];
            // An empty id marks a slot without a crate.
            if (crate.ItemId == "")
                continue;
            var context = new Dictionary<string, Value> { ["slotIndex"] = new() { IntValue = slot } };
            var claim = new ClaimItemRequest
            {
                GameId = "zun",
                PlayerId = player.Id,
                ItemId = crate.ItemId,
                Type = ClaimType.Battlecase,
                Context = { context },
            };
            // A crate can't be claimed before it is unlocked and its time has passed.
            Assert.Equal(ErrorCode.PlayerClaimLockedItem, (await player.Account.ClaimItemAsync(claim, player.Headers)).Status.Code);
            var unlock = new UnlockItemRequest { GameId = "zun", PlayerId = player.Id, ItemId = crate.ItemId, Context = { context } };
            Assert.Equal(ErrorCode.Success, (await player.Account.UnlockItemAsync(unlock, player.Headers)).Status.Code);
            // Moves the server's clock on instead of waiting. The time stays advanced for the
            // matches that follow.
            player.Server.Local.Clock.Advance(TimeSpan.FromSeconds(crate.Duration));
            var contents = await player.Account.ClaimItemAsync(claim, player.Headers);
            Assert.Equal(ErrorCode.Success, contents.Status.Code);
            // The same claim must fail once the crate has been emptied, so its contents are paid
            // only once.
            Assert.Equal(ErrorCode.PlayerClaimInvalidItem, (await player.Account.ClaimItemAsync(claim, player.Headers)).Status.Code);
            AddToLedger(contents.Rewards);
            opened++;
        }
        return opened;
    }

    /// <summary>Buys an upgrade that the player can afford, for one of the first two heroes. Returns false if there is none.</summary>
    async Task<bool> TryBuyUpgradeAsync(TestPlayer player, Catalogue catalogue)
    {
        // Buys at most one upgrade per call and begins with the first step each time, so a step
        // refused earlier gets another chance after each purchase.
        foreach (var step in catalogue.Heroes.Take(2).SelectMany(hero => hero.Tree.Values))
        {
            // A currency missing from the ledger counts as 0. One price that is too high is enough
            // to skip the step.
            bool isTooDear = step.Prices.Any(price => _ledger.GetValueOrDefault(price.Currency) < price.Amount);
            if (_upgrades.Contains(step.Item) || isTooDear) continue;
            // The request names only one currency, but the player pays all prices.
            var reply = await player.BuyAsync(step.Item, "gold");
            // The hero may be locked, or another upgrade may have to come first.
            if (reply.Status.Code != ErrorCode.Success) continue;
            // Reached only after a successful purchase, so a refused one leaves the ledger as it
            // was.
            _upgrades.Add(step.Item);
            foreach (var price in step.Prices)
                _ledger[price.Currency] -= (int)price.Amount;
            return true;
        }
        return false;
    }

    /// <summary>Counts gold, gems and hero tokens, and ignores other rewards.</summary>
    void AddToLedger(IEnumerable<Reward> rewards)
    {
        foreach (var reward in rewards.Where(reward => reward.ItemId is "gold" or "gem" || reward.ItemId.StartsWith("IGT-", StringComparison.Ordinal)))
            _ledger[reward.ItemId] = _ledger.GetValueOrDefault(reward.ItemId) + reward.Quantity;
    }

    /// <summary>Checks that the player's wallet agrees with the ledger, and returns the player's record.</summary>
    async Task<PlayerGame> CheckWalletAsync(TestPlayer player)
    {
        var record = await player.RecordAsync();
        Assert.Equal(InOrder(_ledger), InOrder(record.Wallet));
        return record;

        // Sorts the entries, as dictionaries promise no order, and drops those at zero. A ledger
        // with 0 gold and 5 gems thus equals a wallet that holds just 5 gems.
        static IEnumerable<KeyValuePair<string, int>> InOrder(IDictionary<string, int> wallet) =>
            wallet.Where(entry => entry.Value > 0).OrderBy(entry => entry.Key);
    }
}
