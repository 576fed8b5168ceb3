using Api;

namespace Client;

/// <summary>A crate slot from the server's list of crates. It has no timer: a crate is either available or not.</summary>
public sealed class PlayerCrateSlot(PlayerCrate playerCrate, CrateData? data, int slotIndex) : IBattleCaseSlot
{
    public CrateData? Data { get; private set; } = data;
    public int SlotIndex { get; } = slotIndex;
    public string ItemId => playerCrate.ItemId;
    public bool IsEmpty => false;
    public bool IsUnlockInProgress => playerCrate.IsAvailable;
    public bool CanClaim => playerCrate.IsAvailable;
    public bool CanUnlock => playerCrate.IsAvailable;
    public bool IsClaimed => playerCrate.IsClaimed;
    public long TimeRemaining => 0;
    public long Duration => 0;
    public GameTimer? BattleCaseUnlockTimer => null;
    public int SpeedUpCostInGems => 0;

    // Ads can't speed up anything here, so all of them count as watched.
    public int MaxAdsAllowed => int.MaxValue;
    public int AdsCompleted => int.MaxValue;
    public int AdSpeedUpValueInSeconds => int.MaxValue;
    public Dictionary<string, object?>? CustomData => null;

    public void UpdateSlot(object item, CrateData? data)
    {
        playerCrate = item as PlayerCrate ?? playerCrate;
        Data = data;
    }
}
