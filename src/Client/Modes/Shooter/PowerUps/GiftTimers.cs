using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>The clocks of a place where gifts come again: it counts the seconds to the next, and blinks before one changes.</summary>
public sealed class GiftTimers : Component
{
    [Field] Label CoolDownText = null!;
    [Field] Blink refreshFeedback = null!;
    Protocol.Rooms.Acs.Timer? coolDownTimer, refreshTimer;
    bool isRefreshing;
    int mShown = -1;

    public bool isAboutToRefresh => refreshTimer is { TimeLeft: > 0 } timer && timer.TimeLeft < GameSettingsManager.ConfigDetails.PowerUpRefreshBlinkTime * 1000;
    /// <summary>The share of the wait that is left; 0: none.</summary>
    public float CoolDown => coolDownTimer is { TimeLeft: >= 1, TimeFull: > 0 } timer ? (float)timer.TimeLeft / timer.TimeFull : 0;

    public void Read(string spawnId)
    {
        var place = GameManager.GetInstance().GameData.State.GetPowerUpActor(spawnId);
        (coolDownTimer, refreshTimer) = (place.GetTimer(Ids.SPAWN_COOL_DOWN_TIMER), place.GetTimer(Ids.POWER_SPAWNER_REFRESH_TIME));
        UpdateCoolDownVisuals();
        CheckForPowerUpRefresh();
    }

    /// <summary>Nobody is near enough to keep it up to date.</summary>
    public void Rest() => Read("");

    void UpdateCoolDownVisuals()
    {
        int seconds = CoolDown > 0 ? coolDownTimer!.TimeLeft / 1000 : -1;
        if (seconds != mShown) CoolDownText.Text = (mShown = seconds) >= 0 ? $"{seconds}" : "";
    }

    void CheckForPowerUpRefresh()
    {
        if (isAboutToRefresh == isRefreshing) return;
        if (isRefreshing = !isRefreshing) refreshFeedback.Start();
        else refreshFeedback.Stop();
    }
}
