/*
 * Turns one entry of the player's record into a slot whose state follows from the entry's
 * availability time and a timer that exists only if that time lay ahead at the last update.
 * UpdateSlot stores the entry with its crate data and then sets up the timer, and the properties
 * work out their answers from both on each read. When the timer ends, the slot is announced
 * through BattleCaseSlotEvents if it can be claimed.
 */
using Api;
using Protocol;
using VelMora.Core;

namespace Client;

/// <summary>A place in the player's row as his record tells it, counting down by itself.</summary>
public sealed class BattleCaseSlot(int slotIndex, Func<long, int> gemCost) : IBattleCaseSlot
{
    /// <summary>
    /// Availability time of a crate whose unlocking hasn't begun. It lies below any server time, so
    /// SetupTimer gives such a crate no timer.
    /// </summary>
    const long kNotStarted = -1;

    BattlecaseItem battlecaseItem = new();
    GameTimer? claimTimer;

    public CrateData? Data { get; private set; }
    public Dictionary<string, object?>? CustomData { get; private set; }
    public int SlotIndex { get; } = slotIndex;
    public string ItemId => battlecaseItem.ItemId;
    public long TimeRemaining => Math.Max(0, claimTimer?.TimeRemaining ?? 0);
    public long Duration => battlecaseItem.Duration;
    public bool IsUnlockInProgress => TimeRemaining > 0;
    public bool CanUnlock => ItemId.Length > 0 && battlecaseItem is { CanUnlock: true, AvailabilityTime: kNotStarted };
    /// <summary>
    /// A crate that was never started has no time remaining either, so only the check against
    /// kNotStarted keeps it from counting as ready.
    /// </summary>
    public bool CanClaim => ItemId.Length > 0 && battlecaseItem.AvailabilityTime != kNotStarted && TimeRemaining == 0;
    public GameTimer? BattleCaseUnlockTimer => claimTimer;
    /// <summary>
    /// Before unlocking begins there is no timer, so the whole duration is priced; during the
    /// countdown, only what is left.
    /// </summary>
    public int SpeedUpCostInGems => gemCost(claimTimer != null ? TimeRemaining : Duration);

    string SlotTimerId => $"cslot_{SlotIndex}";

    public void UpdateSlot(BattlecaseItem item, CrateData? data)
    {
        (battlecaseItem, Data) = (item, data);
        CustomData = Json.ReadObject(item.DataAsJson);
        SetupTimer();
    }

    void SetupTimer()
    {
        long now = VLSDKManager.ServerTimestamp;
        if (ItemId.Length == 0 || battlecaseItem.AvailabilityTime <= now)
        {
            // the next crate in this place must not find the old one's clock
            GameTimerManager.Instance.RemoveTimer(claimTimer?.Id);
            claimTimer = null;
            return;
        }
        claimTimer = GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            startTimeStamp = now, endTimeStamp = battlecaseItem.AvailabilityTime, type = TimerTypes.Single, destroyOnComplete = true, id = SlotTimerId,
        });
        claimTimer.UpdateTime(now, battlecaseItem.AvailabilityTime);
        claimTimer.SubscribeToTimerEndEvent(OnTimerEnded);
    }

    void OnTimerEnded(GameTimer timer)
    {
        if (CanClaim) BattleCaseSlotEvents.OnBattleCaseSlotReady?.Invoke(this);
    }
}
