using Protocol.Rooms;

namespace Client;

/// <summary>Shows the latency, the number of spectators, and an alert if the device goes offline.</summary>
public sealed class NetworkPingScript : Component
{
    /// <summary>Latencies in milliseconds from which the icon blinks, and blinks faster.</summary>
    const int kHighLatency = 151, kBadLatency = 501;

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
        Schedule(CheckForSpectatorCount, after: 1);
    }

    /// <summary>Makes the icon blink while the latency is high, and blink faster while it is very high.</summary>
    void BlinkError()
    {
        imgNetworkError.Alpha = 1;
        if (iPingRate < kHighLatency)
        {
            Schedule(BlinkError, after: 1);
            return;
        }
        float fadeTime = iPingRate < kBadLatency ? 0.75f : 0.5f;
        imgNetworkError.FadeTo(0, fadeTime).After(0.5f).OnEnd(BlinkError);
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not LatencyMearsuredEvent latency) return;
        QZ_UtilityClass.SetPingRateText(mPingText, latency.Latency);
        m_pingHolder.Active = true;
        UpdateImageColor(latency.Latency);
    }

    void UpdateImageColor(int latency)
    {
        iPingRate = latency;
        m_NetworkErrorUIHolder.Active = true;
        imgNetworkError.Sprite = latency < kHighLatency ? sprNormalPing : sprHighPing;
        imgNetworkError.Color = QZ_UtilityClass.ColorOfPing(latency) with { A = imgNetworkError.Alpha };
        // Once started, BlinkError calls itself again and again.
        if (isInit) return;
        isInit = true;
        BlinkError();
    }

    /// <summary>Called each second. During the match, updates the number of spectators, and checks whether the device is still online.</summary>
    void CheckForSpectatorCount()
    {
        Schedule(CheckForSpectatorCount, after: 1);
        if (Game.GameData.State.Game().FindOne<Status>(Types.STATUS)?.CurrentStatus != Statuses.IN_PROGRESS) return;
        int spectators = Game.GameData.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = spectators > 0;
        if (spectators > 0) m_numberOfSpectatorCnt.Text = $"{spectators}";
        ShowNoInternetAlert();
    }

    /// <summary>Checks whether the device has gone offline or is online again, and opens or closes the alert.</summary>
    void ShowNoInternetAlert()
    {
        if (!IsOpen(ScreenId.DefaultAlertDialogId)) mShowsAlert = false;
        bool isOffline = !Util.IsInternetReachable;
        if (isOffline == mWasOffline) return;
        mWasOffline = isOffline;
        if (!isOffline)
        {
            CloseAlert();
            return;
        }
        if (Game.GameData.State.IsMatchOver() || IsOpen(ScreenId.RejoinAlertScreenId) || IsOpen(ScreenId.DefaultAlertDialogId)) return;
        mShowsAlert = true;
        QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ErrorMessages.NO_INTERNET);
    }

    /// <summary>Closes the alert if the player is still connected to the room, since its only button leaves the match.</summary>
    void CloseAlert()
    {
        if (mShowsAlert && Game.SFS.IsConnectedToGameRoom()) UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId);
    }

    static bool IsOpen(PopUp.Id screen) => UIManager.Instance.GetScreen(screen) is not null;
}
