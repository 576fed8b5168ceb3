using VelMora.Core;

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
    bool CanClaim { get; }

    /// <summary>It is locked, and no other one is being unlocked.</summary>
    bool CanUnlock { get; }
    GameTimer? BattleCaseUnlockTimer { get; }

    /// <summary>To open it at once; less than 1 if that cannot be bought.</summary>
    int SpeedUpCostInGems { get; }
    Dictionary<string, object?>? CustomData { get; }
}
