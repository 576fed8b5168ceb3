/*
 * Runs the client's offer code against a server held in memory and a fixed server time, so the
 * tests decide every answer and end time. The constructor sets the time to kNow, and Detail builds
 * offers whose end is given in seconds from it. The fetching tests put the next answer into
 * OfferServer.Offers, call FetchOfferPacks on a single OfferPackManager and check what it returns
 * or still holds. The order of these steps matters, because each answer meets the cache that the
 * earlier ones left behind.
 */
using Api;

namespace Client.Tests;

/// <summary>Tests which offers the player sees, and how long the client keeps them.</summary>
public sealed class OfferTests : IDisposable
{
    const long kNow = 1_700_000_000;
    const string kType = "default";

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly OfferServer mServer = new();

    public OfferTests() => VLSDKManager.UpdateServerTime(kNow);

    /// <summary>Returns the offers that the test sets, or an error if <see cref="Offers"/> is null.</summary>
    sealed class OfferServer : IOfferPackService
    {
        public List<OfferDetail>? Offers { get; set; }

        public Task<VLAPIResponse<List<OfferDetail>>> GetOfferPacks(string playerId, string gameId, List<string> offerTypes)
        {
            // Both branches return a completed task, so a failure reaches the caller as an error
            // status and not as an exception.
            if (Offers is null) return Task.FromResult(new VLAPIResponse<List<OfferDetail>>(ErrorCode.UnknownError, message: ""));
            return Task.FromResult(new VLAPIResponse<List<OfferDetail>>(new Status(), Offers));
        }

        public Task<VLAPIResponse<List<Reward>>> ClaimCrate(string playerId, string gameId, string offerId, int claimNo) => throw new NotSupportedException();
        public Task<VLAPIResponse<Dictionary<string, UnClaimOfferList>>> GetUnClaimOffers(string playerId, string gameId) => throw new NotSupportedException();
    }

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData(400, 1000, "IAC-1")] // covers the missing gold, though the player could pay for more
    [InlineData(600, 20, "IAC-1")] // the largest that the player can pay for
    [InlineData(100_000, 50, "IAC-2")]
    [InlineData(100_000, 10, null)]
    public void A_player_short_of_gold_is_offered_the_pack_that_covers_it_or_the_largest_affordable_one(int missing, int gems, string? pack) =>
        Assert.Equal(pack, GoldRequestHandler.GetStoreItemForExchange(missing, gems)?.Id);

    [Theory]
    [InlineData("gem", 100, "100 Gems")]
    [InlineData("IGT-3", 20, "20 Mungo Cards")]
    public void The_message_about_a_reward_names_its_quantity_and_item(string item, int quantity, string named) =>
        Assert.Contains(named, QZ_UtilityClass.GetRewardEarnedMessage(new Reward { ItemId = item, Quantity = quantity }));

    /// <summary>
    /// With 0 seconds left, the end equals the current time, which already counts as over. In the
    /// rows with "bp", the htsk flag alone isn't enough: the pack must also have been given its
    /// task.
    /// </summary>
    [Theory]
    [InlineData(600, "{}", true)]
    [InlineData(0, "{}", false)]
    [InlineData(-kNow - 1, "{}", false)] // an end time of -1
    [InlineData(600, """{"tp":"offer"}""", true)]
    [InlineData(600, """{"tp":"bp"}""", false)]
    [InlineData(600, """{"tp":"bp","htsk":true}""", false)]
    [InlineData(600, """{"tp":"bp","htsk":true}""", true, true)]
    public void An_offer_is_shown_while_it_runs_and_a_pass_only_with_its_task(long left, string data, bool expected, bool hasTask = false)
    {
        var pack = new OfferPack(Detail("OFF", data, left));
        if (hasTask) pack.SetPlayerTask(new PlayerTask());

        Assert.Equal(expected, pack.CanDisplayInStore);
    }

    [Fact]
    public async Task A_broken_offer_is_skipped_and_a_failed_request_keeps_the_known_offers()
    {
        var packs = new OfferPackManager(mServer, offerEventHandler: null, new OfferPurchaseDataTracker());
        // Offers is still null and nothing has been cached, so the failed request has nothing to
        // fall back on.
        Assert.Null(await Fetch());

        // The data of BROKEN is JSON that breaks off. It stands between two good offers to show
        // that the ones after it are still read.
        mServer.Offers = [Detail("A"), Detail("BROKEN", "{\"tag\":"), Detail("B")];
        Assert.Equal(["A", "B"], await Fetch());

        mServer.Offers = null;
        Assert.Equal(["A", "B"], await Fetch());

        // A is missing from this answer and removeCachedOffers is true, so A has to leave the
        // cache.
        mServer.Offers = [Detail("B"), Detail("C")];
        await Fetch();
        Assert.Equal(["B", "C"], packs.GetCachedOfferPacks([kType])!.Select(pack => pack.Id));

        async Task<IEnumerable<string>?> Fetch()
        {
            var fetched = await packs.FetchOfferPacks("me", "zun", [kType], removeCachedOffers: true, refreshOfferTimers: false);
            return fetched?.Select(pack => pack.Id);
        }
    }

    [Fact]
    public async Task New_offers_are_requested_after_one_has_ended_until_the_server_responds()
    {
        var packs = new OfferPackManager(mServer, offerEventHandler: null, new OfferPurchaseDataTracker());
        Assert.False(await IsOldAfter([Detail("A", left: 60), Detail("B")]));

        // A ended one second ago, while B runs until kNow + 600. A single ended offer is enough to
        // make the cache old.
        VLSDKManager.UpdateServerTime(kNow + 61);
        Assert.True(packs.IsOld);
        Assert.True(await IsOldAfter(answer: null));
        Assert.False(await IsOldAfter([Detail("B"), Detail("C")]));

        async Task<bool> IsOldAfter(List<OfferDetail>? answer)
        {
            mServer.Offers = answer;
            await packs.FetchOfferPacks("me", "zun", [kType], removeCachedOffers: true, refreshOfferTimers: false);
            return packs.IsOld;
        }
    }

    [Theory]
    [InlineData("4.99", 600, true)]
    [InlineData("5.99", 600, false)]
    [InlineData("5.99", 7200, true)] // the player gets another dollar before the offer ends
    [InlineData("9.99", 7200, false)]
    public void An_offer_is_affordable_only_if_the_pocket_money_reaches_its_price_while_it_runs(string price, long left, bool expected)
    {
        var detail = Detail("OFF", left: left);
        detail.Packages.Add(new OfferPackage { Currency = "USD", Cost = price });
        // 500 cents now and 100 more after an hour. A price of 5.99 is out of reach within 600
        // seconds, but within 7200 seconds the 600 cents cover it. They never reach 9.99.
        var pocketMoney = new LookReply { Cents = 500, RefillTime = kNow + 3600, RefillCents = 100 };
        Assert.Equal(expected, PocketMoney.CanAfford(new OfferPack(detail), pocketMoney));
    }

    static OfferDetail Detail(string id, string data = "{}", long left = 600) => new()
    {
        OfferId = id,
        EndTime = kNow + left,
        Attribute = new OfferAttribute { Type = kType, DataAsJson = data },
    };
}
