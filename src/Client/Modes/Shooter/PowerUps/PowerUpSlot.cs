using Acs = Protocol.Rooms.Acs;

namespace PowerUpSlotSystem;

/// <summary>A pocket for power-ups of one kind: one after the other is used, with a pause between.</summary>
public sealed class PowerUpSlot(string id, int maxCount, int powerUpDuration, int coolDownDuration, Action<bool>? onActivated)
{
    public string Id { get; } = id;
    public int CurrentCount { get; private set; }
    public Action<int>? OnCurrentCountUpdated { get; set; }
    public Action? OnAddedToSlot { get; set; }
    public bool IsSlotFull => CurrentCount >= maxCount;
    public bool IsSlotEmpty => CurrentCount == 0;
    public bool IsActive { get; private set; }
    public bool IsInCoolDown { get; private set; }
    /// <summary>Milliseconds left and in all.</summary>
    public Acs.Timer PowerUpTimer { get; } = new() { TimeLeft = powerUpDuration, TimeFull = powerUpDuration };
    public Acs.Timer CoolDownTimer { get; } = new() { TimeLeft = coolDownDuration, TimeFull = coolDownDuration };

    public void AddToSlot()
    {
        if (IsSlotFull) return;
        SetSlotCount(CurrentCount + 1);
        OnAddedToSlot?.Invoke();
    }

    public void SetSlotCount(int count)
    {
        CurrentCount = count;
        OnCurrentCountUpdated?.Invoke(count);
    }

    public void RemoveFromSlot()
    {
        if (!IsSlotEmpty) SetSlotCount(CurrentCount - 1);
    }

    public void Activate()
    {
        if (!IsActive && !IsInCoolDown && !IsSlotEmpty) Use().Forget();
    }

    async Task Use()
    {
        IsActive = true;
        onActivated?.Invoke(true);
        RemoveFromSlot();
        await Pass(PowerUpTimer);
        IsActive = false;
        IsInCoolDown = true;
        onActivated?.Invoke(false);
        await Pass(CoolDownTimer);
        IsInCoolDown = false;
        (PowerUpTimer.TimeLeft, CoolDownTimer.TimeLeft) = (PowerUpTimer.TimeFull, CoolDownTimer.TimeFull);
    }

    static async Task Pass(Acs.Timer timer)
    {
        for (; timer.TimeLeft >= 1000; timer.TimeLeft -= 1000) await Clock.Delay(1);
        timer.TimeLeft = 0;
    }
}
