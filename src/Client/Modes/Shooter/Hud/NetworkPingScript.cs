using Protocol.Rooms;

namespace Client;

/// <summary>How quickly the room answers, and how many people watch.</summary>
public sealed class NetworkPingScript : Component
{
    const int kHigh = 151, kBad = 501;

    [Field] Node m_pingHolder = null!;
    [Field] Node m_NetworkErrorUIHolder = null!;
    [Field] Image imgNetworkError = null!;
    [Field] Sprite? sprNormalPing;
    [Field] Sprite? sprHighPing;
    [Field] Label mPingText = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;

    int iPingRate;
    bool isInit, mWasOffline, mShowsAlert;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnFirstFrame()
    {
        m_pingHolder.Active = m_NetworkErrorUIHolder.Active = m_spectorCountHolder.Active = false;
        Schedule(CheckForSpectatorCount, 1);
    }

    /// <summary>A slow connection blinks, a bad one faster.</summary>
    void BlinkError()
    {
        imgNetworkError.Alpha = 1;
        if (iPingRate < kHigh) Schedule(BlinkError, 1);
        else imgNetworkError.FadeTo(0, iPingRate < kBad ? 0.75f : 0.5f).After(0.5f).OnEnd(BlinkError);
    }

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (told is not LatencyMearsuredEvent latency) return;
        QZ_UtilityClass.SetPingRateText(mPingText, latency.Latency);
        m_pingHolder.Active = true;
        UpdateImageColor(latency.Latency);
    }

    void UpdateImageColor(int latency)
    {
        iPingRate = latency;
        m_NetworkErrorUIHolder.Active = true;
        imgNetworkError.Sprite = latency < kHigh ? sprNormalPing : sprHighPing;
        imgNetworkError.Color = QZ_UtilityClass.ColorOfPing(latency) with { A = imgNetworkError.Alpha };
        if (isInit) return;
        isInit = true;
        BlinkError();
    }

    void CheckForSpectatorCount()
    {
        Schedule(CheckForSpectatorCount, 1);
        if (Game.GameData.State.Game().FindOne<Status>(Types.STATUS)?.CurrentStatus != Statuses.IN_PROGRESS) return;
        int watchers = Game.GameData.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = watchers > 0;
        if (watchers > 0) m_numberOfSpectatorCnt.Text = $"{watchers}";
        ShowNoInternetAlert();
    }

    /// <summary>Once for each outage, and not where the rejoin screen or another alert tells of it already.</summary>
    void ShowNoInternetAlert()
    {
        mShowsAlert &= IsOpen(ScreenId.DefaultAlertDialogId);
        if (mWasOffline != Util.IsInternetReachable) return;
        mWasOffline = !mWasOffline;
        if (!mWasOffline) TakeAlertBack();
        else if (!Game.GameData.State.IsMatchOver() && !IsOpen(ScreenId.RejoinAlertScreenId) && !IsOpen(ScreenId.DefaultAlertDialogId))
        {
            mShowsAlert = true;
            QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ErrorMessages.NO_INTERNET);
        }
    }

    /// <summary>Its only button leaves the match, which has outlived the outage.</summary>
    void TakeAlertBack()
    {
        if (mShowsAlert && Game.SFS.IsConnectedToGameRoom()) UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId);
    }

    static bool IsOpen(PopUp.Id screen) => UIManager.Instance.GetScreen(screen) is not null;
}
