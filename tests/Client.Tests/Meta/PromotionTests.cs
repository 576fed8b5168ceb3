using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client.Tests;

/// <summary>What is put before the player unasked, and how often.</summary>
public sealed class PromotionTests : IDisposable
{
    const long kNoon = 1_700_049_600 + 43200, kDay = 86400;

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_screen_of_a_hero_offers_something_once_a_day()
    {
        VLSDKManager.ServerTimestamp = kNoon;
        Assert.True(OfferPopupManager.TakeHeroOffer());
        Assert.False(OfferPopupManager.TakeHeroOffer());
        VLSDKManager.ServerTimestamp = kNoon + kDay;
        Assert.True(OfferPopupManager.TakeHeroOffer());
    }
}
