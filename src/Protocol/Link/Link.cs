using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Protocol;

/// <summary>
/// One end of a realtime connection: sends and receives frames, and notices by pings when the other side is gone. Any thread may send. Received frames
/// are handled one after the other on the thread pool.
/// </summary>
public sealed class Link : IThreadPoolWorkItem
{
    public static readonly TimeSpan PingEvery = TimeSpan.FromSeconds(4);

    /// <summary>Longest time for which the link still reads after an error, before it ends.</summary>
    static readonly TimeSpan sGoodbyeTimeout = TimeSpan.FromSeconds(1);

    /// <summary>Number of round trips whose mean is reported.</summary>
    const int kAveragedRoundTrips = 10;
    const int kReadSize = 16 * 1024;

    /// <summary>Longest round trip that is believed, in milliseconds.</summary>
    const int kMaxRoundTrip = 600_000;

    static long sSent;

    /// <summary>Number of bytes that still wait to be sent, on all links of this process.</summary>
    static long sUnsentBytes;

    [ThreadStatic]
    static long tSentBytes;

    readonly Stream mStream;
    readonly int mLargestFrame;
    readonly Lock mLock = new();
    readonly ConcurrentDictionary<long, TaskCompletionSource<KeyValues?>> mRequests = new();

    /// <summary>The tasks of <see cref="WaitForRoundTrip"/>, by the number of their ping.</summary>
    readonly ConcurrentDictionary<long, TaskCompletionSource> mAwaitedPongs = new();
    readonly CancellationTokenSource mEnd = new();

    /// <summary>The last round-trip times, in milliseconds.</summary>
    readonly Queue<int> mRoundTripTimes = new();

    FrameBuffer mPending = new();
    FrameBuffer mSending = new();
    int mUnsentBytes;
    bool mFlushing;

    /// <summary>True once the link accepts no more frames, since it has said goodbye or can't send. It may still read until it ends.</summary>
    bool mClosing;

    /// <summary>True if the link ends only after <see cref="DrainAsync"/>. Otherwise, a closing link ends as soon as its last frame is sent.</summary>
    bool mIsDraining;

    /// <summary>True while this side reads nothing, because <see cref="BeforeReading"/> has not completed.</summary>
    volatile bool mIsHeldBack;

    /// <summary>1 once the link has ended, otherwise 0.</summary>
    int mClosed;

    /// <summary>True once <see cref="Closed"/> has been called.</summary>
    volatile bool mHasReportedEnd;
    long mLastNumber;
    long mReceivedAt = Stopwatch.GetTimestamp();
    string? mReason;

    /// <param name="largestFrame">Largest frame that the other side may send, in bytes.</param>
    public Link(Stream stream, int largestFrame)
    {
        mStream = stream;
        mLargestFrame = largestFrame;
    }

    /// <summary>Called for each received frame that the link doesn't handle itself, such as a command.</summary>
    public Action<Frame>? Received { get; set; }

    /// <summary>Called before each frame is read, with its size in bytes. That frame and all after it wait until the task completes.</summary>
    public Func<int, ValueTask>? BeforeReading { get; set; }

    /// <summary>Called once, with the reason, when the connection is over.</summary>
    public Action<string>? Closed { get; set; }

    /// <summary>Called regularly with the mean time of the last round trips, in milliseconds.</summary>
    public Action<int>? Measured { get; set; }

    /// <summary>
    /// Number of sends on all links of this process so far, without pings. A call of <see cref="Cut"/> counts as one, since the other side has to notice it.
    /// </summary>
    public static long Sent => Volatile.Read(ref sSent);

    /// <summary>Number of bytes that the calling thread has sent on all links so far.</summary>
    public static long SentByThread => tSentBytes;

    public bool IsOpen => Volatile.Read(ref mClosed) == 0 && !mClosing;

    /// <summary>Time since something was last received. Starts anew when <see cref="BeforeReading"/> has made the link wait.</summary>
    public TimeSpan Silence => Stopwatch.GetElapsedTime(Volatile.Read(ref mReceivedAt));

    /// <summary>Starts to read and to send pings. The callbacks must be set before.</summary>
    public void Start()
    {
        _ = Task.Run(ReadAsync);
        _ = PingAsync();
    }

    public void Send(string command, KeyValues data, int room = 0) => Send(new Frame(FrameKind.Command, room, command, data));

    public void Send(in Frame frame)
    {
        lock (mLock)
        {
            if (!IsOpen) return;
            int before = mPending.Length;
            mPending.Add(frame);
            CountQueued(mPending.Length - before);
            if (frame.Kind is not (FrameKind.Ping or FrameKind.Pong)) Interlocked.Increment(ref sSent);
            StartFlush();
        }
    }

    /// <summary>Sends frames that were written once for many connections.</summary>
    public void Send(ReadOnlySpan<byte> frames)
    {
        lock (mLock)
        {
            if (!IsOpen) return;
            mPending.Add(frames);
            CountQueued(frames.Length);
            Interlocked.Increment(ref sSent);
            StartFlush();
        }
    }

    /// <summary>Sends a request and returns its answer. Throws if the request fails, if the connection ends first, or if no answer comes in time.</summary>
    public async Task<KeyValues?> AskAsync(string name, KeyValues data, TimeSpan timeout)
    {
        long number = Interlocked.Increment(ref mLastNumber);
        var answer = new TaskCompletionSource<KeyValues?>(TaskCreationOptions.RunContinuationsAsynchronously);
        mRequests[number] = answer;
        Send(new Frame(FrameKind.Request, number, name, data));
        // End may have gone through the requests before this one was added.
        if (!IsOpen) answer.TrySetException(new IOException(mReason ?? "Connection closed"));
        try
        {
            return await answer.Task.WaitAsync(timeout).ConfigureAwait(false);
        }
        finally
        {
            mRequests.TryRemove(number, out _);
        }
    }

    /// <summary>
    /// Sends a ping and completes when its answer arrives. By then, the other side has received everything that was sent before the ping, and this side
    /// everything that was sent before the answer. Also completes once the connection has ended and <see cref="Closed"/> was called.
    /// </summary>
    public Task WaitForRoundTrip()
    {
        // Other pings contain a timestamp, which is never negative.
        long number = -Interlocked.Increment(ref mLastNumber);
        var roundTrip = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        mAwaitedPongs[number] = roundTrip;
        Send(new Frame(FrameKind.Ping, number));
        // End may have gone through the awaited pongs before this one was added.
        if (mHasReportedEnd) roundTrip.TrySetResult();
        return roundTrip.Task;
    }

    /// <summary>Says goodbye after everything that was sent before, then ends the connection.</summary>
    public void Close(string reason)
    {
        lock (mLock)
        {
            if (!IsOpen) return;
            mPending.Add(new Frame(FrameKind.Bye, Name: reason));
            Interlocked.Increment(ref sSent);
            mReason ??= reason;
            mClosing = true;
            StartFlush();
        }
    }

    /// <summary>Ends the connection at once, as a broken network would.</summary>
    public void Cut(string reason)
    {
        Interlocked.Increment(ref sSent);
        End(reason);
    }

    /// <summary>Called by the thread pool after <see cref="StartFlush"/> has queued the link.</summary>
    void IThreadPoolWorkItem.Execute() => _ = FlushAsync();

    void CountQueued(int bytes)
    {
        tSentBytes += bytes;
        mUnsentBytes += bytes;
        Interlocked.Add(ref sUnsentBytes, bytes);
    }

    /// <summary>Notes that waiting bytes have been sent.</summary>
    void CountDone(int sent)
    {
        lock (mLock)
        {
            // A goodbye was never counted as waiting, and once the link has ended, nothing is.
            int counted = Math.Min(sent, mUnsentBytes);
            mUnsentBytes -= counted;
            Interlocked.Add(ref sUnsentBytes, -counted);
        }
    }

    /// <summary>Notes that the bytes that still wait will never be sent.</summary>
    void CountRestAsDropped()
    {
        lock (mLock)
        {
            Interlocked.Add(ref sUnsentBytes, -mUnsentBytes);
            mUnsentBytes = 0;
        }
    }

    /// <summary>
    /// Lets the thread pool send the waiting frames, unless it already does. Ends the link if too many bytes wait. The caller must hold the lock.
    /// </summary>
    void StartFlush()
    {
        bool isCrowded = Volatile.Read(ref sUnsentBytes) > LinkLimits.WaitingInAll;
        int maxWaiting = isCrowded ? LinkLimits.WaitingWhenCrowded : LinkLimits.WaitingToSend;
        if (mPending.Length > maxWaiting)
        {
            // Not called here, since End calls Closed, which must not happen under the lock.
            ThreadPool.QueueUserWorkItem(static link => link.End("Too slow to read"), this, preferLocal: false);
            return;
        }
        if (mFlushing) return;
        mFlushing = true;
        // The thread pool calls Execute. The link itself is the work item, so that sending allocates none.
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    async Task FlushAsync()
    {
        try
        {
            bool isOver;
            while (TakePending(out isOver))
            {
                await mStream.WriteAsync(mSending.Memory, mEnd.Token).ConfigureAwait(false);
                CountDone(mSending.Length);
                mSending.Clear();
            }
            if (isOver) End(mReason!);
        }
        catch (IOException)
        {
            // The other side has probably closed the connection. Its goodbye, with the reason, may still be read.
            lock (mLock) mClosing = true;
            // Unlike the delay itself, WhenAny doesn't throw if the link ends meanwhile.
            await Task.WhenAny(Task.Delay(sGoodbyeTimeout, mEnd.Token)).ConfigureAwait(false);
            End("Connection lost");
        }
        catch (Exception e) when (e is ObjectDisposedException or OperationCanceledException or InvalidOperationException)
        {
            End("Connection lost");
        }
    }

    /// <summary>Takes all waiting frames to be sent next. Returns false if there are none.</summary>
    /// <param name="isOver">True if the caller must end the link, since it is closing and has sent everything.</param>
    bool TakePending(out bool isOver)
    {
        lock (mLock)
        {
            if (mPending.Length > 0)
            {
                (mPending, mSending) = (mSending, mPending);
                isOver = false;
                return true;
            }
            mFlushing = false;
            // Decided under the lock, since otherwise a goodbye that is queued at this moment would be lost.
            isOver = mClosing && !mIsDraining;
            return false;
        }
    }

    async Task ReadAsync()
    {
        try
        {
            await ReadFramesAsync().ConfigureAwait(false);
        }
        catch (BadFrameException e)
        {
            string reason = "Bad message: " + e.Message;
            // Set before the goodbye, since otherwise the link would end as soon as that is sent.
            mIsDraining = true;
            Close(reason);
            await DrainAsync().ConfigureAwait(false);
            End(reason);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or OperationCanceledException)
        {
            End("Connection lost");
        }
        catch (Exception e)
        {
            // A fault in one handler ends this connection, never the process.
            ErrorOutput.WriteLine("Realtime connection failed: " + e);
            End("Internal error");
        }
    }

    /// <summary>Receives frames and handles them until the link has ended.</summary>
    async Task ReadFramesAsync()
    {
        byte[] buffer = new byte[kReadSize];
        int filled = 0;
        while (true)
        {
            int read = await mStream.ReadAsync(buffer.AsMemory(filled), mEnd.Token).ConfigureAwait(false);
            if (read == 0)
            {
                End("Connection lost");
                return;
            }
            filled += read;
            Volatile.Write(ref mReceivedAt, Stopwatch.GetTimestamp());
            int used = 0;
            int nextSize = SizeOfFrame(buffer.AsSpan(0, filled));
            while (nextSize > 0 && nextSize <= filled - used)
            {
                if (BeforeReading is not null && !await AdmitAsync(nextSize).ConfigureAwait(false)) return;
                Frame frame = Frame.Read(buffer.AsSpan(used + Frame.SizeBytes, nextSize - Frame.SizeBytes));
                bool isGoodbye = !Handle(frame);
                if (isGoodbye) return;
                used += nextSize;
                nextSize = SizeOfFrame(buffer.AsSpan(used, filled - used));
            }
            // The incomplete frame moves to the start of the buffer, which grows if the whole frame won't fit.
            int rest = filled - used;
            byte[] target = nextSize > buffer.Length ? new byte[nextSize] : buffer;
            buffer.AsSpan(used, rest).CopyTo(target);
            buffer = target;
            filled = rest;
        }
    }

    /// <summary>
    /// Ignores everything received until the other side closes the connection or a short time has passed. If the connection were closed with unread bytes,
    /// the other side might not receive the goodbye.
    /// </summary>
    async Task DrainAsync()
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(mEnd.Token);
        timeout.CancelAfter(sGoodbyeTimeout);
        byte[] unread = new byte[kReadSize];
        try
        {
            while (await mStream.ReadAsync(unread, timeout.Token).ConfigureAwait(false) > 0) { }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or OperationCanceledException)
        {
            // Nothing more can be received.
        }
    }

    /// <summary>Size in bytes of the frame that begins here; 0 if too little of it has arrived to know.</summary>
    int SizeOfFrame(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length < Frame.SizeBytes) return 0;
        int content = BinaryPrimitives.ReadInt32LittleEndian(bytes);
        if (content <= 0 || content > mLargestFrame) throw new BadFrameException("Message of " + content + " bytes");
        return Frame.SizeBytes + content;
    }

    /// <returns>False when the connection has ended meanwhile.</returns>
    async ValueTask<bool> AdmitAsync(int size)
    {
        ValueTask answer = BeforeReading!(size);
        if (answer.IsCompletedSuccessfully) return true;
        mIsHeldBack = true;
        await answer.ConfigureAwait(false);
        mIsHeldBack = false;
        Volatile.Write(ref mReceivedAt, Stopwatch.GetTimestamp());
        return Volatile.Read(ref mClosed) == 0;
    }

    /// <returns>False if the frame was the other side's goodbye, which ends the link.</returns>
    bool Handle(in Frame frame)
    {
        switch (frame.Kind)
        {
            case FrameKind.Ping: Send(new Frame(FrameKind.Pong, frame.Number)); break;
            case FrameKind.Pong:
                if (mAwaitedPongs.TryRemove(frame.Number, out var roundTrip)) roundTrip.TrySetResult();
                else Measure(frame.Number);
                break;
            case FrameKind.Answer:
                if (mRequests.TryRemove(frame.Number, out var asked)) asked.TrySetResult(frame.Data);
                break;
            case FrameKind.Failure:
                if (mRequests.TryRemove(frame.Number, out var failed)) failed.TrySetException(new InvalidOperationException(frame.Name));
                break;
            case FrameKind.Bye:
                End(frame.Name);
                return false;
            default: Received?.Invoke(frame); break;
        }
        return true;
    }

    async Task PingAsync()
    {
        using var timer = new PeriodicTimer(PingEvery);
        int ticksSinceClosing = 0;
        try
        {
            do
            {
                Send(new Frame(FrameKind.Ping, Stopwatch.GetTimestamp()));
                // The link doesn't wait forever until the other side takes the goodbye.
                if (mClosing) ticksSinceClosing++;
                bool isStuck = ticksSinceClosing > 1;
                bool isOtherSideGone = Silence > LinkLimits.Silence && !mIsHeldBack;
                if (isStuck || isOtherSideGone)
                {
                    End("Connection lost");
                    return;
                }
            }
            while (await timer.WaitForNextTickAsync(mEnd.Token).ConfigureAwait(false));
        }
        catch (OperationCanceledException)
        {
        }
    }

    void Measure(long sentAt)
    {
        double ms = Stopwatch.GetElapsedTime(sentAt).TotalMilliseconds;
        // The other side could send a pong with any number.
        if (ms is < 0 or > kMaxRoundTrip) return;
        mRoundTripTimes.Enqueue((int)ms);
        if (mRoundTripTimes.Count > kAveragedRoundTrips) mRoundTripTimes.Dequeue();
        Measured?.Invoke(mRoundTripTimes.Sum() / mRoundTripTimes.Count);
    }

    void End(string reason)
    {
        if (Interlocked.Exchange(ref mClosed, 1) != 0) return;
        mReason ??= reason;
        CountRestAsDropped();
        mEnd.Cancel();
        _ = DisposeStreamAsync();
        foreach (var asked in mRequests.Values) asked.TrySetException(new IOException(mReason));
        Closed?.Invoke(mReason);
        mHasReportedEnd = true;
        foreach (var roundTrip in mAwaitedPongs.Values) roundTrip.TrySetResult();
    }

    async Task DisposeStreamAsync()
    {
        try
        {
            await mStream.DisposeAsync().ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException or NotSupportedException)
        {
            // The other side may be gone already; there is nothing left to close.
        }
    }
}
