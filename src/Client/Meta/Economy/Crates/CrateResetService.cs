using Api;

namespace Client;

/// <summary>
/// Holds the task that limits how often players can make the daily crate of the shop available again. The timer is only set by
/// <see cref="PlayerCrateSlotService"/>, which the game doesn't use.
/// </summary>
public sealed class CrateResetService
{
    const string taskResetSlotKey = "TSK-RESET-SLOT", resetTimerId = taskResetSlotKey;

    GameTimer? timer;
    PlayerTask? resetTask;

    public GameTimer? GetCrateResetTimer() => timer;
    public PlayerTask? GetResetTimerPurchaseTask() => resetTask;
    public bool IsCrateTimerReset() => timer?.IsOver ?? true;

    public async Task<PlayerTask?> FetchResetTimerPurchaseTask(bool refresh)
    {
        if (resetTask != null && !refresh) return resetTask;
        var response = await VLSDKManager.Instance.TaskManager.FetchTask(taskResetSlotKey);
        resetTask = response.Response;
        return resetTask;
    }

    /// <param name="expiryTimeStamp">When the server renews its list of crates, in seconds since 1970; below 1 if it never does.</param>
    public void SetupResetTimer(long expiryTimeStamp)
    {
        if (expiryTimeStamp < 1)
        {
            GameTimerManager.Instance.RemoveTimer(resetTimerId);
            timer = null;
            return;
        }
        long now = VLSDKManager.ServerTimestamp;
        timer = GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            startTimeStamp = now,
            endTimeStamp = expiryTimeStamp,
            type = TimerTypes.Single,
            destroyOnComplete = true,
            id = resetTimerId,
        });
        // If the timer was running already, AddTimer has returned it with its old times.
        timer.UpdateTime(now, expiryTimeStamp);
    }
}
