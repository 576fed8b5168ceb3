namespace Client;

/// <summary>One place in the row of crates: free, locked, unlocking or ready.</summary>
public interface IBattleCaseSlot
{
    CrateData? Data { get; }
    int SlotIndex { get; }
    string ItemId { get; }
    bool IsUnlockInProgress { get; }
    long TimeRemaining { get; }
    long Duration { get; }

    /// <summary>The server has said nothing of this place; a free one has no <see cref="ItemId"/>.</summary>
    bool IsEmpty { get; }
    bool IsClaimed { get; }
    bool CanClaim { get; }

    /// <summary>It is locked, and no other one is being unlocked.</summary>
    bool CanUnlock { get; }
    GameTimer? BattleCaseUnlockTimer { get; }

    /// <summary>To open it at once; less than 1 if that cannot be bought.</summary>
    int SpeedUpCostInGems { get; }
    int MaxAdsAllowed { get; }
    int AdsCompleted { get; }
    int AdSpeedUpValueInSeconds { get; }
    Dictionary<string, object?>? CustomData { get; }

    /// <summary>Hurrying it costs nothing.</summary>
    bool IsFree => CustomData?.GetValueOrDefault("isFree") is true;

    /// <param name="item">The server's entry, in the form of this slot's source.</param>
    void UpdateSlot(object item, CrateData? data);
}
