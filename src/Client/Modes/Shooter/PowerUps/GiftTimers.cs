using Client;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace PowerUpSlotSystem;

/// <summary>The timers of a spawn point: shows the seconds until the next power-up, and blinks before the current one is replaced.</summary>
public sealed class GiftTimers : Component
{
    [Field] Label CoolDownText = null!;
    [Field] Image? cooldownFiller;
    [Field] Blink refreshFeedback = null!;
    Acs.Timer? refreshTimer;

    /// <summary>True while the current power-up blinks, since it is about to be replaced.</summary>
    bool isRefreshing;

    /// <summary>Seconds that the label shows until the next power-up; -1 for none.</summary>
    int mShownSeconds = -1;

    public bool isAboutToRefresh =>
        refreshTimer is { TimeLeft: > 0 } timer && timer.TimeLeft < GameSettingsManager.ConfigDetails.PowerUpRefreshBlinkTime * 1000;

    public static Acs.Timer? CoolDownOf(string spawnId) => SpawnerOf(spawnId).GetTimer(Ids.SPAWN_COOL_DOWN_TIMER);
    public static Acs.Timer? RefreshOf(string spawnId) => SpawnerOf(spawnId).GetTimer(Ids.POWER_SPAWNER_REFRESH_TIME);

    public void UpdateCoolDownVisuals(Acs.Timer? coolDownTimer)
    {
        var running = coolDownTimer is { IsRunning: true } ? coolDownTimer : null;
        cooldownFiller?.Node.Active = running is not null;
        int seconds = -1;
        if (running is not null)
        {
            cooldownFiller?.Fill = (float)running.TimeLeft / running.TimeFull;
            seconds = running.TimeLeft / 1000;
        }
        if (seconds == mShownSeconds) return;
        mShownSeconds = seconds;
        CoolDownText.Text = seconds < 0 ? "" : $"{seconds}";
    }

    public void CheckForPowerUpRefresh(Acs.Timer? timer)
    {
        refreshTimer = timer;
        if (isAboutToRefresh) PowerUpRefresh();
        else StopPowerUpRefresh();
    }

    /// <summary>Hides the timers. Called when the spawn point is disabled, since it no longer updates them then.</summary>
    public void Rest()
    {
        UpdateCoolDownVisuals(coolDownTimer: null);
        CheckForPowerUpRefresh(timer: null);
    }

    static Actor? SpawnerOf(string spawnId) => GameManager.GetInstance().GameData.State.GetPowerUpActor(spawnId);

    void PowerUpRefresh()
    {
        if (!isRefreshing) refreshFeedback.Start();
        isRefreshing = true;
    }

    void StopPowerUpRefresh()
    {
        if (isRefreshing) refreshFeedback.Stop();
        isRefreshing = false;
    }
}
