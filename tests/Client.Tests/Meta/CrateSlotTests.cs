using Api;

namespace Client.Tests;

public sealed class CrateSlotTests : IDisposable
{
    const long kNow = 1_700_000_000;

    /// <summary>Availability time of a crate whose unlocking hasn't started, and of an empty slot.</summary>
    const long kNotStarted = -1;

    readonly TestGame mGame = new();
    readonly BattleCaseSlot mSlot = new(slotIndex: 1, new Prices());

    public CrateSlotTests()
    {
        VLSDKManager.UpdateServerTime(kNow);
        // The timer manager's endless loop starts with its first use. If that happened inside a test, it would keep the test from ending.
        _ = VelMora.Core.GameTimerManager.Instance;
    }

    sealed class Prices : ISpeedUpInfoService
    {
        // A gem shortens the wait by a hundred seconds.
        readonly GameCurrencySpeedUpService mGems = new(new() { Value = 100, Currencies = [new() { Type = "gem", Value = 1 }] });

        public int AdsCompleted => 0;
        public int GetSpeedUpValueInSeconds => 0;
        public int GetGemCostToUnlock(long duration) => mGems.GetSpeedUpCost(duration);
        public int GetMaxAdAllowed(long duration) => 0;
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_crate_is_locked_then_unlocking_then_ready_and_the_next_one_starts_anew()
    {
        var crate = new CrateData { Id = "crate_common" };

        mSlot.UpdateSlot(new BattlecaseItem { ItemId = crate.Id, AvailabilityTime = kNotStarted, Duration = 1800, CanUnlock = true }, crate);
        Assert.True(mSlot is { CanUnlock: true, CanClaim: false, IsUnlockInProgress: false, SpeedUpCostInGems: 18 });

        mSlot.UpdateSlot(new BattlecaseItem { ItemId = crate.Id, AvailabilityTime = kNow + 600, Duration = 1800 }, crate);
        Assert.True(mSlot is { CanUnlock: false, CanClaim: false, IsUnlockInProgress: true });
        Assert.InRange(mSlot.TimeRemaining, 590, 600);

        // A short wait still costs a whole gem.
        mSlot.UpdateSlot(new BattlecaseItem { ItemId = crate.Id, AvailabilityTime = kNow + 20, Duration = 1800 }, crate);
        Assert.True(mSlot is { IsUnlockInProgress: true, SpeedUpCostInGems: 1 });

        mSlot.UpdateSlot(new BattlecaseItem { ItemId = crate.Id, AvailabilityTime = kNow - 1, Duration = 1800 }, crate);
        Assert.True(mSlot is { CanClaim: true, IsUnlockInProgress: false });

        mSlot.UpdateSlot(new BattlecaseItem { AvailabilityTime = kNotStarted }, data: null);
        Assert.True(mSlot is { CanClaim: false, CanUnlock: false, ItemId: "" });

        mSlot.UpdateSlot(new BattlecaseItem { ItemId = crate.Id, AvailabilityTime = kNotStarted, Duration = 300, CanUnlock = true }, crate);
        Assert.True(mSlot is { CanUnlock: true, CanClaim: false, TimeRemaining: 0 });
    }

    [Fact]
    public void A_ready_crate_is_announced_once()
    {
        var ready = 0;
        void Count(IBattleCaseSlot slot) => ready++;
        BattleCaseSlotEvents.OnBattleCaseSlotReady += Count;
        try
        {
            for (var i = 0; i < 3; i++)
                mSlot.UpdateSlot(new BattlecaseItem { ItemId = "crate_common", AvailabilityTime = kNow + 3, Duration = 1800 }, new CrateData());
            // Eight seconds pass. The crate is ready after about half of them, and must not be announced again in the rest.
            for (var i = 0; i < 400; i++)
                Engine.App.Advance(0.02f);
        }
        finally
        {
            BattleCaseSlotEvents.OnBattleCaseSlotReady -= Count;
        }
        Assert.Equal(1, ready);
        Assert.True(mSlot.CanClaim);
    }
}
