using System.Diagnostics;
using Protocol;

namespace Server.Rooms;

/// <summary>
/// The single thread on which all rooms run, so that none needs a lock. Game time advances in steps, which run on time however many messages are
/// waiting.
/// </summary>
public sealed class RoomLoop(RoomWorld world)
{
    /// <summary>Length of a step of game time.</summary>
    public static readonly TimeSpan Step = TimeSpan.FromMilliseconds(50);

    /// <summary>Name of the thread in a debugger or profiler.</summary>
    public const string kThread = "Rooms";

    /// <summary>Time reserved for messages after each step, even if steps alone would keep the thread busy.</summary>
    static readonly TimeSpan sMessageTime = TimeSpan.FromMilliseconds(10);

    /// <summary>Interval at which <see cref="AwaitQuiet"/> checks again, in case it has missed the signal.</summary>
    static readonly TimeSpan sPollInterval = TimeSpan.FromMilliseconds(5);

    readonly FairQueue mQueue = new();
    readonly ManualResetEventSlim mQuiet = new();
    Thread? mThread;

    /// <summary>Longest delay of a step, and the time of the next step, in ticks.</summary>
    long mWorstDelay, mNextStep;

    /// <summary>Number of actions that wait for the rooms' thread, and of tasks that the rooms are waiting for.</summary>
    int mPending;

    bool IsQuiet => Volatile.Read(ref mPending) == 0 && Volatile.Read(ref mNextStep) > world.Now.UtcTicks;

    /// <summary>Longest delay of a step since the last call, in real time.</summary>
    public TimeSpan TakeWorstDelay() => TimeSpan.FromTicks(Interlocked.Exchange(ref mWorstDelay, 0));

    /// <summary>Blocks until no message is waiting, no answer is pending and no step is due, or until the timeout.</summary>
    public void AwaitQuiet(TimeSpan timeout)
    {
        long begin = Stopwatch.GetTimestamp();
        while (!IsQuiet && Stopwatch.GetElapsedTime(begin) < timeout)
        {
            mQuiet.Reset();
            if (!IsQuiet) mQuiet.Wait(sPollInterval);
        }
    }

    void CountHandled()
    {
        if (Interlocked.Decrement(ref mPending) == 0) mQuiet.Set();
    }

    public void Start(Action step)
    {
        mThread = new Thread(() => RunThread(step)) { IsBackground = true, Name = kThread };
        mThread.Start();
    }

    public void Stop()
    {
        mQueue.Close();
        mThread?.Join(TimeSpan.FromSeconds(2));
    }

    /// <summary>Queues an action for the rooms' thread. Its cost is charged to the player whose message is being handled.</summary>
    public void Post(Action action) => Post(Bill.Current, action);

    public void Post(Bill payer, Action action)
    {
        Interlocked.Increment(ref mPending);
        mQueue.Add(payer, () =>
        {
            Guarded(action);
            CountHandled();
        });
    }

    /// <inheritdoc cref="FairQueue.WaitForSpace"/>
    public ValueTask WaitForSpace(Bill payer) => mQueue.WaitForSpace(payer);

    /// <summary>Runs a function on the rooms' thread and returns the result to another one.</summary>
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

    /// <summary>Waits for a task and continues with its result on the rooms' thread.</summary>
    /// <param name="otherwise">Called on the rooms' thread if the task has failed.</param>
    public async void Await<T>(Task<T> task, Action<T> then, Action? otherwise = null)
    {
        Bill payer = Bill.Current;
        Interlocked.Increment(ref mPending);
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

    /// <summary>Waits in the background for a task whose result no room needs. If the task fails, that is only logged.</summary>
    /// <param name="then">Runs on the rooms' thread if the task has succeeded.</param>
    public void Run(Task task, Action? then = null) => Await(WithResult(task), _ => then?.Invoke());

    /// <summary>Gives a task a result without a meaning, since <see cref="Await"/> needs one.</summary>
    static async Task<bool> WithResult(Task task)
    {
        await task.ConfigureAwait(false);
        return true;
    }

    void RunThread(Action step)
    {
        DateTimeOffset next = world.Now;
        while (!mQueue.IsOver)
        {
            Volatile.Write(ref mNextStep, next.UtcTicks);
            if (Volatile.Read(ref mPending) == 0) mQuiet.Set();
            TimeSpan wait = world.Clock.Until(next);
            if (wait != TimeSpan.Zero)
            {
                // Waits for the next message and handles it, but only until a step is due.
                // A wait of less than a millisecond would return at once, and the thread would spin.
                mQueue.Run(TimeSpan.FromMilliseconds(Math.Ceiling(wait.TotalMilliseconds)));
                continue;
            }
            mWorstDelay = Math.Max(mWorstDelay, ((world.Now - next) / world.Clock.Speed).Ticks);
            Guarded(step);
            // Late steps are made up for, one after the other. But if the thread is far behind, the missed ones are skipped.
            bool isFarBehind = world.Now - next > TimeSpan.FromSeconds(1);
            if (isFarBehind) next = world.Now;
            next += Step;
            HandleMessages();
        }
    }

    /// <summary>Handles the messages that have arrived, until there are no more or the time for them is over.</summary>
    void HandleMessages()
    {
        DateTimeOffset until = world.Now + sMessageTime * world.Clock.Speed;
        // On a busy machine the time may be over before the first message. At least one is handled all the same.
        bool hasHandledOne;
        do
        {
            hasHandledOne = mQueue.Run(TimeSpan.Zero);
        }
        while (hasHandledOne && world.Now < until);
    }

    /// <summary>Runs an action and logs its exception, so that a faulty message doesn't stop the others.</summary>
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
