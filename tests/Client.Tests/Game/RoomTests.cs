/*
 * Feeds hand-built messages and events to the shared GameManager and to its room connection, SFS,
 * and then checks the resulting data, events, scenes and screen texts. Enter puts four players
 * into a classic room by applying a room snapshot to GameData. Receive passes later changes
 * through OnServerResponse, with data from Votes and Seat, while Guest builds players for rooms
 * made of actors. Tests that need screens call TestGame.Boot first. Posted work, timers and
 * screens make progress while App.Advance or TestGame.Until runs the game. The manager is a
 * singleton, so the constructor prepares it for each test and Dispose ends the test game.
 */
using System.Net;
using System.Net.Sockets;
using Engine;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_Utility;
using Tarsel;
using Tarsel.Chat;
using VelMora.Core;
using Task = System.Threading.Tasks.Task;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Client.Tests;

/// <summary>How the client handles a room's messages and the connection to the room.</summary>
public sealed class RoomTests : IDisposable
{
    /// <summary>
    /// The index is the seat number. The player in seat 0 is the local one, because the constructor
    /// gives the profile the same id.
    /// </summary>
    static readonly string[] sNames = ["me", "Ann", "Bob", "Kim"];

    /// <summary>
    /// Field initializers run before the body of the constructor, so the test game exists before
    /// the manager is requested.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();
    readonly GameManager mManager;

    public RoomTests()
    {
        LocalStorage.InitializeProvider();
        mManager = GameManager.GetInstance();
        // The id has to equal the first name in sNames. Otherwise messages about "me" would
        // concern some other player.
        mManager.GetMyProfile().OstraEngineId = "me";
        mManager.configData = new GameConfigData();
        ChatManager.Init(new ChatEventManager());
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// An echo returns the data of an earlier change. Taking over the first one after two changes
    /// would drop the pet flag, and the third change would then be sent without it. Data from the
    /// room therefore counts only when as many echoes have arrived as changes were sent.
    /// </summary>
    [Fact]
    public void Quick_changes_of_player_data_survive_late_echoes_from_the_room()
    {
        Enter();
        var sfs = mManager.SFS;
        sfs.IsMovingSetData(true);
        var first = sfs.SentCustomData!;
        sfs.RelayPetDoingTask(true);
        // Two changes are sent by now and one echo arrives, so one is still outstanding and this
        // old data must not replace the newer flags.
        Echo(first);
        sfs.SetEliminatedCurrentGame(true);
        Assert.True(sfs.SentCustomData is { IsMoving: true, IsPetDoingTask: true, IsEliminatedCurrentGame: true });

        // Three changes were sent, so the third echo is the last one.
        Echo(first);
        // The third echo carries empty data. It is accepted, so the next change has only the
        // moving flag and no longer the pet flag.
        Echo(new PlayerCustomData());
        sfs.IsMovingSetData(true);
        Assert.True(sfs.SentCustomData is { IsMoving: true, IsPetDoingTask: false }, "After the last echo, changes should build on the data of the room");

        // Builds the message with which the room reports new custom data for seat 0, the local
        // player.
        void Echo(PlayerCustomData data) => Receive(RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED, "me",
            new KeyValues().PutObjects(Game.PLAYERS, Seat(0).PutObject(Player.CUSTOM_DATA, data.ToSFS())));
    }

    [Fact]
    public void A_second_connect_request_waits_for_the_connection_in_progress()
    {
        // Port 0 lets the system choose a free port, which is read back from the listener for the
        // client's address.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        ServerAddress.Current = new ServerAddress("127.0.0.1", RoomPort: ((IPEndPoint)server.LocalEndpoint).Port);
        mManager.SFS.Connect();
        // The minute is only an upper limit. The wait ends as soon as a connection is in the
        // queue.
        Assert.True(SpinWait.SpinUntil(server.Pending, 60_000));
        // Accepting takes the first connection out of the queue, so Pending can become true again
        // only through a second one.
        using var first = server.AcceptTcpClient();
        mManager.SFS.Connect();
        // SpinUntil returns false when the time is up, so a passing test spends the full 200
        // milliseconds here.
        Assert.False(SpinWait.SpinUntil(server.Pending, 200));
        mManager.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
    }

    [Fact]
    public void Returning_to_the_main_menu_ends_the_tutorial()
    {
        _ = QZUIManager.Instance; // It has to exist in order to notice that the scene is loaded.
        mManager.IsPWTutorial = true;
        mManager.IsTryHeroTutorial = true;
        // Raises the event by hand with the name of the main menu. The test needs the handler's
        // reaction, not the scene itself.
        Safely.Call(Scenes.Loaded, QZ_UI_Screen_Strings.kMainMenuSceneName);
        Assert.False(mManager.IsPWTutorial || mManager.IsTryHeroTutorial);
    }

    [Fact]
    public void Trying_a_hero_starts_without_the_state_of_the_last_room()
    {
        TestGame.Boot();
        // Stands for the state left over from an earlier room. Without it, the final check for
        // null would prove nothing.
        mManager.GameData.State = new State();
        // The method runs as posted work, so the game has to advance before its effect can be
        // checked.
        App.Post(mManager.QuorrelTryHeroScene);
        App.Advance(0.05f);
        Assert.Null(mManager.GameData.State);
    }

    [Fact]
    public void A_sign_in_response_after_the_timeout_requests_no_room()
    {
        bool isAsked = false;
        // Action holds the request to be made once the player is signed in. The timeout has to
        // drop it, or the late success response would still carry it out.
        mManager.SFS.Action = () => isAsked = true;
        mManager.SFS.TimeoutConnection();
        mManager.SFS.OnServerResponse(ZoneHandleCommands.SIGNIN_SUCCESS, new KeyValues());
        Assert.False(isAsked);
    }

    [Fact]
    public void A_hat_changed_during_the_sign_in_is_sent_only_after_it()
    {
        var sfs = mManager.SFS;
        var sent = new List<string>();
        // The sign-in stays open until the success response is passed in by hand below.
        using var room = new SilentRoom(sfs, signsIn: false);
        sfs.traceSent += (what, _) => sent.Add(what);
        sfs.UpdatePlayerGame();
        Assert.Empty(sent);
        sfs.OnServerResponse(ZoneHandleCommands.SIGNIN_SUCCESS, new KeyValues());
        sfs.UpdatePlayerGame();
        // Exactly one entry is expected. The call made before the sign-in must not add a second
        // update to that of the later call.
        Assert.Equal([ZoneSendCommands.UPDATE_PLAYERGAME], sent);
        // Setting the delegate to null removes all its handlers, not only the one added above.
        sfs.traceSent = null;
    }

    /// <summary>
    /// With a current room, a request without an answer counts as a refused join and the connection
    /// to that room stays. Without one, the same silence counts as a disconnection.
    /// </summary>
    [Theory]
    [InlineData(true, nameof(JoinRefusedEvent))] // the player stays in the current room
    [InlineData(false, nameof(DisconnectedEvent))]
    public void The_wait_for_a_room_that_never_answers_ends_after_the_connection_timeout(bool hasRoom, string expected)
    {
        var sfs = mManager.SFS;
        var events = new List<string>();
        // The configuration is static and shared with other tests, so the old value is kept to be
        // put back.
        float timeout = GameSettingsManager.ConfigDetails.SFSTimeOutInSeconds;
        using var room = new SilentRoom(sfs);
        // After a response without the name of a room, the player is in none.
        if (!hasRoom) sfs.OnServerResponse(AcsContract.GAMEENTERED, new KeyValues());
        mManager.RaiseEvent += (name, what) =>
        {
            // Other events may be raised during the wait. Only the two possible outcomes are
            // recorded, so the first entry ends it.
            if (what is JoinRefusedEvent or DisconnectedEvent) events.Add(name);
        };
        // Shortened only after the room is set up, so that the tenth of a second applies to the
        // request that gets no answer.
        GameSettingsManager.ConfigDetails.SFSTimeOutInSeconds = 0.1f;
        App.Post(() => sfs.SendToZone(ZoneSendCommands.QUICK_GAME, new KeyValues()));
        TestGame.Until(() => events.Count > 0);
        // Restored before the assertions, so that a failing one does not leave the short timeout
        // to later tests.
        GameSettingsManager.ConfigDetails.SFSTimeOutInSeconds = timeout;
        // Single also fails if both events were raised or one was raised twice.
        Assert.Equal(expected, events.Single());
        Assert.Equal(hasRoom, sfs.IsConnectedToGameRoom());
    }

    [Fact]
    public void The_party_in_a_public_room_is_remembered_without_the_strangers_there()
    {
        Enter(new GameSettings { Mode = GameMode.MURDER_MYSTERY, IsPublic = true });
        // Being in a public room with strangers is not enough to count as being in a room with a
        // party.
        Assert.False(LastParty.IsInRoom);
        // The party has a code and a mode of its own, which differ from those of the public room.
        // Its list of friends includes the local player.
        mManager.SFS.OnServerResponse(RoomHandleCommands.FRIENDS, new KeyValues()
            .PutUtf(RequestKeys.CODE, "QUINCE")
            .PutByte(RequestKeys.MODE, (byte)GameMode.HIDE_N_SEEK)
            .PutTexts(ResponseKeys.FRIENDS, ["me", "Ann"]));
        Assert.True(LastParty.IsInPublicRoom);
        // The saved mode is that of the party, not the murder mystery being played. The comma
        // after the number keeps a mode such as 1 from matching 12.
        Assert.Contains($"\"Mode\":{(int)GameMode.HIDE_N_SEEK},", LocalStorage.Instance.GetString("last_party"));
        LastParty.NoteLeftRoom();
        // Of the four players in the room, Bob and Kim are strangers and "me" is the local player,
        // which leaves Ann.
        Assert.Equal("Ann", LastParty.Names);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_late_spectator_is_promised_the_next_match_unless_the_room_is_locked(bool isLocked, bool isPromised)
    {
        TestGame.Boot();
        // The lock is read from the general settings component of the game actor. It is the only
        // thing that differs between the two cases.
        var settings = new Comp { Type = Types.GENERAL_SETTINGS, Id = Ids.GAME, Data = new GeneralSettings { LockRoom = isLocked } };
        // Components are stored by type and then by id, as actors are in the state below. The keys
        // have to agree with the type and id of the component itself.
        var room = new Actor { Type = Types.GAME, Id = new(Ids.GAME), Comps = { [Types.GENERAL_SETTINGS] = new() { [Ids.GAME] = settings } } };
        var me = new Actor { Type = Types.SPECTATOR, Id = new("ME") };
        mManager.GameData.State = new State { Actors = { [Types.GAME] = new() { [Ids.GAME] = room }, [Types.SPECTATOR] = new() { ["ME"] = me } } };
        // The state was assembled by hand, so the cache has to be computed before the spectator
        // "ME" can be found as the local actor.
        mManager.GameData.State.ReComputeCache("ME");
        Task message = Task.CompletedTask;
        // The method is started within a frame and its task is kept, because it may need further
        // frames to finish.
        TestGame.CallInFrame(() => message = LastParty.TellLateSpectator());
        TestGame.Until(() => message.IsCompleted);
        Assert.Equal(isPromised, ToastMessageHandler.Instance!.IsShowingMessage);
    }

    [Fact]
    public void An_offline_player_who_asks_for_a_match_gets_a_message_and_no_loading_screen()
    {
        TestGame.Boot();
        // The loading screen is opened first, so the test shows that QuickPlay closes it and not
        // merely that it opens none.
        UIManager.Instance.PushLoadingScreen(isScene: true);
        TestGame.GoOffline();
        mManager.QuickPlay();
        Assert.False(UIManager.Instance.IsOpen(ScreenId.LoadingSceneUIScreenId));
    }

    [Fact]
    public void The_loading_screen_shows_the_map_before_the_lobby_closes()
    {
        TestGame.Boot();
        string lobby = Scenes.Active;
        QZUIManager.Instance.LoadGameScene(GameMap.MANSION);
        // One divided by the rate is the length of a single tick. After it, the loading screen has
        // to be there while the old scene is still active.
        App.Advance(1f / Clock.Rate);
        Assert.Equal(lobby, Scenes.Active);
        Assert.True(UIManager.Instance.GetScreen<SceneLoadingScreen>(ScreenId.LoadingSceneUIScreenId)!.ShowsMapName);
        // Waits for the real change of scene, which shows that the lobby was only kept open for a
        // while.
        TestGame.Until(() => Scenes.Active == "QZ_GameScene");
    }

    [Fact]
    public async Task A_player_who_leaves_while_a_server_is_chosen_requests_no_room()
    {
        var choice = new TaskCompletionSource();
        // The task for the server is still open, so the request is suspended at that point when
        // the player leaves.
        var request = mManager.SFS.RequestAsync(chooseServer: () => choice.Task, send: () => { });
        mManager.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        choice.SetResult();
        // The request has to run to its end before the check. Otherwise Action could be null only
        // because it had not been set yet.
        await request;
        Assert.Null(mManager.SFS.Action);
    }

    [Fact]
    public void A_callback_for_a_refused_or_lost_room_is_not_called_for_the_next_one()
    {
        // Either event ends the wait for an answer, so both have to detach the callbacks.
        foreach (CoreEvent refusal in new CoreEvent[] { new JoinRefusedEvent(), new DisconnectedEvent() })
        {
            string answers = "";
            // The object is not kept, because it reacts to published events by itself. The
            // variable belongs to one pass of the loop, so a callback left over from the first
            // pass could not change the text of the second.
            _ = new RoomResponse(entered: () => answers += "in ", refused: () => answers += "out ");
            mManager.PublishEvent(refusal);
            mManager.PublishEvent(new GameEnteredEvent());
            // A callback that still listened after the refusal would add to the text and give "out
            // in ".
            Assert.Equal("out ", answers);
        }
    }

    /// <summary>
    /// The last value is the text of the dialog's button, or null if no dialog may open. In the
    /// main menu, a full room gives a plain OK. In the other scene, the same error opens a dialog
    /// only over the rejoin pop-up, while a lack of gold opens one without it.
    /// </summary>
    [Theory]
    [InlineData("Scene_MainMenu", "", ErrorCode.GAME_FULL, "OK")]
    [InlineData("Scene_MainMenu", "RoomCodeInputScreen", ErrorCode.GAME_FULL, null)] // this screen shows the reason itself
    [InlineData("Scene_Boot", "", ErrorCode.GAME_FULL, null)]
    [InlineData("Scene_Boot", "", ErrorCode.NOT_ENOUGH_GOLD, "EXIT")]
    [InlineData("Scene_Boot", "RejoinPopUp", ErrorCode.GAME_FULL, "EXIT")]
    public void A_player_refused_by_a_room_reads_why_and_is_led_home_only_from_a_match(string scene, string open, ErrorCode why, string? button)
    {
        TestGame.Boot();
        Scenes.Load(scene);
        TestGame.Until(() => Scenes.Active == scene);
        var rejoin = new RejoinInfo(RejoinMessage: "", RejoinTimer: 0, OnCancelRejoin: () => { }, OnRejoinFailed: () => { });
        // Both pop-ups get the same arguments. The push is queued, so the game advances before the
        // event is published.
        if (open != "") UIManager.Instance.QueuePush(new PopUp.Id(open), new() { ["rjn"] = rejoin });
        App.Advance(0.1f);
        // The reason is the same in each case, so only the error code can tell the player what
        // happened.
        mManager.PublishEvent(new DisconnectedEvent { Reason = DisconnectionReason.USER_REQUESTED_LEAVE, ErrorCode = why });
        App.Advance(0.5f);
        // Without a dialog, the whole chain gives null, which is what some cases expect. A dialog
        // that lacks the button makes the test fail with an exception.
        Assert.Equal(button, UIManager.Instance.GetScreen(ScreenId.DefaultAlertDialogId)?.Node.Find("Positive")!.Get<Button>()!.Text);
    }

    [Fact]
    public void The_countdown_for_a_rejoin_is_no_longer_than_the_seat_is_kept()
    {
        mManager.SaveRoomWaits(MatchLine.RejoinTime);
        // The lower limit of 1 shows that a time was really set. The upper one is how long the
        // rules of the lobby keep a seat during a match.
        Assert.InRange(mManager.SecondsToRejoin, 1, MatchRules.Of<Rules.LobbyRules>().KeepSeat.Match);
    }

    [Fact]
    public void A_new_room_request_forgets_the_event_of_a_failed_one()
    {
        mManager.SquadEventId = "event";
        // The server is never chosen, so the request stays suspended. The id has to be cleared
        // before that point, since the check follows at once.
        _ = mManager.SFS.RequestAsync(chooseServer: () => new TaskCompletionSource().Task, send: () => { });
        Assert.Equal("", mManager.SquadEventId);
    }

    /// <summary>
    /// The first value is the player id in the final message. An empty one means that nobody was
    /// kicked.
    /// </summary>
    [Theory]
    [InlineData("Bob", "Bob had to leave.")]
    [InlineData("", "INSUFFICIENT VOTES")]
    public void A_kick_vote_shows_its_current_votes_and_its_result(string kicked, string result)
    {
        Enter();
        var page = Content.Get<Template>("KickVote")!.Make();
        var vote = page.Get<KickPopupScript>()!;
        Receive(RoomHandleCommands.VOTE_KICK_STARTED, "Ann", Votes("Ann"));
        vote.ShowOrHideKickActivelyRunningState(true);
        // Of the twenty seconds, 17.5 are left, which the label shows as 17.
        App.Advance(2.5f);
        Assert.True(mManager.ProfileManager.isKickRunningOn);
        Assert.Equal(["Bob", "Ann started this vote", "VOTES\n[1/2]", "Voting ends in 17s"], Read("Target", "Starter", "Votes", "Ends"));
        // The local player has not voted yet, so the button for voting is visible.
        Assert.True(page.Find("Confirm")!.Active);

        Receive(RoomHandleCommands.VOTE_KICK_UPDATED, "", Votes("Ann", "me", "Kim"));
        // Two votes are needed, and no more are shown.
        Assert.Equal(["VOTES\n[2/2]"], Read("Votes"));
        // The vote of "me" is now among the votes, so the button gives way to the sign that the
        // player has voted yes.
        Assert.Equal((false, true), (page.Find("Confirm")!.Active, page.Find("Yes")!.Active));

        Receive(RoomHandleCommands.VOTE_KICK_ENDED, kicked, new KeyValues());
        Assert.Equal([result], Read("Question"));
        Assert.False(mManager.ProfileManager.isKickRunningOn);
        // The result stays readable after the vote has ended. A little more than five seconds
        // later, the page has to be gone.
        App.Advance(5.1f);
        Assert.False(vote.IsKickActiveUIShown());

        Receive(RoomHandleCommands.VOTE_KICK_STARTED, "Ann", Votes("Ann"));
        // The name of the event is left empty, so the script has to recognise the disconnection by
        // the type of the event.
        vote.OnEventRaisedByGameManager("", new DisconnectedEvent());
        Assert.False(mManager.ProfileManager.isKickRunningOn);

        IEnumerable<string> Read(params string[] labels) => labels.Select(label => page.Find(label)!.Get<Label>()!.Text);
    }

    /// <summary>
    /// Living players are told in two of the modes, but a player who is out is not. In the murder
    /// mystery, even a living player is not told during the match.
    /// </summary>
    [Theory]
    [InlineData(GameMode.HIDE_N_SEEK, false, true)]
    [InlineData(GameMode.HIDE_N_SEEK, true, false)]
    [InlineData(GameMode.SQUID_ISLAND, false, true)]
    [InlineData(GameMode.MURDER_MYSTERY, false, false)]
    public void A_kick_vote_during_a_match_is_shown_only_to_players_who_may_vote(GameMode mode, bool isOut, bool isTold)
    {
        Enter(new GameSettings { Mode = mode });
        mManager.GameData.GetMyPlayer()!.IsDead = isOut;
        var strip = Content.Get<Template>("KickStrip")!.Make();
        Receive(RoomHandleCommands.VOTE_KICK_STARTED, "Ann", Votes("Ann"));
        Assert.Equal((isTold, isTold), (strip.Find("Banner")!.Active, strip.Find("Page")!.Active));
    }

    [Fact]
    public void A_kick_vote_opens_in_the_chat_and_stays_closed_after_the_player_has_hidden_it()
    {
        Enter();
        var chat = Content.Get<Template>("Chat_Screen")!.Make();
        var kicks = chat.Find("Kicks")!.Get<KickScreen>()!;
        var page = chat.Find("Page")!;
        Receive(RoomHandleCommands.VOTE_KICK_STARTED, "Ann", Votes("Ann"));
        Assert.True(page.Active);
        kicks.OnKickUIHideTap();
        // This is news about the vote the player has already hidden, so it must not open the page
        // again.
        Receive(RoomHandleCommands.VOTE_KICK_UPDATED, "", Votes("Ann", "Kim"));
        Assert.False(page.Active);
    }

    /// <summary>
    /// A limit of ten leaves places beside the four players, and a limit of four leaves none. A
    /// locked room counts as busy even with free places.
    /// </summary>
    [Theory]
    [InlineData(10, false, OnlineStatus.Lobby)]
    [InlineData(4, false, OnlineStatus.LobbyBusy)]
    [InlineData(10, true, OnlineStatus.LobbyBusy)]
    public void Friends_are_told_whether_the_lobby_has_room_for_them(int maxPlayers, bool isLocked, OnlineStatus expected)
    {
        // Four players are in the lobby.
        Enter(new GameSettings { MaxPlayers = maxPlayers, LockRoom = isLocked });
        mManager.SetLobbyStateOnChat();
        var link = Tarsel.Core.VLDeeplinkData.FromJSONString(ChatManager.Instance!.StatusText);
        // The link says whether the room can be played in, which depends on the lock alone. It is
        // therefore true for the full lobby, although its status is busy.
        Assert.Equal((expected, "QUACK7", !isLocked), (ChatManager.Instance.Status, link.Room, link.AdditionalData!["canPlay"]));
    }

    [Fact]
    public void Blocked_players_cannot_be_heard_in_any_room()
    {
        Enter();
        var senders = new List<string>();
        mManager.RaiseEvent += (_, received) =>
        {
            if (received is NewChatEvent { PlayerChat: { } chat }) senders.Add(chat.PlayerId);
        };
        // The list contains account ids, not the short ids used by rooms of actors.
        VLSDKManager.Instance.BlockedList = [new VLUser { playerId = "Bob" }];
        foreach (string name in (string[])["Bob", "Ann"])
        {
            var chat = new KeyValues().PutUtf(PlayerChat.PLAYER_ID, name).PutUtf(PlayerChat.MESSAGE, "Hi");
            Receive(RoomHandleCommands.NEW_CHAT_MESSAGE, "", new KeyValues().PutObjects(Game.CHATS, chat));
        }

        // Actor-component rooms name players by their short id.
        mManager.GameData.State = new State { Actors = { [Types.PLAYER] = new() { ["B0B"] = Guest("B0B", "Bob") } } };
        // "B0B" is not on the list. The client has to look up the account "Bob" in the actor's ids
        // before it can ignore the message.
        mManager.SFS.OnServerResponse(AcsContract.CHAT, new KeyValues().PutUtf(PlayerChat.PLAYER_ID, "B0B").PutUtf(PlayerChat.MESSAGE, "Hi"));
        Assert.Equal(["Ann"], senders);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_players_own_chat_message_counts_and_sounds_as_sent_in_either_kind_of_room(bool isOfActors)
    {
        Enter();
        string ann = "Ann", me = "me";
        if (isOfActors)
        {
            ann = "ANN";
            me = "ME";
            // Without the classic game, the players can be found only in the state that is set
            // next.
            mManager.GameData.Game = null;
            mManager.GameData.State = new State { Actors = { [Types.PLAYER] = new() { [ann] = Guest(ann, "Ann"), [me] = Guest(me, "me") } } };
            mManager.GameData.State.ReComputeCache(me);
        }
        int sent = 0;
        GameActionManager.ChatActions.OnChatMessageSent += _ => sent++;
        var lobby = Content.Get<Template>("LobbyTalk")!.Make().Find("Chat")!.Get<ChatBtnScript>()!;
        var talk = Content.Get<Template>("Chat_Screen")!.Make().Get<ChatScreen>()!;
        // The other player speaks first, so the sound for a sent message cannot already be there
        // from the local player.
        foreach (var (speaker, sound) in ((string, string)[])[(ann, "Chat_Received"), (me, "Chat_Sent")])
        {
            lobby.OnNewChat(new PlayerChat { PlayerId = new(speaker), Message = "Hi" });
            talk.AddChatMsg(new(speaker), "Hi", isVoted: false, at: 0, playSoundAndNotification: true);
            Assert.Contains(Scenes.FindAll<SoundSource>(), source => source.Clip == Content.Get<Sound>(sound));
        }
        // The player's own message went through both the button in the lobby and the chat screen,
        // yet it must be counted only once.
        Assert.Equal(1, sent);
    }

    [Fact]
    public void Simultaneous_requests_for_two_maps_get_their_own_results()
    {
        // Without its bundle, the prison cannot be loaded, so the two requests must end
        // differently.
        mManager.configData!.gameDataConfig.Bundles.Remove("prison");
        var answers = new Dictionary<GameMap, bool>();
        bool wasHeld = false;
        App.Post(() =>
        {
            // Both requests start in the same posted action and so overlap. Add throws if a map is
            // answered twice.
            foreach (var map in (GameMap[])[GameMap.PUMBLE_WAR, GameMap.PRISON]) GameMapDownloader.LoadMap(map, isThere => answers.Add(map, isThere));
            wasHeld = !mManager.CanNavigateBack();
        });
        App.Advance(0.5f);
        Assert.Equal(new() { [GameMap.PUMBLE_WAR] = true, [GameMap.PRISON] = false }, answers);
        Assert.True(wasHeld && mManager.CanNavigateBack(), "The back key should be disabled only while a map is loaded");
    }

    /// <summary>The pet adds a tenth to the walking speed of 6. In some modes, ghosts and hunters have a factor of their own.</summary>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, false, false, 6.6f)]
    [InlineData(GameMode.MURDER_MYSTERY, true, false, 7.2f)]
    [InlineData(GameMode.SQUID_ROYALE, true, false, 6)]
    [InlineData(GameMode.COPS_N_ROBBERS, false, true, 6.93f)]
    public void A_pet_makes_living_players_faster_but_not_ghosts(GameMode mode, bool isGhost, bool isDevil, float speed)
    {
        Enter(new GameSettings { Mode = mode, PlayerSpeed = 1 });
        // Both bonuses get the same value, so the result does not depend on which of them a mode
        // uses.
        mManager.devilSpeedPower = mManager.pumbleSpeedPower = 0.1f;
        // A living player gets 6 × 1.1 = 6.6, and a hunter with a factor of 1.05 gets 6.93. The
        // ghost's 7.2 is 6 × 1.2 without the tenth for the pet.
        Assert.Equal(speed, mManager.PlayerWalkSpeed(isGhost, isDevil, petSpeedPower: true), 0.001f);
    }

    [Fact]
    public void The_voice_buttons_show_the_players_channel_and_disappear_on_disconnection()
    {
        var controls = ShowVoiceChat(VoiceChat.ALWAYS).Find("Controls")!;
        // The first channel comes back at the end, so the label has to follow a change in both
        // directions.
        foreach (var channel in (VoiceChannelType[])[VoiceChannelType.ALL, VoiceChannelType.SQUAD, VoiceChannelType.ALL])
        {
            mManager.InitVoiceChat(raiseEvent: true, channel);
            Assert.Equal(channel.ToString(), controls.Find("Choice")!.Get<Label>()!.Text);
        }
        Assert.True(controls.Active);
        mManager.PublishEvent(nameof(DisconnectedEvent), new DisconnectedEvent());
        Assert.False(controls.Active);
    }

    [Fact]
    public void An_ejected_player_reads_the_rules_for_ghosts_after_becoming_one()
    {
        var hint = ShowVoiceChat(VoiceChat.MURDER_MYSTERY).Find("Words")!.Get<Label>()!;
        var events = QZ_GameEventHandler.Instance();
        events.TriggerOnGameStateChanged(SubState.Meeting);
        // The player is ejected while the meeting still goes on. The hint for ghosts has to wait
        // until the match continues.
        events.TriggerOnPlayerDeadEvent(DeadReason.EJECTED);
        Assert.Equal(QZ_UI_Screen_Strings.PUMBLES_MEETING_TALK_MSG, hint.Text);
        events.TriggerOnGameStateChanged(SubState.InGame);
        Assert.Equal(QZ_UI_Screen_Strings.GHOST_CAN_TALK_MSG, hint.Text);
    }

    [Fact]
    public void No_hint_says_that_only_ghosts_hear_the_dead_if_everybody_does()
    {
        ShowVoiceChat(VoiceChat.ALWAYS);
        Assert.Equal(QZ_UI_Screen_Strings.PUMBLES_CAN_TALK_MSG, VoiceHints.GetMessageForVoiceChat(isPlayerAlive: false));
    }

    [Fact]
    public void The_coach_speaks_above_the_voice_buttons_of_a_fight()
    {
        ShowVoiceChat(VoiceChat.ALWAYS);
        var screen = LetCoachSpeak();
        float screenHeight = screen.Rect!.Size.Y;
        // The position of the buttons is relative to the top of the screen, that of the bubble to the bottom.
        float voiceButtons = screenHeight + new ShooterFamily().VoiceButtons!.Value.Y;
        // Positions are compared as heights above the bottom. If the screen were 1000 high and the
        // offset of the buttons -600, the bubble would have to lie between 400 and 500.
        Assert.InRange(screen.Find("Bubble")!.Rect!.Position.Y, voiceButtons, screenHeight / 2);
    }

    /// <summary>Opens the screen on which the coach gives advice in a match, and returns it.</summary>
    static Node LetCoachSpeak()
    {
        QZ.UI.IngameOnboardingMsgPopup.Open(["Duck!"], delay: 0);
        // The screen and its text appear some frames after the call, so each step of the lookup
        // may still give null.
        TestGame.Until(() => UIManager.Instance.GetScreen(ScreenId.IngameOnboardingMsgId)?.Node.Find("Text")?.Get<Label>()?.Text == "Duck!");
        return UIManager.Instance.GetScreen(ScreenId.IngameOnboardingMsgId)!.Node;
    }

    [Fact]
    public void The_coach_and_the_voice_buttons_do_not_cover_the_screen_that_names_the_killer()
    {
        var buttons = ShowVoiceChat(VoiceChat.ALWAYS).Get<Canvas>()!;
        // An empty killer stands for the storm.
        KillCamePopUpScreen.Open("KILLED BY", color: "", killer: "", slot: -1);
        TestGame.Until(() => UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is not null);
        var bubble = LetCoachSpeak().Find("Bubble")!;
        Assert.False(bubble.Active);
        // The canvas with the higher order is drawn on top, so the screen about the killer covers
        // the buttons.
        Assert.True(buttons.Order < UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId)!.Node.Get<Canvas>()!.Order);
        UIManager.Instance.CloseScreenById(ScreenId.KillCamePopUpScreenId.name);
        // With a negative order, the buttons would still be behind the screens.
        TestGame.Until(() => bubble.Active && buttons.Order > 0);
    }

    /// <summary>Enters a running match with this voice chat setting and returns the voice chat buttons.</summary>
    Node ShowVoiceChat(VoiceChat setting)
    {
        // An earlier test may have read other content.
        GameSettingsManager.Load();
        VoiceChatSettingsConfigManager.Reload();
        TestGame.Boot();
        // The buttons have to exist before the room is entered and the change of state is raised,
        // because they react to these events.
        VoiceChatUIManager.Init();
        Enter(new GameSettings { Mode = GameMode.MURDER_MYSTERY, VoiceChat = setting });
        mManager.GameData.Game!.VoiceChannels = [VoiceChannelType.SQUAD, VoiceChannelType.ALL];
        mManager.InGame = true;
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        return VoiceChatUIManager.GetInstance()!.Node;
    }

    /// <summary>Enters a room with these settings, by default one of Devil Hunt.</summary>
    void Enter(GameSettings? settings = null)
    {
        settings ??= new GameSettings { Mode = GameMode.MURDER_MYSTERY };
        // Select passes the index as the seat, so the order of sNames decides who sits where.
        var players = sNames.Select((name, seat) => Seat(seat).PutObject(Player.AVATAR, new Avatar { DisplayName = name }.ToSFS()));
        var room = new KeyValues()
            .PutUtf(Game.CODE, "QUACK7")
            .PutObject(Game.GAME_SETTINGS, settings.ToSFS())
            .PutObjects(Game.PLAYERS, [.. players]);
        // The snapshot is applied directly to the data as a new game. It does not pass through
        // OnServerResponse as the messages of Receive do.
        mManager.GameData.DiffUpdateGame(newGame: true, room, addPlayers: true);
    }

    /// <summary>The state of a vote about kicking Bob, with twenty seconds left.</summary>
    static KeyValues Votes(params string[] yes)
    {
        var vote = new KeyValues()
            .PutUtf(KickByVotesState.TO_PLAYER, "Bob")
            .PutInt(KickByVotesState.VOTES_NEEDED, 2)
            .PutTexts(KickByVotesState.KICK_VOTES, yes);
        // The times are in milliseconds, while the label of the vote shows seconds.
        var timer = new KeyValues()
            .PutByte(Timer.TIMER_TYPE, (byte)TimerType.KICK_VOTE_IN)
            .PutInt(Timer.TIME_START, 20_000)
            .PutInt(Timer.TIME_LEFT, 20_000);
        return new KeyValues().PutObject(Game.KICKS_STATE, vote).PutObjects(Game.TIMERS, timer);
    }

    /// <summary>A player in an actor-component room.</summary>
    static Actor Guest(string id, string account)
    {
        // The same id names the component and its actor. The account is a separate value, by which
        // block lists and profiles know the player.
        var ids = new Comp { Type = Types.PLAYER_IDS, Id = id, Data = new PlayerIds { SEId = account } };
        return new Actor { Type = Types.PLAYER, Id = new(id), Comps = { [Types.PLAYER_IDS] = new() { [id] = ids } } };
    }

    /// <summary>
    /// The seat is an index into sNames, so only 0 to 3 are valid. The avatar is missing here and
    /// is added by Enter.
    /// </summary>
    static KeyValues Seat(int seat) => new KeyValues()
        .PutByte(Player.SFS_PLAYER_ID, (byte)seat)
        .PutUtf(Player.ID, sNames[seat])
        .PutByte(Player.IN_GAME_STATUS, (byte)PlayerInGameStatus.IN_GAME);

    /// <summary>
    /// What the player id means depends on the command. It names the starter when a vote begins and
    /// the kicked player when it ends, and it may be empty.
    /// </summary>
    void Receive(string command, string playerId, KeyValues room)
    {
        var eventData = new KeyValues().PutUtf(ResponseKeys.PLAYER_ID, playerId);
        mManager.SFS.OnServerResponse(command, new KeyValues().PutObject(ResponseKeys.GAME, room).PutObject(ResponseKeys.EVENT_DATA, eventData));
    }
}
