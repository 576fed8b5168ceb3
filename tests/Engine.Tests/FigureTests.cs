/*
 * Puts the same figure into a new game for each test, advances the time in small steps, and checks
 * what the figure plays, where its bones are or what is drawn. Record writes the events of a
 * playback under a chosen name into one list, so that the order of events can be compared across
 * several playbacks. Two tests concern rendering: one counts the colours of a single frame, the
 * other asks an outfit for parts before and after they are drawn.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Tests how figures play clips and raise their events, aim, wear outfits, and are followed by other nodes.</summary>
public sealed class FigureTests : IDisposable
{
    readonly TestGame mGame = new();
    readonly Skeleton mFigure;
    readonly List<string> mEvents = [];

    public FigureTests()
    {
        mFigure = new Node("Figure").Add<Skeleton>();
        mFigure.Data = Content.Get<SkeletonData>("figure");
        mFigure.Skin = "don_primary";
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_queued_clip_waits_for_the_end_of_the_loop_and_a_played_one_interrupts_it()
    {
        // Record adds its handlers only after Play has returned, and still sees "started", because
        // the events are raised while the game advances.
        Record("walk", mFigure.Play(track: 0, "walk", loop: true));
        App.Advance(.7f); // in the second loop
        // A loop lasts half a second, so the second one ends at 1.0. At 0.8 the wave is still
        // waiting, and at 1.2 it is playing.
        Record("wave", mFigure.Queue(track: 0, "wave_hand", loop: false));
        App.Advance(.1f);
        Assert.Equal(["walk started", "walk completed"], mEvents);
        App.Advance(.4f);
        Assert.Equal("wave_hand", mFigure.Playing()!.Clip);
        mFigure.Play(track: 0, "idle", loop: true);
        App.Advance(.1f);
        // A loop reports "completed" at the end of each round, here for the second time. The wave
        // is cut off by "idle" before its end, so it is interrupted and ended, but never
        // completed.
        Assert.Equal(["walk completed", "wave started", "walk interrupted", "walk ended", "wave interrupted", "wave ended"], mEvents[2..]);
    }

    [Fact]
    public void A_missing_clip_changes_nothing_and_is_over_at_once()
    {
        mFigure.Play(track: 0, "walk", loop: true);
        // The caller still gets a playback that starts and completes, so code that waits for its
        // end doesn't wait forever. The walk on the same track goes on.
        Record("none", mFigure.Play(track: 0, "no such clip", loop: false));
        App.Advance(.04f);
        Assert.Equal(["none started", "none completed"], mEvents);
        Assert.Equal("walk", mFigure.Playing()!.Clip);
    }

    [Fact]
    public void Clip_events_are_reported_once_in_each_loop_even_at_its_beginning()
    {
        var walk = mFigure.Play(track: 0, "walk_primary", loop: true); // 0.46 s long, with steps at 0 and 0.23
        walk.Event += mEvents.Add;
        // Steps fall at 0, 0.23, 0.46 and 0.69. The next one, at 0.92, is just too late.
        App.Advance(.9f);
        Assert.Equal(["step", "step", "step", "step"], mEvents);
    }

    /// <summary>
    /// The test lasts 51 × 0.04 = 2.04 seconds. On the spot, that is 4 rounds of half a second. At
    /// speed 1, the distance of 2.04 would give only 1.2 rounds, but half the clip's speed gives 2.
    /// At speed 5, 10.2 / 1.71 gives 5.96 rounds.
    /// </summary>
    [Theory]
    [InlineData(0, 4)]
    [InlineData(1, 2)] // the clip is never slower than half its own speed
    [InlineData(5, 5)] // the distance is enough for almost six rounds, of which five are over
    public void The_walk_animation_follows_the_walked_distance_but_keeps_its_own_speed_on_the_spot(float speed, int rounds)
    {
        var walk = mFigure.Play(track: 0, "walk", loop: true); // half a second long, made for a distance of 1.71
        const float kStepTime = .04f;
        for (int step = 0; step < 51; step++) // for slightly more than two seconds, so that the last round is over
        {
            mFigure.Node.Position += new Vector2(speed * kStepTime, 0);
            App.Advance(kStepTime);
        }
        Assert.Equal(rounds, walk.Rounds);
    }

    /// <summary>
    /// The angle is relative to the side that the figure faces: 60 points up and -60 down, whether
    /// or not the figure is mirrored.
    /// </summary>
    [Theory]
    [InlineData(-1, 60, 1, 1)] // a figure with -1 faces right
    [InlineData(1, 60, -1, 1)]
    [InlineData(-1, -60, 1, -1)]
    public void The_gun_points_in_the_aimed_direction_on_the_side_that_the_figure_faces(float scaleX, float angle, int right, int up)
    {
        mFigure.Play(track: 0, "idle_primary", loop: true);
        mFigure.ScaleX = scaleX;
        mFigure.Aim("aim_path_primary", angle);
        App.Advance(.2f);
        // The line from the hand to the muzzle shows where the gun points. Only its signs are
        // compared, so the exact pose of the clip doesn't matter.
        var barrel = mFigure.PointOf("gun_point_primary") - mFigure.PointOf("hand");
        Assert.Equal((right, up), (Math.Sign(barrel.X), Math.Sign(barrel.Y)));
    }

    [Fact]
    public void A_figure_in_an_outfit_that_was_worn_before_is_visible_at_once()
    {
        new Node("Camera").Add<Camera>().Size = 5.4f;
        App.Advance(.1f);
        using (Renderer.Shot()) { } // waits until the outfit is rendered
        // The newcomer has the same data and skin, so it can show the outfit that was rendered for
        // this figure, if that outlives its wearer.
        mFigure.Node.Destroy();
        var newcomer = new Node("Newcomer") { Scale = new(3, 3) }.Add<Skeleton>();
        newcomer.Data = Content.Get<SkeletonData>("figure");
        newcomer.Skin = "don_primary";
        App.Advance(.1f);
        // Another screenshot would wait again, so this draws a single frame.
        using var surface = SKSurface.Create(new SKImageInfo((int)Screen.Pixels.X, (int)Screen.Pixels.Y));
        Renderer.DrawOn(surface);
        using var picture = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(picture);
        // An empty picture would have only the colour of the background.
        int colours = pixels.Pixels.Distinct().Count();
        Assert.True(colours > 9, "The figure should be visible");
    }

    [Fact]
    public void A_facial_expression_stays_until_the_next_one_is_drawn()
    {
        var data = Content.Get<SkeletonData>("figure")!;
        var outfit = new Outfit(new(data, "rocco_primary", Base: null, Shadow: null, Highlight: null, Scale: 1));
        int eyes = Array.FindIndex(data.SlotList, slot => slot.Name == "eyes");
        // A request only registers the part. It can be found after the next Draw, which here waits
        // until the part is finished.
        outfit.Request(eyes, "eyes");
        outfit.Draw(wait: true);
        var open = outfit.FindOrRequest(eyes, "eyes");
        Assert.NotNull(open);
        // The dizzy eyes aren't drawn yet, so this call requests them and returns the open ones.
        // Otherwise the face would be without eyes for a moment.
        Assert.Same(open, outfit.FindOrRequest(eyes, "eyes_dizzy"));
        outfit.Draw(wait: true);
        var dizzy = outfit.FindOrRequest(eyes, "eyes_dizzy");
        Assert.NotSame(open, dizzy);
        // While the requested part is missing, the result is the picture given as "before". Once
        // it is drawn, the same call returns the new one.
        Assert.Same(dizzy, outfit.FindOrRequest(eyes, "eyes_glee", before: dizzy));
        outfit.Draw(wait: true);
        Assert.NotSame(dizzy, outfit.FindOrRequest(eyes, "eyes_glee", before: dizzy));
        Assert.Null(outfit.FindOrRequest(eyes, part: "", before: open)); // without a part, the slot is empty
    }

    [Fact]
    public void Only_skins_that_take_the_players_colour_have_tones()
    {
        // The skin from the constructor has no such slots. Wearing the three skins below together
        // adds "body_base".
        Assert.DoesNotContain(mFigure.Slots, slot => slot.Name.EndsWith("_base", StringComparison.Ordinal));
        mFigure.Wear("default", "base", "hat_crown");
        Assert.Contains(mFigure.Slots, slot => slot.Name == "body_base");
    }

    [Fact]
    public void A_bone_can_follow_a_node_and_a_node_can_follow_a_bone()
    {
        var leader = new Node("Leader") { Position = new(2, 3) };
        var follower = new Node("Follower");
        var leads = leader.Add<Follow>();
        leads.Of = mFigure;
        leads.Point = "head";
        // This reverses the direction: the head is pulled to the leader, whereas the follower is
        // moved to the head.
        leads.Drives = true;
        var follows = follower.Add<Follow>();
        follows.Of = mFigure;
        follows.Point = "head";
        mFigure.Play(track: 0, "idle", loop: true);
        App.Advance(.2f);
        // The bone reaches its leader only to within 0.1, but the follower must match the head
        // exactly, so it has to be placed after the figure's pose in the same frame.
        Assert.InRange(Vector2.Distance(leader.WorldPosition, mFigure.PointOf("head")), 0, .1f);
        Assert.Equal(mFigure.PointOf("head"), follower.WorldPosition);
    }

    void Record(string name, Playback playback)
    {
        playback.Started += () => mEvents.Add($"{name} started");
        playback.Completed += () => mEvents.Add($"{name} completed");
        playback.Interrupted += () => mEvents.Add($"{name} interrupted");
        playback.Ended += () => mEvents.Add($"{name} ended");
    }
}
