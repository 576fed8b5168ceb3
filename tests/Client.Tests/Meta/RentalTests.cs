using Api;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>Tests which items can be rented, and which ones count as rented.</summary>
public sealed class RentalTests : IDisposable
{
    const long kNow = 1_700_000_000;

    // "tp" is the RentalType: 1 for a video ad, 2 for currency.
    const string kTerms = """
        {"zor_rent": {"hat": {"opn": [{"tp": 2, "c": "gem", "v": 5}, {"tp": 1, "max": 2}]}, "cap": {"opn": [{"tp": 1}]}, "wig": {"opn": []}}}
        """;

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly RentalManager mRentals = new(new DummyConfigDataLoader(kTerms));

    public RentalTests()
    {
        TestGame.StartManagers();
        VLSDKManager.UpdateServerTime(kNow);
        mRentals.Init();
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Only_items_with_an_unexpired_rental_count_as_rented()
    {
        // BP-X isn't a rental, and the rental of the hat has just ended.
        mRentals.SetUpPlayerDetails(new Lent(("BP-X", "BP-X", kNow + 60), ("rent_hat", "hat", kNow), ("rent_cap", "cap", kNow + 60)));
        Assert.Equal(["cap"], mRentals.GetActiveRentals().Select(rental => rental.appliedTo));
        Assert.Equal((true, false), (mRentals.CanRent("hat"), mRentals.CanRent("cap")));
        mRentals.SetUpPlayerDetails(new Lent());
        Assert.True(mRentals.CanRent("cap"));
    }

    [Theory]
    [InlineData("hat", RentalType.Currency)] // renting for currency always fails
    [InlineData("hat", RentalType.Ad)] // no video ad is available
    [InlineData("wig", RentalType.Ad)] // there is no way to rent it
    [InlineData("bow", RentalType.Ad)] // isn't for rent
    public void A_refused_rental_is_reported_once(string item, RentalType type)
    {
        mRentals.AddRentalHandler(RentalType.Currency);
        var answers = new List<bool?>();
        mRentals.RentItem(item, [type], uiName: "", uiLocation: "", answers.Add);
        Assert.Equal([false], answers);
    }

    [Fact]
    public void An_item_that_may_be_rented_twice_is_refused_the_third_time()
    {
        var hat = mRentals.GetRentalItem("hat")!;
        var cap = mRentals.GetRentalItem("cap")!;
        for (int i = 0; i < 2; i++)
        {
            Assert.True(hat.IsRentalAllowedForType(RentalType.Ad));
            hat.UpdateNumTimesRented();
            cap.UpdateNumTimesRented();
        }
        Assert.False(hat.IsRentalAllowedForType(RentalType.Ad));
        Assert.True(cap.IsRentalAllowedForType(RentalType.Ad));
    }

    sealed class Lent(params (string Id, string AppliedTo, long Expiry)[] mods) : VLPlayerGame
    {
        public override List<ModItem>? Mods { get; } =
            [.. mods.Select(mod => new ModItem { ItemId = mod.Id, AppliedTo = mod.AppliedTo, ExpiryTime = mod.Expiry, Quantity = 1 })];
    }
}
