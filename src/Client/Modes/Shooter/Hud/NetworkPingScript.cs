using Protocol.Rooms;

namespace Client;

/// <summary>How quickly the room answers, and how many people watch.</summary>
public sealed class NetworkPingScript : Component
{
    const int kHigh = 151, kBad = 501;

    static readonly Color sGood = Util.GetColor("8BE04E"), sSlow = Util.GetColor("FFD23F"), sBad = Util.GetColor("FF417F");

    [Field] Node m_pingHolder = null!;
    [Field] Image imgNetworkError = null!;
    [Field] Label mPingText = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;

    int iPingRate;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnFirstFrame()
    {
        m_pingHolder.Active = m_spectorCountHolder.Active = false;
        Schedule(CheckForSpectatorCount, 1);
    }

    protected override void OnFrame()
    {
        // a slow connection blinks, a bad one faster
        if (iPingRate >= kHigh) imgNetworkError.Alpha = 0.5f + 0.5f * MathF.Cos(Clock.Now * (iPingRate >= kBad ? 6 : 4));
    }

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (told is not LatencyMearsuredEvent latency) return;
        iPingRate = latency.Latency;
        m_pingHolder.Active = true;
        mPingText.Text = $"{iPingRate} {QZ_UI_Screen_Strings.MILLISECOND}";
        mPingText.Color = iPingRate < kHigh ? sGood : iPingRate < kBad ? sSlow : sBad;
        imgNetworkError.Sprite = Content.Get<Sprite>(iPingRate < kHigh ? "signal_4" : iPingRate < kBad ? "signal_2" : "signal_1");
        imgNetworkError.Alpha = 1;
    }

    void CheckForSpectatorCount()
    {
        Schedule(CheckForSpectatorCount, 1);
        int watchers = Game.GameData.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = watchers > 0;
        if (watchers > 0) m_numberOfSpectatorCnt.Text = $"{watchers}";
    }
}
