using Protocol;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>
/// Controls how time passes in the rooms of a test. At normal speed, the rooms run in real time, since some tests measure it. At a higher speed, time passes
/// only while the test waits for something, and only after all players have received their messages, so that they miss nothing even on a busy machine.
/// </summary>
sealed class TestTime
{
    /// <summary>Time between two checks whether something has happened. The rooms' clock advances by this time, multiplied by its speed.</summary>
    static readonly TimeSpan sCheckInterval = TimeSpan.FromMilliseconds(2);

    /// <summary>Most time that passes at once. If more than a second is missing, the rooms skip steps instead of making up for them.</summary>
    static readonly TimeSpan sMaxLeap = TimeSpan.FromSeconds(1);
    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(20);

    /// <summary>Guards the numbers of waiting parts and their next check.</summary>
    readonly Lock mGate = new();

    /// <summary>Held while time passes in the rooms, so that only one thread at a time lets it pass.</summary>
    readonly Lock mPassing = new();
    readonly ServerClock? mClock;

    /// <summary>Lets time pass in the rooms. Takes the time and a timeout, as <see cref="RoomServer.Pass"/> does.</summary>
    readonly Action<TimeSpan, TimeSpan>? mPass;

    /// <summary>True if the rooms' clock runs by itself, except while it is held. Otherwise only the test advances it.</summary>
    readonly bool mIsReal = true;
    bool mIsHeld;

    /// <summary>Completed when all waiting parts of the test should check their condition again.</summary>
    TaskCompletionSource mNextCheck = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Number of parts of the test that wait for something, and how many of them have checked it since time last passed.</summary>
    int mWaiting, mChecked;

    bool HaveAllChecked => mChecked >= mWaiting;

    TestTime()
    {
    }

    /// <param name="pass"><see cref="RoomServer.Pass"/> of the clock's server.</param>
    public TestTime(ServerClock clock, Action<TimeSpan, TimeSpan> pass)
    {
        mClock = clock;
        mPass = pass;
        mIsReal = clock.Speed <= 1;
        if (!mIsReal) clock.Hold();
    }

    /// <summary>Real time, which needs no access to the server's clock.</summary>
    public static TestTime Real { get; } = new();

    /// <summary>
    /// Stops the clock until <see cref="LetGo"/>, so that the rooms handle only messages, however long the test waits. Only <see cref="Pass"/> and
    /// <see cref="RoomServer.Pass"/> still advance the clock. A step that is already due is done first, since it could otherwise come at any moment.
    /// </summary>
    public void Hold()
    {
        mIsHeld = true;
        mClock!.Hold();
        lock (mPassing) mPass!(TimeSpan.Zero, sTimeout);
    }

    public void LetGo()
    {
        mIsHeld = false;
        // A faster clock never runs by itself.
        if (mIsReal) mClock!.Release();
    }

    /// <summary>Waits until something has happened. Returns false if it takes too long.</summary>
    /// <param name="seconds">Timeout in seconds at normal speed. If the rooms' clock runs faster, more time passes there.</param>
    public async Task<bool> Until(Func<bool> happens, double seconds)
    {
        lock (mGate) mWaiting++;
        try
        {
            for (TimeSpan waited = default; !happens(); waited += sCheckInterval)
            {
                if (waited.TotalSeconds > seconds) return false;
                await (mIsReal ? PassCheckInterval() : PassCheckIntervalTogether());
            }
            return true;
        }
        finally
        {
            lock (mGate)
            {
                mWaiting--;
                // If only this part hadn't checked its condition yet, nobody else would wake the others.
                if (HaveAllChecked) BeginNextCheck();
            }
        }
    }

    /// <summary>Lets time pass until the next check.</summary>
    public async Task PassCheckInterval()
    {
        // While the clock is held, the test waits only for messages. They take real time, and so does connecting.
        bool takesRealTime = mIsReal || mIsHeld || RealtimeClient.IsAnyConnecting;
        if (takesRealTime) await Task.Delay(sCheckInterval);
        else await Pass(sCheckInterval * mClock!.Speed);
    }

    /// <summary>Lets time pass in the rooms.</summary>
    public async Task Pass(TimeSpan time)
    {
        bool clockRunsByItself = mIsReal && !mIsHeld;
        if (clockRunsByItself)
        {
            await Task.Delay(time);
            return;
        }
        // The rest blocks its thread. The caller goes on at once, so that several parts of a test can wait side by side.
        await Task.Yield();
        while (time > TimeSpan.Zero)
        {
            TimeSpan leap = time < sMaxLeap ? time : sMaxLeap;
            lock (mPassing) mPass!(leap, sTimeout);
            time -= leap;
        }
    }

    /// <summary>Waits until all parts of the test that wait have checked their condition. The last one lets time pass for all.</summary>
    async Task PassCheckIntervalTogether()
    {
        // Lets others begin to wait at the same moment, so that they count too.
        await Task.Yield();
        Task nextCheck;
        bool isLast;
        lock (mGate)
        {
            nextCheck = mNextCheck.Task;
            mChecked++;
            isLast = HaveAllChecked;
        }
        if (!isLast)
        {
            await nextCheck;
            return;
        }
        await PassCheckInterval();
        lock (mGate) BeginNextCheck();
    }

    /// <summary>Lets all parts of the test that wait check their condition again.</summary>
    void BeginNextCheck()
    {
        mChecked = 0;
        mNextCheck.SetResult();
        mNextCheck = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
