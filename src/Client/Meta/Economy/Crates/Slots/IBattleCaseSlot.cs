namespace Client;

/// <summary>A crate slot: free, locked, unlocking or ready to be opened.</summary>
public interface IBattleCaseSlot
{
    CrateData? Data { get; }
    int SlotIndex { get; }
    string ItemId { get; }
    bool IsUnlockInProgress { get; }

    /// <summary>Seconds until the crate is unlocked; 0 if it isn't being unlocked.</summary>
    long TimeRemaining { get; }

    /// <summary>Seconds that it takes to unlock the crate.</summary>
    long Duration { get; }

    /// <summary>True while the server has sent nothing about this slot. A free slot isn't empty, but has no <see cref="ItemId"/>.</summary>
    bool IsEmpty { get; }
    bool IsClaimed { get; }
    bool CanClaim { get; }

    /// <summary>True if the crate is locked and no other one is being unlocked.</summary>
    bool CanUnlock { get; }
    GameTimer? BattleCaseUnlockTimer { get; }

    /// <summary>Price of opening the crate at once; less than 1 if that can't be bought.</summary>
    int SpeedUpCostInGems { get; }
    int MaxAdsAllowed { get; }
    int AdsCompleted { get; }
    int AdSpeedUpValueInSeconds { get; }
    Dictionary<string, object?>? CustomData { get; }

    /// <summary>True if the crate in this slot can be opened at once without paying.</summary>
    bool OpensForFree => CustomData?.GetValueOrDefault("isFree") is true;

    /// <param name="item">The server's data about the slot: a <c>BattlecaseItem</c> or <c>PlayerCrate</c>, depending on the class of the slot.</param>
    void UpdateSlot(object item, CrateData? data);
}
