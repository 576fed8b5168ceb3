using Api;
using Protocol;

namespace Client;

/// <summary>A crate slot from the player's data, with a timer for the remaining wait.</summary>
public sealed class BattleCaseSlot(int slotIndex, ISpeedUpInfoService? speedUpInfoService) : IBattleCaseSlot
{
    const long kNotStarted = -1;
    const int kUnknown = -1;

    /// <summary>The server's data about the slot; null until it has arrived. A free slot has data without an item id.</summary>
    BattlecaseItem? battlecaseItem;
    GameTimer? claimTimer;

    public CrateData? Data { get; private set; }
    public Dictionary<string, object?>? CustomData { get; private set; }
    public int SlotIndex { get; } = slotIndex;
    public string ItemId => battlecaseItem?.ItemId ?? "";

    /// <summary>True until the server's data has arrived. A free slot isn't empty, but has no <see cref="ItemId"/>.</summary>
    public bool IsEmpty => battlecaseItem is null;
    public long TimeRemaining => Math.Max(0, claimTimer?.TimeRemaining ?? 0);
    public long Duration => battlecaseItem?.Duration ?? long.MaxValue;
    public bool IsUnlockInProgress => TimeRemaining > 0;
    public bool CanUnlock => battlecaseItem is { ItemId.Length: > 0, CanUnlock: true, AvailabilityTime: kNotStarted };
    public bool CanClaim => battlecaseItem is { ItemId.Length: > 0, AvailabilityTime: not kNotStarted } && TimeRemaining == 0;

    /// <summary>True while nothing in this slot can be opened, even if there is a locked crate in it.</summary>
    public bool IsClaimed => !CanClaim;
    public GameTimer? BattleCaseUnlockTimer => claimTimer;
    public int SpeedUpCostInGems => speedUpInfoService?.GetGemCostToUnlock(TimeToSkip) ?? kUnknown;
    public int MaxAdsAllowed => speedUpInfoService?.GetMaxAdAllowed(TimeToSkip) ?? kUnknown;
    public int AdsCompleted => speedUpInfoService?.AdsCompleted ?? kUnknown;
    public int AdSpeedUpValueInSeconds => speedUpInfoService?.GetSpeedUpValueInSeconds ?? kUnknown;

    string SlotTimerId => $"cslot_{SlotIndex}";
    long TimeToSkip => battlecaseItem is { AvailabilityTime: kNotStarted } locked ? locked.Duration : TimeRemaining;

    public void UpdateSlot(object item, CrateData? data)
    {
        if (item is BattlecaseItem sent) battlecaseItem = sent;
        Data = data;
        CustomData = Json.ReadObject(battlecaseItem?.DataAsJson ?? "");
        SetupTimer();
    }

    void SetupTimer()
    {
        long now = VLSDKManager.ServerTimestamp;
        if (battlecaseItem is not { ItemId.Length: > 0 } entry || entry.AvailabilityTime <= now)
        {
            // No crate is being unlocked here. The next one in this slot must not get the timer of the old one.
            GameTimerManager.Instance.RemoveTimer(claimTimer?.Id);
            claimTimer = null;
            return;
        }
        claimTimer = GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            startTimeStamp = now,
            endTimeStamp = entry.AvailabilityTime,
            type = TimerTypes.Single,
            destroyOnComplete = true,
            id = SlotTimerId,
        });
        // If the slot already had a timer, AddTimer has returned that one, with its old end.
        SyncTimer();
        // A timer ignores callbacks that it already has.
        claimTimer.SubscribeToTimerTickEvent(SyncTimer);
        claimTimer.SubscribeToTimerEndEvent(OnTimerEnded);
    }

    /// <summary>Sets the timer to the server's time, which decides when the crate can be opened.</summary>
    void SyncTimer() => claimTimer?.UpdateTime(VLSDKManager.ServerTimestamp, battlecaseItem?.AvailabilityTime ?? 0);

    void OnTimerEnded(GameTimer timer)
    {
        if (CanClaim) BattleCaseSlotEvents.OnBattleCaseSlotReady?.Invoke(this);
    }
}
