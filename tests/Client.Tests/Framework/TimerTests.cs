/*
 * Checks that GameTimerManager ends each timer once and counts seconds without drifting. The tests
 * start their timers in an action given to App.Post, then let time pass with App.Advance.
 * Callbacks record what happened, and the records are compared at the end.
 */
using Engine;
using VelMora.Core;

namespace Client.Tests;

public sealed class TimerTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    /// <summary>Starts a timer that ends after the given time. If a timer with the same ID is running, returns that one instead.</summary>
    static GameTimer Start(string id, long seconds, Action<GameTimer> ended) => GameTimerManager.Instance.AddTimer(new TimerArgs
    {
        id = id,
        // Timers begin at 0 and end one second after this time.
        endTimeStamp = seconds - 1,
        destroyOnComplete = true,
        onTimerEndCallbacks = [ended],
    });

    [Fact]
    public void Each_timer_ends_once_even_if_another_throws_or_removes_itself()
    {
        var ended = new List<string>();
        App.Post(() =>
        {
            Start("selfish", 2, timer =>
            {
                ended.Add(timer.Id);
                GameTimerManager.Instance.RemoveTimer(timer.Id);
            });
            // Due at the same time as "selfish" and before "last", so its exception would show if
            // it kept other timers from ending.
            Start("broken", 2, _ => throw new InvalidOperationException("on purpose"));
            Start("last", 3, timer => ended.Add(timer.Id));
        });
        App.Advance(2.5f);
        // "last" is still running after 2.5 seconds, so the 99 seconds are ignored and it ends
        // after 3.
        Assert.Same(GameTimerManager.Instance.GetTimerWithId("last"), Start("last", 99, _ => { }));
        Assert.Equal(["selfish"], ended);
        App.Advance(5);
        Assert.Equal(["selfish", "last"], ended);
        Assert.Null(GameTimerManager.Instance.GetTimerWithId("last"));
    }

    [Fact]
    public void A_countdown_does_not_fall_behind_by_the_length_of_frames()
    {
        const int frames = 3100;
        const float frame = 0.033f;
        int ticks = 0;
        App.Post(() =>
        {
            var timer = Start("long", 1000, _ => { });
            timer.SubscribeToTimerTickEvent(() => ticks++);
        });
        for (int i = 0; i < frames; i++) App.Advance(frame);
        // 3100 frames of 0.033 s make 102.3 s, thus 102 ticks. Starting from zero after each tick
        // would take 31 frames per tick and give only 100.
        Assert.Equal((int)(frames * frame), ticks); // one each second
    }
}
