using Protocol;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>
/// How time passes for the players of a test. At the game's own speed it is real, since some measure it. At a higher one it passes only while
/// somebody waits: however busy the machine is, nothing passes by him, and everybody has heard all before it goes on.
/// </summary>
sealed class TestTime
{
    /// <summary>Of the players' time, between two looks whether something has happened.</summary>
    static readonly TimeSpan sLook = TimeSpan.FromMilliseconds(2);

    /// <summary>More would count as a standstill, of which the rooms don't make up the steps.</summary>
    static readonly TimeSpan sStride = TimeSpan.FromSeconds(1);
    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(20);

    readonly Lock mGate = new(), mPassing = new();
    readonly ServerClock? mClock;
    readonly Action<TimeSpan, TimeSpan>? mPass;
    readonly bool mIsReal = true;
    bool mIsHeld;
    TaskCompletionSource mAllHaveLooked = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int mWaiting, mLooked;

    TestTime()
    {
    }

    /// <param name="pass"><see cref="RoomServer.Pass"/> of the clock's server.</param>
    public TestTime(ServerClock clock, Action<TimeSpan, TimeSpan> pass)
    {
        (mClock, mPass) = (clock, pass);
        mIsReal = clock.Speed <= 1;
        if (!mIsReal) clock.Hold();
    }

    /// <summary>Of a server that another program runs.</summary>
    public static TestTime Real { get; } = new();

    /// <summary>
    /// Nothing but messages happens any more until it is let go, however long somebody waits; what is let <see cref="Pass"/> goes by at once.
    /// A step that was already due has been done: else it might come at any moment after this.
    /// </summary>
    public void Hold()
    {
        mIsHeld = true;
        mClock!.Hold();
        lock (mPassing) mPass!(TimeSpan.Zero, sPatience);
    }

    public void LetGo()
    {
        mIsHeld = false;
        if (mIsReal) mClock!.Release();
    }

    /// <summary>Looks until it has happened; false if it has not in so many seconds of the player. Of several who wait all look before time goes on.</summary>
    public async Task<bool> Until(Func<bool> happens, double seconds)
    {
        lock (mGate) mWaiting++;
        try
        {
            for (TimeSpan waited = default; !happens(); waited += sLook)
            {
                if (waited.TotalSeconds > seconds) return false;
                await (mIsReal ? PassLook() : PassLookTogether());
            }
            return true;
        }
        finally
        {
            lock (mGate)
                if (--mWaiting <= mLooked) LookAgain();
        }
    }

    public async Task PassLook()
    {
        // whoever shakes hands has real work to do
        if (mIsReal || mIsHeld || RealtimeClient.IsAnyConnecting) await Task.Delay(sLook);
        else await Pass(sLook * mClock!.Speed);
    }

    public async Task Pass(TimeSpan time)
    {
        if (mIsReal && !mIsHeld)
        {
            await Task.Delay(time);
            return;
        }
        await Task.Yield();
        for (; time > TimeSpan.Zero; time -= sStride)
            lock (mPassing) mPass!(time < sStride ? time : sStride, sPatience);
    }

    async Task PassLookTogether()
    {
        // who begins to wait at the same moment counts too
        await Task.Yield();
        Task all;
        bool isLast;
        lock (mGate)
        {
            all = mAllHaveLooked.Task;
            isLast = ++mLooked >= mWaiting;
        }
        if (!isLast)
        {
            await all;
            return;
        }
        await PassLook();
        lock (mGate) LookAgain();
    }

    void LookAgain()
    {
        mLooked = 0;
        mAllHaveLooked.SetResult();
        mAllHaveLooked = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
