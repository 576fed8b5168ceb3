using System.Numerics;
using Engine;
using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;
using SR_MiniTasks.WagerGuess;
using Player = Protocol.Rooms.Player;
using WagerPlayer = SR_MiniTasks.WagerGuess.Player;
using WagerState = SR_MiniTasks.WagerGuess.GameState;

namespace Client.Tests;

public sealed class SquidTests
{
    [Fact]
    public void The_chosen_Playground_round_goes_through_its_statuses_in_order()
    {
        using var game = new TestGame();
        var chain = Content.Get<Template>("StatusChain")!.Make();
        var manager = chain.Get<SREventManager>()!;
        manager.ServerEvent.SquidGameModes.Add(new() { SquidGameMode = SquidGameType.MARBLES, GameState = [GameStatus.IN_PROGRESS, GameStatus.GAME_END] });
        App.Advance(1);
        Assert.Equal(["MARBLES"], Shown());
        App.Advance(5);
        Assert.Equal(["MARBLES", "In game handler"], Shown());
        App.Advance(5);
        Assert.Equal(["MARBLES", "In game handler", "Common GameEnd Handler"], Shown());

        IEnumerable<string> Shown() => chain.Children.Select(line => line.Get<Label>()!.Text).Where(text => text.Length > 0);
    }

    [Theory]
    [InlineData("Mop", true, "YOU WON!")]
    [InlineData("Banjo", false, "Banjo WON")]
    [InlineData(null, false, "WIPEOUT")]
    public void The_results_of_the_Playground_tell_each_player_who_has_won(string? winner, bool didIWin, string title)
    {
        using var game = new TestGame();
        var end = SquidResults.Of(new GameData
        {
            Game = new()
            {
                Winner = winner is null ? PlayerRole.DEVIL : PlayerRole.PUMBLE,
                Winners = winner is null ? null : [winner],
                PlayersInclGameEnd =
                [
                    new() { Id = "Mop", IsMe = true, Avatar = new() { DisplayName = "Mop" } },
                    new() { Id = "Banjo", Avatar = new() { DisplayName = "Banjo" } },
                ],
            },
        })!;
        Assert.Equal((didIWin, title), (end.DidIWin, end.Title));
    }

    /// <summary>A phase lasts 16 seconds, and counts as a round if both players have guessed. After three rounds nothing changes any more.</summary>
    [Fact]
    public void Bets_and_guesses_take_turns_for_three_rounds()
    {
        using var game = new TestGame();
        var wager = Content.Get<Template>("WagerGuess")!.Make().Get<WGGameManager>()!;
        wager.SetPlayerMarbleCount(10);
        // The new number replaces the first one.
        wager.SetPlayerMarbleCount(4);
        Assert.All(wager.Node.GetAllBelow<WGPlayer>(), player => Assert.Equal(4, player.MarbleCount));
        var seen = new List<WagerState>();
        for (int phase = 0; phase < 5; phase++)
        {
            foreach (var player in Enum.GetValues<WagerPlayer>()) wager.SetPlayerState(player, SR_MiniTasks.WagerGuess.PlayerState.eGuessing);
            wager.Run(wager.StartTimer());
            App.Advance(16.5f);
            seen.Add(wager.CurrentGameState);
        }
        Assert.Equal([WagerState.eGuess, WagerState.eBet, WagerState.eGuess, WagerState.eGuess, WagerState.eGuess], seen);
    }

    /// <summary>
    /// Inside the inner edge of the groove, the pin cracks the biscuit after 0.2 s; outside the outer edge, at once. Another crack follows every 0.08 s. In
    /// this test, each edge is a square: a pin at x = 0 is inside, and one at x = 20 outside.
    /// </summary>
    [Theory]
    [InlineData(ColliderType.Inner, 0, 0.15f, 0)]
    [InlineData(ColliderType.Inner, 0, 0.5f, 4)]
    [InlineData(ColliderType.Inner, 20, 0.5f, 0)]
    [InlineData(ColliderType.Outer, 20, 0.15f, 2)]
    [InlineData(ColliderType.Outer, 0, 0.5f, 0)]
    public void A_pin_beside_the_groove_cracks_the_biscuit(ColliderType type, float x, float seconds, int expected)
    {
        using var game = new TestGame();
        var edge = new CCCollisionScript(type, [new(-10, -10), new(10, -10), new(10, 10), new(-10, 10)]);
        int cracks = 0;
        for (float passed = 0; passed < seconds; passed += Clock.Delta)
        {
            App.Advance(0.01f);
            cracks += edge.Touch(new(x, 0));
        }
        Assert.Equal(expected, cracks);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_piece_breaks_off_only_while_the_needle_stands_on_the_green(bool isOnGreen)
    {
        using var game = new TestGame();
        var screen = Content.Get<Template>("main_HC_Game_UI")!.Make();
        var bar = screen.GetBelow<CCBreakBar>(includeInactive: true)!;
        var button = screen.GetAllBelow<Button>(includeInactive: true).Single(button => button.Node.Name == "Snap");
        // Detached from the round, which isn't active.
        bar.Node.SetParent(parent: null);
        button.Node.SetParent(parent: null);
        Node needle = bar.Node.Find("Needle")!, green = bar.Node.GetAllBelow<Image>().Single(image => image.Node.Name == "GreenRange").Node;
        bool? isHit = null;
        bar.OnTapCallback = hit => isHit = hit;
        bar.Initialize(movingBarDuration: 1);
        do App.Advance(0.01f);
        while (IsNeedleOnGreen() != isOnGreen);
        button.Tapped!();
        App.Advance(0.5f);
        Assert.Equal(isOnGreen, isHit);

        // The green is 164 units wide, so the needle is well inside it.
        bool IsNeedleOnGreen() => MathF.Abs(needle.WorldPosition.X - green.WorldPosition.X) < 60;
    }

    /// <summary>The mouse is faster than the pin, which has to follow the same way.</summary>
    [Fact]
    public void The_pin_follows_the_path_of_the_mouse_without_cutting_corners()
    {
        using var game = new TestGame();
        var pin = new Node("Pin", new Node("Biscuit")).Add<CCPin>();
        Hand.Press(new(0, 0));
        List<Vector2> way = [];
        for (int step = 1; step <= 200; step++)
        {
            // The mouse moves 20 units to the right, and then 20 units up.
            Hand.Move(new(Math.Min(step, 20), Math.Clamp(step - 20, 0, 20)), steps: 1);
            if (pin.Move() is { } at) way.Add(at);
        }
        Hand.Release();
        Assert.True(way.Min(at => Vector2.Distance(at, new(20, 0))) < 3);
        Assert.True(Vector2.Distance(way[^1], new(20, 20)) < 3);
    }

    /// <summary>A player who keeps to the inner side of the groove must win, too.</summary>
    [Fact]
    public void A_cut_anywhere_within_the_groove_counts_as_complete()
    {
        using var game = new TestGame();
        var shapes = Content.Get<Template>("main_HC_Game_UI")!.Make().Get<CCGameManager>()!.CookieShapes;
        Assert.Equal(4, shapes.Count);
        Assert.All(shapes, shape =>
        {
            var way = shape.inner.Select(point => NearInnerEdge(point, shape.outer)).ToArray();
            // The biscuit is 200 units wide. The radius is that of the pin.
            var cut = new QZ_MiniTasks.WipeMask(new(200));
            for (int i = 0; i < way.Length; i++) cut.Scratch(way[i], way[(i + 1) % way.Length], radius: 7.5f);
            Assert.True(cut.Share > shape.ThreshholdValue, $"{shape.honeycombShape}: {cut.Share}");
        });

        static Vector2 NearInnerEdge(Vector2 point, IEnumerable<Vector2> outerEdge)
        {
            var opposite = outerEdge.MinBy(other => Vector2.DistanceSquared(other, point));
            return Vector2.Lerp(point, opposite, 0.3f);
        }
    }

    /// <summary>A player who changes the volume during the round must not break the biscuit.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_on_a_screen_above_the_biscuit_does_not_carve(bool isScreenOpen)
    {
        using var game = new TestGame();
        if (isScreenOpen) Content.Get<Template>("GameOverPopup")!.Make();
        var pin = new Node("Pin", new Node("Biscuit")).Add<CCPin>();
        Hand.Press(Engine.Screen.Size / 2);
        Assert.Equal(isScreenOpen, pin.Move() is null);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_players_who_have_crossed_the_glass_bridge_cannot_walk_back(bool isAcross)
    {
        using var game = new TestGame();
        var stage = Content.Get<Template>("main_GB_Game_UI")!.Make();
        stage.Active = true;
        var walker = new Node("Walker") { Layer = "Player", WorldPosition = new(8, 0.75f) };
        walker.Add<BoxCollider>().Size = new(0.6f, 0.36f);
        var body = walker.Add<Body>();
        if (isAcross) stage.Get<GBSpawnPositionScript>()!.EnableEndPlatFormCollision();
        for (int i = 0; i < 60; i++)
        {
            body.Velocity = new(-3, 0);
            App.Advance(1 / 30f);
        }
        Assert.Equal(isAcross, walker.WorldPosition.X > 7);
    }

    /// <summary>On the island all players of a stage may be on the same side of the world's origin, because the stages lie far from it.</summary>
    [Theory]
    [InlineData("main_TW_Game_UI", -3, Direction.RIGHT)]
    [InlineData("main_TW_Game_UI", 3, Direction.LEFT)]
    [InlineData("main_RLGL_Game_UI", -3, Direction.RIGHT)]
    public void Players_face_the_middle_of_the_scene_wherever_it_is(string name, float aside, Direction expected)
    {
        using var game = new TestGame();
        var stage = Content.Get<Template>(name)!.Make();
        foreach (float x in new[] { -200f, 0, 200 })
        {
            stage.WorldPosition = new(x, 0);
            Assert.Equal(expected, stage.Get<SquidRound>()!.LooksFrom(new Player(), new(x + aside, 0)));
        }
    }
}
