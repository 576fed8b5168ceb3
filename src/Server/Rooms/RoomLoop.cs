using System.Diagnostics;
using Protocol;

namespace Server.Rooms;

/// <summary>
/// The one thread on which all rooms live, so that none ever needs a lock. Time passes in steps, which come when they are due
/// however many messages wait.
/// </summary>
public sealed class RoomLoop(RoomWorld world)
{
    /// <summary>Length of a step of game time.</summary>
    public static readonly TimeSpan Step = TimeSpan.FromMilliseconds(50);

    /// <summary>Its name for who looks into the running program.</summary>
    public const string kThread = "Rooms";

    /// <summary>What the messages get of the time when the steps alone would fill it.</summary>
    static readonly TimeSpan sTurn = TimeSpan.FromMilliseconds(10);

    /// <summary>Between two looks whether it is quiet, should it have become so unheard.</summary>
    static readonly TimeSpan sLook = TimeSpan.FromMilliseconds(5);

    readonly FairQueue mQueue = new();
    readonly ManualResetEventSlim mQuiet = new();
    Thread? mThread;
    long mWorstDelay, mNextStep;
    int mOpen;

    bool IsQuiet => Volatile.Read(ref mOpen) == 0 && Volatile.Read(ref mNextStep) > world.Now.UtcTicks;

    /// <summary>By how much a step was late at most since this was last asked, in real time.</summary>
    public TimeSpan TakeWorstDelay() => TimeSpan.FromTicks(Interlocked.Exchange(ref mWorstDelay, 0));

    /// <summary>Rests until nothing waits to be handled, no answer is on its way and no step is due, or so long.</summary>
    public void AwaitQuiet(TimeSpan patience)
    {
        for (long begin = Stopwatch.GetTimestamp(); !IsQuiet && Stopwatch.GetElapsedTime(begin) < patience;)
        {
            mQuiet.Reset();
            if (!IsQuiet) mQuiet.Wait(sLook);
        }
    }

    void CountHandled()
    {
        if (Interlocked.Decrement(ref mOpen) == 0) mQuiet.Set();
    }

    public void Start(Action step)
    {
        mThread = new Thread(() => Run(step)) { IsBackground = true, Name = kThread };
        mThread.Start();
    }

    public void Stop()
    {
        mQueue.Close();
        mThread?.Join(TimeSpan.FromSeconds(2));
    }

    /// <summary>What follows from a player's message is booked on him, too.</summary>
    public void Post(Action action) => Post(Bill.Paying, action);

    public void Post(Bill payer, Action action)
    {
        Interlocked.Increment(ref mOpen);
        mQueue.Add(payer, () =>
        {
            Guarded(action);
            CountHandled();
        });
    }

    /// <inheritdoc cref="FairQueue.HasRoomFor"/>
    public ValueTask HasRoomFor(Bill payer) => mQueue.HasRoomFor(payer);

    /// <summary>Runs on the rooms' thread and answers elsewhere.</summary>
    public Task<T> AskAsync<T>(Func<T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
        {
            try
            {
                answer.SetResult(question());
            }
            catch (Exception e)
            {
                answer.SetException(e);
            }
        });
        return answer.Task;
    }

    /// <summary>Waits for an answer from elsewhere and goes on with it on the rooms' thread.</summary>
    public async void Await<T>(Task<T> task, Action<T> then, Action? otherwise = null)
    {
        Bill payer = Bill.Paying;
        Interlocked.Increment(ref mOpen);
        try
        {
            T result = await task.ConfigureAwait(false);
            Post(payer, () => then(result));
        }
        catch (Exception e)
        {
            ErrorOutput.WriteLine("Rooms: accounts did not answer: " + e.Message);
            if (otherwise is not null) Post(payer, otherwise);
        }
        finally
        {
            CountHandled();
        }
    }

    /// <summary>Lets something go on elsewhere of which nothing here depends.</summary>
    public void Run(Task task, Action? then = null) => Await(Finish(task), _ => then?.Invoke());

    static async Task<bool> Finish(Task task)
    {
        await task.ConfigureAwait(false);
        return true;
    }

    void Run(Action step)
    {
        DateTimeOffset next = world.Now;
        while (!mQueue.IsOver)
        {
            Volatile.Write(ref mNextStep, next.UtcTicks);
            if (Volatile.Read(ref mOpen) == 0) mQuiet.Set();
            TimeSpan wait = world.Clock.Until(next);
            if (wait != TimeSpan.Zero)
            {
                // Less than a millisecond would be no wait at all, and the thread would spin.
                mQueue.Run(TimeSpan.FromMilliseconds(Math.Ceiling(wait.TotalMilliseconds)));
                continue;
            }
            mWorstDelay = Math.Max(mWorstDelay, ((world.Now - next) / world.Clock.Speed).Ticks);
            Guarded(step);
            next = world.Now - next > TimeSpan.FromSeconds(1) ? world.Now + Step : next + Step;
            DateTimeOffset turnEnds = world.Now + sTurn * world.Clock.Speed;
            // On a busy machine the whole turn may pass before the first look: somebody is heard all the same.
            while (mQueue.Run(TimeSpan.Zero) && world.Now < turnEnds) { }
        }
    }

    /// <summary>One faulty message or deed must not stop the others.</summary>
    internal static void Guarded(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            ErrorOutput.WriteLine("Rooms: " + e);
        }
    }
}
