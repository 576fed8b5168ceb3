/*
 * Registers three subscribers with different rates at the shared PollRequestManager, runs the
 * game's clock and compares how often each was asked before and during a match.
 */
using Engine;

namespace Client.Tests;

public sealed class PollTests
{
    [Fact]
    public void Each_subscriber_is_polled_at_its_own_rate_despite_failures_and_some_pause_during_a_match()
    {
        using var game = new TestGame();
        var match = new Match();
        Asker broken = new(seconds: 10, fails: true), friends = new(seconds: 30, pausesInMatch: true), status = new(seconds: 60);
        var poll = PollRequestManager.GetInstance();
        PollRequestManager.Init(match);
        // All tests share the manager, and its loop may still wait for the clock of an earlier game.
        poll.StopPolling();
        poll.StartPolling();
        // Registering twice changes nothing.
        foreach (var asker in (Asker[])[broken, friends, status, friends]) poll.Register(asker);

        // The first request comes after one full interval. Within 85 seconds friends is asked at
        // 30 and 60, and status at 60.
        App.Advance(85);
        Assert.Equal((2, 1), (friends.Asked, status.Asked));
        match.IsRunning = true;
        // The clock goes on to 145 seconds. Friends would be due at 90 and 120 but pauses, while
        // status is asked at 120.
        App.Advance(60);
        Assert.Equal((2, 2), (friends.Asked, status.Asked));

        // The manager outlives this test, so its subscribers must not stay behind.
        foreach (var asker in (Asker[])[broken, friends, status]) poll.UnRegister(asker);
    }

    sealed class Match : IPollAllowFetchHandler
    {
        public bool IsRunning { get; set; }
        public bool CanFetchData() => !IsRunning;
    }

    sealed class Asker(float seconds, bool pausesInMatch = false, bool fails = false) : PollRequestSubscriber
    {
        public int Asked { get; private set; }
        public override bool IsRequestInProgress => false;
        public override bool ShouldCheckAllowStatus => pausesInMatch;
        public override float PollRateInSeconds => seconds;
        public override Task<bool> SendRequest()
        {
            // This is thrown by the call itself, before there is a task to await.
            if (fails) throw new InvalidOperationException("It fails");
            Asked++;
            return Task.FromResult(true);
        }
    }
}
