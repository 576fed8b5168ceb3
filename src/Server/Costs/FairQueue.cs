namespace Server;

/// <summary>
/// What waits for one of the server's threads. Whoever owes least has the next turn, everybody's things are done in their order,
/// and who owes too much waits until he has paid: so nobody else waits longer than for the one thing that is being done.
/// </summary>
public sealed class FairQueue
{
    /// <summary>More things of one player than these wait in his line.</summary>
    const int kMostOfOne = 16;

    /// <summary>
    /// What takes long goes after all that comes up to so many times as long later: a hundred who ask for something long at once would keep
    /// everybody waiting, though each of them owes nothing.
    /// </summary>
    const int kShortFirst = 100;

    /// <summary>How much the last time counts among all before.</summary>
    const double kNews = 0.1;

    /// <summary>
    /// What took more than so many times as long as its like was held up, maybe by a busy disk: it counts as no more, since the next is as short
    /// as ever.
    /// </summary>
    const int kHeldUp = 10;

    /// <summary>The first of a kind is thought to take so long.</summary>
    static readonly TimeSpan sGuess = TimeSpan.FromMilliseconds(1);

    readonly object mGate = new();
    readonly Dictionary<Bill, Waiting> mWaiting = [];
    readonly PriorityQueue<Bill, DateTimeOffset> mNext = new();

    /// <summary>How long each kind of thing has taken lately.</summary>
    readonly Dictionary<string, TimeSpan> mTakes = [];
    bool mIsClosed;

    /// <summary>Closed, and all is done.</summary>
    public bool IsOver
    {
        get
        {
            lock (mGate) return mIsClosed && mWaiting.Count == 0;
        }
    }

    /// <summary>False when it is closed and nothing more will be done.</summary>
    /// <param name="kind">Things that take about as long as each other; empty for what is always short.</param>
    public bool Add(Bill payer, Action action, string kind = "")
    {
        lock (mGate)
        {
            if (mIsClosed) return false;
            bool isListed = mWaiting.TryGetValue(payer, out Waiting? his);
            if (!isListed) mWaiting[payer] = his = new Waiting();
            his!.Actions.Enqueue((action, kind));
            if (!isListed) List(payer, his);
            return true;
        }
    }

    /// <summary>Does something when it is his turn, and answers elsewhere.</summary>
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

    /// <summary>A thread that does all that is asked here, until the queue is closed and nothing waits.</summary>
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

    /// <summary>Ends when few enough things of his wait, or when he has paid.</summary>
    public ValueTask HasRoomFor(Bill payer)
    {
        lock (mGate)
        {
            if (mIsClosed) return ValueTask.CompletedTask;
            if (mWaiting.TryGetValue(payer, out Waiting? his) && his.Actions.Count >= kMostOfOne)
            {
                his.HasRoom ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                return new ValueTask(his.HasRoom.Task);
            }
        }
        // some messages cost him something though nothing is done for them here
        TimeSpan wait = payer.Wait;
        return wait == TimeSpan.Zero ? ValueTask.CompletedTask : new ValueTask(Task.Delay(wait));
    }

    /// <summary>Gives the next who may have a turn what he waits for; false if there was nobody for so long.</summary>
    public bool Run(TimeSpan patience)
    {
        Bill payer;
        Action action;
        string kind;
        lock (mGate)
        {
            // it may have been closed since the caller last looked, and nobody would wake him
            if (mIsClosed && mWaiting.Count == 0) return false;
            TimeSpan wait = TimeToNext();
            if (wait != TimeSpan.Zero && patience != TimeSpan.Zero) Monitor.Wait(mGate, IsShorter(wait, patience) ? wait : patience);
            if (TimeToNext() != TimeSpan.Zero) return false;
            payer = mNext.Dequeue();
            (action, kind) = mWaiting[payer].Actions.Dequeue();
        }
        TimeSpan took = payer.Pay(action);
        lock (mGate)
        {
            if (kind.Length > 0) Learn(kind, took);
            Waiting his = mWaiting[payer];
            if (his.Actions.Count > 0) List(payer, his);
            else mWaiting.Remove(payer);
            if (his.Actions.Count < kMostOfOne) his.LetIn();
        }
        return true;
    }

    /// <summary>What waits is still done, also for those who owe too much.</summary>
    public void Close()
    {
        lock (mGate)
        {
            mIsClosed = true;
            foreach (Waiting his in mWaiting.Values) his.LetIn();
            Monitor.PulseAll(mGate);
        }
    }

    void List(Bill payer, Waiting his)
    {
        mNext.Enqueue(payer, payer.TurnAfter(kShortFirst * mTakes.GetValueOrDefault(his.Actions.Peek().Kind)));
        Monitor.Pulse(mGate);
    }

    void Learn(string kind, TimeSpan took)
    {
        TimeSpan known = mTakes.GetValueOrDefault(kind, sGuess), most = kHeldUp * known;
        mTakes[kind] = (1 - kNews) * known + kNews * (took < most ? took : most);
    }

    TimeSpan TimeToNext()
    {
        // somebody may have come to owe more since he was listed
        while (mNext.TryPeek(out Bill? first, out DateTimeOffset turn) && first.PaidAt > turn) mNext.DequeueEnqueue(first, first.PaidAt);
        if (!mNext.TryPeek(out Bill? next, out _)) return Timeout.InfiniteTimeSpan;
        return mIsClosed ? TimeSpan.Zero : next.Wait;
    }

    static bool IsShorter(TimeSpan one, TimeSpan other) => one != Timeout.InfiniteTimeSpan && (other == Timeout.InfiniteTimeSpan || one < other);

    /// <summary>One player's things, and his lines that hold more.</summary>
    sealed class Waiting
    {
        public Queue<(Action Do, string Kind)> Actions { get; } = new();
        public TaskCompletionSource? HasRoom { get; set; }

        public void LetIn()
        {
            HasRoom?.SetResult();
            HasRoom = null;
        }
    }
}
