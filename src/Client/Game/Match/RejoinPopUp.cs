namespace Client;

/// <summary>Tries to rejoin a match after the connection was lost, and shows the seconds that are left for it.</summary>
public sealed class RejoinPopUp : PopUp
{
    const float kRetryInterval = 2, kCancelLockedShare = 0.1f;

    [Field] Label mMessage = null!;
    [Field] Button CancelBtn = null!;

    /// <summary>Despite its name, shows the time until the player can cancel.</summary>
    [Field] Slider RejoinFiller = null!;

    /// <summary>Despite its name, shows the time that is left for the rejoin.</summary>
    [Field] Slider CancelFiller = null!;
    [Field] Label RejoinTimer = null!;

    RejoinInfo? mInfo;

    /// <summary>Despite its name, the time at which the game went to the background.</summary>
    double timeSinceBG;
    float waitTime, cancelWaitTime, mTimeLeft;
    int? mShownSeconds;
    bool rejoining;

    static GameManager Game => GameManager.GetInstance();

    public static void Open(RejoinInfo info) => UIManager.Instance.QueuePush(ScreenId.RejoinAlertScreenId, new() { ["rjn"] = info });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitRejoin(data.Get<RejoinInfo>("rjn")!);
    }

    public override void OnPop() => PopFinished();

    public void InitRejoin(RejoinInfo rejoinInfo)
    {
        mInfo = rejoinInfo;
        mMessage.Text = rejoinInfo.RejoinMessage;
        CancelBtn.Tapped = () =>
        {
            rejoining = false;
            Close();
            rejoinInfo.OnCancelRejoin();
        };
        if (rejoinInfo.RejoinTimer <= 0) return;
        CancelBtn.Interactable = false;
        TryRejoinGameWhenNoInternetConnecation();
        StartRejoinTimer(rejoinInfo.RejoinTimer);
    }

    public void StartRejoinTimer(float rejoinTime)
    {
        rejoining = true;
        waitTime = rejoinTime;
        cancelWaitTime = rejoinTime * kCancelLockedShare;
        mTimeLeft = rejoinTime;
        RejoinFiller.Node.Active = true;
        ShowTime();
    }

    protected override void OnFrame()
    {
        if (!rejoining) return;
        mTimeLeft -= Clock.Delta;
        ShowTime();
        bool canCancel = waitTime - mTimeLeft >= cancelWaitTime;
        // Despite its name, this only enables the cancel button.
        if (canCancel) StopRejoinTimer();
        if (mTimeLeft <= 0) StopRejoin();
    }

    void ShowTime()
    {
        float left = Math.Max(0, mTimeLeft);
        float gone = waitTime - left;
        CancelFiller.Value = left / waitTime;
        RejoinFiller.Value = Math.Max(0, 1 - gone / cancelWaitTime);
        int seconds = (int)left;
        if (seconds == mShownSeconds) return;
        mShownSeconds = seconds;
        RejoinTimer.Text = $"({seconds})";
    }

    /// <summary>Enables the cancel button. Despite its name, it doesn't stop the rejoin.</summary>
    public void StopRejoinTimer()
    {
        RejoinFiller.Node.Active = false;
        CancelBtn.Interactable = true;
    }

    public void StopRejoin()
    {
        if (!rejoining) return;
        rejoining = false;
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        Close();
        mInfo?.OnRejoinFailed();
    }

    /// <summary>
    /// Despite its name, requests the rejoin while there is an internet connection. Tries again every few seconds until the time for it is over.
    /// </summary>
    public void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        // Handles a pending disconnect now: later it would cancel this rejoin.
        if (!Game.SFS.IsConnected()) Game.SFS.ProcessEvents();
        if (Game.IsSFSRoomEnded()) return;
        if (Device.Network != Network.None && !Game.SFS.IsConnected()) Game.CheckAndRejoinGame();
        Schedule(TryRejoinGameWhenNoInternetConnecation, kRetryInterval);
        // Closes alerts that no longer matter. Others, such as the one about a login from another device, have an id of their own and stay open.
        if (UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: null or MatchQuitting.kQuestion })
            UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId, playAnimation: false);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) timeSinceBG = Clock.AppNow;
        else AdjustTimersByAmount((float)(Clock.AppNow - timeSinceBG));
    }

    public void AdjustTimersByAmount(float duration)
    {
        if (waitTime > 0) mTimeLeft -= duration;
    }

    static void Close() => UIManager.Instance.CloseScreenById(ScreenId.RejoinAlertScreenId.name);
}
