namespace QZ_MiniTasks.Candles;

/// <summary>One candle of the row.</summary>
public sealed class CLCandle : Component
{
    const string CandleFlameStart = "candle_light_up", CandleFlameIdle = "candle_light_idle";

    [Field] Skeleton Flame = null!;
    [Field] Sound mFlameLitClip = null!;
    [Field] HintRing mHere = null!;

    Action<CLCandle, bool>? CallToCandleManager;

    public bool isLit { get; private set; }

    /// <summary>Its neighbour burns, or it is the middle one.</summary>
    public bool mCanLight { get; set; }

    public void Initialize(Action<CLCandle, bool> callback)
    {
        CallToCandleManager = callback;
        isLit = mCanLight = false;
        Flame.Node.Active = false;
    }

    /// <summary>A ring shows that it waits for the match, once that burns.</summary>
    public void ShowWhere(bool matchBurns) => mHere.IsOn = matchBurns && mCanLight && !isLit;

    public void LightUp()
    {
        isLit = true;
        QZ_SoundManager.Instance.PlayAudioClip(mFlameLitClip);
        Flame.Node.Active = true;
        Flame.Play(0, CandleFlameStart, false);
        Flame.Queue(0, CandleFlameIdle, true);
    }

    protected override void OnTriggerEnter(Collider other) => Tell(other, true);
    protected override void OnTriggerLeave(Collider other) => Tell(other, false);

    void Tell(Collider other, bool isEnter)
    {
        if (other.Node.Get<CLMatch>() is { IsMatchStickLit: true }) CallToCandleManager?.Invoke(this, isEnter);
    }
}
