using System.Collections;

namespace Engine;

/// <summary>A coroutine: work that runs over several frames.</summary>
public class Routine
{
    readonly Component mOwner;
    readonly Stack<IEnumerator> mSteps = new();
    object? mWaitsFor;

    /// <summary>When the wait is over, in game time or app time.</summary>
    double mDue;

    /// <summary>First frame in which the routine may go on.</summary>
    long mFirstFrame;
    bool mIsAdvancing;

    internal Routine(Component owner, IEnumerator steps)
    {
        mOwner = owner;
        mSteps.Push(steps);
    }

    public bool IsRunning { get; private set; }

    internal void Start()
    {
        IsRunning = true;
        Continue();
    }

    /// <summary>Ends the routine. If it ends itself, it still runs up to its next <c>yield</c>.</summary>
    internal void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        mOwner.Forget(this);
        if (!mIsAdvancing) DropSteps();
    }

    internal void Advance(bool frameEnd)
    {
        if (!IsRunning || mIsAdvancing || Clock.Frame < mFirstFrame) return;
        bool waitsForFrameEnd = mWaitsFor == Wait.FrameEnd;
        if (frameEnd != waitsForFrameEnd) return;
        if (!frameEnd && !IsOver(mWaitsFor)) return;
        Continue();
    }

    void Continue()
    {
        mIsAdvancing = true;
        try
        {
            while (IsRunning)
            {
                var steps = mSteps.Peek();
                bool isFinished = !steps.MoveNext();
                if (isFinished)
                {
                    // Goes on with the steps that have started these, if there are any.
                    Drop(mSteps.Pop());
                    if (mSteps.Count == 0) Stop();
                }
                else if (steps.Current is IEnumerator inner)
                {
                    mSteps.Push(inner);
                }
                else
                {
                    WaitFor(steps.Current);
                    break;
                }
            }
        }
        catch (Exception error)
        {
            Log.Error(error, mOwner);
            Stop();
        }
        mIsAdvancing = false;
        if (!IsRunning) DropSteps();
    }

    void WaitFor(object? what)
    {
        mWaitsFor = what;
        // The end of the current frame may still be ahead.
        mFirstFrame = what == Wait.FrameEnd ? Routines.NextFrameEnd : Clock.Frame + 1;
        mDue = what switch
        {
            Wait.GameTime time => Clock.Now + time.Seconds,
            Wait.AppTime time => Clock.AppNow + time.Seconds,
            _ => 0,
        };
    }

    bool IsOver(object? what) => what switch
    {
        null => true,
        Wait.GameTime => Clock.Now >= mDue - Clock.Tolerance,
        Wait.AppTime => Clock.AppNow >= mDue - Clock.Tolerance,
        Wait.Test test => Holds(test),
        Routine routine => !routine.IsRunning,
        Tween tween => !tween.IsPlaying,
        Job job => job.IsDone,
        Task task => task.IsCompleted,
        _ => true,
    };

    /// <summary>Whether the test is met. If it throws, the routine ends.</summary>
    bool Holds(Wait.Test test)
    {
        try
        {
            return test.IsTrue();
        }
        catch (Exception error)
        {
            Log.Error(error, mOwner);
            Stop();
            return false;
        }
    }

    void DropSteps()
    {
        while (mSteps.Count > 0) Drop(mSteps.Pop());
    }

    void Drop(IEnumerator steps)
    {
        try { (steps as IDisposable)?.Dispose(); }
        catch (Exception error) { Log.Error(error, mOwner); }
    }
}
