using Protocol.Rooms;

namespace Client;

/// <summary>How quickly the room answers, and how many people watch.</summary>
public sealed class NetworkPingScript : Component
{
    const int kHigh = 151, kBad = 501;

    [Field] Node m_pingHolder = null!;
    [Field] Image imgNetworkError = null!;
    [Field] Sprite? sprNormalPing;
    [Field] Sprite? sprHighPing;
    [Field] Label mPingText = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;

    int iPingRate;
    bool isInit;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnFirstFrame()
    {
        m_pingHolder.Active = m_spectorCountHolder.Active = false;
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
        imgNetworkError.Sprite = latency < kHigh ? sprNormalPing : sprHighPing;
        if (isInit) return;
        isInit = true;
        BlinkError();
    }

    void CheckForSpectatorCount()
    {
        Schedule(CheckForSpectatorCount, 1);
        int watchers = Game.GameData.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = watchers > 0;
        if (watchers > 0) m_numberOfSpectatorCnt.Text = $"{watchers}";
    }
}
