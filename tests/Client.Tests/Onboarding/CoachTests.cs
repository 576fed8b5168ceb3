using System.Numerics;
using Engine;

namespace Client.Tests;

public sealed class CoachTests
{
    [Fact]
    public void The_coach_reports_once_when_the_time_is_over_or_the_target_is_reached()
    {
        using var game = new TestGame();
        var coach = Content.Get<Template>("Coach")!.Make().Get<FTUESpeechBubble>()!;
        Node me = new("Me"), ring = new("Ring") { Position = new(5, 0) };
        List<ACTIONS> called = [];

        // The message stays long enough to be read, even with a short closing time. A second later its end is reported.
        coach.ShowMessage("FTUE_WELCOME", autoCloseTime: 0.5f, called.Add, ACTIONS.YELLOW_ARROW);
        App.Advance(CoachBubble.TimeToRead(ScriptLocalization.Get("FTUE_WELCOME")) + 0.8f);
        Assert.Empty(called);
        App.Advance(0.5f);
        Assert.Equal([ACTIONS.YELLOW_ARROW], called);

        // A message that is replaced doesn't report its end.
        coach.ShowMessage("FTUE_WELCOME", autoCloseTime: 1, called.Add, ACTIONS.POWER_INFO);
        App.Advance(1.5f);
        coach.ShowMessage("FTUE_WALK", CoachBubble.kStays, fromTarget: me, toTarget: ring,
            targetDistance: 2, afterReachTarget: called.Add, afterReachTargetId: ACTIONS.FEEDBACK);
        App.Advance(5);
        me.Position = new(3.5f, 0);
        App.Advance(3);
        Assert.Equal([ACTIONS.YELLOW_ARROW, ACTIONS.FEEDBACK], called);
    }
}
