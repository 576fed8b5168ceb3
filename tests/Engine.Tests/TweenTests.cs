using System.Numerics;

namespace Engine.Tests;

public sealed class TweenTests : IDisposable
{
    readonly TestGame mGame = new();
    readonly Node mNode = new("thing");
    readonly List<string> mHeard = [];

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_start_is_read_after_the_delay_and_callbacks_come_in_order()
    {
        mNode.MoveTo(10, null, 1).After(0.5f).With(Ease.Linear).OnStart(() => mHeard.Add("start")).OnEnd(() => mHeard.Add("end"));
        App.Advance(0.4f);
        mNode.Position = new(4, 7);
        Assert.Empty(mHeard);
        App.Advance(0.6f);
        Assert.Equal(7, mNode.Position.X, 0.25f);
        App.Advance(0.6f);
        Assert.Equal(new Vector2(10, 7), mNode.Position);
        Assert.Equal(["start", "end"], mHeard);
    }

    [Fact]
    public void No_time_at_all_still_sets_the_value_and_calls_back_in_this_frame()
    {
        mNode.ScaleTo(3, 3, 0).OnEnd(() => mNode.MoveTo(5, 5, 0).OnEnd(() => mHeard.Add("both")));
        App.Advance(0.01f);
        Assert.Equal((new Vector2(3), new Vector2(5)), (mNode.Scale, mNode.Position));
        Assert.Equal(["both"], mHeard);
    }

    [Theory]
    [InlineData(2, LoopKind.Again, 10)]
    [InlineData(2, LoopKind.Back, 0)]
    [InlineData(3, LoopKind.Back, 10)]
    [InlineData(3, LoopKind.Add, 30)]
    public void Loops_end_where_their_kind_says(int times, LoopKind kind, float end)
    {
        var tween = mNode.MoveTo(10, 0, 0.1f).Loop(times, kind);
        App.Advance(0.5f);
        Assert.False(tween.IsPlaying);
        Assert.Equal(end, mNode.Position.X, 0.001f);
    }

    [Fact]
    public void What_never_ends_still_moves_after_a_month()
    {
        mNode.MoveTo(10, null, 1).With(Ease.Linear).Loop(-1);
        App.Advance(0.1f);
        TweenRunner.Advance(30 * 86400, 0);
        var before = mNode.Position.X;
        App.Advance(0.1f);
        Assert.Equal(before + 1, mNode.Position.X, 0.05f);
    }

    [Fact]
    public void A_row_runs_its_steps_in_turn_and_puts_back_the_start_when_it_begins_again()
    {
        var places = new List<float>();
        Tween.Row(
            mNode.MoveTo(10, null, 0.1f),
            Tween.Wait(0.1f),
            Tween.Call(() => places.Add(mNode.Position.X)),
            mNode.MoveTo(20, null, 0.1f)).Loop(2).OnEnd(() => mHeard.Add("end"));
        App.Advance(0.25f);
        Assert.Equal([10f], places);
        App.Advance(0.5f);
        Assert.Equal([10f, 10f], places);
        Assert.Equal(20, mNode.Position.X);
        Assert.Equal(["end"], mHeard);
    }

    [Fact]
    public void Stop_leaves_the_value_finish_jumps_and_a_dead_target_is_silent()
    {
        var stopped = mNode.MoveTo(10, null, 1).OnEnd(() => mHeard.Add("stopped"));
        App.Advance(0.1f);
        stopped.Stop();
        var left = mNode.Position.X;
        mNode.ScaleTo(4, 4, 1).OnEnd(() => mHeard.Add("finished"));
        Tween.StopAll(mNode, finish: true);
        App.Advance(0.1f);
        Assert.Equal((left, new Vector2(4)), (mNode.Position.X, mNode.Scale));
        Tween.Row(mNode.TurnTo(90, 0.1f), Tween.Call(() => mHeard.Add("gone")));
        mNode.Destroy();
        App.Advance(0.5f);
        Assert.Equal(["finished"], mHeard);
    }

    [Theory]
    [InlineData(350, 10, false, 370)]
    [InlineData(0, 720, false, 0)]
    [InlineData(0, 720, true, 720)]
    public void Turning_goes_the_short_way_unless_whole_turns_are_asked_for(float from, float to, bool whole, float end)
    {
        mNode.Angle = from;
        mNode.TurnTo(to, 0.1f, whole);
        App.Advance(0.3f);
        Assert.Equal(end, mNode.Angle, 0.01f);
    }

    [Fact]
    public void Shake_and_punch_end_where_they_began_also_when_they_overlap()
    {
        mNode.Position = new(3, 4);
        mNode.Scale = new(2);
        mNode.Shake(20, 0.3f);
        mNode.Punch(new(0.5f), 0.3f);
        App.Advance(0.1f);
        Assert.NotEqual(new Vector2(3, 4), mNode.Position);
        Assert.NotEqual(new Vector2(2), mNode.Scale);
        mNode.Shake(20, 0.3f);
        mNode.Punch(new(0.5f), 0.3f);
        App.Advance(0.5f);
        Assert.Equal((new Vector2(3, 4), new Vector2(2)), (mNode.Position, mNode.Scale));
    }

    [Fact]
    public void App_time_goes_on_while_the_game_stands_still()
    {
        Clock.Speed = 0;
        mNode.MoveTo(10, null, 0.1f).InAppTime();
        mNode.ScaleTo(5, 5, 0.1f);
        App.Advance(0.3f);
        Assert.Equal((10, 1), (mNode.Position.X, mNode.Scale.X));
    }

    [Theory]
    [InlineData("<b>Hi</b> you", 0.4f, "<b>Hi</b>")]
    [InlineData("a👍🏽b", 0.67f, "a👍🏽")]
    public void Typed_text_keeps_marks_and_signs_whole(string text, float share, string shown) =>
        Assert.Equal(shown, new TypedText(text).At(share, false));
}
