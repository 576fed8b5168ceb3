/*
 * Builds a match in memory as a room would describe it, opens the game scene on top of it, and
 * checks what the local player then sees and can do. Matches with hidden roles go through
 * ComeBack, rounds of the Playground and the island through OpenRound or its shortcut OpenBridge;
 * one test about island results sets up its own room. The room must be stored in GameManager
 * before the scene loads, because the scene starts from it. Afterwards a test typically changes
 * the same room objects in place, publishes an event where one is needed, lets time pass with
 * App.Advance and reads the scene. GameManager, UIManager and the scene are shared singletons, so
 * the setup is repeated for each test case and undone by Dispose.
 */
using Engine;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;
using Tarsel;
using Tarsel.Analytics;
using VelMora.Core;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Client.Tests;

/// <summary>Tests matches whose scene opens with a given state of the room, as when a player rejoins.</summary>
public sealed class ReturnTests : IDisposable
{
    /// <summary>Id of the other player in the matches that <see cref="ComeBack"/> opens. Some tests add more players.</summary>
    const string kOther = "other";

    /// <summary>
    /// A field initializer runs before the constructor body, so BeforeTest has finished when the
    /// constructor first touches GameManager. xUnit creates a new instance for each test case,
    /// including each InlineData row, so no two cases share this object.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();

    public ReturnTests()
    {
        LocalStorage.InitializeProvider();
        var game = GameManager.GetInstance();
        // The same id as that of the player whom ComeBack and OpenRound mark with IsMe. If the two
        // differed, the profile and the room would disagree about who the local player is.
        game.GetMyProfile().OstraEngineId = "me";
        game.configData = new GameConfigData();
        Tarsel.Chat.ChatManager.Init(new Tarsel.Chat.ChatEventManager());
        // Comes last, when the storage, the profile, the configuration and the chat are in place.
        TestGame.Boot();
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// The test performs no hiding itself. The stored position with hiddenAtId "1" is the only sign
    /// that the player is hidden, so both the manager and the figure must derive their state from
    /// it while the scene opens.
    /// </summary>
    [Fact]
    public void A_rejoining_player_is_still_in_the_hiding_place_and_can_leave_it()
    {
        var figure = ComeBack(GameMode.HIDE_N_SEEK, InHidingPlace);
        Assert.True(HiddenManager.Instance!.isHidden);
        Assert.Equal(PlayerState.HideIn, figure.pCurrPlayerState);
        // ComeBack lets two seconds pass after the start, so the animation of climbing in must be
        // over by now, and only the resulting state may remain.
        Assert.False(figure.isHideInAminEnable);
        // The player also stays there when somebody else joins.
        GameManager.GetInstance().PublishEvent(new PlayerJoinedEvent { Id = "watcher" });
        // No time passes between the event and this check, so it covers what the handlers of the
        // event do immediately.
        Assert.Equal(PlayerState.HideIn, figure.pCurrPlayerState);
    }

    /// <summary>
    /// Starting from the exit of place 0, the nearest free place is place 0 itself, so a hider gets
    /// exactly that exit back, while a seeker gets null. Once the place is occupied, a hider must
    /// get another answer. For a seeker the last check holds as long as the answer stays null.
    /// </summary>
    [Theory]
    [InlineData(Protocol.Rooms.PlayerRole.PUMBLE, true)]
    [InlineData(Protocol.Rooms.PlayerRole.DEVIL, false)]
    public void Hiders_are_led_to_the_nearest_free_hiding_place_but_seekers_are_not(Protocol.Rooms.PlayerRole role, bool isLed)
    {
        ComeBack(GameMode.HIDE_N_SEEK, sHall);
        // The role changes after the scene has opened, so RefugeFrom must look at the current role
        // when it is called.
        GameManager.GetInstance().GameData.GetMyPlayer()!.PlayerRole = role;
        var nearest = HiddenManager.Instance!.Places[0];
        Assert.Equal(isLed ? nearest.trExitLocation : null, HiddenManager.Instance.RefugeFrom(nearest.trExitLocation));
        nearest.MarkOccupied(GameManager.GetInstance().GameData.GetMyPlayer()!);
        Assert.NotEqual(nearest.trExitLocation, HiddenManager.Instance.RefugeFrom(nearest.trExitLocation));
    }

    [Fact]
    public void After_a_rejoin_the_rooms_of_the_map_have_sounds_again()
    {
        // No panel covered the map when the connection was lost.
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        // The canvas mode has to be set before this call, since the test is about a scene that
        // opens while the mode already says that the map is uncovered. An enabled Listener on the
        // player's own figure is what the test takes as proof of sound.
        var figure = ComeBack(GameMode.MURDER_MYSTERY, sHall);
        Assert.True(figure.Node.Get<Listener>() is { Enabled: true });
    }

    /// <summary>
    /// The scene opens with the player hidden. Then the room reports a position without hiddenAtId,
    /// which means that the player is out in the open. The refresh has to end the hiding on the
    /// client, or the figure would ignore its steering.
    /// </summary>
    [Fact]
    public void A_player_forced_out_of_a_hiding_place_while_disconnected_can_walk_on()
    {
        var figure = ComeBack(GameMode.HIDE_N_SEEK, InHidingPlace);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.Position = sHall;
        game.PublishEvent(new FullStateRefreshEvent());
        // Leaves time for the figure to come out before it is steered.
        App.Advance(3);
        // Guide supplies the direction in which the figure should walk, here to the right. If
        // pMoveDirection takes over the same vector, nothing blocks the movement any more.
        figure.Guide = () => System.Numerics.Vector2.UnitX;
        App.Advance(0.1f);
        Assert.False(HiddenManager.Instance!.isHidden);
        Assert.Equal(System.Numerics.Vector2.UnitX, figure.pMoveDirection);
    }

    /// <summary>
    /// A search stops the figure although Guide keeps pointing to the right. The refresh has to
    /// lift that stop, because the end of the search that would normally do so may have got lost
    /// with the connection.
    /// </summary>
    [Fact]
    public void A_seeker_whose_search_was_cut_short_by_a_disconnection_can_walk_on()
    {
        var figure = ComeBack(GameMode.HIDE_N_SEEK, sHall);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        figure.UpdateHero();
        figure.Guide = () => System.Numerics.Vector2.UnitX;
        figure.DevilSearching(HiddenManager.Instance!.Places[0]);
        App.Advance(0.1f);
        // Proves that the search really holds the figure. Without this check, the last one would
        // also pass if the search had never blocked anything.
        Assert.Equal(default, figure.pMoveDirection);
        game.PublishEvent(new FullStateRefreshEvent());
        App.Advance(0.1f);
        Assert.Equal(System.Numerics.Vector2.UnitX, figure.pMoveDirection);
    }

    /// <summary>
    /// ComeBack sets no role, and the screen announces a pumble at first. Waiting for that title
    /// before the role changes makes sure that the screen is already open, so that the second wait
    /// tests an update and not the first display.
    /// </summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY)]
    [InlineData(GameMode.HIDE_N_SEEK)]
    public void A_player_who_replaces_a_devil_is_shown_the_new_role(GameMode mode)
    {
        // With MATCH_INIT the match is still at the presentation of the roles, which is why the
        // role screen can be found right after the scene has opened.
        ComeBack(mode, sHall, status: GameStatus.MATCH_INIT);
        Label header = UIManager.Instance.GetScreen<PlayerRoleInfoUI>(ScreenId.RoleRevealScreenId)!.Node.Find("Title")!.Get<Label>()!;
        TestGame.Until(() => header.Text == QZ_UI_Screen_Strings.YOU_ARE_PUMBLE);
        GameManager.GetInstance().GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        GameManager.GetInstance().PublishEvent(new FullStateRefreshEvent());
        TestGame.Until(() => header.Text == QZ_UI_Screen_Strings.YOU_ARE_DEVIL);
    }

    [Fact]
    public void The_name_of_a_player_behind_a_prisoner_is_above_the_prisoners_sign()
    {
        // The prisoner stands 0.1 units lower than the local player and is therefore drawn in
        // front. Both flags are set so that the plate with the remaining time appears above the
        // prisoner, which is checked below before its height is used.
        var me = ComeBack(GameMode.COPS_N_ROBBERS, sHall, prepareOther: prisoner =>
        {
            prisoner.IsCaptured = prisoner.IsInvincible = true;
            prisoner.Avatar = new() { DisplayName = "Mopsy" };
            prisoner.Position = At(sHall.GetPosX(), sHall.GetPosY() - 0.1f);
        });
        me.Player!.Avatar!.DisplayName = "Sizzle";
        // The name was changed after the scene had opened, so the label has to be filled again.
        me.DisplayName();
        App.Advance(2);
        var sign = GameManager.GetInstance().GetClassicFigure(kOther)!.Node.Find("CooldownPlate")!;
        Assert.True(sign.IsActive);
        float signTop = sign.Get<Image>()!.Bounds.High.Y;
        // The lower edge of the name may lie between 0.01 below and 0.5 above the top of the sign.
        // The first limit allows for rounding, the second keeps the name near its owner.
        Assert.InRange(me.NameLabel.Bounds.Y, signTop - 0.01f, signTop + 0.5f);
    }

    /// <summary>A room that refuses a movement sends the position that the player really has.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_running_player_is_moved_back_by_a_refusal_but_not_by_three_seconds_of_silence(bool isRefused)
    {
        var figure = ComeBack(GameMode.COPS_N_ROBBERS, sHall);
        var me = GameManager.GetInstance().GameData.GetMyPlayer()!;
        figure.Guide = () => System.Numerics.Vector2.UnitX;
        bool isPutBack = false;
        // Thirty steps of 0.1 s are the three seconds of silence. In the other case, the room
        // sends the starting point anew before each step.
        for (int i = 0; i < 30; i++)
        {
            // The client recognises an update from the room by the new object, even if the position is the same.
            if (isRefused) me.Position = At(sHall.GetPosX(), sHall.GetPosY());
            float before = figure.Node.WorldPosition.X;
            App.Advance(0.1f);
            // Walking only increases X here, so a drop of more than 0.5 within one step must be a
            // correction. For example, a move from -0.9 back to -1.5 is a change of -0.6 and
            // counts. The flag keeps its value once it is set, as one correction in any step is
            // enough.
            isPutBack |= figure.Node.WorldPosition.X < before - 0.5f;
        }
        Assert.Equal(isRefused, isPutBack);
    }

    [Fact]
    public void A_rejoining_player_is_still_in_the_maze()
    {
        // The local player is listed in ForPlayers and stands at a position inside the maze, so
        // the maze must be visible as soon as the scene is open.
        var me = ComeBack(GameMode.MURDER_MYSTERY, InMaze, new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = ["me"] });
        Assert.True(Scenes.Find<MazeManagerScript>()!.IsMazeShown);
        // A finishing time other than the default marks the player as through, while the maze
        // itself is still running for the room.
        GameManager.GetInstance().GameData.GetMyPlayer()!.MazeFinishedAt = 1;
        App.Advance(0.1f);
        // Behind the finish, players stand close together. Those who stand up to two units lower must still be drawn behind the local player.
        const float maxDistanceBelow = 2, tolerance = 1;
        // This is how far the skeleton is moved back in the drawing order. It must lie between 2
        // and 3: a smaller value would let a player two units lower cover the local one, a larger
        // one would shift the figure more than needed.
        float sortedLowerBy = me.Node.GetBelow<Skeleton>()!.SortBelow;
        Assert.InRange(sortedLowerBy, maxDistanceBelow, maxDistanceBelow + tolerance);
    }

    /// <summary>
    /// The dead player is not among the runners in ForPlayers, yet the room moves them into the
    /// maze as well. The first half checks this jump, the second half that the ghost then keeps up
    /// with a runner without being steered.
    /// </summary>
    [Fact]
    public void A_ghost_flies_along_while_the_living_run_through_the_maze()
    {
        var figure = ComeBack(GameMode.MURDER_MYSTERY, sHall, new() { MazeStatus = MazeStatus.AVAILABLE }, isDead: true);
        var game = GameManager.GetInstance();
        game.GameData.Game!.MazeState = new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = [kOther] };
        game.GameData.GetMyPlayer()!.Position = InMaze;
        game.PublishEvent(new MazeStateUpdatedEvent());
        // The figure must stand exactly at the new position after half a second, so it is put
        // there and does not float across the map from the hall.
        App.Advance(0.5f);
        Assert.Equal(PlaceOf(InMaze), figure.Node.WorldPosition);
        Assert.True(Scenes.Find<MazeManagerScript>()!.IsMazeShown);
        // A ghost that nobody steers follows the runners.
        game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        // The runner goes from (-3, 60) to (1, 64), about 5.7 units away from the ghost. To be
        // within 2 units after three seconds, the ghost must have moved a good part of the way.
        game.GetClassicFigure(kOther)!.UpdatePlayerPosition(At(1, 64));
        for (int i = 0; i < 30; i++) App.Advance(0.1f);
        Assert.InRange(System.Numerics.Vector2.Distance(new(1, 64), figure.Node.WorldPosition), 0, 2);
    }

    [Theory]
    [InlineData(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE)]
    [InlineData(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND)]
    public void A_rejoining_player_stands_on_the_same_pane_of_the_glass_bridge_and_can_jump_on(GameMode mode, GameMap map)
    {
        // Indexes of the rows count from 0, so CellIndex 2 is the third row and the next jump goes
        // to index 3. The active "Up" node shows that the player can choose a pane at once.
        OpenBridge(mode, map, GameStatus.IN_PROGRESS, new() { CellIndex = 2, TileIndex = 0 });
        var bridge = (GBInGameManagerScript)SquidRound.Current!;
        Assert.Equal(3, bridge.NextCellIndex);
        Assert.True(bridge.Node.Find("Up")?.IsActive);
    }

    [Fact]
    public void A_player_who_fell_while_disconnected_stands_before_the_glass_bridge()
    {
        // The player was on the upper pane of the third row, in which only the lower one ("B") holds.
        OpenBridge(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_PROGRESS, new() { CellIndex = 2, TileIndex = 0 },
            new() { glassBridge = ["T", "T", "B", "?", "?", "?", "?", "?", "?", "?"] });
        var bridge = (GBInGameManagerScript)SquidRound.Current!;
        // The stored tile 0 is the upper pane, but the entry with index 2 says that the lower one
        // holds. The stored position is therefore not taken over, and the next row is 0 instead of
        // 3, as at the beginning.
        Assert.Equal(0, bridge.NextCellIndex);
        Assert.True(bridge.Node.Find("Up")?.IsActive);
    }

    /// <summary>
    /// The connection lives longer than a round and remembers what was last sent about the player.
    /// The crack is reported before the new round opens, and the next message of that round must
    /// not carry the elimination along.
    /// </summary>
    [Fact]
    public void A_cracked_biscuit_is_forgotten_in_the_next_round()
    {
        var connection = GameManager.GetInstance().SFS;
        connection.RelayHoneyCombStatusData(PlayerCustomData.HONEYCOMB_CRACKED, ShapeID: 0);
        OpenBridge(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, mine: new());
        // Each change sends all data of the player again.
        connection.IsMovingSetData(true);
        // Assert.False also fails on null, so this line demands that data has really been sent,
        // and not just that no elimination is found.
        Assert.False(connection.SentCustomData?.IsEliminatedCurrentGame);
    }

    [Fact]
    public void The_glass_bridge_that_opened_while_the_game_was_minimised_has_its_start_button()
    {
        // The scene opens before the start, and the room changes to IN_PROGRESS afterwards. The
        // client gets only a full refresh, not the message about the new status.
        var room = OpenBridge(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.READY_TO_GO, mine: new());
        Assert.False(CanStart());
        room.GameStatus = GameStatus.IN_PROGRESS;
        GameManager.GetInstance().PublishEvent(new FullStateRefreshEvent());
        // No time passes after the event, so the button must appear while the refresh is being
        // handled.
        Assert.True(CanStart());

        // The stage is looked up at each call, and a missing "Start" node counts as no button,
        // just like an inactive one.
        static bool CanStart() => SquidRound.Current!.Node.Find("Start") is { IsActive: true };
    }

    /// <summary>
    /// The client jumps on its own to the row with index 3, but the stored CellIndex stays at 2
    /// because nothing in the test confirms the jump. A refresh must then bring the player back to
    /// the state of the room, from which the same jump is possible again.
    /// </summary>
    [Fact]
    public void A_player_whose_jump_got_lost_with_the_connection_can_repeat_it_from_the_last_pane()
    {
        OpenBridge(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, new() { CellIndex = 2, TileIndex = 0 });
        var bridge = (GBInGameManagerScript)SquidRound.Current!;
        // PlayForMe is called again at each check of the condition until the jump has been made.
        // NextCellIndex 4 means that the client believes the player to be on row 3.
        TestGame.Until(() =>
        {
            bridge.PlayForMe();
            return bridge.NextCellIndex == 4;
        });
        // One second for the jump to end on the screen before the refresh contradicts it, then
        // three seconds for the way back.
        for (int i = 0; i < 10; i++) App.Advance(0.1f);
        GameManager.GetInstance().PublishEvent(new FullStateRefreshEvent());
        for (int i = 0; i < 30; i++) App.Advance(0.1f);
        Assert.Equal(3, bridge.NextCellIndex);
        Assert.True(bridge.Node.Find("Up")?.IsActive);
    }

    [Fact]
    public void From_the_last_pane_the_player_walks_off_the_glass_bridge()
    {
        // The bridge has ten rows, so index 9 is the last one and there is no further jump. The
        // figure must begin to walk without any input.
        OpenBridge(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, new() { CellIndex = 9, TileIndex = 0 });
        App.Advance(0.2f);
        Assert.Equal(PlayerState.Walk, GameManager.GetInstance().GetMySRPlayerController()!.pCurrPlayerState);
    }

    [Fact]
    public void A_late_message_does_not_make_the_doll_sing_again()
    {
        // The keys of the map are milliseconds since the beginning of the round. With 71.8 of 75
        // seconds left, 3.2 s or 3200 ms have passed, which lies between 3000 and 3700 and gives
        // TURN_TO_SCAN.
        var room = OpenRound(SquidGameType.RED_LIGHT_GREEN_LIGHT, GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, GameStatus.IN_PROGRESS, mine: new(), data: new()
        {
            dollStatusMap = new() { [0] = DollStatus.SINGING, [3000] = DollStatus.TURN_TO_SCAN, [3700] = DollStatus.SCANNING },
        });
        // The round began 3.2 s ago.
        var timer = new Timer { TimerType = TimerType.STATUS_CHANGE_IN, TimeLeftInSec = 71.8f, TimeLeftStartInSec = 75 };
        room.Timers = new() { [TimerType.STATUS_CHANGE_IN] = timer };
        App.Advance(0.1f);
        Assert.Equal(DollStatus.TURN_TO_SCAN, ((SRDollManager)SquidRound.Current!).Status);
        // A message that the room sent 0.6 s ago.
        timer.TimeLeftInSec = 72.3f;
        App.Advance(0.1f);
        // Taken literally, 72.3 seconds left mean that 2.7 s have passed, and at 2700 ms the map
        // still says SINGING. The doll must keep the later status, since a round doesn't run
        // backwards.
        Assert.Equal(DollStatus.TURN_TO_SCAN, ((SRDollManager)SquidRound.Current!).Status);
    }

    /// <summary>
    /// The local player isn't among the winners and the round has not ended for them on the screen.
    /// The text names the pumbles because "ann", the one winner, has that role.
    /// </summary>
    [Fact]
    public void A_player_still_throwing_marbles_reads_why_the_game_stops_when_others_have_won()
    {
        var room = OpenRound(SquidGameType.MARBLES, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_PROGRESS, mine: new(), data: null);
        room.PlayersInclGameEnd!.Add(new() { Id = "ann", InGameStatus = PlayerInGameStatus.IN_GAME, PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE });
        room.GameStatus = GameStatus.IN_PROGRESS_CUTSCENE;
        room.Winners = ["ann"];
        // No event announces the new status here. The return from the background is the occasion
        // at which the island catches up with the room.
        SILManager.Instance!.CommingBackFromBg();
        App.Advance(0.2f);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Node.IsActive && label.Text == "STOP! THE PUMBLES HAVE WON THIS GAME!");
    }

    [Fact]
    public void A_player_who_still_has_island_tasks_reads_that_the_others_run_to_the_buzzer()
    {
        // The room is prepared before the scene opens: the local pumble has a task left, and the
        // one task of the guards is done. This combination alone has to produce the message,
        // without any event.
        OpenRound(SquidGameType.NONE, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_ISLAND, mine: new(), data: null, room =>
        {
            room.PlayersInclGameEnd![0].PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
            room.SquidIslandData = new() { PumbleTasks = [new() { Id = "mine" }], GuardTasks = [new() { Id = "theirs", IsDone = true }] };
        });
        App.Advance(0.2f);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Node.IsActive && label.Text == "THE GUARDS ARE DONE AND RUNNING TO THE BUZZER. HURRY!");
    }

    [Fact]
    public void The_message_about_the_buzzer_does_not_cover_the_buzzer_itself()
    {
        OpenRound(SquidGameType.NONE, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_ISLAND, mine: new(), data: null, room =>
        {
            // The first spawn point, above the buzzer.
            room.PlayersInclGameEnd![0].Position = At(-0.57f, 3.6f);
            room.SquidIslandData = new() { PumbleTasks = [new() { Id = "mine" }], GuardTasks = [new() { Id = "theirs" }] };
        });
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        SILManager.Instance!.Follow();
        App.Advance(2);
        // The message stays for seven seconds and is measured after two, so it is still on the
        // screen when the boxes are compared.
        SRInGameManager.Instance!.InitConsoleMessage("PRESS THE BUZZER TO OPEN THE PLAYGROUND", showDelay: 0, hideDelay: 7);
        App.Advance(2);
        var buzzer = ActionableObjectManager.gameTaskList.Single(thing => thing.buttonType == ButtonType.EMERGENCY_MEETING);
        var buzzerImage = buzzer.Node.GetAllBelow<Image>().First(image => image.Sprite != null);
        // The bounds of the image are in the world, those of the panels on the screen. BoxOnScreen
        // converts them through the current camera, which is why the camera must have reached the
        // player before.
        var imageBox = Camera.Main!.BoxOnScreen(buzzerImage.Bounds);
        // The button is in the upper half of the image.
        var button = imageBox with { Y = imageBox.Y + imageBox.Height / 2, Height = imageBox.Height / 2 };
        Box[] panels = [Scenes.FindNode("MessageText")!.Parent!.Rect!.Box, Scenes.FindNode("RoomSign")!.Rect!.Box];
        Assert.DoesNotContain(panels, panel => panel.Overlaps(button));
    }

    [Fact]
    public void Rings_and_names_on_Playground_Island_show_the_squad_of_each_player()
    {
        OpenRound(SquidGameType.RED_LIGHT_GREEN_LIGHT, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, GameStatus.IN_PROGRESS, mine: new(), data: new(), room =>
        {
            // Index 0 is the local player, since OpenRound creates the list with that player alone
            // and runs this delegate before others are added. Ann gets the same role and Ben the
            // opposite one, so that equal and different ring colours can both be checked.
            room.PlayersInclGameEnd![0].PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
            foreach (var (name, role) in new[] { ("Ann", Protocol.Rooms.PlayerRole.PUMBLE), ("Ben", Protocol.Rooms.PlayerRole.DEVIL) })
            {
                var avatar = new Avatar { DisplayName = name };
                room.PlayersInclGameEnd.Add(new() { Id = name, InGameStatus = PlayerInGameStatus.IN_GAME, PlayerRole = role, Avatar = avatar });
            }
        });
        App.Advance(0.2f);
        var figures = GameManager.GetInstance().SRFigures().ToDictionary(figure => figure.Player!.Id, figure => figure.Node);
        // Single makes the test fail if a figure has no ring or more than one.
        Image RingOf(string id) => figures[id].GetAllBelow<Image>().Single(image => image.Node.Name == "Stand");
        Assert.All(figures.Keys, id => Assert.True(RingOf(id).Node.IsActive));
        Assert.Equal(RingOf("me").Color, RingOf("Ann").Color);
        Assert.NotEqual(RingOf("me").Color, RingOf("Ben").Color);
        Assert.True(IsNameShown("Ann"));
        Assert.True(IsNameShown("Ben"));

        // The display names of Ann and Ben are the same as their ids, so the id can be compared
        // with the text of the label. The local player has no display name here and isn't checked.
        bool IsNameShown(string id) => figures[id].GetAllBelow<Label>().Any(label => label.Node.IsActive && label.Text == id);
    }

    /// <summary>
    /// Without panes, the room has no data about the round, and the stored position of the player
    /// stands for itself. Tests pass panes when it matters which of them hold.
    /// </summary>
    static Game OpenBridge(GameMode mode, GameMap map, GameStatus status, PlayerCustomData mine, SquidGameData? panes = null) =>
        OpenRound(SquidGameType.GLASS_BRIDGE, mode, map, status, mine, panes);

    /// <summary>Losing eliminates a player in the Playground. On the island it only means waiting for the others.</summary>
    [Theory]
    [InlineData(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE)]
    [InlineData(GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND)]
    public void A_player_who_has_lost_at_marbles_sees_the_others_throw_and_who_leads(GameMode mode, GameMap map)
    {
        OpenRound(SquidGameType.MARBLES, mode, map, GameStatus.IN_PROGRESS, mine: new(), data: null, room =>
        {
            // The same defeat is stored differently in the two modes: the player is dead in the
            // Playground but stays alive on the island. The view of the other pair must be the
            // same in both.
            room.PlayersInclGameEnd![0].IsDead = mode == GameMode.SQUID_ROYALE;
            room.PlayersInclGameEnd[0].Team = "m0";
            room.PlayersInclGameEnd.AddRange(new[] { "Ann", "Ben" }.Select(name => new Player
            {
                Id = name,
                InGameStatus = PlayerInGameStatus.IN_GAME,
                Avatar = new() { DisplayName = name },
                Team = "m1",
            }));
            // Both have thrown 4 towards a target at 5 or 6 units without a winner in the current
            // round. That round is the second one, as CurrentRound counts from 0, so two landed
            // marbles must be lying on the stage.
            var thrown = new[] { "Ann", "Ben" }.Select(by => new TurnData { ByPlayerId = by, TurnState = TurnState.LANDED, ThrownDistance = 4 });
            room.Teams =
            [
                new() { Id = "m0", PlayersInTeam = ["me", "Dan"], WonBy = "Dan" },
                new()
                {
                    Id = "m1",
                    PlayersInTeam = ["Ann", "Ben"],
                    CurrentRound = 1,
                    Rounds = [new() { WonBy = "Ben", TargetDistance = 5 }, new() { TargetDistance = 6, Turns = [.. thrown] }],
                },
            ];
        });
        var stage = SquidRound.Current!.Node;
        // The team of the local player is finished, so the figures must be those of the other
        // team, in the order of its list.
        Assert.Equal(["Ann", "Ben"], stage.GetAllBelow<MarblePlayerController>().Select(figure => figure.Player!.Id));
        var marbles = stage.GetAllBelow<Marble>().ToList();
        Assert.Equal(["Ann", "Ben"], marbles.Select(marble => marble.ThrownByPlayerID));
        // Both marbles lie equally far, one beside the other.
        Assert.Equal(marbles[0].Node.WorldPosition.X, marbles[1].Node.WorldPosition.X);
        // The first marble lies above the second by 0.36 to 0.6 units. Equal distances would
        // otherwise put both at the same point.
        Assert.InRange(marbles[0].Node.WorldPosition.Y - marbles[1].Node.WorldPosition.Y, 0.36f, 0.6f);
        var results = stage.GetAllBelow<Piece>()
            .Select(piece => piece.Node.Name)
            .Where(name => name.Contains("GridWon") || name.Contains("GridLost"));
        // Ben won the first round, so Ann as player 1 gets a lost mark and Ben as player 2 a won
        // one. The second round has no winner yet and must not add any mark.
        Assert.Equal(["Player1GridLost1", "Player2GridWon1"], results);
    }

    /// <summary>Opens a match of the Playground or the island that the local player rejoins.</summary>
    /// <param name="mine">What the room has stored about the local player.</param>
    /// <param name="prepare">Changes the room before the scene opens.</param>
    static Game OpenRound(SquidGameType round, GameMode mode, GameMap map, GameStatus status, PlayerCustomData mine, SquidGameData? data,
        Action<Game>? prepare = null)
    {
        // The steps depend on each other: the room, the changes by the caller, the scene, its map
        // or mode, and then the figures. The returned room is the object that the client uses, so
        // later changes to it count without being stored again.
        var game = GameManager.GetInstance();
        game.GameData.Game = new Game
        {
            GameStatus = status,
            CurrentSquidGame = round,
            SquidGameData = data,
            GameSettings = new() { Mode = mode, Map = map },
            PlayersInclGameEnd =
            [
                new()
                {
                    Id = "me", IsMe = true, InGameStatus = PlayerInGameStatus.IN_GAME, Avatar = new(), Position = At(1, 1.5f),
                    PlayerCustomData = mine,
                },
            ],
        };
        prepare?.Invoke(game.GameData.Game);
        bool isOnIsland = mode == GameMode.SQUID_ISLAND;
        Scenes.Load(isOnIsland ? "QZ_SRGameScene_SIL" : "QZ_SRGameScene");
        TestGame.Until(() => SRUIManager.IsReady);
        // The island scene is ready only when the layout of its map exists. In the Playground, the
        // mode has to be started by hand instead.
        if (isOnIsland) TestGame.Until(() => MapThings.Layout != null);
        else Scenes.Find<SRUIManager>()!.InitGameMode(v3CameraPos: default);
        // Creates the figures for the players in the room, including those whom the caller has
        // added.
        Scenes.Find<SRPeople>()!.AddMissing(game.GameData.Game);
        // Does nothing in a scene without an island manager.
        SILManager.Instance?.PlayerJoinTheMatch();
        App.Advance(0.1f);
        return game.GameData.Game;
    }

    /// <summary>
    /// Which screen reports the result depends on the status: the popup for a single round after
    /// IN_PROGRESS_RESULT, and the end screen of the squads after GAME_END. The room is built here
    /// because the player is already IN_GAME_END, which OpenRound doesn't offer.
    /// </summary>
    [Theory]
    [InlineData(GameStatus.IN_PROGRESS_RESULT)]
    [InlineData(GameStatus.GAME_END)]
    public void A_rejoining_player_learns_who_has_won_on_the_island_meanwhile(GameStatus status)
    {
        var game = GameManager.GetInstance();
        game.GameData.Game = new Game
        {
            GameStatus = status,
            CurrentSquidGame = SquidGameType.MARBLES,
            SquidIslandData = new() { PlayedGames = [new() { Game = SquidGameType.MARBLES, WonBy = Protocol.Rooms.PlayerRole.DEVIL }] },
            Winner = Protocol.Rooms.PlayerRole.DEVIL,
            GameSettings = new() { Mode = GameMode.SQUID_ISLAND, Map = GameMap.SQUID_ISLAND },
            PlayersInclGameEnd = [new() { Id = "me", IsMe = true, InGameStatus = PlayerInGameStatus.IN_GAME_END, Avatar = new() }],
        };
        Scenes.Load("QZ_SRGameScene_SIL");
        TestGame.Until(() => SRUIManager.IsReady && MapThings.Layout != null);
        // Must wait for both the user interface and the map, as the condition above does, before
        // the stored state is applied again.
        SILGameSceneManager.Instance!.ReInitGame(game.GameData.Game);
        App.Advance(1);
        var resultScreen = status == GameStatus.GAME_END ? ScreenId.SquadGameEndScreenId : ScreenId.SquidGameWinnerPopUpId;
        Assert.True(UIManager.Instance.IsOpen(resultScreen));
    }

    /// <summary>
    /// The spectator isn't in the maze, but the followed player is. So the maze has to be shown as
    /// a scene, while no MapView may belong to a node named "Maze".
    /// </summary>
    [Fact]
    public void The_maze_does_not_cover_the_map_of_a_spectator_who_follows_another_player()
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = [kOther] },
            isWatching: true);
        Assert.True(Scenes.Find<MazeManagerScript>()!.IsMazeShown);
        Assert.DoesNotContain("Maze", Scenes.FindAll<Arena.MapView>().Select(map => map.Node.Name));
    }

    [Fact]
    public void The_first_robber_through_the_maze_celebrates_and_the_others_can_walk_afterwards()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = ["me", kOther] };
        var figure = ComeBack(GameMode.COPS_N_ROBBERS, InMaze, maze);
        // The test keeps a reference to the MazeState inside the room, so these changes reach the
        // client without an event. In this mode, PlayerId in the ejection phase names the winner,
        // and the local player therefore shows the losing animation.
        maze.MazeStatus = MazeStatus.IN_MAZE_EJECTION;
        maze.PlayerId = kOther;
        App.Advance(2);
        Assert.Equal(PlayerState.mazeLose, figure.pCurrPlayerState);
        Assert.Equal(PlayerState.MazeWin, ((PlayerController)GameManager.GetInstance().GetClassicFigure(kOther)!).pCurrPlayerState);

        // The end of the ejection must both stop the animation and give the joystick back. An Idle
        // figure that still ignored it could not be moved.
        maze.MazeStatus = MazeStatus.IN_COOLDOWN;
        App.Advance(0.5f);
        Assert.Equal(PlayerState.Idle, figure.pCurrPlayerState);
        Assert.False(figure.ignoreJoystickMovement);
    }

    /// <summary>Positions may also come along with other messages.</summary>
    [Theory]
    [InlineData(RoomHandleCommands.GAME_POSITIONS_UPDATED)]
    [InlineData(RoomHandleCommands.TASKBAR_UPDATED)]
    public void Other_players_move_to_the_positions_that_the_room_sends(string cmd)
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var game = GameManager.GetInstance();
        // The message names players by this number and not by the text id, so the number must be
        // known before the message arrives. The message itself is nested: the game contains a list
        // of players, each with a number and a position.
        game.GameData.Game!.FindPlayer(kOther)!.SfsPlayerId = 7;
        var place = new Position(-4, 59, ventId: null, hiddenAtId: null, Direction.RIGHT, (int)PlayerState.Idle);
        var other = new KeyValues(capacity: 2).PutByte(Player.SFS_PLAYER_ID, 7).PutObject(Player.POSITION, place.ToSFS());
        var room = new KeyValues(capacity: 1).PutObjects(Game.PLAYERS, [other]);
        game.HandleServerEvents(cmd, new KeyValues(capacity: 1).PutObject(ResponseKeys.GAME, room));
        // Checks the target and not the place of the figure, because the figure needs time to walk
        // there and none has passed.
        Assert.Equal(new(-4, 59), game.GetClassicFigure(kOther)!.targetPos);
    }

    /// <summary>After the race, the room names the player who came last in Devil Hunt, and the one who came first in Jailbreak.</summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, kOther, 1)]
    [InlineData(GameMode.MURDER_MYSTERY, "me", 0)]
    [InlineData(GameMode.COPS_N_ROBBERS, "me", 1)]
    [InlineData(GameMode.COPS_N_ROBBERS, kOther, 0)]
    public void All_but_the_last_escape_the_Devil_Hunt_maze_and_only_the_first_the_Jailbreak_maze(GameMode mode, string named, int escapes)
    {
        var maze = new MazeState { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = ["me", kOther] };
        ComeBack(mode, InMaze, maze);
        var game = GameManager.GetInstance();
        // The event is published once during the race and once at its end, on top of a scene that
        // opened with the race running. Together they must count as one sabotage.
        game.PublishEvent(new MazeStateUpdatedEvent());
        maze.MazeStatus = MazeStatus.IN_MAZE_EJECTION;
        maze.PlayerId = named;
        game.PublishEvent(new MazeStateUpdatedEvent());
        // With the local player named, the result is 0 escapes in Devil Hunt, where the name means
        // the last one, and 1 in Jailbreak, where it means the first. With the other player named,
        // it is the other way round.
        var counts = QZGameAnalyticsDataHandler.Instance;
        Assert.Equal(1, counts.TotalMazeSabotageInitiated);
        // An escape counts as a repair of the sabotage.
        Assert.Equal(escapes, counts.TotalMazeSabotageFixed);
    }

    [Fact]
    public void A_sabotaged_fire_makes_the_map_darker_but_not_for_ghosts()
    {
        const string kFireplace = "S3";
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var house = Scenes.FindNode("Map")!.Get<Arena.MapView>()!;
        // The map may be dark even without a sabotage, so the test compares with this value
        // instead of zero. The repair must restore it exactly.
        float night = house.Darkness;
        GameManager.GetInstance().PublishEvent(new SabotageDoneEvent { TaskId = kFireplace });
        Assert.True(house.Darkness > night);
        GameManager.GetInstance().PublishEvent(new SabotageFixedEvent { TaskId = kFireplace });
        Assert.Equal(night, house.Darkness);

        // Opens a second scene, so the view has to be looked up again below. The one in the
        // variable belongs to the scene before.
        ComeBack(GameMode.MURDER_MYSTERY, sHall, isDead: true);
        GameManager.GetInstance().PublishEvent(new SabotageDoneEvent { TaskId = kFireplace });
        Assert.Equal(0, Scenes.FindNode("Map")!.Get<Arena.MapView>()!.Darkness);
    }

    [Fact]
    public void Quitting_a_match_leads_back_to_the_main_menu()
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        GameSceneManager.Instance!.QuitToOnline();
        TestGame.Until(() => Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName);
        // ComeBack waits for an instance whose start is complete. One left over from the last
        // match could end that wait too early.
        Assert.Null(GameSceneManager.Instance);
    }

    [Fact]
    public void Open_chat_and_settings_close_with_the_match()
    {
        ComeBack(GameMode.HIDE_N_SEEK, sHall);
        ChatScreen.Push(show: true, clear: true, _ => { });
        UIManager.Instance.QueuePush(ScreenId.SettingScreen);
        App.Advance(0.5f);
        Assert.True(UIManager.Instance.IsOpen(ScreenId.InGameChatScreenId));
        Assert.True(UIManager.Instance.IsOpen(ScreenId.SettingScreen));
        // The status and the event belong together: the event carries no status, so handlers have
        // to read it from the room.
        GameManager.GetInstance().GameData.Game!.GameStatus = GameStatus.GAME_END;
        GameManager.GetInstance().PublishEvent(new GameStatusUpdatedEvent());
        App.Advance(0.5f);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.InGameChatScreenId));
        Assert.False(UIManager.Instance.IsOpen(ScreenId.SettingScreen));

        // The settings can still be opened by key while the winners are shown.
        TestGame.Until(() => UIManager.Instance.GetTopScreen() is GameEndScreen);
        // These screens are queued while the winners are shown. When the statistics replace the
        // winners, they must all be closed, including the one opened last.
        UIManager.Instance.QueuePush(ScreenId.SettingScreen);
        UIManager.Instance.QueuePush(ScreenId.CustomizeControlsScreen);
        UIManager.Instance.QueuePush(ScreenId.FlagSelectorPopupId);
        // QueuePush doesn't open a screen at once. Waiting for the last of the three makes sure
        // that the test doesn't pass just because nothing had opened yet.
        TestGame.Until(() => UIManager.Instance.IsOpen(ScreenId.FlagSelectorPopupId));
        TestGame.Until(() => UIManager.Instance.IsOpen(ScreenId.GameEndStatsScreenId));
        App.Advance(0.1f);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.SettingScreen));
        Assert.False(UIManager.Instance.IsOpen(ScreenId.CustomizeControlsScreen));
        Assert.False(UIManager.Instance.IsOpen(ScreenId.FlagSelectorPopupId));

        // A player who presses Escape to close one of these screens must not close the results. An alert would catch the key, so it is closed first.
        UIManager.Instance.CloseScreenById(ScreenId.DefaultAlertDialogId.name);
        InputQueue.Post(new(InputKind.KeyDown, Text: "Escape"));
        App.Advance(1);
        Assert.True(UIManager.Instance.IsOpen(ScreenId.GameEndStatsScreenId));
    }

    [Fact]
    public void A_body_stays_on_the_map_until_the_next_meeting()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.AVAILABLE };
        // A body needs DeadAt, the place of the death. Here it is set before the scene opens, so
        // the body must be created from the stored room and not by a message about the knockout.
        ComeBack(GameMode.MURDER_MYSTERY, sHall, maze, prepareOther: other =>
        {
            other.IsDead = true;
            other.DeadAt = other.Position;
        });
        var game = GameManager.GetInstance();
        Assert.True(game.GameObjectData.DeadbodyDict.GetValueOrDefault(kOther).IsAlive());

        // A meeting is played by switching the status there and back. DeadAt is cleared in
        // between, as the room no longer reports a body afterwards.
        var room = game.GameData.Game!;
        room.GameStatus = GameStatus.MEETING_DISCUSSION;
        game.PublishEvent(new GameStatusUpdatedEvent());
        room.GameStatus = GameStatus.IN_PROGRESS;
        room.FindPlayer(kOther)!.DeadAt = null;
        game.PublishEvent(new GameStatusUpdatedEvent());
        App.Advance(0.1f);
        Assert.Empty(game.GameObjectData.DeadbodyDict);

        // The player is killed again, and leaves before this client is told.
        var victim = room.FindPlayer(kOther)!;
        // The victim is moved from the list of players to LeftPlayers, so the client can find
        // DeadAt only there. The body must appear all the same.
        victim.DeadAt = sHall;
        room.PlayersInclGameEnd!.Remove(victim);
        room.LeftPlayers = [victim];
        game.PublishEvent(new FullStateRefreshEvent());
        Assert.True(game.GameObjectData.DeadbodyDict.GetValueOrDefault(kOther).IsAlive());

        // The player comes back as a spectator, and the next meeting begins.
        room.PlayersInclGameEnd!.Add(new() { Id = kOther, IsSpectator = true, InGameStatus = PlayerInGameStatus.SPECTATING, Avatar = new() });
        // Two objects now have the same id: the spectator without a place of death, and the victim
        // in LeftPlayers. The body must vanish after the meeting even though the id belongs to a
        // present player again.
        room.GameStatus = GameStatus.MEETING_DISCUSSION;
        game.PublishEvent(new GameStatusUpdatedEvent());
        room.GameStatus = GameStatus.IN_PROGRESS;
        victim.DeadAt = null;
        game.PublishEvent(new GameStatusUpdatedEvent());
        Assert.Empty(game.GameObjectData.DeadbodyDict);
    }

    [Fact]
    public void The_player_bar_of_Jailbreak_marks_players_who_are_done_or_in_the_maze()
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = [kOther] },
            prepareOther: other => other.AllTasksDone = true);
        // The other player has both marks and the local one has neither, so a mark that appears on
        // the wrong head is noticed. The dictionary finds the heads by the id of their player.
        var heads = Scenes.Find<JailbreakHUD>()!.Node.GetAllBelow<PlayerIconJailbreakHUD>().ToDictionary(head => head.pId, head => head.Node);
        AssertIcons("me", isDone: false, isInMaze: false);
        AssertIcons(kOther, isDone: true, isInMaze: true);

        void AssertIcons(string player, bool isDone, bool isInMaze)
        {
            Assert.Equal(isDone, heads[player].Find("Tick")!.Active);
            Assert.Equal(isInMaze, heads[player].Find("Maze")!.Active);
        }
    }

    [Fact]
    public void A_player_on_the_trapdoor_cannot_walk_away_when_the_maze_race_is_about_to_begin()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.AVAILABLE };
        var figure = ComeBack(GameMode.COPS_N_ROBBERS, sHall, maze);
        var me = GameManager.GetInstance().GameData.GetMyPlayer()!;
        // The player is a prisoner who stands on the door, which alone must not stop them. The
        // same steering is tried with AVAILABLE and then with STARTING, and only the second may
        // hold the figure.
        me.IsCaptured = true;
        me.InMazeActivation = true;
        figure.Guide = () => System.Numerics.Vector2.UnitX;
        App.Advance(0.1f);
        // Keeps the direction from before the start of the race. If it were zero already, the
        // final check would prove nothing.
        var before = figure.pMoveDirection;
        maze.MazeStatus = MazeStatus.STARTING;
        App.Advance(0.1f);
        Assert.Equal(System.Numerics.Vector2.UnitX, before);
        Assert.Equal(default, figure.pMoveDirection);
    }

    [Fact]
    public void The_trapdoor_is_always_visible_and_has_an_arrow_while_it_is_open_for_captured_robbers()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.DISABLED };
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, maze, map: GameMap.PRISON);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.IsCaptured = true;
        var door = Scenes.Find<CopRobberMazeScript>()!.Node;
        // The full scale must hold in both states, and only the arrow may change: none during the
        // cooldown, one when the door is available. The scene opened with DISABLED, so the door
        // has to exist there, too.
        foreach (var (status, isInvited) in new[] { (MazeStatus.IN_COOLDOWN, false), (MazeStatus.AVAILABLE, true) })
        {
            maze.MazeStatus = status;
            game.PublishEvent(new GameStatusUpdatedEvent());
            Assert.Equal((System.Numerics.Vector2.One, isInvited), (door.Scale, door.Find("Arrow")!.Active));
        }
    }

    [Fact]
    public void A_robber_at_the_cameras_is_offered_the_crime_beside_them_first()
    {
        ComeBack(GameMode.COPS_N_ROBBERS, At(39, -5.4f), map: GameMap.PRISON);
        var me = GameManager.GetInstance().GameData.GetMyPlayer()!;
        // Read while the player has no crime to commit, so that the cameras are the one thing on
        // offer. The comparison at the end shows that the crime takes their place and that the
        // player was in reach of both.
        string before = ButtonManager.Instance!.Offers;
        me.PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
        me.Tasks = [new() { Id = "jb.bc", Enabled = true }];
        App.Advance(0.5f);
        // An offer is the type of the button and the id of the object. The cameras have the id -3.
        Assert.Equal(("SECURITY_CAM -3", "USE jb.bc"), (before, ButtonManager.Instance.Offers));
    }

    /// <summary>Players who run past each other are in reach only for a moment.</summary>
    [Fact]
    public void A_cop_catches_a_robber_with_a_brief_touch()
    {
        // Three catches in a row show that the cop is ready again after each one. The robber is
        // beside the cop for a single short step each time and is then moved into the maze, far
        // out of reach.
        var cop = ComeBack(GameMode.COPS_N_ROBBERS, sHall, map: GameMap.PRISON);
        cop.Player!.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        var robber = (PlayerController)GameManager.GetInstance().GetClassicFigure(kOther)!;
        for (var times = 0; times < 3; times++)
        {
            // After each catch, the cop stands still for half a second.
            App.Advance(0.7f);
            Assert.False(cop.isCopCaptureRobberAminEnable);
            RunTo(At(cop.Node.WorldPosition.X + 1, cop.Node.WorldPosition.Y));
            Assert.True(cop.isCopCaptureRobberAminEnable);
            RunTo(InMaze);
        }

        // Changes the position in the room and makes the figure follow it, then lets a thirtieth
        // of a second pass. If the catch needed a longer touch, it would be missed.
        void RunTo(Position place)
        {
            robber.Player!.Position = place;
            robber.UpdatePlayerPosition();
            App.Advance(1 / 30f);
        }
    }

    [Fact]
    public void A_cop_reads_about_crimes_arrests_and_escapes_and_the_map_closes_when_they_arrest_somebody()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.AVAILABLE };
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, maze, prepareOther: other => other.Avatar!.DisplayName = "Racer", map: GameMap.PRISON);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        game.GameData.Game!.PlayersInclGameEnd!.Add(new() { Id = "mate", InGameStatus = PlayerInGameStatus.IN_GAME, Avatar = new() { DisplayName = "Mate" } });
        var hud = Scenes.Find<InGameManager>()!.Node;
        // The id of the task is turned into the name of its place. The role was changed to the
        // cop's above, as a robber is not meant to read this.
        Assert.Equal("Alarm! WARDEN'S OFFICE. Run into the robber there!", ReadAfter(new TaskCompletedEvent { TaskId = "jb.cv" }, "Message"));
        Assert.Equal("Mate caught Racer!", ReadAfter(new CapturedEvent { CopId = "mate", RobberId = kOther }, "Whom"));
        maze.MazeStatus = MazeStatus.IN_MAZE_EJECTION;
        maze.PlayerId = kOther;
        Assert.Equal("Racer made it and is free!", ReadAfter(new MazeStateUpdatedEvent(), "Whom"));

        // The earlier arrest was made by a teammate. This one is made by the local player, and it
        // must close the map so that they see it.
        UIManager.Instance.QueuePush(ScreenId.MiniMapnPopupId);
        TestGame.Until(() => UIManager.Instance.IsOpen(ScreenId.MiniMapnPopupId));
        game.PublishEvent(new CapturedEvent { CopId = "me", RobberId = kOther });
        TestGame.Until(() => !UIManager.Instance.IsOpen(ScreenId.MiniMapnPopupId));

        // Publishes the event and returns the text of the named label a moment later. General news
        // stand in "Message", those about a certain player in "Whom".
        string ReadAfter(CoreEvent news, string label)
        {
            game.PublishEvent(news);
            App.Advance(0.1f);
            return hud.Find(label)!.Get<Label>()!.Text;
        }
    }

    /// <summary>
    /// With one devil among three living players, one more knockout leaves one against one, which
    /// decides the match. A living player is told to be careful, while a ghost is told that tasks
    /// still help.
    /// </summary>
    [Theory]
    [InlineData(false, "Take care! One more knockout and the devils win.")]
    [InlineData(true, "One more knockout and the devils win. Your tasks still help!")]
    public void A_pumble_is_warned_after_a_meeting_if_the_next_knockout_decides_the_match(bool isGhost, string warning)
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var game = GameManager.GetInstance();
        var room = game.GameData.Game!;
        // Three players are alive, one of them a devil.
        room.DevilsLeft = 1;
        room.GameSettings!.EjectReveal = true;
        room.PlayersInclGameEnd!.Add(new() { Id = "third", InGameStatus = PlayerInGameStatus.IN_GAME });
        // The ghost doesn't count as alive. The fourth player keeps the number of the living at
        // three, so that both cases have the same odds.
        if (isGhost) room.PlayersInclGameEnd.Add(new() { Id = "fourth", InGameStatus = PlayerInGameStatus.IN_GAME });
        var me = game.GameData.GetMyPlayer()!;
        me.PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
        me.IsDead = isGhost;
        // The warning belongs to the return from a meeting, so the status has to pass through the
        // ejection first. The cast gives the collection expression a type, which foreach could not
        // infer.
        foreach (var status in (GameStatus[])[GameStatus.MEETING_EJECTION, GameStatus.IN_PROGRESS])
        {
            room.GameStatus = status;
            game.PublishEvent(new GameStatusUpdatedEvent());
            App.Advance(2);
        }
        Assert.Equal(warning, Scenes.Find<InGameManager>()!.Node.Find("Message")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// Goes through three cases: a refresh that confirms the vent changes nothing, a refresh with a
    /// position outside brings the player out, and a race does so even in the middle of a move
    /// between vents.
    /// </summary>
    [Fact]
    public void A_meeting_or_a_maze_race_brings_players_out_of_the_vents()
    {
        var maze = new MazeState { MazeStatus = MazeStatus.AVAILABLE };
        var figure = ComeBack(GameMode.MURDER_MYSTERY, sHall, maze);
        var game = GameManager.GetInstance();
        var me = game.GameData.GetMyPlayer()!;
        me.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        var vents = VentManager.Instance!;
        ClimbIn();
        game.PublishEvent(new FullStateRefreshEvent());
        Assert.True(vents.isVenting);
        Assert.Equal(PlayerState.VentIn, figure.pCurrPlayerState);

        // There was a meeting while the player was disconnected.
        me.Position = sHall;
        game.PublishEvent(new FullStateRefreshEvent());
        Assert.False(vents.isVenting);
        Assert.Equal(PlayerState.Idle, figure.pCurrPlayerState);

        // A maze race begins while the player moves on to another vent.
        ClimbIn();
        // Starts the way to another vent, and the race interrupts it after 0.1 s. Both flags must
        // then be cleared: if ignoreVentAction stayed set, the player could not use vents after
        // the race.
        vents.Vents[1].MoveWhenInVent();
        App.Advance(0.1f);
        maze.MazeStatus = MazeStatus.IN_MAZE;
        maze.ForPlayers = ["me"];
        me.Position = InMaze;
        game.PublishEvent(new MazeStateUpdatedEvent());
        App.Advance(1);
        Assert.False(vents.isVenting);
        Assert.False(vents.ignoreVentAction);
        Assert.Equal(PlaceOf(InMaze), figure.Node.WorldPosition);

        // Taps the vent as a player would and then stores the vent in the room, as its answer
        // would do. Without that ventId, the next refresh would take the player out again. The two
        // seconds let the climbing end.
        void ClimbIn()
        {
            var vent = vents.Vents[0];
            var place = vent.Thing.Node.WorldPosition;
            vent.ActionOnButtonTap();
            me.Position = At(place.X, place.Y, ventId: $"{vent.iVentId}");
            App.Advance(2);
        }
    }

    /// <summary>
    /// In contrast to the test above, nobody taps the vent to get in. The state comes from the
    /// stored ventId alone, and a tap on the same vent must then be understood as climbing out.
    /// </summary>
    [Fact]
    public void A_devil_who_rejoins_inside_the_vents_is_still_there_and_can_climb_out()
    {
        var figure = ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var game = GameManager.GetInstance();
        var vents = VentManager.Instance!;
        var vent = vents.Vents[0];
        var place = vent.Thing.Node.WorldPosition;
        var me = game.GameData.GetMyPlayer()!;
        me.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        me.Position = At(place.X, place.Y, ventId: $"{vent.iVentId}");
        game.PublishEvent(new FullStateRefreshEvent());
        Assert.True(vents.isVenting);
        Assert.Equal(PlayerState.VentIn, figure.pCurrPlayerState);
        vent.ActionOnButtonTap();
        Assert.False(vents.isVenting);
        Assert.Equal(PlayerState.VentOut, figure.pCurrPlayerState);
    }

    [Fact]
    public void A_captured_robber_reads_how_to_get_out_while_there_is_no_other_message()
    {
        var figure = ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.AVAILABLE }, map: GameMap.PRISON);
        var me = GameManager.GetInstance().GameData.GetMyPlayer()!;
        var panel = Scenes.Find<InGameManager>()!.Node.Find("Console")!;
        Assert.False(panel.Active);
        // Asks for five seconds, but the player is caught at once and the advice must be there one
        // second later. So the advice doesn't wait for an older message to run out.
        InGameManager.Instance!.InitConsoleMessage("Old", showDelay: 0, hideDelay: 5);
        me.IsCaptured = true;
        App.Advance(1);
        Assert.True(IsAdviceShown());
        // A newer message does take precedence: after half a second it covers the advice, and
        // after one and a half it is gone and the advice is back.
        InGameManager.Instance!.InitConsoleMessage("One", showDelay: 0, hideDelay: 1);
        App.Advance(0.5f);
        Assert.False(IsAdviceShown());
        App.Advance(1);
        Assert.True(IsAdviceShown());
        // The message must not cover the hatch below the player.
        figure.SpawnAt(MapThings.Layout!.MazeDoor!.At + new System.Numerics.Vector2(0, 5), withAnimation: false);
        App.Advance(1);
        // The player was put five units above the door, where the hatch is low in the picture and
        // close to the place of the message.
        Assert.False(CopRobberMazeScript.IsHatchCoveredBy(panel.Rect!.Box));
        // In a 4:3 window the message keeps its distance from the top, so that it doesn't cover the player's face.
        float fromTop = Screen.Size.Y - panel.Rect.Position.Y;
        GameWindow.Resize(1440, 1080);
        App.Advance(1);
        // Positions on the screen count from the bottom, so the distance from the top is the
        // height minus Y. Both sizes are 1080 high, so only the width changes, and the distance
        // must agree to one decimal.
        Assert.Equal(fromTop, Screen.Size.Y - panel.Rect.Position.Y, precision: 1);
        // Restores the usual size before the last part of the test.
        GameWindow.Resize(1920, 1080);
        me.IsCaptured = false;
        App.Advance(1);
        Assert.False(panel.Active);

        bool IsAdviceShown() => panel.Active && panel.Find("Message")!.Get<Label>()!.Text == QZ_UI_Screen_Strings.ESCAP_AVAILABLE_STEP_ON_DOOR;
    }

    /// <summary>
    /// Task "1" is the first of two steps and names "2" as its successor, so the text takes the
    /// place "There" from that other task. Task "2" has nothing after it, and the text must be
    /// empty rather than keep the words of the step before.
    /// </summary>
    [Fact]
    public void The_applause_for_a_step_of_a_task_says_where_the_next_step_is()
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, map: GameMap.PRISON);
        const int vendingMachine = (int)QZMiniTasks.eVendingMachine;
        const string noSubTask = "", noLocation = "";
        GameManager.GetInstance().GameData.GetMyPlayer()!.Tasks =
        [
            new() { Id = "1", GameType = vendingMachine, Enabled = true, SubTotal = 2, SubTasks = ["2"], RoomLoc = "Here" },
            new() { Id = "2", GameType = vendingMachine, SubIndex = 1, SubTotal = 2, RoomLoc = "There" },
        ];
        foreach (var (task, step) in new[] { ("1", "Step 1 of 2. On to: There!"), ("2", "") })
        {
            MatchTasks.Start!(task, noSubTask, noLocation);
            App.Advance(1);
            QZ_MiniTasksManager.mInstance!.EndMiniTask(delay: 0);
            Assert.Equal(step, QZ_MiniTasksManager.mInstance.Node.Find("TaskStep")!.Get<Label>()!.Text);
            // Leaves time for the finished task to disappear before the next one starts.
            App.Advance(3);
        }
    }

    /// <summary>
    /// The sign needs both conditions: the player has no tasks left and a friend is in the cell.
    /// The first and the last row each leave out one of them.
    /// </summary>
    [Theory]
    [InlineData(false, true, false)]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    public void A_robber_who_is_done_is_led_to_friends_in_the_cell(bool isDone, bool isFriendCaught, bool isLed)
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.AVAILABLE }, prepareOther: friend => friend.IsCaptured = isFriendCaught,
            map: GameMap.PRISON);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.AllTasksDone = isDone;
        game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        // AllTasksDone was changed directly in the room without any event, so the tasks must be
        // evaluated again.
        MatchTasks.Refresh!();
        App.Advance(kArrowTime);
        Assert.Equal(isLed, Scenes.FindAll<Label>().Any(label => label.Text == "CELL" && label.Node.IsActive));
    }

    [Theory]
    [InlineData(false, false, "Only Racer can do the last crimes. Lure the cops away!", "Racer")]
    [InlineData(true, false, "Only Racer can do the last crimes. Get them out of the cell!", "CELL")]
    // Nobody can free a friend who runs through the maze, but the arrow to the cell stays.
    [InlineData(true, true, "Only Racer can do the last crimes. Lure the cops away!", "CELL")]
    public void A_robber_who_is_done_learns_who_has_the_last_crimes_and_where_that_player_is(bool isCaught, bool isInMaze, string words, string sign)
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.AVAILABLE, ForPlayers = isInMaze ? [kOther] : [] }, map: GameMap.PRISON,
            prepareOther: friend =>
            {
                friend.IsCaptured = isCaught;
                friend.Avatar!.DisplayName = "Racer";
            });
        var game = GameManager.GetInstance();
        game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        // Here not even an inactive label may have the text, because it has not been needed yet.
        // The check at the end asks for active labels only, since a hidden one may keep its last
        // words.
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text == words);
        game.GameData.GetMyPlayer()!.AllTasksDone = true;
        MatchTasks.Refresh!();
        App.Advance(kArrowTime);
        // The message stands on the list of tasks and at the bottom of the screen.
        Assert.Equal(2, Scenes.FindAll<Label>().Count(label => label.Text == words && label.Node.IsActive));
        // Single also makes sure that no second arrow competes with this one. Its text is the name
        // of a friend at large or "CELL" for a captured one.
        var arrowText = Scenes.FindAll<ArrowSign>().Single(text => text.Node.IsActive).Node.Get<Label>()!;
        Assert.Equal(sign, arrowText.Text);
        var arrow = arrowText.Node.Parent!.GetBelow<Image>()!;
        // The words must not lie on the arrow that they belong to.
        Assert.False(arrowText.Bounds.Overlaps(arrow.Bounds));
        // A player who is caught can't help anybody.
        game.GameData.GetMyPlayer()!.IsCaptured = true;
        MatchTasks.Refresh!();
        App.Advance(1);
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text == words && label.Node.IsActive);
    }

    [Theory]
    [InlineData(GameMode.COPS_N_ROBBERS, GameMap.PRISON, true)]
    [InlineData(GameMode.MURDER_MYSTERY, GameMap.MANSION, false)]
    public void In_a_maze_a_green_arrow_leads_to_the_way_out(GameMode mode, GameMap map, bool isCaught)
    {
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        MazeState maze = new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = ["me"] };
        ComeBack(mode, InMaze, maze, isCaptured: isCaught, map: map);
        // Arrows appear only after some seconds.
        App.Advance(8);
        var arrow = FindGreenArrow();
        // The view runs from 0 to 1 in both directions. A margin of 2 % on each side excludes an
        // arrow that just touches the edge or lies behind it.
        Assert.True(Camera.Main!.ToView(arrow.Node.WorldPosition) is { X: > 0.02f and < 0.98f, Y: > 0.02f and < 0.98f });
    }

    [Theory]
    [InlineData(GameMode.COPS_N_ROBBERS, GameMap.PRISON, true)]
    [InlineData(GameMode.MURDER_MYSTERY, GameMap.MANSION, false)]
    public void The_message_in_a_maze_never_covers_the_green_arrow(GameMode mode, GameMap map, bool isCaught)
    {
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        MazeState maze = new() { MazeStatus = MazeStatus.IN_MAZE, ForPlayers = ["me"] };
        // In Jailbreak the runners are prisoners, so the player is captured there and not in Devil
        // Hunt. Both mazes have their own exit, and the message must keep clear of the arrow in
        // both.
        var figure = ComeBack(mode, InMaze, maze, isCaptured: isCaught, map: map);
        App.Advance(kArrowTime);
        // The camera shows more in a maze than elsewhere.
        AssertArrowStaysVisible(figure, Scenes.FindNode("RaceMessage")!, target: MazeManagerScript.Exit!.Value, distance: 9);
    }

    [Fact]
    public void The_advice_to_hide_never_covers_the_green_arrow()
    {
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        var figure = ComeBack(GameMode.HIDE_N_SEEK, sHall);
        App.Advance(kArrowTime);
        // The check below takes 16 steps of one second. The message stays for 60 seconds, so it
        // cannot run out in between.
        InGameManager.Instance!.InitConsoleMessage(ScriptLocalization.Get("HIDE_NOW"), showDelay: 0, hideDelay: 60);
        var message = InGameManager.Instance.Node.Find("Console")!;
        AssertArrowStaysVisible(figure, message, target: HiddenManager.Instance!.Places[0].Inside, distance: 5);
    }

    /// <summary>Puts the player at points all around the target of the green arrow, and checks that the message never covers the arrow.</summary>
    /// <param name="distance">Distance of the player from the target, about as far as the camera shows.</param>
    static void AssertArrowStaysVisible(PlayerController figure, Node message, System.Numerics.Vector2 target, float distance)
    {
        // Found once and then measured again at each step, since the same image moves along with
        // the player.
        var arrow = FindGreenArrow();
        for (int step = 0; step < 16; step++)
        {
            // Sixteen steps divide the circle into parts of 22.5 degrees. The divisor is a float,
            // so that step 1 gives 22.5 and not 22.
            figure.SpawnAt(Hand.PointOnCircle(target, distance, step * 360 / 16f), withAnimation: false);
            // Gives the camera, the arrow and the message time to settle after the jump.
            App.Advance(1);
            var messageBox = message.Rect!.Box;
            var arrowBox = Camera.Main!.BoxOnScreen(arrow.Bounds);
            // A hidden message covers nothing, so without this line the check below could pass for
            // the wrong reason.
            Assert.True(message.IsActive);
            Assert.False(arrowBox.Overlaps(messageBox), $"{step}: {arrowBox} {messageBox}");
        }
    }

    /// <summary>
    /// Fails if there is no such arrow or more than one, so finding it is a check in itself. An
    /// image counts only if its parent has this name.
    /// </summary>
    static Image FindGreenArrow() => Scenes.FindAll<Image>().Single(image => image.Node.Parent?.Name == "RefugeArrow" && image.Node.IsActive);

    /// <summary>
    /// The other robber is marked as done and the local one is not, which leaves the local player
    /// as the last with open crimes. The event about the progress is what makes the client compare
    /// them.
    /// </summary>
    [Fact]
    public void A_robber_who_has_the_last_open_crimes_is_told_so()
    {
        ComeBack(GameMode.COPS_N_ROBBERS, sHall, map: GameMap.PRISON);
        GameManager.GetInstance().GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
        GameManager.GetInstance().GameData.Game!.FindPlayer(kOther)!.AllTasksDone = true;
        GameManager.GetInstance().PublishEvent(new TaskbarUpdatedEvent());
        App.Advance(0.5f);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text == "Everybody else is done. Now it's up to you!");
    }

    /// <summary>
    /// Being captured and invincible at once means that the friend can't be freed yet. The answer
    /// must be the same whether or not the toucher still has tasks, although a player who is done
    /// may already be reading other advice.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_robber_who_touches_a_captured_friend_too_early_reads_how_long_to_wait(bool isDone)
    {
        var figure = ComeBack(GameMode.COPS_N_ROBBERS, sHall, new() { MazeStatus = MazeStatus.IN_COOLDOWN }, map: GameMap.PRISON,
            prepareOther: friend =>
            {
                friend.IsCaptured = true;
                friend.IsInvincible = true;
                friend.Avatar!.DisplayName = "Racer";
            });
        GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        GameManager.GetInstance().GameData.GetMyPlayer()!.AllTasksDone = isDone;
        MatchTasks.Refresh!();
        App.Advance(1);
        ((PlayerController)GameManager.GetInstance().GetClassicFigure(kOther)!).SpawnAt(figure.Node.WorldPosition, withAnimation: false);
        App.Advance(1);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text == "Racer is still locked in. Stay a moment!");
    }

    /// <summary>
    /// "One" is due to go after one second, and "Two" comes 0.2 s later, while the panel is still
    /// on its way out. The end of that animation must not take the new message with it.
    /// </summary>
    [Fact]
    public void A_new_message_is_shown_even_while_the_last_one_disappears()
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var news = InGameManager.Instance!;
        news.InitConsoleMessage("One", showDelay: 0, hideDelay: 1);
        App.Advance(1.2f);
        news.InitConsoleMessage("Two", showDelay: 0, hideDelay: 4);
        App.Advance(1);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text == "Two");
    }

    /// <summary>In Devil Hunt, the devil isn't told about completed tasks.</summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, InGameTaskManager.MONSTER_1, false)]
    [InlineData(GameMode.HIDE_N_SEEK, InGameTaskManager.MINI_GAME_4, true)]
    public void A_seeker_reads_and_sees_on_the_map_where_a_task_was_done(GameMode mode, string task, bool isTold)
    {
        // The message, the sign on the map and the small map go together: a seeker who is told
        // gets all three, and in Devil Hunt the same event produces none of them.
        ComeBack(mode, sHall);
        var game = GameManager.GetInstance();
        game.GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.DEVIL;
        game.PublishEvent(new TaskCompletedEvent { TaskId = task });
        App.Advance(0.1f);
        Assert.Equal(isTold, InGameManager.Instance!.IsMessageShown);
        Assert.Equal(isTold, MatchFamilies.Current!.MapSigns.Any(sign => sign.Kind == MapSignKind.Task));
        // A scene without a PadMap counts as not shown, the same as an inactive one.
        Assert.Equal(isTold, Scenes.Find<PadMap>() is { Node.IsActive: true });
    }

    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, false)]
    [InlineData(GameMode.HIDE_N_SEEK, true)]
    public void A_hider_is_warned_once_that_seekers_notice_tasks(GameMode mode, bool isWarned)
    {
        ComeBack(mode, sHall);
        GameManager.GetInstance().GameData.GetMyPlayer()!.PlayerRole = Protocol.Rooms.PlayerRole.PUMBLE;
        // The first task warns the hider if the mode does so, and the second never does. Eight
        // seconds in between let the first message disappear, or it would be mistaken for a second
        // warning.
        foreach (bool warns in new[] { isWarned, false })
        {
            GameManager.GetInstance().PublishEvent(new TaskCompletedEvent { TaskId = InGameTaskManager.MINI_GAME_4 });
            Assert.Equal(warns, InGameManager.Instance!.IsMessageShown);
            App.Advance(8);
        }
    }

    /// <summary>
    /// The same text comes fifteen times within 1.5 seconds. If each repetition began the entrance
    /// of the panel anew, it would still be moving after the last one, and its height would differ
    /// a second later.
    /// </summary>
    [Fact]
    public void A_message_that_is_repeated_quickly_stays_in_place()
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        for (int i = 0; i < 15; i++)
        {
            InGameManager.Instance!.InitConsoleMessage("Shielded", showDelay: 0, hideDelay: 4);
            App.Advance(0.1f);
        }
        var news = Scenes.FindAll<Label>().Single(label => label.Text == "Shielded").Node;
        float height = news.WorldPosition.Y;
        App.Advance(1);
        Assert.Equal(news.WorldPosition.Y, height, 0.1f);
    }

    /// <summary>
    /// The first place is two units from the local player, the other more than twelve. The third
    /// step returns to the first place and demands an alpha of exactly 1, so that a figure doesn't
    /// stay half transparent.
    /// </summary>
    [Fact]
    public void A_figure_fades_out_of_sight_and_is_fully_visible_when_it_comes_back()
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var other = (PlayerController)GameManager.GetInstance().GetClassicFigure(kOther)!;
        FadeGroup fade = other.Node.GetBelow<FadesUnseen>()!.Node.Get<FadeGroup>()!;
        var beside = new System.Numerics.Vector2(0.5f, -7.8f);
        foreach (var (place, alpha) in new[] { (beside, 1), (beside with { Y = -20 }, 0), (beside, 1) })
        {
            other.SpawnAt(place, withAnimation: false);
            // Time to notice the new position, and then to fade.
            App.Advance(0.05f);
            App.Advance(0.3f);
            Assert.Equal(alpha, fade.Alpha);
        }
    }

    /// <summary>
    /// The first step gives the client a value to compare with. Then three seconds vanish at once,
    /// far more than the 0.1 s that pass, and this difference is what the text reports. It must be
    /// gone again three seconds later.
    /// </summary>
    [Fact]
    public void A_task_that_shortens_the_match_is_announced_beside_the_clock()
    {
        ComeBack(GameMode.HIDE_N_SEEK, sHall);
        var timer = new Timer { TimerType = TimerType.GAME_END_TIMER, TimeLeftInSec = 100, TimeLeftStartInSec = 240 };
        GameManager.GetInstance().GameData.Game!.Timers![TimerType.GAME_END_TIMER] = timer;
        static bool IsTold() => Scenes.FindAll<Label>().Any(label => label.Text == "Task done: −3 s" && label.Node.IsActive);
        App.Advance(0.1f);
        Assert.False(IsTold());
        timer.TimeLeftInSec -= 3;
        App.Advance(0.1f);
        Assert.True(IsTold());
        for (int i = 0; i < 3; i++) App.Advance(1);
        Assert.False(IsTold());
    }

    /// <summary>
    /// The refresh is the one message that tells the client about the ejection, and the screen must
    /// open from it and still be there after two seconds. The timer has 14 seconds, but the change
    /// to IN_PROGRESS must close the screen before they are over.
    /// </summary>
    [Fact]
    public void A_player_who_rejoins_during_an_ejection_sees_it_until_the_others_can_walk()
    {
        ComeBack(GameMode.MURDER_MYSTERY, sHall);
        var game = GameManager.GetInstance();
        var room = game.GameData.Game!;
        room.GameStatus = GameStatus.MEETING_EJECTION;
        room.Ejected = kOther;
        room.Timers![TimerType.STATUS_CHANGE_IN] = new Timer { TimerType = TimerType.STATUS_CHANGE_IN, TimeLeftInSec = 14, TimeLeftStartInSec = 14 };
        game.PublishEvent(new FullStateRefreshEvent());
        for (int i = 0; i < 20; i++) App.Advance(0.1f);
        Assert.True(UIManager.Instance.IsOpen(ScreenId.EjectScreenId));
        room.GameStatus = GameStatus.IN_PROGRESS;
        game.PublishEvent(new GameStatusUpdatedEvent());
        App.Advance(0.1f);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.EjectScreenId));
    }

    /// <summary>Seconds after which the arrows to targets are visible. A match begins without them.</summary>
    const float kArrowTime = 6;

    /// <summary>A position in the hall of the mansion, where the local player usually is.</summary>
    static readonly Position sHall = At(-1.5f, -7.8f);

    /// <summary>A position in the hiding place with the id 1.</summary>
    static Position InHidingPlace => At(4.65f, 4.5f, hiddenAtId: "1");

    /// <summary>A position in the maze of the mansion, where the other player is.</summary>
    static Position InMaze => At(-3, 60);

    /// <summary>
    /// Makes a new object at each call, which matters where the client recognises news by the
    /// object. Without the two ids, the position means that the player is neither in a vent nor
    /// hidden.
    /// </summary>
    static Position At(float x, float y, string? ventId = null, string? hiddenAtId = null) =>
        new(x, y, ventId, hiddenAtId, Direction.LEFT, (int)PlayerState.Idle);

    /// <summary>
    /// Gives a position of the room in the form that nodes use, so that the two can be compared for
    /// equality.
    /// </summary>
    static System.Numerics.Vector2 PlaceOf(Position position) => new(position.GetPosX(), position.GetPosY());

    /// <summary>
    /// Opens a match with hidden roles that the local player rejoins, and returns the player's figure. There is one other player, <see cref="kOther"/>.
    /// </summary>
    /// <param name="maze">Null if the match has no maze.</param>
    /// <param name="prepareOther">Changes the other player before the scene opens.</param>
    static PlayerController ComeBack(
        GameMode mode, Position at, MazeState? maze = null, bool isDead = false, bool isWatching = false, bool isCaptured = false,
        Action<Player>? prepareOther = null, GameStatus status = GameStatus.IN_PROGRESS, GameMap map = GameMap.MANSION)
    {
        // The room is stored before the scene loads, because the scene reads it while it starts.
        // No roles are set here; tests that depend on one set it afterwards and, where needed,
        // publish an event.
        GameManager.GetInstance().GameData.Game = new Game
        {
            GameStatus = status,
            RefreshRate = 10,
            GameSettings = new() { Mode = mode, Map = map, PlayerSpeed = 1, PumbleVision = 1, NoOfHideSpots = 10, HideEjectCoolDown = 25000 },
            PlayersInclGameEnd =
            [
                new()
                {
                    Id = "me", IsMe = true, IsDead = isDead, IsSpectator = isWatching, IsCaptured = isCaptured,
                    InGameStatus = PlayerInGameStatus.IN_GAME, Position = at, Avatar = new(),
                },
                new() { Id = kOther, InGameStatus = PlayerInGameStatus.IN_GAME, Position = InMaze, Avatar = new() },
            ],
            MazeState = maze ?? new() { MazeStatus = MazeStatus.DISABLED },
            Timers = new() { [TimerType.MAZE_TIMER] = new Timer { TimerType = TimerType.MAZE_TIMER, TimeLeftInSec = 20, TimeLeftStartInSec = 65 } },
        };
        // Runs when the other player already exists in the room but no figure has been made, so
        // the figure appears with these changes from the beginning.
        prepareOther?.Invoke(GameManager.GetInstance().GameData.Game!.FindPlayer(kOther)!);
        Scenes.Load("QZ_GameScene");
        // The manager may exist before it has finished its start, hence the check of the flag. The
        // two seconds after that let the opening animations end, so that tests begin with a figure
        // at rest.
        TestGame.Until(() => GameSceneManager.Instance is { startCallDone: true });
        App.Advance(2);
        return (PlayerController)GameManager.GetInstance().GetMyClassicFigure()!;
    }
}
