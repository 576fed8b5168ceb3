using Api;
using Protocol;

namespace Client;

/// <summary>A place in the player's row as his record tells it, counting down by itself.</summary>
public sealed class BattleCaseSlot(int slotIndex, ISpeedUpInfoService? speedUpInfoService) : IBattleCaseSlot
{
    const long kNotStarted = -1;

    BattlecaseItem? battlecaseItem;
    GameTimer? claimTimer;

    public CrateData? Data { get; private set; }
    public Dictionary<string, object?>? CustomData { get; private set; }
    public int SlotIndex { get; } = slotIndex;
    public string ItemId => battlecaseItem?.ItemId ?? "";
    public bool IsEmpty => battlecaseItem is null;
    public long TimeRemaining => Math.Max(0, claimTimer?.TimeRemaining ?? 0);
    public long Duration => battlecaseItem?.Duration ?? long.MaxValue;
    public bool IsUnlockInProgress => TimeRemaining > 0;
    public bool CanUnlock => battlecaseItem is { ItemId.Length: > 0, CanUnlock: true, AvailabilityTime: kNotStarted };
    public bool CanClaim => battlecaseItem is { ItemId.Length: > 0, AvailabilityTime: not kNotStarted } && TimeRemaining == 0;
    public bool IsClaimed => !CanClaim;
    public GameTimer? BattleCaseUnlockTimer => claimTimer;
    public int SpeedUpCostInGems => speedUpInfoService?.GetGemCostToUnlock(TimeToBuy) ?? -1;
    public int MaxAdsAllowed => speedUpInfoService?.GetMaxAdAllowed(TimeToBuy) ?? -1;
    public int AdsCompleted => speedUpInfoService?.AdsCompleted ?? -1;
    public int AdSpeedUpValueInSeconds => speedUpInfoService?.GetSpeedUpValueInSeconds ?? -1;

    string SlotTimerId => $"cslot_{SlotIndex}";
    long TimeToBuy => battlecaseItem is { AvailabilityTime: kNotStarted } locked ? locked.Duration : TimeRemaining;

    public void UpdateSlot(object item, CrateData? data)
    {
        (battlecaseItem, Data) = (item as BattlecaseItem ?? battlecaseItem, data);
        CustomData = Json.ReadObject(battlecaseItem?.DataAsJson ?? "");
        SetupTimer();
    }

    void SetupTimer()
    {
        long now = VLSDKManager.ServerTimestamp;
        if (battlecaseItem is not { ItemId.Length: > 0 } entry || entry.AvailabilityTime <= now)
        {
            // the next crate in this place must not find the old one's clock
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
        FollowClock();
        claimTimer.SubscribeToTimerTickEvent(FollowClock);
        claimTimer.SubscribeToTimerEndEvent(OnTimerEnded);
    }

    /// <summary>Counted seconds fall behind over hours, and stand still while the computer sleeps.</summary>
    void FollowClock() => claimTimer?.UpdateTime(VLSDKManager.ServerTimestamp, battlecaseItem?.AvailabilityTime ?? 0);

    void OnTimerEnded(GameTimer timer)
    {
        if (CanClaim) BattleCaseSlotEvents.OnBattleCaseSlotReady?.Invoke(this);
    }
}
