using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Protocol;

/// <summary>
/// One end of a realtime connection: frames over an encrypted stream, with pings, questions and an orderly end.
/// Sending works from any thread; received frames come one after the other on a thread of the pool.
/// </summary>
public sealed class Link : IThreadPoolWorkItem
{
    public static readonly TimeSpan PingEvery = TimeSpan.FromSeconds(4);
    static readonly TimeSpan sLastWord = TimeSpan.FromSeconds(1);
    const int kRoundTrips = 10;
    const int kReadSize = 16 * 1024;

    static long sSent, sWaiting;

    [ThreadStatic]
    static long tGiven;

    readonly Stream mStream;
    readonly int mAccepts;
    readonly Lock mLock = new();
    readonly ConcurrentDictionary<long, TaskCompletionSource<KeyValues?>> mAsked = new();
    readonly ConcurrentDictionary<long, TaskCompletionSource> mRounds = new();
    readonly CancellationTokenSource mEnd = new();
    readonly Queue<int> mRoundTrips = new();

    FrameBuffer mPending = new();
    FrameBuffer mSending = new();
    int mWaiting;
    bool mFlushing;
    bool mClosing;
    bool mLingers;

    /// <summary>It is this side that doesn't read.</summary>
    volatile bool mIsHeldUp;
    int mClosed;
    long mLastQuestion;
    long mHeardAt = Stopwatch.GetTimestamp();
    string? mReason;

    /// <param name="accepts">Largest frame taken from the other side, one of <see cref="LinkLimits"/>.</param>
    public Link(Stream stream, int accepts)
    {
        mStream = stream;
        mAccepts = accepts;
    }

    /// <summary>Every frame but pings, answers and the goodbye.</summary>
    public Action<Frame>? Received { get; set; }

    /// <summary>Told the size of each message before it is read; that message, and all after it, wait for the answer.</summary>
    public Func<int, ValueTask>? Admits { get; set; }

    /// <summary>Called once, with the reason, when the connection is over.</summary>
    public Action<string>? Closed { get; set; }

    /// <summary>The integer mean of the last round trips in milliseconds, after each ping.</summary>
    public Action<int>? Measured { get; set; }

    /// <summary>Counts what all links of this program were given to send, but for pings.</summary>
    public static long Sent => Volatile.Read(ref sSent);

    /// <summary>Counts the bytes that the calling thread has given to links to send.</summary>
    public static long Given => tGiven;

    public bool IsOpen => Volatile.Read(ref mClosed) == 0 && !mClosing;

    /// <summary>For how long nothing has come from the other side.</summary>
    public TimeSpan Silence => Stopwatch.GetElapsedTime(Volatile.Read(ref mHeardAt));

    /// <summary>Begins to read; set the callbacks before.</summary>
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
            Count(mPending.Length - before);
            if (frame.Kind is not (FrameKind.Ping or FrameKind.Pong)) Interlocked.Increment(ref sSent);
            Flush();
        }
    }

    /// <summary>Sends frames that were written once for many connections.</summary>
    public void Send(ReadOnlySpan<byte> frames)
    {
        lock (mLock)
        {
            if (!IsOpen) return;
            mPending.Add(frames);
            Count(frames.Length);
            Interlocked.Increment(ref sSent);
            Flush();
        }
    }

    /// <summary>Asks the other side and waits for its answer; fails when the answer does, or when the connection ends first.</summary>
    public async Task<KeyValues?> AskAsync(string name, KeyValues data, TimeSpan patience)
    {
        long number = Interlocked.Increment(ref mLastQuestion);
        var answer = new TaskCompletionSource<KeyValues?>(TaskCreationOptions.RunContinuationsAsynchronously);
        mAsked[number] = answer;
        Send(new Frame(FrameKind.Request, number, name, data));
        if (!IsOpen) answer.TrySetException(new IOException(mReason ?? "Connection closed"));
        try
        {
            return await answer.Task.WaitAsync(patience).ConfigureAwait(false);
        }
        finally
        {
            mAsked.TryRemove(number, out _);
        }
    }

    /// <summary>Ends when the other side has received all that was sent before, and this side all that it had sent by then; or with the connection.</summary>
    public Task MakeRound()
    {
        // pings carry a time, which is never below 0
        long number = -Interlocked.Increment(ref mLastQuestion);
        var round = mRounds[number] = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Send(new Frame(FrameKind.Ping, number, "", null));
        if (!IsOpen) round.TrySetResult();
        return round.Task;
    }

    /// <summary>Says goodbye after everything that was sent before, then ends the connection.</summary>
    public void Close(string reason)
    {
        lock (mLock)
        {
            if (!IsOpen) return;
            mPending.Add(new Frame(FrameKind.Bye, 0, reason, null));
            Interlocked.Increment(ref sSent);
            mReason ??= reason;
            mClosing = true;
            Flush();
        }
    }

    /// <summary>Ends the connection at once, as a broken network would.</summary>
    public void Cut(string reason) => End(reason);

    void IThreadPoolWorkItem.Execute() => _ = FlushAsync();

    void Count(int given)
    {
        tGiven += given;
        mWaiting += given;
        Interlocked.Add(ref sWaiting, given);
    }

    /// <summary>So much of what waited has gone out, or never will.</summary>
    void CountDone(int bytes)
    {
        lock (mLock)
        {
            bytes = Math.Min(bytes, mWaiting);
            mWaiting -= bytes;
            Interlocked.Add(ref sWaiting, -bytes);
        }
    }

    void Flush()
    {
        int most = Volatile.Read(ref sWaiting) > LinkLimits.WaitingInAll ? LinkLimits.SomeSeconds : LinkLimits.WaitingToSend;
        if (mPending.Length > most)
        {
            ThreadPool.QueueUserWorkItem(static link => link.End("Too slow to read"), this, false);
            return;
        }
        if (mFlushing) return;
        mFlushing = true;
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
            // the other side has gone, and may have said why: that can still be read
            lock (mLock) mClosing = true;
            await Task.WhenAny(Task.Delay(sLastWord, mEnd.Token)).ConfigureAwait(false);
            End("Connection lost");
        }
        catch (Exception e) when (e is ObjectDisposedException or OperationCanceledException or InvalidOperationException)
        {
            End("Connection lost");
        }
    }

    /// <summary>What waits is sent next; false if nothing does.</summary>
    /// <param name="isOver">That was all: asked later, the link could end before what was sent since.</param>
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
            isOver = mClosing && !mLingers;
            return false;
        }
    }

    async Task ReadAsync()
    {
        try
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
                Volatile.Write(ref mHeardAt, Stopwatch.GetTimestamp());
                int used = 0, size;
                while (IsWhole(buffer.AsSpan(used, filled - used), out size))
                {
                    if (Admits is not null && !await AdmitAsync(size).ConfigureAwait(false)) return;
                    if (!Handle(Frame.Read(buffer.AsSpan(used + Frame.SizeBytes, size - Frame.SizeBytes)))) return;
                    used += size;
                }
                filled -= used;
                if (size > buffer.Length)
                {
                    byte[] larger = new byte[size];
                    buffer.AsSpan(used, filled).CopyTo(larger);
                    buffer = larger;
                }
                else if (used > 0) buffer.AsSpan(used, filled).CopyTo(buffer);
            }
        }
        catch (BadFrameException e)
        {
            mLingers = true;
            Close("Bad message: " + e.Message);
            await DrainAsync().ConfigureAwait(false);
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

    /// <summary>Ends when the other side has, or soon: with something unread the system would take back the goodbye too.</summary>
    async Task DrainAsync()
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(mEnd.Token);
        patience.CancelAfter(sLastWord);
        byte[] unread = new byte[kReadSize];
        try
        {
            while (await mStream.ReadAsync(unread, patience.Token).ConfigureAwait(false) > 0) { }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or OperationCanceledException)
        {
            // there is nothing more to hear
        }
        End(mReason!);
    }

    /// <param name="size">Of the next frame, as far as it is known.</param>
    bool IsWhole(ReadOnlySpan<byte> bytes, out int size)
    {
        size = 0;
        if (bytes.Length < Frame.SizeBytes) return false;
        int content = BinaryPrimitives.ReadInt32LittleEndian(bytes);
        if (content <= 0 || content > mAccepts) throw new BadFrameException("Message of " + content + " bytes");
        size = Frame.SizeBytes + content;
        return bytes.Length >= size;
    }

    /// <returns>False when the connection has ended meanwhile.</returns>
    async ValueTask<bool> AdmitAsync(int size)
    {
        ValueTask answer = Admits!(size);
        if (answer.IsCompletedSuccessfully) return true;
        mIsHeldUp = true;
        await answer.ConfigureAwait(false);
        mIsHeldUp = false;
        Volatile.Write(ref mHeardAt, Stopwatch.GetTimestamp());
        return Volatile.Read(ref mClosed) == 0;
    }

    /// <returns>False after the goodbye.</returns>
    bool Handle(in Frame frame)
    {
        switch (frame.Kind)
        {
            case FrameKind.Ping: Send(new Frame(FrameKind.Pong, frame.Number, "", null)); break;
            case FrameKind.Pong:
                if (mRounds.TryRemove(frame.Number, out var round)) round.TrySetResult();
                else Measure(frame.Number);
                break;
            case FrameKind.Answer:
                if (mAsked.TryRemove(frame.Number, out var asked)) asked.TrySetResult(frame.Data);
                break;
            case FrameKind.Failure:
                if (mAsked.TryRemove(frame.Number, out var failed)) failed.TrySetException(new InvalidOperationException(frame.Name));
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
        int pingsSinceClosing = 0;
        try
        {
            do
            {
                Send(new Frame(FrameKind.Ping, Stopwatch.GetTimestamp(), "", null));
                // A goodbye that the other side does not take in time is not waited for.
                bool forgotten = mClosing && ++pingsSinceClosing > 1;
                if (forgotten || (Silence > LinkLimits.Silence && !mIsHeldUp))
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
        if (ms is < 0 or > 600_000) return;   // not one of our pings
        mRoundTrips.Enqueue((int)ms);
        if (mRoundTrips.Count > kRoundTrips) mRoundTrips.Dequeue();
        Measured?.Invoke(mRoundTrips.Sum() / mRoundTrips.Count);
    }

    void End(string reason)
    {
        if (Interlocked.Exchange(ref mClosed, 1) != 0) return;
        mReason ??= reason;
        CountDone(int.MaxValue);
        mEnd.Cancel();
        _ = DisposeStreamAsync();
        foreach (var round in mRounds.Values) round.TrySetResult();
        foreach (var asked in mAsked.Values) asked.TrySetException(new IOException(mReason));
        Closed?.Invoke(mReason);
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
