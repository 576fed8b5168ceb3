/*
 * Plays the client's mini-games through simulated mouse and keyboard input and checks when they
 * count as won, closed or still running. The table sGames maps a name to a task kind, an optional
 * place and a play method, and its keys are the cases of the theories that cover the whole table.
 * A test starts a game on Host, lets simulated time pass with App.Advance, takes the panel from
 * the current task detail and hands it to the play method. Play methods find nodes by name or
 * component and act through Hand or InputQueue. They wait only as long as their own steps need, so
 * the caller decides how much time passes before it checks the result.
 */
using System.Numerics;
using Engine;
using JB_MiniTasks.CollectTheCash;
using JB_MiniTasks.CrackTheVault;
using JB_MiniTasks.DisableAlarm;
using JB_MiniTasks.LockPick;
using JB_MiniTasks.MugShot;
using JB_MiniTasks.VendingMachine;
using QZ_MiniTasks;
using static QZ_MiniTasks.QZMiniTasks;
using QZ_MiniTasks.GhostBribe;
using QZ_MiniTasks.HarpPlay;
using QZ_MiniTasks.KnifeSort;
using QZ_MiniTasks.MissingLetter;
using QZ_MiniTasks.OddOne;
using QZ_MiniTasks.PicturePuzzleTask;
using QZ_MiniTasks.RunningWater;
using QZ_MiniTasks.RussianDoll;

namespace Client.Tests;

/// <summary>Plays the mini-games of the tasks with the mouse.</summary>
public sealed class MiniGameTests : IDisposable
{
    /// <summary>How to open and win each mini-game. Of some kinds there are two, and the place decides which one opens.</summary>
    internal static readonly Dictionary<string, (QZMiniTasks Kind, string? Place, Action<Node> Play)> sGames = new()
    {
        ["tap"] = (eAdjustTheTap, null, TurnTheTap),
        ["candles"] = (eCandle, null, LightTheCandles),
        ["fireplace"] = (eFireplace, null, FeedTheFire),
        ["hells_gate"] = (eHellsGate, "H_L1", panel => HoldWithAFriend(panel.Find("stone")!)),
        ["lockdown"] = (eLockdown, "LockPos2", panel => HoldWithAFriend(panel.Find("HandImage")!)),
        ["monster_circle"] = (eMonsterSpawn, "Loc_1", TapTheCircles),
        ["ghost_bribe"] = (eGhostBribe, null, CountTheCoins),
        ["marbles"] = (eMarbleCollector, null, CountTheCoins),
        ["harp"] = (eHarpPlay, "Loc_1", RepeatTheMelody),
        ["gramophone"] = (eHarpPlay, "Loc_2", panel => Wind(panel.Find("crank")!)),
        ["stir_candy"] = (eStirTheCandy, null, panel => Wind(panel.Find("Handle")!, way: -1)),
        ["picture_puzzle"] = (ePicturePuzzle, null, SolveThePuzzle),
        ["dolls"] = (eRussianDoll, null, NestTheDolls),
        ["chalices"] = (eOddOne, null, FindTheOddOne),
        ["library"] = (eLibrary, null, FindTheOddOne),
        ["knives"] = (eKnifeSort, null, SortThem),
        ["cookie_sort"] = (eCookieSort, null, SortThem),
        ["tv_remote"] = (eTvRemote, null, TuneTheTv),
        ["missing_letter"] = (eMissingLetter, null, FillTheGaps),
        ["watering_can"] = (eFillTheWaterCan, null, HoldForLong),
        ["watering_plants"] = (eWaterThePlants, null, HoldForLong),
        ["blind_camera"] = (eBlindTheCamera, null, Spray),
        ["spray_wall"] = (eSprayPaint, null, Spray),
        ["doll_room"] = (eReadyTheDollRoom, null, Spray),
        ["find_car"] = (eFindTheCar, null, FindThem),
        ["doll_field"] = (eClearDollField, null, FindThem),
        ["vault"] = (eCrackTheVault, null, CrackTheVault),
        ["lock"] = (eLockPick, null, PickTheLock),
        ["alarm"] = (eDisableTheAlarm, null, SilenceTheAlarm),
        ["cash"] = (eCollectTheCash, null, CollectTheCash),
        ["cell"] = (eOpenTheCell, null, OpenTheCell),
        ["vending"] = (eVendingMachine, null, BuyASnack),
        ["fingerprint"] = (eFingerprint, null, panel => HoldForLong(panel.Find("Scanner")!)),
        ["mugshot"] = (eMugshot, null, DressUp),
        ["find_object"] = (eFindTheObject, null, FindTheObject),
        ["prints"] = (eSearchingFingerprint, null, SearchWithTheLens),
        ["cracks"] = (eFillTheCracks, null, SearchWithTheLens),
        ["bomb"] = (eDiffuseExplosive, null, CutTheWires),
        ["blackout"] = (eBlackout, null, FlipTheSwitches),
        ["monster_mirror"] = (eMonsterSpawn, "Loc_2", panel => Wipe(panel.Find("mOverlay_1")!.Get<Image>()!.Bounds)),
    };

    /// <summary>
    /// Field initialisers run before the constructor body, so the test game is set up before the
    /// constructor makes the host. xUnit creates a new instance of the class for each test case,
    /// which gives each case its own game.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();

    /// <summary>
    /// Tests reach the manager through a static instance, so the host has to be made before a test
    /// body runs.
    /// </summary>
    public MiniGameTests() => Content.Get<Template>("MiniTaskHost")!.Make();

    /// <summary>
    /// A new entry in sGames becomes a case of both theories that use this data: the one that wins
    /// twice and the one that checks the touch areas.
    /// </summary>
    public static TheoryData<string> Games => [.. sGames.Keys];

    /// <summary>
    /// Reads the static instance on each access instead of caching it, because the constructor
    /// makes a new host for each test case.
    /// </summary>
    static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;

    public void Dispose() => mGame.Dispose();

    [Theory]
    [MemberData(nameof(Games))]
    public void A_mini_game_is_won_once_and_starts_anew_when_it_opens_again(string game) => WinTwice(game);

    /// <summary>
    /// Plays the same game twice on one host and compares the number of wins with the round. A game
    /// that reports its win twice gives 2 in round 1 and fails, and one that still looks solved
    /// when it reopens fails in round 2.
    /// </summary>
    static void WinTwice(string game)
    {
        var (kind, place, play) = sGames[game];
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        for (var round = 1; round <= 2; round++)
        {
            Host.StartMiniTask(kind, place);
            App.Advance(0.5f);
            play(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
            // Leaves time for closing animations. Nothing here calls Clear, so the active task can
            // only be eNone afterwards if the won game has ended by itself.
            App.Advance(5);
            Assert.Equal(round, won);
            Assert.Equal(eNone, Host.mCurrentActiveMiniTask);
        }
    }

    /// <summary>Players reach for parts that stick out, such as knobs. Parts under a mask don't count, since only a piece of them is visible.</summary>
    [Theory]
    [MemberData(nameof(Games))]
    public void Movable_parts_of_a_mini_game_react_wherever_they_are_visible(string game)
    {
        // The tolerance for a touch beside the area. With an area 100 wide, an edge 85 from its
        // middle lies 35 outside and passes, while one at 95 lies 45 outside and fails.
        const float kFinger = 40;
        Host.StartMiniTask(sGames[game].Kind, sGames[game].Place);
        App.Advance(1.6f);
        foreach (var touch in Host.mQZCurrentMiniTaskDetail!.TaskParentObject!.GetAllBelow<Touch>())
        {
            // Collects the pieces below masks first, so that the next step can leave them out
            // along with pieces that have no sprite and therefore show nothing of their own.
            var hidden = touch.Node.GetAllBelow<Mask>().SelectMany(mask => mask.Node.GetAllBelow<Piece>()).ToHashSet();
            var visible = touch.Node.GetAllBelow<Piece>().Where(part => part.Sprite is not null && !hidden.Contains(part));
            foreach (var part in visible)
            {
                var box = part.Bounds;
                // Only the middles of the four sides are tested, not the corners. A round touch
                // area of radius 50 thus fits a box of 100 by 100, although its corners lie about
                // 21 outside.
                var middle = new Vector2(box.X + box.Width / 2, box.Y + box.Height / 2);
                var left = new Vector2(box.X, middle.Y);
                var right = new Vector2(box.X + box.Width, middle.Y);
                var low = new Vector2(middle.X, box.Y);
                var high = new Vector2(middle.X, box.Y + box.Height);
                foreach (var edge in new[] { left, right, low, high })
                {
                    var beyond = DistanceOutside(touch, edge);
                    Assert.True(beyond < kFinger, $"{part.Node.Name} sticks out of {touch.Node.Name} by {beyond:0}");
                }
            }
        }
    }

    /// <summary>How far a point lies outside the area in which the node takes touches. Negative if it lies inside.</summary>
    static float DistanceOutside(Touch touch, Vector2 point)
    {
        // Works in the local coordinates of the node, so a tilted or scaled node needs no special
        // treatment. The offset moves the area away from the node's origin.
        var fromMiddle = touch.Node.ToLocal(point) - touch.Offset;
        // A positive radius marks a round area. Otherwise Size gives the full width and height of
        // a rectangle, which is why it is halved below.
        if (touch.Radius > 0) return fromMiddle.Length() - touch.Radius;
        var beside = Math.Abs(fromMiddle.X) - touch.Size.X / 2;
        var above = Math.Abs(fromMiddle.Y) - touch.Size.Y / 2;
        // A point is inside only if both values are negative, so the larger one decides. For a
        // size of 100 by 60, the point (70, 10) gives 20 and -20, hence 20. Beyond a corner this
        // is the larger of the two overhangs, not the straight distance.
        return Math.Max(beside, above);
    }

    [Theory]
    [InlineData(eHarpPlay)]
    [InlineData(eCrackTheVault)]
    [InlineData(eDisableTheAlarm)]
    [InlineData(eFingerprint)]
    public void The_applause_continues_after_the_mini_game_panel_has_closed(QZMiniTasks kind)
    {
        // The place matters for eHarpPlay, where sGames uses Loc_1 for the harp and Loc_2 for the
        // gramophone. The table opens the other three kinds without a place.
        Host.StartMiniTask(kind, "Loc_1");
        App.Advance(0.5f);
        Host.PlayAudioClipFor(QZCommonSounds.eTaskCompleteClip);
        // Switches the panel off directly, without Host.Clear. A sound source below the panel
        // would fall silent with it, so the check looks at the one on the sound manager's node.
        Host.mQZCurrentMiniTaskDetail!.TaskParentObject!.Active = false;
        Assert.True(QZ_SoundManager.Instance.Node.Get<SoundSource>()!.IsPlaying);
    }

    [Fact]
    public void The_applause_for_a_joint_repair_continues_when_the_player_lets_go()
    {
        Host.StartMiniTask(eHellsGate, "H_L1");
        App.Advance(0.5f);
        Hand.Press(Hand.MiddleOf(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!.Find("stone")!));
        Host.PlayAudioClipFor(QZCommonSounds.eTaskCompleteClip);
        var heard = QZ_SoundManager.Instance.Node.Get<SoundSource>()!;
        // Remembers the clip itself, since letting go could put another sound on the same source.
        // The source would then still be playing, and only the comparison of clips reveals the
        // change.
        var applause = heard.Clip;
        // The repair is reported while the stone is still pressed, and the release follows a
        // second later. This order makes the release happen after the win.
        GameManager.GetInstance().PublishEvent(new SabotageFixedEvent { TaskId = "S1" });
        App.Advance(1);
        Hand.Release();
        Assert.Same(applause, heard.Clip);
    }

    [Theory]
    [InlineData(eDisableTheAlarm)]
    [InlineData(eFingerprint)]
    public void A_mini_game_shows_a_hesitating_player_where_to_press(QZMiniTasks kind)
    {
        Host.StartMiniTask(kind, locationId: null);
        // The player does nothing for five seconds. The ring must have faded in completely by
        // then, because the alpha is compared with exactly 1.
        App.Advance(5);
        Assert.Equal(1, Host.mQZCurrentMiniTaskDetail!.TaskParentObject!.GetBelow<HintRing>()!.Node.Get<FadeGroup>()!.Alpha);
    }

    /// <summary>A meeting, a death or somebody else's repair may close the panel at any moment.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    [InlineData(1.5f)]
    public void A_mini_game_can_be_closed_at_any_moment_even_while_an_item_is_dragged(float after)
    {
        var closed = 0;
        var isCovered = false;
        Host.OnMiniTaskClosed += () => closed++;
        Host.Covered += covered => isCovered = covered;
        Host.StartMiniTask(eFireplace, locationId: null);
        App.Advance(after);
        var panel = Host.mQZCurrentMiniTaskDetail!.TaskParentObject!;
        Assert.True(isCovered);
        // Presses and moves without releasing, so that the log is still held when Clear closes the
        // panel.
        Hand.Press(panel.Find("Log_0")!.WorldPosition);
        Hand.Move(panel.WorldPosition);
        Host.Clear();
        Assert.False(panel.Active);
        Assert.False(isCovered);
        // The button comes up only after the panel has closed. This late release must not cause a
        // second closing, so the count is checked after it.
        Hand.Release();
        Assert.Equal(1, closed);
        // Plays the same game to its end on the same host, which would fail if the interrupted
        // drag had left a log or the win counter in a wrong state.
        WinTwice("fireplace");
    }

    [Fact]
    public void A_coin_moved_from_bag_to_bag_does_not_pay_the_ghost_on_the_way()
    {
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        Host.StartMiniTask(eGhostBribe, locationId: null);
        App.Advance(0.5f);
        var panel = Host.mQZCurrentMiniTaskDetail!.TaskParentObject!;
        var bags = panel.GetAllBelow<ItemCounterSinkArea>();
        var coin = panel.GetAllBelow<CounterItem>().First(coin => coin.ItemValue == 1).Node;
        // Puts the coin of value 1 into the second bag before the bags are filled, so that the
        // amounts passed by Fill already take it into account.
        Hand.Drag(coin.WorldPosition, bags[1].Node.GetBelow<CircleCollider>()!.Node.WorldPosition);
        // The first bag is exactly full, and the second has one coin too many. While the coin moves, both are full for a moment.
        Fill(bags[0]);
        // The bags now need 0 and -1. Moving the coin of value 1 from the second to the first
        // changes this to -1 and 0, with 0 and 0 for the moment in which it belongs to neither.
        Fill(bags[1], excess: 1);
        Hand.Drag(coin.WorldPosition, bags[0].Node.GetBelow<CircleCollider>()!.Node.WorldPosition);
        // Waits long enough for a win that was wrongly triggered on the way to show up in the
        // count.
        App.Advance(2);
        Assert.Equal((-1, 0, 0), (bags[0].mRequiredItemCount, bags[1].mRequiredItemCount, won));
        // Back on the pile, the coin no longer burdens the first bag. Both bags then need 0 and
        // stay that way, so this time the ghost is paid.
        Hand.Drag(coin.WorldPosition, panel.GetBelow<ItemCounterGameController>()!.Pile.WorldPosition);
        App.Advance(2);
        Assert.Equal(1, won);

        // The required count is what a bag still lacks: 0 means full and a negative number means
        // too much. Adding exactly the missing amount fills the bag, and an excess of 1 leaves it
        // at -1.
        static void Fill(ItemCounterSinkArea bag, int excess = 0) => bag.UpdatedSinkValue(bag.mRequiredItemCount + excess, isCoinAdded: true);
    }

    /// <summary>A meeting, a death or an impatient player may close the panel before its last animation has ended.</summary>
    [Theory]
    [InlineData("dolls")]
    [InlineData("chalices")]
    [InlineData("watering_plants")]
    [InlineData("find_car")]
    public void A_solved_mini_game_counts_even_if_it_closes_before_its_last_animation_ends(string game)
    {
        var (kind, place, play) = sGames[game];
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        Host.StartMiniTask(kind, place);
        App.Advance(0.5f);
        play(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
        // No time passes between the last move of the play method and the closing. The win must
        // therefore not depend on an animation running to its end.
        Host.Clear();
        Assert.Equal(1, won);
    }

    [Fact]
    public void A_fireplace_game_that_is_closed_early_does_not_win_the_next_mini_game()
    {
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        Host.StartMiniTask(eFireplace, locationId: null);
        App.Advance(0.5f);
        FeedTheFire(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
        // All five logs lie in the fire, but the win is still pending. Unlike the games in the
        // test above, this one gives up its win when it is closed now.
        Host.Clear();
        Host.StartMiniTask(eTvRemote, locationId: null);
        // Gives anything left over from the fireplace time to act. It would either raise the count
        // or end the TV game, and the tuple checks both.
        App.Advance(2);
        Assert.Equal((0, eTvRemote), (won, Host.mCurrentActiveMiniTask));
    }

    [Fact]
    public void A_player_in_a_mini_game_sees_the_pets_warning_of_a_hunter()
    {
        Host.StartMiniTask(eTvRemote, locationId: null);
        App.Advance(0.5f);
        // The mark is looked up below the host, not below the panel of the game. The sequence on,
        // off, on shows that it can return after it was hidden.
        var mark = Host.Node.Find("HunterMark")!;
        foreach (bool isNear in new[] { true, false, true })
        {
            Host.WarnOfHunter(isNear);
            App.Advance(0.5f);
            Assert.Equal(isNear, mark.IsActive);
        }
    }

    [Fact]
    public void A_knife_that_slides_back_to_its_place_cannot_be_dropped()
    {
        Host.StartMiniTask(eKnifeSort, locationId: null);
        App.Advance(1.5f);
        var items = Host.mQZCurrentMiniTaskDetail!.TaskParentObject!.GetAllBelow<MatchItem>();
        var knife = items.First(IsLoose);
        var slot = SlotFor(knife, items);
        // Stored before the first drag, because the knife's own position changes while it moves
        // and slides back.
        var home = knife.Node.WorldPosition;
        // Lets go 40 units above the knife's place, away from the slot, which sends the knife
        // back. The second drag starts at once, while it is still sliding, and would fit it into
        // the slot if it could be grabbed.
        Hand.Drag(home, home + new Vector2(0, 40), steps: 2);
        Hand.Drag(home, slot.Node.WorldPosition, steps: 4);
        Assert.False(knife.IsFittedInPlaced);
    }

    static void TurnTheTap(Node panel)
    {
        var wheel = panel.Find("handle")!;
        var middle = wheel.WorldPosition;
        // One whole turn fills the tank. The game rounds the level in the same way.
        var wantedAngle = MathF.Round(panel.Get<RWGamePlayController>()!.RequiredWaterLevel, 2) * 360;
        // For a level of 0.456, the rounded value 0.46 gives an angle of 165.6 degrees. The steps
        // of 5 end at 165, and the trembling then swings between 166.6 and 164.6, so the level has
        // to count as reached despite small movements to both sides.
        Hand.Press(middle + new Vector2(0, 150));
        for (var angle = 0f; angle < wantedAngle; angle += 5) Turn(angle);
        // A hand that holds the wheel may tremble.
        for (var i = 0; i < 40; i++) Turn(wantedAngle + (i % 2 == 0 ? 1 : -1));
        Hand.Release();

        void Turn(float angle) => Hand.Move(Hand.PointOnCircle(middle, 150, angle), steps: 1);
    }

    static void LightTheCandles(Node panel)
    {
        var match = panel.Find("MatchStick")!;
        // Takes the match by its head, which then stays under the pointer.
        Hand.Press(match.WorldPosition + new Vector2(112, 66));
        // The match must light before it leaves the striking surface.
        Hand.Move(panel.Find("striker")!.WorldPosition);
        // Draws the match 100 units across the striker. The button stays down from here until the
        // last candle burns, since a release would drop the match.
        Hand.Move(panel.Find("striker")!.WorldPosition + new Vector2(100, 0));
        Assert.True(match.Get<QZ_MiniTasks.Candles.CLMatch>()!.IsMatchStickLit);
        // The candles can only be lit from the middle outwards.
        foreach (var i in (int[])[2, 1, 3, 0, 4])
        {
            Hand.Move(panel.Find($"candle_{i}")!.WorldPosition + new Vector2(0, 20));
            App.Advance(1);
        }
        Hand.Release();
    }

    /// <summary>
    /// Returns right after the last log without waiting. The test that closes the fireplace early
    /// relies on this, so a pause at the end would let the game be won there.
    /// </summary>
    static void FeedTheFire(Node panel)
    {
        var fire = Hand.MiddleOf(panel.Find("fire")!);
        for (var i = 0; i < 5; i++) Hand.Drag(panel.Find($"Log_{i}")!.WorldPosition, fire);
    }

    /// <summary>Holds the node until the room reports the repair, as if a friend held the other one.</summary>
    static void HoldWithAFriend(Node node)
    {
        Hand.Press(Hand.MiddleOf(node));
        // Stands in for the message from the room and has to arrive while the node is still
        // pressed.
        GameManager.GetInstance().PublishEvent(new SabotageFixedEvent { TaskId = "S1" });
        Hand.Release();
    }

    static void TapTheCircles(Node panel)
    {
        // Lets the first circle begin to pulse. If none is translucent in a later round, First
        // throws and the test stops at that circle.
        App.Advance(2);
        for (var i = 0; i < 5; i++)
        {
            // The circle to tap is translucent while it pulses. The others are hidden, or opaque once they were tapped.
            var lit = panel.GetAllBelow<MSIndividualCircle>().First(circle => circle.Node.Get<Image>()!.Alpha is > 0 and < 1);
            Hand.Tap(lit.Node, rest: 1);
        }
    }

    /// <summary>Moves over the whole layer in rows, beginning in the lower left corner.</summary>
    static void Wipe(Box layer)
    {
        // Presses slightly inside the corner so that the touch surely lands on the layer.
        Hand.Press(new(layer.X + 5, layer.Y + 5));
        // Rows lie 40 apart, beginning 20 above the lower edge. A layer 200 high gets rows at 20,
        // 60, 100, 140 and 180, so no point is more than 20 from a row. The way back to the left
        // runs slanted to the start of the next row.
        for (var y = layer.Y + 20; y < layer.Y + layer.Height; y += 40)
        {
            Hand.Move(new(layer.X, y), steps: 3);
            Hand.Move(new(layer.X + layer.Width, y), steps: 3);
        }
        Hand.Release();
    }

    static void CountTheCoins(Node panel)
    {
        foreach (var bag in panel.GetAllBelow<ItemCounterSinkArea>())
        {
            // Stops when the bag is full, or after 12 coins, so that a bag that refuses its coins
            // ends in a failed test instead of an endless loop.
            for (var i = 0; i < 12 && bag.mRequiredItemCount > 0; i++)
            {
                // Read anew for each coin, since coins that went into a bag have left the pile.
                var pile = panel.GetBelow<ItemCounterGameController>()!.Pile.GetAllBelow<CounterItem>();
                var fitting = pile.Where(coin => bag.Takes(coin.mItemType) && coin.ItemValue <= bag.mRequiredItemCount);
                // Takes the largest coin that still fits, so the bag is never overfilled. With 8
                // missing and coins of 5, 2, 2 and 1, it takes 5, 2 and 1. If no coin fits, MaxBy
                // returns null and the next line throws.
                var largest = fitting.MaxBy(coin => coin.ItemValue)!;
                Hand.Drag(largest.Node.WorldPosition, bag.Node.GetBelow<CircleCollider>()!.Node.WorldPosition);
                // The count of the bag must be up to date before the loop checks it again.
                App.Advance(0.6f);
            }
        }
    }

    static void RepeatTheMelody(Node panel)
    {
        foreach (var harpString in Listen(panel)) Hand.Tap(harpString);
    }

    /// <summary>Waits for the melody, and returns the strings in the order in which they are played.</summary>
    internal static List<Node> Listen(Node panel)
    {
        var strings = panel.GetAllBelow<HPHarpString>();
        var heard = new List<Node>();
        // Looks every tenth of a second, for at most ten seconds, until three strings were heard.
        // If the time runs out, the list is shorter.
        for (var i = 0; i < 100 && heard.Count < 3; i++)
        {
            App.Advance(0.1f);
            // A string changes its colour while it sounds.
            var sounding = Array.Find(strings, one => one.Node.GetBelow<Skeleton>()!.Color.R < 0.75f)?.Node;
            // A string sounds for several looks but counts once: A, A, none, B, B, A gives A, B,
            // A. For the same reason, a string played twice in a row would be heard as one.
            bool isNew = sounding is not null && heard.LastOrDefault() != sounding;
            if (isNew) heard.Add(sounding!);
        }
        // Lets the last note fade before the caller taps the strings.
        App.Advance(1);
        return heard;
    }

    /// <param name="way">1 for clockwise, -1 for anticlockwise.</param>
    static void Wind(Node crank, int way = 1)
    {
        var middle = crank.WorldPosition;
        Hand.Press(middle + new Vector2(0, 120));
        // Makes 120 steps of 30 degrees, which is just short of ten turns. The factor way mirrors
        // the angle for the other direction.
        for (var angle = 0f; angle < 3600; angle += 30) Hand.Move(Hand.PointOnCircle(middle, 120, way * angle), steps: 1);
        Hand.Release();
    }

    static void SolveThePuzzle(Node panel)
    {
        foreach (var piece in panel.GetAllBelow<PPPuzzlePiece>())
            Hand.Drag(piece.Node.WorldPosition, panel.Find($"holder{piece.PuzzlePieceId}")!.WorldPosition);
    }

    static void NestTheDolls(Node panel)
    {
        // Goes from the smallest doll to the largest and drops them all at the middle of the
        // panel.
        foreach (var doll in panel.GetAllBelow<RD_DollBehaviour>().OrderBy(doll => doll.Size))
        {
            Hand.Drag(doll.Node.WorldPosition, panel.WorldPosition);
            App.Advance(0.3f);
        }
    }

    static void FindTheOddOne(Node panel)
    {
        App.Advance(1);
        // Single also checks the puzzle itself: it throws if there is no odd cell or more than
        // one.
        Hand.Tap(panel.GetAllBelow<OO_Content>().Single(cell => cell.IsOddOne).Node);
    }

    static void SortThem(Node panel)
    {
        App.Advance(0.5f);
        // The array holds both the loose items and their slots, which are of the same type and
        // share an mItemId. Only the tilt tells them apart.
        var items = panel.GetAllBelow<MatchItem>();
        foreach (var loose in items.Where(IsLoose)) Hand.Drag(loose.Node.WorldPosition, SlotFor(loose, items).Node.WorldPosition);
    }

    /// <summary>Whether an item still has to be sorted. Such items are tilted, and the slots for them are not.</summary>
    static bool IsLoose(MatchItem item) => item.Node.Angle != 0;

    static MatchItem SlotFor(MatchItem loose, MatchItem[] items) => items.Single(slot => !IsLoose(slot) && slot.mItemId == loose.mItemId);

    static void TuneTheTv(Node panel)
    {
        // Types the shown channel digit by digit, so "42" taps the key labelled 4 and then the key
        // labelled 2. Children without a label are passed over.
        var keys = panel.Find("mRemoteButtonHolder")!.Children;
        foreach (var digit in panel.Find("mChannelNumberText")!.Get<Label>()!.Text)
            Hand.Tap(Array.Find(keys, key => key.GetBelow<Label>()?.Text == $"{digit}")!);
    }

    static void FillTheGaps(Node panel)
    {
        // Holds the letters of the word rows as well as the loose tiles. The prefix of the node's
        // name tells which is which, and LetterId pairs a gap with its tile.
        var letters = panel.GetAllBelow<MLLetter>();
        foreach (var gap in letters.Where(IsGap))
        {
            var tile = letters.Single(letter => letter.Node.Name.StartsWith("tile", StringComparison.Ordinal) && letter.LetterId == gap.LetterId);
            Hand.Drag(tile.Node.WorldPosition, gap.Node.WorldPosition);
        }

        // A letter named row1 counts as a gap while its child row1_normal is switched off, that
        // is, while the letter isn't shown.
        static bool IsGap(MLLetter letter) =>
            letter.Node.Name.StartsWith("row", StringComparison.Ordinal) && !letter.Node.Find(letter.Node.Name + "_normal")!.Active;
    }

    static void HoldForLong(Node panel)
    {
        Hand.Press(panel.WorldPosition);
        App.Advance(8);
        Hand.Release();
    }

    static void Spray(Node panel)
    {
        App.Advance(1.5f);
        Wipe(panel.Find("CameraLayer")!.Get<Image>()!.Bounds);
    }

    static void FindThem(Node panel)
    {
        App.Advance(1.5f);
        const float kLongestDrag = 350;
        var ground = panel.Find("Ground")!;
        // Only the game in which three figures have to be found has a counter.
        var wantedCount = panel.Find("PlayerCounterText") is null ? 1 : 3;
        // What has to be found comes last among the children.
        foreach (var special in ground.Children.TakeLast(wantedCount))
        {
            for (var i = 0; i < 9; i++)
            {
                // All positions are read again in each round, because the ground moves everything
                // that stands on it.
                var crosshair = panel.WorldPosition;
                // The middle of a car or figure is 40 units above its position.
                var target = special.WorldPosition + new Vector2(0, 40);
                // Points from the target to the crosshair, so dragging the ground along it brings
                // the target there. From 800 units away, two drags of 350 leave 100, and a tap
                // covers the rest. After nine rounds the loop gives up, and the missing win fails
                // the test.
                var toCrosshair = crosshair - target;
                if (toCrosshair.Length() <= 20) break;
                // A click on a near target brings it below the crosshair. For others, the ground has to be dragged.
                if (toCrosshair.Length() < 300) Hand.Tap(target);
                else Hand.Drag(crosshair, crosshair + toCrosshair * Math.Min(1, kLongestDrag / toCrosshair.Length()));
                App.Advance(0.4f);
            }
            // The target now rests below the crosshair. No further input follows, so time alone
            // has to make it count as found.
            App.Advance(2);
        }
    }

    static void CrackTheVault(Node panel)
    {
        for (var i = 0; i < 2; i++)
        {
            // Exactly one dial may be free at a time, or Single throws. The second becomes free
            // after the first has reached its mark and the pause below has passed.
            var dial = panel.GetAllBelow<CV_RotatingDail>().Single(dial => dial.CanRotate);
            var middle = dial.Node.WorldPosition;
            Hand.Press(middle + new Vector2(0, 170));
            // The dial can no longer be turned once it has reached its mark.
            for (var angle = 0f; dial.CanRotate && angle < 800; angle += 8) Hand.Move(Hand.PointOnCircle(middle, 170, angle), steps: 1);
            Hand.Release();
            App.Advance(1.5f);
        }
        // The vault has to open before the cash can be dragged. The help text is searched in all
        // scenes, and the check runs each time the vault is played.
        App.Advance(2.5f);
        Assert.Contains(Scenes.FindAll<Label>(), help => help.Text == "Drag it into the bag!");
        Hand.Drag(panel.Find("Cash")!.WorldPosition, Hand.MiddleOf(panel.Find("DropBag")!));
    }

    static void PickTheLock(Node panel)
    {
        App.Advance(1.5f);
        var bars = panel.GetAllBelow<LP_LockBar>();
        foreach (var bar in bars)
        {
            // The press goes to the middle of the panel, not to the bar. The bar rises from below
            // while the button is held, and the release stops it.
            Hand.Press(panel.WorldPosition);
            // The target band lies around a height of 0.
            for (var i = 0; i < 200 && bar.Node.Position.Y < -10; i++) App.Advance(1 / 60f);
            // The loop has ended at the first frame in which the bar stands at -10 or higher, or
            // after 200 frames, which are about 3.3 seconds.
            Hand.Release();
            App.Advance(1.8f);
        }
    }

    static void SilenceTheAlarm(Node panel)
    {
        foreach (var light in panel.GetAllBelow<DAAlarmLights>())
        {
            // Waits until the moving bar has just reached the light, so that it is still there when the mouse arrives.
            for (var i = 0; i < 50 && light.mState == AlarmLightState.Active; i++) App.Advance(1 / 30f);
            // If the light was already active, the loop above let that phase pass, since too
            // little of it might be left. This one waits up to about 17 seconds for the next phase
            // to begin.
            for (var i = 0; i < 500 && light.mState != AlarmLightState.Active; i++) App.Advance(1 / 30f);
            // The bar has moved on before a slow finger lifts. The press must count nevertheless.
            Hand.Press(Hand.MiddleOf(light.Node.GetBelow<Touch>()!.Node));
            App.Advance(0.6f);
            Hand.Release();
        }
    }

    static void CollectTheCash(Node panel)
    {
        App.Advance(0.5f);
        // Drags only the bundles of type eCash and leaves other things in the locker.
        foreach (var bundle in panel.GetAllBelow<CCCashBundle>().Where(bundle => bundle.BundleType == LockerItems.eCash))
            Hand.Drag(bundle.Node.WorldPosition, Hand.MiddleOf(panel.Find("CashDropArea")!));
    }

    static void OpenTheCell(Node panel)
    {
        App.Advance(2);
        Type(panel, CodeOfCell(panel));
    }

    /// <summary>The code of the required cell, whose label reads "B&lt;color=…&gt;code&lt;/color&gt;".</summary>
    internal static string CodeOfCell(Node panel)
    {
        var label = panel.GetAllBelow<Label>().Single(label => label.Text.StartsWith("B<", StringComparison.Ordinal));
        // Splitting at the angle brackets gives B, the opening tag, the code and the closing tag
        // in this order, so the code has index 2.
        return label.Text.Split('>', '<')[2];
    }

    static void BuyASnack(Node panel)
    {
        // The wanted item and the one in the rack are separate nodes, so they are matched by name.
        // The label of the rack then holds the code to type.
        var wanted = panel.Find("RequiredItemHolder")!.GetBelow<VMRackItem>()!.Node.Name;
        var rack = panel.GetAllBelow<VMRackItemHolder>().Single(rack => rack.mItemInRack.Node.Name == wanted);
        // Types the code on the keyboard, after deleting a wrong letter.
        var code = rack.Node.GetBelow<Label>()!.Text.Select(sign => $"{sign}");
        string[] keys = ["C", "Backspace", .. code, "Enter"];
        foreach (var key in keys)
        {
            // Time passes between pressing and releasing, so that the game sees the key go down.
            // For a code of A3, the keys are C, Backspace, A, 3 and Enter.
            InputQueue.Post(new(InputKind.KeyDown, Text: key));
            App.Advance(0.1f);
            InputQueue.Post(new(InputKind.KeyUp, Text: key));
        }
        // An impatient player presses the button once more.
        Hand.Tap(panel.Find("EnterBtn")!);
    }

    /// <summary>Types a code on the keypad of the panel.</summary>
    internal static void Type(Node panel, string code)
    {
        foreach (var digit in code)
        {
            // Finds the key by its value and taps the touch area below it, since the key's own
            // node need not be the one that takes touches.
            var key = panel.GetAllBelow<PadKey>().Single(key => key.Value == $"{digit}");
            Hand.Tap(key.Node.GetBelow<Touch>()!.Node);
        }
    }

    static void DressUp(Node panel)
    {
        for (var stage = 0; stage < 3; stage++)
        {
            var name = panel.Find("HatName")!.Get<Label>()!;
            // The label is empty until the next item is announced. Waits for that for up to ten
            // seconds.
            for (var i = 0; i < 100 && name.Text == ""; i++) App.Advance(0.1f);
            var item = panel.GetAllBelow<MSCharacter>().Single(item => item.Name == name.Text);
            // A tap works as well as a drag.
            if (stage == 1) Hand.Tap(item.Node);
            else Hand.Drag(item.Node.WorldPosition, Hand.MiddleOf(panel.Find("HatDropArea")!));
            // Gives the label time to change. If it still showed the old name, the next stage
            // wouldn't wait and would pick the same item again.
            App.Advance(1.2f);
        }
    }

    static void FindTheObject(Node panel)
    {
        // The wanted thing is recognised by having the same sprite as the target picture, and only
        // one thing may have it.
        var wanted = panel.Find("TargetImage")!.Get<Image>()!.Sprite;
        Hand.Tap(panel.Find("Objects")!.Children.Single(thing => thing.Get<Image>()!.Sprite == wanted));
    }

    static void SearchWithTheLens(Node panel)
    {
        App.Advance(3);
        var lens = panel.Find("Filter")!;
        for (var i = 1; i <= 4; i++)
        {
            // The lens stays where it was dropped, so each drag begins at its current position. It
            // then rests on the print for two seconds.
            Hand.Drag(lens.WorldPosition, panel.Find($"Print{i}")!.WorldPosition);
            App.Advance(2);
        }
    }

    static void CutTheWires(Node panel)
    {
        for (var i = 1; i <= 3; i++)
        {
            // The signs Required1 to Required3 set the order of the cuts. The icon with the same
            // sprite gives the number of the wire, from 0 to 3.
            var sign = panel.Find($"Required{i}")!.Get<Image>()!.Sprite;
            var wire = Enumerable.Range(0, 4).Single(wire => panel.Find($"Icon{wire}")!.Get<Image>()!.Sprite == sign);
            var middle = panel.Find($"Wire{wire}")!.WorldPosition + new Vector2(0, -138);
            // Cuts with a level stroke of 120 units that begins on one side of the wire and ends
            // on the other, 138 units below the wire's position.
            Hand.Drag(middle - new Vector2(60, 0), middle + new Vector2(60, 0), steps: 4);
            App.Advance(0.7f);
        }
    }

    static void FlipTheSwitches(Node panel)
    {
        for (var i = 0; i < 5; i++)
        {
            var place = panel.Find($"Switch{i}")!.WorldPosition;
            // A switch is flipped by dragging it 100 units upwards, not by a tap.
            Hand.Drag(place, place + new Vector2(0, 100));
        }
    }
}
