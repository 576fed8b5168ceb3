namespace QZ_MiniTasks.Candles;

/// <summary>One candle of the row.</summary>
public sealed class CLCandle : Component
{
    const string CandleFlameStart = "candle_light_up", CandleFlameIdle = "candle_light_idle";
    const float kInPassing = 0.2f, kSmokes = 0.9f, kSmokeRises = 110;

    [Field] Skeleton Flame = null!;
    [Field] Sound mFlameLitClip = null!;
    [Field] HintRing mHere = null!;
    [Field] Image mCatches = null!, mSmoke = null!;

    Action<CLCandle, bool>? CallToCandleManager;

    public bool isLit { get; private set; }

    /// <summary>Its neighbour burns, or it is the middle one.</summary>
    public bool mCanLight { get; set; }

    public void Initialize(Action<CLCandle, bool> callback)
    {
        CallToCandleManager = callback;
        isLit = mCanLight = false;
        Flame.Node.Active = mCatches.Node.Active = false;
    }

    /// <summary>A ring shows that it waits for the match, once that burns.</summary>
    public void ShowWhere(bool matchBurns) => mHere.IsOn = matchBurns && mCanLight && !isLit;

    /// <summary>A ring closes round the wick: then it burns.</summary>
    public void Catch(float time)
    {
        mHere.IsOn = false;
        Tween.StopAll(mCatches.Node);
        mCatches.Node.Active = true;
        mCatches.Fill = 0;
        mCatches.FillTo(1, time).With(Ease.Linear);
    }

    /// <summary>The match has gone too early.</summary>
    public void GoOut()
    {
        mCatches.Node.Active = false;
        mHere.IsOn = true;
        mSmoke.Alpha = 1;
        mSmoke.FadeTo(0, kSmokes).With(Ease.InQuad);
        mSmoke.Node.Position = default;
        mSmoke.Node.MoveTo(null, kSmokeRises, kSmokes);
    }

    public void LightUp()
    {
        isLit = true;
        mCatches.Node.Active = false;
        QZ_SoundManager.Instance.PlayAudioClip(mFlameLitClip);
        Flame.Node.Active = true;
        Flame.Play(0, CandleFlameStart, false);
        Flame.Queue(0, CandleFlameIdle, true);
    }

    protected override void OnTriggerEnter(Collider other) => Tell(other, true);
    protected override void OnTriggerLeave(Collider other) => Tell(other, false);

    void Tell(Collider other, bool isEnter)
    {
        if (other.Node.Get<CLMatch>() is not { } match) return;
        Unschedule(Refuse);
        if (isEnter && !isLit && !(mCanLight && match.IsMatchStickLit)) Schedule(Refuse, kInPassing);
        if (match.IsMatchStickLit) CallToCandleManager?.Invoke(this, isEnter);
    }

    /// <summary>Its turn has not come, or the match does not burn.</summary>
    void Refuse()
    {
        QZ_MiniTasksManager.mInstance!.PlayWrongInputSoundClip();
        Node.GetAbove<CLGameManager>()!.ShowInputFeedback(false, Node);
    }
}
