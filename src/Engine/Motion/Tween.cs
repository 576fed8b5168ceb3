namespace Engine;

/// <summary>Changes a value over time.</summary>
public class Tween
{
    readonly Node? mTarget;
    readonly Func<bool>? mOwnerLives;
    readonly Func<Action<float>>? mBegin;
    Action<float>? mSet;
    Curve? mCurve;
    Ease mEase;
    float mDelay, mLength;
    double mAge; // double, since an endless tween may run for weeks
    int mRounds = 1;
    LoopKind mKind;
    Action? mOnStart, mOnStep, mOnEnd;
    bool mHasStarted, mIsOver;

    /// <param name="begin">Called after the delay to read the start values. Returns a function that shows a given progress, where 1 is the end.</param>
    internal Tween(Node? target, float time, Func<Action<float>>? begin, Ease ease = Ease.OutQuad, Func<bool>? ownerLives = null)
    {
        mTarget = target;
        mLength = Math.Max(0, time);
        mBegin = begin;
        mEase = ease;
        mOwnerLives = ownerLives;
        TweenRunner.Add(this);
    }

    public bool IsPlaying => !mIsOver;

    /// <summary>Seconds for which the tween has played, without its delay.</summary>
    public float Time => (float)Math.Max(0, mAge - mDelay);

    internal bool UsesAppTime { get; private set; }

    /// <summary>True if the tween belongs to a group, which advances it.</summary>
    internal bool IsPart { get; set; }

    /// <summary>Seconds of one round.</summary>
    private protected float Length => mLength;

    /// <summary>Seconds that the delay and all rounds take; infinite for an endless tween.</summary>
    internal float Total => IsEndless ? float.PositiveInfinity : mDelay + mLength * mRounds;

    bool IsEndless => mRounds < 0;

    public Tween After(float delay) { mDelay = Math.Max(0, delay); return this; }

    public Tween With(Curve curve) { mCurve = curve; return this; }

    /// <summary>Plays the tween several times, or without end if the number is negative.</summary>
    public Tween Loop(int times, LoopKind kind = LoopKind.Again)
    {
        mRounds = times == 0 ? 1 : times;
        mKind = kind;
        return this;
    }

    public Tween InAppTime() { UsesAppTime = true; return this; }

    public Tween OnStart(Action call) { mOnStart += call; return this; }

    public Tween OnStep(Action call) { mOnStep += call; return this; }

    public Tween OnEnd(Action call) { mOnEnd += call; return this; }

    public virtual void Stop() => mIsOver = true;

    public void Finish()
    {
        if (mIsOver) return;
        if (!Lives)
        {
            Stop();
            return;
        }
        // An endless tween jumps to the end of its first round.
        if (IsEndless) mRounds = 1;
        MoveTo(Total);
    }

    public static Tween Value(Component owner, float from, float to, float time, Action<float> set)
    {
        // The start value is known already, so nothing has to be read after the delay.
        return new(owner.Node, time, begin: () => SetShare, ownerLives: owner.IsAlive);

        void SetShare(float share) => set(from + (to - from) * share);
    }

    public static void StopAll(Node target, bool finish = false) => TweenRunner.StopAll(target, finish);

    public static Tween Row(params Tween[] steps) => new TweenGroup(steps, inRow: true);

    public static Tween Together(params Tween[] parts) => new TweenGroup(parts, inRow: false);

    public static Tween Wait(float time) => new(target: null, time, begin: null);

    public static Tween Call(Action call) => new Tween(target: null, time: 0, begin: null).OnEnd(call);

    /// <summary>False once the target or owner is destroyed. Then the tween ends without calling its handlers.</summary>
    internal virtual bool Lives => (mTarget == null || mTarget.IsAlive()) && (mOwnerLives == null || mOwnerLives());

    internal void Advance(float seconds)
    {
        if (Lives) MoveTo(mAge + seconds);
        else Stop();
    }

    /// <summary>Moves the tween to a time in seconds, counted from the start of its delay. Ends it if that is the end.</summary>
    internal void MoveTo(double time)
    {
        if (mIsOver) return;
        mAge = time;
        if (time < mDelay) return;
        if (!mHasStarted) Start();
        if (mIsOver) return; // The handler may have stopped the tween.
        ShowAt(time);
        if (mIsOver || time < Total) return;
        mIsOver = true;
        Safely.Call(mOnEnd);
    }

    /// <summary>Moves the tween to a time while its group plays backwards. This also works after the tween has ended, and doesn't end it again.</summary>
    internal void MoveBackTo(double time)
    {
        mAge = time;
        if (!mHasStarted)
        {
            if (time < mDelay) return;
            Start();
            if (mIsOver) return; // The handler may have stopped the tween.
        }
        // Within the delay, this shows the start value again.
        ShowAt(time);
    }

    void Start()
    {
        mHasStarted = true;
        mSet = mBegin?.Invoke();
        Safely.Call(mOnStart);
    }

    void ShowAt(double time)
    {
        Apply(Math.Max(0, time - mDelay));
        Safely.Call(mOnStep);
    }

    /// <summary>Resets the tween so that it can run again, with or without restoring the start value.</summary>
    internal virtual void Rewind(bool putBack)
    {
        if (mHasStarted && putBack && Lives) mSet?.Invoke(0);
        mHasStarted = false;
        mIsOver = false;
        mAge = 0;
    }

    /// <summary>Ends the tween if it animates this node. A group that also animates other nodes goes on without the parts that animate this one.</summary>
    internal virtual void StopPartsOf(Node target, bool finish)
    {
        if (mIsOver || target == null || !Moves(target)) return;
        if (finish) Finish();
        else Stop();
    }

    internal virtual bool Moves(Node target) => mTarget == target;

    internal virtual bool MovesOtherThan(Node target) => mTarget != null && mTarget != target;

    /// <summary>Sets the value for a moment of a round, given as a share of its length. <paramref name="round"/> counts from 0.</summary>
    private protected virtual void Show(int round, float share, LoopKind kind)
    {
        var isBack = IsBack(round, kind);
        var value = Shape(isBack ? 1 - share : share);
        mSet?.Invoke(kind == LoopKind.Add ? round + value : value);
    }

    /// <summary>Whether a round plays backwards. With <see cref="LoopKind.Back"/>, every second one does.</summary>
    private protected static bool IsBack(int round, LoopKind kind) => kind == LoopKind.Back && round % 2 == 1;

    private protected float Shape(float share) => mCurve?.At(share) ?? mEase.At(share);

    void Apply(double time)
    {
        var lastRound = IsEndless ? int.MaxValue : mRounds - 1;
        var passedRounds = mLength > 0 ? time / mLength : mRounds;
        // Rounded to the precision of a float. Otherwise a rounding error could keep the parts of a row from reaching their exact end.
        if (!IsEndless) passedRounds = (float)passedRounds;
        // The end still belongs to the last round, whose share is then 1.
        var round = (int)Math.Clamp(Math.Floor(passedRounds), 0, lastRound);
        Show(round, (float)Math.Clamp(passedRounds - round, 0, 1), mKind);
    }
}
