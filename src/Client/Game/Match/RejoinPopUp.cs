namespace Client;

/// <summary>Tries to get back into a match that was lost, for as long as it makes sense.</summary>
public sealed class RejoinPopUp : PopUp
{
    const float kTryEvery = 2, kLockedShare = 0.1f;

    [Field] Label mMessage = null!;
    [Field] Button CancelBtn = null!;
    [Field] Slider RejoinFiller = null!;
    [Field] Slider CancelFiller = null!;
    [Field] Label RejoinTimer = null!;

    RejoinInfo? mInfo;
    double timeSinceBG;
    float waitTime, cancelWaitTime, mLeft;
    int mShown = -1;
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
        CancelBtn.Tapped = null;
        CancelBtn.Tapped += () =>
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
        (rejoining, waitTime, cancelWaitTime, mLeft) = (true, rejoinTime, rejoinTime * kLockedShare, rejoinTime);
        RejoinFiller.Node.Active = true;
        ShowTime();
    }

    protected override void OnFrame()
    {
        if (!rejoining) return;
        mLeft -= Clock.Delta;
        ShowTime();
        if (mLeft <= 0) StopRejoin();
    }

    void ShowTime()
    {
        float left = Math.Max(0, mLeft), gone = waitTime - left;
        CancelFiller.Value = left / waitTime;
        RejoinFiller.Value = Math.Max(0, 1 - gone / cancelWaitTime);
        if (mShown != (int)left) RejoinTimer.Text = $"({mShown = (int)left})";
        if (gone >= cancelWaitTime) StopRejoinTimer();
    }

    /// <summary>The first try has had its chance: from now on the player may give up.</summary>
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

    public void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        // The game may not have heard yet that the line broke: told later, that would call off this way back.
        if (!Game.SFS.IsConnected()) Game.SFS.ProcessEvents();
        if (Game.IsSFSRoomEnded()) return;
        // A try that failed on the way is followed by the next one, as long as there is time.
        if (Device.Network != Network.None && !Game.SFS.IsConnected()) Game.CheckAndRejoinGame();
        Schedule(TryRejoinGameWhenNoInternetConnecation, kTryEvery);
        // Whom another device has put out is asked about that meanwhile, and must be able to answer.
        if (UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: null or MatchQuitting.kQuestion })
            UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId, false);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) timeSinceBG = Clock.AppNow;
        else AdjustTimersByAmount((float)(Clock.AppNow - timeSinceBG));
    }

    public void AdjustTimersByAmount(float duration)
    {
        if (waitTime > 0) mLeft -= duration;
    }

    static void Close() => UIManager.Instance.CloseScreenById(ScreenId.RejoinAlertScreenId.name);
}
