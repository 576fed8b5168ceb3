namespace Engine;

/// <summary>Plays the states that an <see cref="AnimatorData"/> defines. They animate the node of the animator and everything below it.</summary>
public class Animator : Component, IAnimated
{
    /// <summary>A time before every mark, so that a mark at 0 is called when a clip begins.</summary>
    const float kBeforeStart = -1;

    readonly Dictionary<string, float> mNumbers = [];
    readonly HashSet<string> mTriggers = [];
    readonly Dictionary<AnimatorData.Clip, AnimatedProperty?[]> mBound = [];
    AnimatorData? mData;
    AnimatorData.State? mState;

    /// <summary>The clip of the skeleton that the current state plays; null if it plays none.</summary>
    Playback? mPlayback;
    float mTime;
    bool mHasEnded;

    public AnimatorData? Data
    {
        get => mData;
        set
        {
            mData = value;
            mBound.Clear();
            if (IsLive) Rebind();
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds into the current state. They stop at the end of a state that doesn't loop.</summary>
    public float Time
    {
        get => mPlayback?.Time ?? mTime;
        set
        {
            mTime = Math.Clamp(value, 0, Duration);
            mHasEnded = false;
            if (mPlayback != null) mPlayback.Time = mTime;
            else Show();
        }
    }

    public float Duration => mState?.Clip?.Length ?? mPlayback?.Length ?? 0;
    public bool Paused { get; set; }
    public string State => mState?.Name ?? "";

    public void Play(string state)
    {
        if (mData?.Find(state) is { } known) Enter(known);
        else Log.Once($"{Node?.Name}: there is no state {state} in {mData?.Name ?? "its animator"}");
    }

    /// <summary>Forgets all parameters and enters the first state. Also happens each time the animator becomes active.</summary>
    public void Rebind()
    {
        mNumbers.Clear();
        mTriggers.Clear();
        mState = null;
        mPlayback = null;
        mTime = 0;
        if (mData is { States: [var first, ..] }) Enter(first);
    }

    public void Set(string name, float value) => mNumbers[name] = value;

    public void Set(string name, bool value) => mNumbers[name] = value ? 1 : 0;

    public void Trigger(string name) => mTriggers.Add(name);

    void IAnimated.Advance(float gameSeconds)
    {
        if (mState == null || Paused) return;
        FollowTransitions();
        var factor = mState.SpeedFrom == "" ? 1 : mNumbers.GetValueOrDefault(mState.SpeedFrom);
        var speed = Speed * mState.Speed * factor;
        if (mState.Clip == null)
        {
            // The skeleton plays its clip by itself.
            if (mPlayback != null && Node.GetBelow<Skeleton>() is { } skeleton) skeleton.Speed = speed;
            return;
        }
        MoveOn(mState.Clip, gameSeconds * speed);
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        Rebind();
    }

    void Enter(AnimatorData.State state)
    {
        mState = state;
        mTime = 0;
        mHasEnded = false;
        mPlayback = null;
        if (!IsLive) return;
        if (state.Skeleton != "") mPlayback = Node.GetBelow<Skeleton>()?.Play(track: 0, state.Skeleton, state.Loop);
        if (state.Clip == null) return;
        Show();
        CallMarks(state.Clip, after: kBeforeStart, until: 0);
    }

    void MoveOn(AnimatorData.Clip clip, float seconds)
    {
        if (mHasEnded || seconds <= 0) return;
        var state = mState;
        float before = mTime;
        mTime += seconds;
        while (state!.Loop && mTime >= clip.Length && clip.Length > 0)
        {
            CallMarks(clip, before, clip.Length);
            if (mState != state) return; // A mark has started another state.
            mTime -= clip.Length;
            before = kBeforeStart;
        }
        if (!state.Loop && mTime >= clip.Length)
        {
            mTime = clip.Length;
            mHasEnded = true;
        }
        Show();
        CallMarks(clip, before, mTime);
    }

    void Show()
    {
        if (mState?.Clip is not { } clip || !IsLive) return;
        if (!mBound.TryGetValue(clip, out var properties))
        {
            properties = [.. clip.Tracks.Select(track => AnimatedProperty.Find(Node, mData!, track))];
            mBound[clip] = properties;
        }
        foreach (var property in properties) property?.Show(mTime);
    }

    void CallMarks(AnimatorData.Clip clip, float after, float until)
    {
        foreach (var mark in clip.Marks)
        {
            if (mark.At <= after || mark.At > until) continue;
            try { AnimatedCall.Run(Node, mData!, mark); }
            catch (Exception fault) { Log.Error(fault, this); }
        }
    }

    void FollowTransitions()
    {
        // One transition may lead directly to the next, but not in an endless circle.
        for (var steps = 0; steps < 8; steps++)
        {
            if (FindTransition() is not { } transition) return;
            foreach (var test in transition.Tests) mTriggers.Remove(test.Parameter);
            Enter(mData!.Find(transition.To)!);
        }
    }

    // Runs for every animator in every frame, so it uses plain loops, which create no garbage.
    AnimatorData.Transition? FindTransition()
    {
        foreach (var transition in mData!.Transitions)
            if (IsPossible(transition)) return transition;
        return null;
    }

    bool IsPossible(AnimatorData.Transition transition)
    {
        bool isFromAnyState = transition.From == "";
        if (!isFromAnyState && transition.From != mState!.Name) return false;
        // Without a condition, the transition waits for the end of the state.
        if (transition.Tests.Length == 0) return mHasEnded || mPlayback is { IsComplete: true, Loop: false };
        bool isTriggered = false;
        foreach (var test in transition.Tests)
        {
            if (!Holds(test)) return false;
            isTriggered |= mTriggers.Contains(test.Parameter);
        }
        // A transition from any state also applies while its target state is playing. Only a trigger may restart that state.
        bool isRestart = isFromAnyState && transition.To == mState!.Name;
        return !isRestart || isTriggered;
    }

    bool Holds(AnimatorData.Test test)
    {
        var value = mNumbers.GetValueOrDefault(test.Parameter);
        return test.How switch
        {
            "" => value != 0 || mTriggers.Contains(test.Parameter), // The parameter must be set.
            "not" => value == 0 && !mTriggers.Contains(test.Parameter),
            "above" => value > test.Value,
            "below" => value < test.Value,
            "is" => value == test.Value,
            _ => value != test.Value, // "is not"
        };
    }
}
