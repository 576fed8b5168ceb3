namespace QZ_MiniTasks.Candles;

/// <summary>One candle of the row.</summary>
public sealed class CLCandle : Component
{
    const string CandleFlameStart = "candle_light_up", CandleFlameIdle = "candle_light_idle";
    const float kRefuseDelay = 0.2f, kSmokeTime = 0.9f, kSmokeHeight = 110;

    [Field] Skeleton Flame = null!;
    [Field] Sound mFlameLitClip = null!;
    [Field] HintRing mHere = null!;
    /// <summary>A ring that fills while the burning match is held to the wick, and the smoke that rises if the match is moved away too early.</summary>
    [Field] Image mCatches = null!, mSmoke = null!;

    Action<CLCandle, bool>? CallToCandleManager;

    public bool isLit { get; private set; }

    /// <summary>True once it is this candle's turn. The candles are lit from the middle outwards.</summary>
    public bool mCanLight { get; set; }

    /// <param name="callback">Called when a burning match reaches the candle (true) or leaves it (false).</param>
    public void Initialize(Action<CLCandle, bool> callback)
    {
        CallToCandleManager = callback;
        isLit = mCanLight = false;
        Flame.Node.Active = mCatches.Node.Active = false;
    }

    /// <summary>Marks the candle with a ring if the player can light it now. Otherwise removes the ring.</summary>
    public void ShowHint(bool matchBurns) => mHere.IsOn = matchBurns && mCanLight && !isLit;

    /// <summary>Shows a ring around the wick that fills within the given number of seconds.</summary>
    public void ShowCatching(float time)
    {
        mHere.IsOn = false;
        Tween.StopAll(mCatches.Node);
        mCatches.Node.Active = true;
        mCatches.Fill = 0;
        mCatches.FillTo(1, time).With(Ease.Linear);
    }

    /// <summary>Called when the player moves the burning match away before the candle is lit: shows smoke, and marks the candle with a ring again.</summary>
    public void ShowFailure()
    {
        mCatches.Node.Active = false;
        mHere.IsOn = true;
        mSmoke.Alpha = 1;
        mSmoke.FadeTo(0, kSmokeTime).With(Ease.InQuad);
        mSmoke.Node.Position = default;
        mSmoke.Node.MoveTo(x: null, kSmokeHeight, kSmokeTime);
    }

    public void LightUp()
    {
        isLit = true;
        mCatches.Node.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(mFlameLitClip);
        Flame.Node.Active = true;
        Flame.Play(track: 0, CandleFlameStart, loop: false);
        Flame.Queue(track: 0, CandleFlameIdle, loop: true);
    }

    protected override void OnTriggerEnter(Collider other) => OnMatchContact(other, isEnter: true);
    protected override void OnTriggerLeave(Collider other) => OnMatchContact(other, isEnter: false);

    void OnMatchContact(Collider other, bool isEnter)
    {
        if (other.Node.Get<CLMatch>() is not { } match) return;
        Unschedule(Refuse);
        bool canLightNow = mCanLight && match.IsMatchStickLit;
        // After a short delay, so that a match may pass by on its way to another candle.
        if (isEnter && !isLit && !canLightNow) Schedule(Refuse, kRefuseDelay);
        if (match.IsMatchStickLit) CallToCandleManager?.Invoke(this, isEnter);
    }

    /// <summary>Shows that the candle can't be lit, because its turn hasn't come or the match doesn't burn.</summary>
    void Refuse()
    {
        QZ_MiniTasksManager.mInstance!.PlayWrongInputSoundClip();
        Node.GetAbove<CLGameManager>()!.ShowInputFeedback(isPositive: false, Node);
    }
}
