namespace Server;

/// <summary>
/// Work that waits for one of the server's threads. What a player's requests cost the server is a debt on their <see cref="Bill"/>, which shrinks as time
/// passes. The player who owes least has the next turn, and a player who owes too much has to wait, so a player who requests a lot hardly delays the others.
/// Each player's own work is done in the order in which it was added.
/// </summary>
public sealed class FairQueue
{
    /// <summary>Number of waiting pieces of work at which a player's connections have to wait before they add more, see <see cref="WaitForSpace"/>.</summary>
    const int kMaxWorkPerPlayer = 16;

    /// <summary>
    /// Long work lets others go first for this many times its average duration. Otherwise a hundred players who ask for something long at once would keep
    /// everybody waiting, though none of them owes anything.
    /// </summary>
    const int kLongWorkDelayFactor = 100;

    /// <summary>Weight of the last duration in the average.</summary>
    const double kLatestWeight = 0.1;

    /// <summary>
    /// Longest duration that counts towards the average, as a multiple of that average. Longer work was held up, maybe by a busy disk, and the next will be
    /// as short as ever.
    /// </summary>
    const int kMaxTimesAverage = 10;

    /// <summary>Value from which the average duration of each kind of work starts.</summary>
    static readonly TimeSpan sFirstDuration = TimeSpan.FromMilliseconds(1);

    readonly object mGate = new();

    /// <summary>Work that isn't done yet, by the player's bill. An entry stays until the last work of the player is done.</summary>
    readonly Dictionary<Bill, Waiting> mWaiting = [];

    /// <summary>Players who wait for their turn. While a player's work is being done, they aren't in here, so their next work can't begin.</summary>
    readonly PriorityQueue<Bill, DateTimeOffset> mNext = new();

    /// <summary>Average duration of each kind of work.</summary>
    readonly Dictionary<string, TimeSpan> mDurations = [];
    bool mIsClosed;

    /// <summary>True once the queue is closed and all work is done.</summary>
    public bool IsOver
    {
        get
        {
            lock (mGate) return mIsClosed && mWaiting.Count == 0;
        }
    }

    /// <summary>Adds work for a player. Returns false if the queue is closed; the work is never done then.</summary>
    /// <param name="kind">Names the kind of work, of which the queue measures the average duration; empty for work that is always short.</param>
    public bool Add(Bill payer, Action action, string kind = "")
    {
        lock (mGate)
        {
            if (mIsClosed) return false;
            if (mWaiting.TryGetValue(payer, out Waiting? waiting))
            {
                waiting.Actions.Enqueue((action, kind));
                return true;
            }
            waiting = new Waiting();
            mWaiting[payer] = waiting;
            waiting.Actions.Enqueue((action, kind));
            Enqueue(payer, waiting);
            return true;
        }
    }

    /// <summary>Runs work when it is the player's turn, and returns its result. The code that awaits it continues on another thread.</summary>
    public Task<T> AskAsync<T>(Bill payer, Func<T> work, string kind = "")
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        bool isOpen = Add(payer, () =>
        {
            try
            {
                answer.SetResult(work());
            }
            catch (Exception error)
            {
                answer.SetException(error);
            }
        }, kind);
        if (!isOpen) answer.SetException(new ObjectDisposedException(nameof(FairQueue)));
        return answer.Task;
    }

    /// <summary>Starts a thread that does the work of this queue until the queue is closed and empty.</summary>
    public Thread Serve(string name)
    {
        var thread = new Thread(() =>
        {
            while (!IsOver) Run(Timeout.InfiniteTimeSpan);
        })
        { IsBackground = true, Name = name };
        thread.Start();
        return thread;
    }

    /// <summary>
    /// Completes when the player may add more work. A player with <see cref="kMaxWorkPerPlayer"/> or more pieces of waiting work has to wait until there are
    /// fewer. Any other player only has to wait while they owe too much.
    /// </summary>
    public ValueTask WaitForSpace(Bill payer)
    {
        lock (mGate)
        {
            if (mIsClosed) return ValueTask.CompletedTask;
            if (mWaiting.TryGetValue(payer, out Waiting? waiting) && waiting.Actions.Count >= kMaxWorkPerPlayer)
            {
                waiting.HasSpace ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                return new ValueTask(waiting.HasSpace.Task);
            }
        }
        // Some messages cost the player something although no work is done for them here.
        TimeSpan wait = payer.Wait;
        return wait == TimeSpan.Zero ? ValueTask.CompletedTask : new ValueTask(Task.Delay(wait));
    }

    /// <summary>Does the next piece of work, and waits for it no longer than the timeout. Returns false if there was nothing to do.</summary>
    public bool Run(TimeSpan timeout)
    {
        Bill payer;
        Action action;
        string kind;
        lock (mGate)
        {
            // The queue may have been closed since the caller last checked, and then nobody would wake this thread.
            if (mIsClosed && mWaiting.Count == 0) return false;
            PostponeDebtors();
            TimeSpan wait = TimeToNext();
            if (wait != TimeSpan.Zero && timeout != TimeSpan.Zero) Monitor.Wait(mGate, Shorter(wait, timeout));
            // During the wait, work may have come, another thread may have taken it, and players may have come to owe more.
            PostponeDebtors();
            if (TimeToNext() != TimeSpan.Zero) return false;
            payer = mNext.Dequeue();
            (action, kind) = mWaiting[payer].Actions.Dequeue();
        }
        TimeSpan took = payer.RunAndCharge(action);
        lock (mGate)
        {
            if (kind.Length > 0) UpdateAverage(kind, took);
            Waiting waiting = mWaiting[payer];
            if (waiting.Actions.Count > 0) Enqueue(payer, waiting);
            else mWaiting.Remove(payer);
            if (waiting.Actions.Count < kMaxWorkPerPlayer) waiting.LetIn();
        }
        return true;
    }

    /// <summary>Closes the queue to new work. Work that is already waiting is still done, without delay even for players who owe too much.</summary>
    public void Close()
    {
        lock (mGate)
        {
            mIsClosed = true;
            foreach (Waiting waiting in mWaiting.Values) waiting.LetIn();
            Monitor.PulseAll(mGate);
        }
    }

    void Enqueue(Bill payer, Waiting waiting)
    {
        string kind = waiting.Actions.Peek().Kind;
        // Zero if work of this kind is always short or hasn't been done yet.
        TimeSpan duration = mDurations.GetValueOrDefault(kind);
        mNext.Enqueue(payer, payer.TurnAfter(kLongWorkDelayFactor * duration));
        Monitor.Pulse(mGate);
    }

    void UpdateAverage(string kind, TimeSpan took)
    {
        TimeSpan average = mDurations.GetValueOrDefault(kind, sFirstDuration);
        TimeSpan latest = Shorter(took, kMaxTimesAverage * average);
        mDurations[kind] = (1 - kLatestWeight) * average + kLatestWeight * latest;
    }

    /// <summary>Gives a later turn to players who have come to owe more since their work was added, until the first in the queue is really the next.</summary>
    void PostponeDebtors()
    {
        while (mNext.TryPeek(out Bill? first, out DateTimeOffset turn) && first.PaidAt > turn) mNext.DequeueEnqueue(first, first.PaidAt);
    }

    /// <summary>Time until the next work may be done; infinite if none is waiting.</summary>
    TimeSpan TimeToNext()
    {
        if (!mNext.TryPeek(out Bill? next, out _)) return Timeout.InfiniteTimeSpan;
        return mIsClosed ? TimeSpan.Zero : next.Wait;
    }

    /// <summary>The shorter of two durations, either of which may be infinite.</summary>
    static TimeSpan Shorter(TimeSpan one, TimeSpan other)
    {
        if (one == Timeout.InfiniteTimeSpan) return other;
        if (other == Timeout.InfiniteTimeSpan) return one;
        return one < other ? one : other;
    }

    /// <summary>A player's waiting work, and the connections that wait to add more.</summary>
    sealed class Waiting
    {
        public Queue<(Action Do, string Kind)> Actions { get; } = new();

        /// <summary>Completes when the player may add more work; null if no connection waits for that.</summary>
        public TaskCompletionSource? HasSpace { get; set; }

        public void LetIn()
        {
            HasSpace?.SetResult();
            HasSpace = null;
        }
    }
}
