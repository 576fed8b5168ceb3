using System.Collections;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine.Tests;

public sealed class TimeTests : IDisposable
{
    /// <summary>Number, and size in bytes, of the memory blocks that a graphics driver takes and frees in a frame of a large fight.</summary>
    const int kDriverBlocks = 180, kDriverBlockSize = 64 << 10;

    readonly TestGame mGame = new();
    readonly List<string> mCalls = [];
    readonly Recorder mOwner = new Node("a").Add<Recorder>();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_frame_runs_its_steps_in_order()
    {
        Clock.Rate = 30;
        App.Advance(1 / 30f); // starts the component
        mOwner.Does = mCalls.Add;
        mOwner.Run(Routine());
        mOwner.Schedule(() => mCalls.Add("scheduled"), after: 0);
        App.Post(() => mCalls.Add("posted"));
        App.Advance(1 / 30f);
        // A frame may contain two physics steps.
        Assert.Equal(["routine begins", "step", "frame", "routine goes on", "scheduled", "posted", "late", "routine ends"], mCalls.Distinct());

        IEnumerator Routine()
        {
            mCalls.Add("routine begins");
            yield return null;
            mCalls.Add("routine goes on");
            yield return Wait.FrameEnd;
            mCalls.Add("routine ends");
        }
    }

    [Fact]
    public void Memory_that_each_frame_takes_and_frees_is_not_requested_from_the_system_again()
    {
        if (!OperatingSystem.IsLinux()) return;
        WorkLikeTheDriver();
        long before = PagesTaken();
        for (int frame = 0; frame < 10; frame++) WorkLikeTheDriver();
        // Each block has several pages. If they were requested again, all of them would count in every frame.
        Assert.InRange(PagesTaken() - before, 0, kDriverBlocks);
    }

    [Fact]
    public void Logging_to_a_full_disk_does_not_stop_the_game()
    {
        var usual = Console.Error;
        using var full = new FullDisk();
        Console.SetError(full);
        try { Log.Write("still here"); }
        finally { Console.SetError(usual); }
        Assert.Contains("still here", mGame.Logged);
    }

    [Fact]
    public void Routines_can_wait_for_time_conditions_and_each_other()
    {
        var open = false;
        var inner = mOwner.Run(Steps(Wait.Seconds(0.5f)));
        var outer = mOwner.Run(Steps(inner, Steps(Wait.Until(() => open)), Wait.AppSeconds(0.5f)));
        App.Advance(0.4f);
        Assert.True(inner.IsRunning);
        App.Advance(0.2f);
        Assert.False(inner.IsRunning);
        App.Advance(0.1f);
        open = true;
        // The last wait counts app time, which goes on while game time stands still.
        Clock.Speed = 0;
        App.Advance(0.4f);
        Assert.True(outer.IsRunning);
        App.Advance(0.2f);
        Assert.False(outer.IsRunning);
    }

    [Fact]
    public void A_routine_ends_when_its_node_is_deactivated_but_not_when_its_component_is_disabled()
    {
        var routine = mOwner.Run(Steps(null, null, null, null, null));
        mOwner.Enabled = false;
        App.Advance(1 / 60f);
        Assert.True(routine.IsRunning);
        mOwner.Node.Active = false;
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void An_exception_in_a_routine_or_call_ends_only_that_one()
    {
        static IEnumerator Broken()
        {
            yield return null;
            throw new InvalidOperationException("broken routine");
        }
        mOwner.Run(Broken());
        mOwner.Schedule(() => throw new InvalidOperationException("broken call"), after: 0);
        App.Post(() => Fail().Forget());
        var good = mOwner.Run(Steps(null, null));
        App.Advance(0.1f);
        Assert.False(good.IsRunning);
        Assert.Equal(3, mGame.Logged.Count(line => line.Contains("broken")));

        static async Task Fail()
        {
            await Task.Yield();
            throw new InvalidOperationException("broken task");
        }
    }

    [Fact]
    public void Scheduled_calls_repeat_in_game_time_until_they_are_cancelled()
    {
        mOwner.Schedule(Tick, after: 0.25f, every: 0.25f);
        // Unlike routines, scheduled calls go on while the node is inactive.
        mOwner.Node.Active = false;
        App.Advance(1.01f);
        Assert.Equal(4, mCalls.Count);
        mOwner.Unschedule(Tick);
        App.Advance(1);
        Assert.Equal(4, mCalls.Count);

        void Tick() => mCalls.Add("tick");
    }

    [Fact]
    public void Awaiting_code_continues_on_the_main_thread_in_a_later_frame()
    {
        var thread = Environment.CurrentManagedThreadId;
        App.Post(() => Work().Forget());
        App.Advance(1 / 60f);
        Assert.Equal(["begin"], mCalls);
        App.Advance(0.2f);
        Assert.Equal(["begin", "yielded"], mCalls);
        App.Advance(0.2f);
        Assert.Equal(["begin", "yielded", "waited"], mCalls);

        async Task Work()
        {
            mCalls.Add("begin");
            await Task.Yield();
            mCalls.Add("yielded");
            await Clock.Delay(0.3f, mOwner.Gone);
            Assert.Equal(thread, Environment.CurrentManagedThreadId);
            mCalls.Add("waited");
            await Clock.Delay(1, mOwner.Gone);
            mCalls.Add("never");
        }
    }

    [Fact]
    public void Physics_steps_count_game_time_exactly()
    {
        App.Advance(0.02f); // starts the component
        var steps = 0;
        mOwner.Does = what =>
        {
            if (what == "step") steps++;
        };
        App.Advance(10);
        // There are 50 steps in a second.
        Assert.InRange(steps, 499, 501);
        Clock.Speed = 0;
        App.Advance(1);
        Assert.InRange(steps, 499, 501);
    }

    [Fact]
    public void After_a_week_a_short_frame_still_counts_in_full()
    {
        // A second has 30 frames if each is as long as possible.
        const int kSecondsInWeek = 7 * 86400, kFramesPerSecond = 30;
        for (var frame = 0; frame < kSecondsInWeek * kFramesPerSecond; frame++) Clock.NextFrame(Clock.LongestFrame);
        var before = Clock.Now;
        Clock.NextFrame(1 / 144.0);
        Assert.Equal(1 / 144.0, Clock.Now - before, 5);
    }

    [Fact]
    public void While_paused_no_frame_runs_but_app_time_does()
    {
        App.Advance(0.02f); // starts the component
        Recorder.Take();
        App.SetPaused(true);
        App.Advance(1);
        App.SetPaused(false);
        Assert.Equal("a.paused a.resumed", Recorder.Take());
        Assert.Equal(1.02, Clock.AppNow, 2);
        Assert.Equal(0.02f, Clock.Now, 2);
    }

    [Fact]
    public void A_listener_added_while_the_game_quits_is_called_too()
    {
        // The game was started in the constructor, where the synchronisation context is another one than here. Quit restores that of the constructor.
        var contextOfTest = SynchronizationContext.Current;
        new Node("last").Add<Latecomer>().Heard = mCalls;
        App.Quit();
        SynchronizationContext.SetSynchronizationContext(contextOfTest);
        Assert.Equal(["ended"], mCalls);
    }

    sealed class Latecomer : Component
    {
        public List<string> Heard = [];

        protected override void OnDestroyed() => App.Quitting += () => Heard.Add("ended");
    }

    static unsafe void WorkLikeTheDriver()
    {
        var blocks = new nint[kDriverBlocks];
        for (int i = 0; i < kDriverBlocks; i++)
        {
            blocks[i] = (nint)NativeMemory.Alloc(kDriverBlockSize);
            NativeMemory.Clear((void*)blocks[i], kDriverBlockSize);
        }
        foreach (nint block in blocks) NativeMemory.Free((void*)block);
    }

    /// <summary>Page faults of this thread so far: memory pages that it had to get from the system.</summary>
    static long PagesTaken()
    {
        // The line begins with the id of the thread and its name in brackets.
        string[] figures = File.ReadAllText("/proc/thread-self/stat").Split(") ")[1].Split(' ');
        const int kPageFaults = 7;
        return long.Parse(figures[kPageFaults], CultureInfo.InvariantCulture);
    }

    /// <summary>A routine that waits for one thing after the other, where null is the next frame.</summary>
    static IEnumerator Steps(params object?[] waits)
    {
        foreach (object? wait in waits) yield return wait;
    }

    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }
}
