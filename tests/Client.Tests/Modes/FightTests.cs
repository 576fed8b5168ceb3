/*
 * Tests the bots' choice of a place, the order of the guided tours and the coach's speech bubble.
 * Each test opens its own TestGame and disposes of it at the end. The last one moves the game's
 * time on by hand with App.Advance, so its numbers are game seconds.
 */
using System.Numerics;
using Engine;
using Quorrels.AI;

namespace Client.Tests;

public sealed class FightTests
{
    [Fact]
    public void A_bot_chooses_among_the_nearest_places_only_and_knows_when_there_is_none()
    {
        using var game = new TestGame();
        Vector2[] bushes = [new(30, 0), new(2, 0), new(-3, 0), new(0, 9)];
        // The choice varies, so many draws are collected: both of the two nearest must turn up,
        // but never the places at 9 and 30.
        var chosen = Enumerable.Range(0, 60).Select(_ => NodeSetNearestPointInList.Choose(bushes, Vector2.Zero, 2)).ToHashSet();
        Assert.True(chosen.SetEquals([new(2, 0), new(-3, 0)]));
        // A count of 0 still yields the nearest place, not Invalid.
        Assert.Equal(new(2, 0), NodeSetNearestPointInList.Choose(bushes, Vector2.Zero, 0));
        Assert.Equal(NodeSetNearestPointInList.Invalid, NodeSetNearestPointInList.Choose([], Vector2.Zero, 2));
    }

    [Fact]
    public void The_guided_tours_are_read_in_their_order()
    {
        using var game = new TestGame();
        Assert.True(Content.Get<TutorialSettings>("set-001") is { id: "set-001", tutorials: [{ id: "guide.missions" }, ..] });
    }

    [Fact]
    public void The_coach_of_the_short_lesson_calls_once_when_the_time_is_over_or_the_place_is_reached()
    {
        using var game = new TestGame();
        var coach = Content.Get<Template>("Coach")!.Make().Get<FTUESpeechBubble>()!;
        Node me = new("Me"), ring = new("Ring") { Position = new(5, 0) };
        List<ACTIONS> called = [];

        // as long as it takes to read it
        coach.ShowMessage("FTUE_WELCOME", 0.5f, called.Add, ACTIONS.YELLOW_ARROW);
        App.Advance(CoachBubble.TimeToRead(ScriptLocalization.Get("FTUE_WELCOME")) + 0.8f);
        Assert.Empty(called);
        App.Advance(0.5f);
        Assert.Equal([ACTIONS.YELLOW_ARROW], called);

        // a message that is replaced calls nobody
        coach.ShowMessage("FTUE_WELCOME", 1, called.Add, ACTIONS.POWER_INFO);
        App.Advance(1.5f);
        coach.ShowMessage("FTUE_WALK", CoachBubble.kStays, fromTarget: me, toTarget: ring,
            targetDistance: 2, afterReachTarget: called.Add, afterReachTargetId: ACTIONS.FEEDBACK);
        App.Advance(5);
        // Now 1.5 from the ring, which is within the target distance of 2. Before, at 5, waiting
        // alone called nobody.
        me.Position = new(3.5f, 0);
        App.Advance(3);
        Assert.Equal([ACTIONS.YELLOW_ARROW, ACTIONS.FEEDBACK], called);
    }
}
