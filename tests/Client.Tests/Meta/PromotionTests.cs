using Api;
using Tarsel;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>Tests offers that open by themselves, the crates of the shop, and level rewards.</summary>
public sealed class PromotionTests : IDisposable
{
    const long kDay = 86400;
    const long kNoon = 1_700_049_600;

    /// <summary>Key of the number of matches that a player has played.</summary>
    const string kMatches = "gms";

    readonly TestGame mGame = TestGame.BeforeTest();

    public PromotionTests()
    {
        LocalStorage.InitializeProvider();
        TestGame.StartManagers();
    }

    public void Dispose()
    {
        // Replaces the OfferServer that a test may have registered.
        VLSDKManager.Instance.SDK.RegisterService(new OfferPackService());
        mGame.Dispose();
    }

    [Fact]
    public void The_hero_screen_and_the_season_pass_share_one_offer_a_day_and_new_players_get_none()
    {
        VLSDKManager.ServerTimestamp = kNoon;
        var record = new VLPlayerGame("me", VLConstants.ClientGameId);
        VLSDKManager.Instance.SDK.CurrPlayerGame = record;
        record.SetStat(kMatches, 2);
        Assert.False(OfferPopupManager.TakeHeroOffer());
        record.SetStat(kMatches, 3);
        Assert.True(OfferPopupManager.TakeHeroOffer());
        Assert.False(OfferPopupManager.TakeHeroOffer());
        Assert.False(OfferPopupManager.TakePassOffer());
        VLSDKManager.ServerTimestamp = kNoon + kDay;
        Assert.True(OfferPopupManager.TakePassOffer());
        Assert.False(OfferPopupManager.TakeHeroOffer());
    }

    [Fact]
    public void The_home_screen_shows_its_offer_once_a_day_even_after_a_restart()
    {
        TestGame.GoOffline();
        VLSDKManager.ServerTimestamp = kNoon;
        Start();
        // There are no screens here, so opening the offer fails. It counts as shown nevertheless.
        Record.Exception(FindDueOffer()!);
        // After a restart, the game only knows what it has saved.
        PlayerObjects.ReleaseAll();
        Start();
        Assert.Null(FindDueOffer());
        // A win is an occasion for the next offer, but the only one has already been shown today.
        OfferPopupManager.Instance.CheckForWinLost(win: true);
        Assert.Null(FindDueOffer());
        VLSDKManager.ServerTimestamp = kNoon + kDay;
        Assert.NotNull(FindDueOffer());
    }

    [Fact]
    public void Offers_take_turns_from_day_to_day_even_after_restarts()
    {
        TestGame.GoOffline();
        var server = new OfferServer();
        VLSDKManager.Instance.SDK.RegisterService(server);
        List<string> offered = [];
        // Offer C is new on the fifth day. B has ended by then. A crate takes its turn among the server's offers.
        foreach (string offers in (string[])["A B", "A B", "A B", "A B", "A C", "A C", "A C"])
        {
            VLSDKManager.ServerTimestamp = kNoon + offered.Count * kDay;
            server.Offers = offers.Split(' ');
            Start();
            // There are no screens here, so opening the offer fails.
            Record.Exception(FindDueOffer()!);
            PlayerObjects.ReleaseAll();
            // The offer that was shown isn't due again today.
            string shown = new[] { "A", "B", "C", "crate" }.Single(id => !OnceADay.IsDue("offer_" + id));
            offered.Add(shown);
        }
        Assert.Equal(["A", "B", "crate", "A", "C", "crate", "A"], offered);
    }

    static Action? FindDueOffer()
    {
        Task<Action?>? asked = null;
        TestGame.CallInFrame(() => asked = OfferPopupManager.WhenDue());
        return TestGame.Wait(asked!);
    }

    static void Start()
    {
        // With these gems, the player can buy a crate, so a crate is among the offers.
        var record = new VLPlayerGame("me", VLConstants.ClientGameId) { Wallet = new() { ["gem"] = 35 } };
        record.SetStat(kMatches, 5);
        VLSDKManager.Instance.SDK.CurrPlayerGame = record;
        GameManager.GetInstance().GameOfferManager = new OfferManager();
        GameManager.GetInstance().CrateManager = new CrateManager(VLSDKManager.Instance.PlayerCrateService, heroSystemManager: null);
        GameManager.GetInstance().CrateManager!.RefreshConfigs();
    }

    /// <summary>A server with the offers that the test sets.</summary>
    sealed class OfferServer : GRPCClientBase, IOfferPackService, ISDKService
    {
        public string[] Offers { get; set; } = [];
        public override string ClientId => ServiceIds.OfferPackId;

        public void InitChannel(Grpc.Core.ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) { }

        public Task<VLAPIResponse<List<OfferDetail>>> GetOfferPacks(string playerId, string gameId, List<string> offerTypes)
        {
            var details = Offers.Select(id => new OfferDetail
            {
                OfferId = id,
                EndTime = VLSDKManager.ServerTimestamp + kDay,
                Attribute = new OfferAttribute { Type = offerTypes[0], DataAsJson = "{}" },
            });
            return Task.FromResult(new VLAPIResponse<List<OfferDetail>>(new Status(), [.. details]));
        }

        public Task<VLAPIResponse<List<Reward>>> ClaimCrate(string playerId, string gameId, string offerId, int claimNo) => throw new NotSupportedException();
        public Task<VLAPIResponse<Dictionary<string, UnClaimOfferList>>> GetUnClaimOffers(string playerId, string gameId) => throw new NotSupportedException();
    }

    [Theory]
    [InlineData(35, 0, "crate_rare")]
    [InlineData(34, 0, "crate_uncommon")]
    [InlineData(28, 20, "crate_rare")]
    [InlineData(400, 0, "crate_legendary")] // crates that are sold for gold don't count
    [InlineData(0, 0, "crate_common")] // the cheapest one, although the player can't buy it
    public void The_most_expensive_crate_that_the_players_gems_can_buy_today_is_suggested(int gems, int percentOff, string crate)
    {
        VLSDKManager.UpdateServerTime(kNoon);
        var heroes = new HeroService(new SkinManager(PurchaseManager.Instance, dataTracker: null));
        heroes.AddInventory(new PlayerWithDiscount(percentOff));
        GameManager.GetInstance().HeroManager = heroes;
        var crates = new CrateManager(VLSDKManager.Instance.PlayerCrateService, heroes);
        crates.RefreshConfigs();
        Assert.Equal(crate, crates.GetCrateForRequiredAmount(gems, rarity: null)?.Id);
    }

    [Fact]
    public void The_shop_shows_no_crate_that_is_only_won_or_given()
    {
        var crates = new CrateDataService();
        crates.RefreshConfigs();
        Assert.DoesNotContain(crates.GetCratesToDisplay(), crate => crate.Id is "crate_free" or "crate_ad" or "crate_daily" or "crate_tutorial");
    }

    [Fact]
    public void Promotions_offer_only_outfits_that_the_player_does_not_own()
    {
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { OwnedItems = ["IGS-2"] };
        var shown = GameManager.GetInstance().GetPaidSkinsToBuy()!.ConvertAll(skin => skin.Id);
        Assert.Contains("IGS-3", shown);
        Assert.DoesNotContain("IGS-2", shown);
    }

    [Theory]
    [InlineData("FEAT-3-0", "Jailbreak", "GAME MODE")]
    [InlineData("FEAT-M2-0", "Prison", "MAP")]
    [InlineData("IGH-002", "Frying Pan", "HAT")]
    [InlineData("IGB-BCUK", "Crate Key", "")] // not sold in the store
    public void Level_rewards_have_the_same_names_as_in_the_menus(string id, string name, string kind)
    {
        GameManager.GetInstance().configData = new GameConfigData();
        var reward = new LevelUpRewardStoreDetail(id, level: 1);
        Assert.Equal((name, kind), (reward.Name, reward.TypeName));
    }

    /// <summary>FEAT-3-0 is Jailbreak, FEAT-M2-0 is its map, the prison.</summary>
    [Fact]
    public void The_level_that_opens_a_mode_also_opens_its_map() =>
        Assert.Equal(LevelManager.Instance.GetUnlockLevelFor("FEAT-3-0"), LevelManager.Instance.GetUnlockLevelFor("FEAT-M2-0"));

    [Theory]
    [InlineData("news", "rent", "news")]
    [InlineData(null, "rent", "rent")]
    [InlineData(null, null, null)]
    public void A_promotion_that_has_nothing_to_show_asks_the_next(string? first, string? second, string? shown)
    {
        string? answer = "not called";
        var handler = new SinglePromotion(first);
        handler.SetNext(new SinglePromotion(second));
        handler.HandleRequest(promotion => answer = promotion?.Get<string>("id"));
        Assert.Equal(shown, answer);
    }

    /// <summary>Has one promotion to show, or none if its id is null.</summary>
    sealed class SinglePromotion(string? id) : PromotionHandler
    {
        public override void HandleRequest(Action<PopUp.Data?> callback)
        {
            if (id is null) base.HandleRequest(callback);
            else callback(new PopUp.Data { ["id"] = id });
        }
    }

    /// <summary>Data of a player who gets a discount on crates.</summary>
    sealed class PlayerWithDiscount(int percent) : VLPlayerGame
    {
        const string kItem = "IGB-DIS";

        public override List<string>? OwnedItems { get; set; } = [kItem];
        public override List<ModItem>? Mods { get; } = [new() { ItemId = kItem, AppliedTo = kItem, Quantity = percent, ExpiryTime = kNoon + kDay }];
    }
}
