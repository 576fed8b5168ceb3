/*
 * Checks how tweens change the position, scale and angle of a node over time. Each test starts
 * tweens on mNode, moves time on with App.Advance and compares the node's values, while callbacks
 * note their names in mHeard to prove their order. Durations are short, and the advanced time
 * usually goes a little past the end, so that the result doesn't depend on where frames fall.
 * Values in the middle of a movement are compared with a tolerance for the same reason.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class TweenTests : IDisposable
{
    readonly TestGame mGame = new();
    /// <summary>
    /// Has to stay below mGame: fields are initialised in the order they are written, so the engine
    /// runs before the node is created.
    /// </summary>
    readonly Node mNode = new("thing");
    readonly List<string> mHeard = [];

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_tween_reads_its_start_value_after_the_delay_and_calls_back_in_order()
    {
        mNode.MoveTo(10, y: null, time: 1).After(0.5f).With(Ease.Linear).OnStart(() => mHeard.Add("start")).OnEnd(() => mHeard.Add("end"));
        App.Advance(0.4f);
        // Moves the node during the delay. A start value read too early would be 0 instead of 4,
        // and the middle would be 5 instead of 7.
        mNode.Position = new(4, 7);
        Assert.Empty(mHeard);
        App.Advance(0.6f);
        Assert.Equal(7, mNode.Position.X, 0.25f); // halfway from 4 to 10
        App.Advance(0.6f);
        Assert.Equal(new Vector2(10, 7), mNode.Position);
        Assert.Equal(["start", "end"], mHeard);
    }

    [Fact]
    public void A_tween_without_duration_sets_its_value_and_calls_back_in_the_same_frame()
    {
        // The second tween is created only when the first one ends, yet it must also finish within
        // this one short advance.
        mNode.ScaleTo(3, 3, time: 0).OnEnd(() => mNode.MoveTo(5, 5, time: 0).OnEnd(() => mHeard.Add("both")));
        App.Advance(0.01f);
        Assert.Equal((new Vector2(3), new Vector2(5)), (mNode.Scale, mNode.Position));
        Assert.Equal(["both"], mHeard);
    }

    /// <summary>
    /// With Again each pass goes from 0 to 10. With Back the second pass returns to 0 and the third
    /// ends at 10 again. With Add each pass continues from the last: 10, 20, 30.
    /// </summary>
    [Theory]
    [InlineData(2, LoopKind.Again, 10)]
    [InlineData(2, LoopKind.Back, 0)]
    [InlineData(3, LoopKind.Back, 10)]
    [InlineData(3, LoopKind.Add, 30)]
    public void A_looping_tween_ends_where_the_kind_of_its_loop_says(int times, LoopKind kind, float end)
    {
        var tween = mNode.MoveTo(10, 0, time: 0.1f).Loop(times, kind);
        App.Advance(0.5f);
        Assert.False(tween.IsPlaying);
        Assert.Equal(end, mNode.Position.X, 0.001f);
    }

    [Fact]
    public void An_endless_tween_still_moves_after_a_month()
    {
        mNode.MoveTo(10, y: null, time: 1).With(Ease.Linear).Loop(times: -1); // without end
        App.Advance(0.1f);
        // Goes to the runner directly as one big step. A month is a whole number of one-second
        // passes, so the tween is at the same point of its pass as before, and the next 0.1 s adds
        // 1.
        TweenRunner.Advance(gameSeconds: 30 * 86400, appSeconds: 0);
        var before = mNode.Position.X;
        App.Advance(0.1f);
        Assert.Equal(before + 1, mNode.Position.X, 0.05f);
    }

    [Fact]
    public void A_row_of_tweens_runs_its_steps_in_order_and_resets_the_value_when_it_repeats()
    {
        var places = new List<float>();
        // One pass takes 0.3 s and makes its call at 0.2 s. So there is one call after 0.25 s, the
        // second comes at 0.5 s, and the row ends at 0.6 s.
        Tween.Row(
            mNode.MoveTo(10, y: null, time: 0.1f),
            Tween.Wait(0.1f),
            Tween.Call(() => places.Add(mNode.Position.X)),
            mNode.MoveTo(20, y: null, time: 0.1f)).Loop(times: 2).OnEnd(() => mHeard.Add("end"));
        App.Advance(0.25f);
        Assert.Equal([10f], places);
        App.Advance(0.5f);
        Assert.Equal([10f, 10f], places);
        Assert.Equal(20, mNode.Position.X);
        Assert.Equal(["end"], mHeard);
    }

    [Fact]
    public void A_stopped_tween_keeps_its_value_and_a_finished_one_jumps_to_its_end()
    {
        var stopped = mNode.MoveTo(10, y: null, time: 1).OnEnd(() => mHeard.Add("stopped"));
        App.Advance(0.1f);
        stopped.Stop();
        var left = mNode.Position.X;
        mNode.ScaleTo(4, 4, time: 1).OnEnd(() => mHeard.Add("finished"));
        // Finishing sets the end value and calls OnEnd, whereas Stop above does neither.
        Tween.StopAll(mNode, finish: true);
        App.Advance(0.1f);
        Assert.Equal((left, new Vector2(4)), (mNode.Position.X, mNode.Scale));
        Tween.Row(mNode.TurnTo(90, time: 0.1f), Tween.Call(() => mHeard.Add("gone")));
        // Destroying the node ends the whole row, so its later call isn't made either.
        mNode.Destroy();
        App.Advance(0.5f);
        Assert.Equal(["finished"], mHeard);
    }

    /// <summary>
    /// From 350 to 10 the short way is 20 forwards, and the angle stays at 370 instead of being
    /// wrapped. 720 is the same direction as 0, so nothing turns unless whole turns are wanted.
    /// </summary>
    [Theory]
    [InlineData(350, 10, false, 370)]
    [InlineData(0, 720, false, 0)]
    [InlineData(0, 720, true, 720)]
    public void Turning_goes_the_short_way_unless_whole_turns_are_asked_for(float from, float to, bool whole, float end)
    {
        mNode.Angle = from;
        mNode.TurnTo(to, time: 0.1f, wholeTurns: whole);
        App.Advance(0.3f);
        Assert.Equal(end, mNode.Angle, 0.01f);
    }

    [Fact]
    public void Shake_and_punch_end_where_they_began_also_when_they_overlap()
    {
        mNode.Position = new(3, 4);
        mNode.Scale = new(2);
        mNode.Shake(strength: 20, time: 0.3f);
        mNode.Punch(new(0.5f), time: 0.3f);
        App.Advance(0.1f);
        Assert.NotEqual(new Vector2(3, 4), mNode.Position);
        Assert.NotEqual(new Vector2(2), mNode.Scale);
        // Begins while the first shake has 0.2 s left and the node is displaced. That displaced
        // position must not become the one to return to.
        mNode.Shake(strength: 20, time: 0.3f);
        mNode.Punch(new(0.5f), time: 0.3f);
        App.Advance(0.5f);
        Assert.Equal((new Vector2(3, 4), new Vector2(2)), (mNode.Position, mNode.Scale));
    }

    [Fact]
    public void Tweens_in_app_time_continue_while_the_game_is_paused()
    {
        Clock.Speed = 0;
        mNode.MoveTo(10, y: null, time: 0.1f).InAppTime();
        mNode.ScaleTo(5, 5, time: 0.1f);
        App.Advance(0.3f);
        Assert.Equal((10, 1), (mNode.Position.X, mNode.Scale.X));
    }

    /// <summary>
    /// "Hi you" has 6 visible characters, and 0.4 of them is 2.4, so two are shown and the open tag
    /// is closed. The emoji with its skin tone counts as one of three.
    /// </summary>
    [Theory]
    [InlineData("<b>Hi</b> you", 0.4f, "<b>Hi</b>")]
    [InlineData("a👍🏽b", 0.67f, "a👍🏽")]
    public void Typed_text_never_splits_markup_or_emojis(string text, float share, string shown) =>
        Assert.Equal(shown, new TypedText(text).At(share, scramble: false));
}
