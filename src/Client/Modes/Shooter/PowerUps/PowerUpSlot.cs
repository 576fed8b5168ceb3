using Acs = Protocol.Rooms.Acs;

namespace PowerUpSlotSystem;

/// <summary>A slot for power-ups of one type. They are used one at a time, with a cooldown in between. Durations are in milliseconds.</summary>
/// <param name="onActivated">Called with true when a power-up begins to work, and with false when it ends.</param>
public sealed class PowerUpSlot(string id, int maxCount, int powerUpDuration, int coolDownDuration, Action<bool>? onActivated)
{
    const int kTickMilliseconds = 1000;

    readonly Acs.Timer powerUpTimer = new() { TimeLeft = powerUpDuration, TimeFull = powerUpDuration };
    readonly Acs.Timer coolDownTimer = new() { TimeLeft = coolDownDuration, TimeFull = coolDownDuration };

    public event Action<int>? OnCurrentCountUpdated;
    public event Action? OnAddedToSlot;

    public string Id { get; } = id;
    public int CurrentCount { get; private set; }
    public bool IsSlotFull => CurrentCount >= maxCount;
    public bool IsSlotEmpty => CurrentCount == 0;
    public bool IsActive { get; private set; }
    public bool IsInCoolDown { get; private set; }
    public bool IsReady => !IsActive && !IsInCoolDown && !IsSlotEmpty;
    public Acs.Timer PowerUpTimer => powerUpTimer;
    public Acs.Timer CoolDownTimer => coolDownTimer;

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
        if (IsReady) Use().Forget();
    }

    async Task Use()
    {
        IsActive = true;
        onActivated?.Invoke(true);
        RemoveFromSlot();
        await Pass(powerUpTimer);
        IsActive = false;
        IsInCoolDown = true;
        powerUpTimer.OnEnd();
        onActivated?.Invoke(false);
        await Pass(coolDownTimer);
        IsInCoolDown = false;
        coolDownTimer.OnEnd();
        powerUpTimer.Reset();
        coolDownTimer.Reset();
    }

    /// <summary>Runs a timer down in whole seconds. A timer of less than a second ends at once.</summary>
    static async Task Pass(Acs.Timer timer)
    {
        timer.OnStart();
        if (timer.TimeLeft < kTickMilliseconds) return;
        while (!timer.IsOver)
        {
            await Clock.Delay(1);
            timer.TimeLeft -= kTickMilliseconds;
            timer.OnProgress();
        }
    }
}
