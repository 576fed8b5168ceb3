using Engine;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using VelMora.Core;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Tests what happens after a match when players want another one.</summary>
public sealed class NextMatchJournalTests : StagedHunt
{
    const string kReplay = "Replay/Replay", kLobby = "Scene_ClassicLobby";

    [Fact]
    public void A_replay_request_after_Devil_Hunt_is_refused_too_late_or_accepted()
    {
        Enter(GameMode.MURDER_MYSTERY, "again_hunt", MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        LetOthersAskForReplay(isPublic: false);
        TapReplayTwice();
        Step("the room refuses", () => PublishEvent(new ReplayFailedEvent { ErrorCode = ErrorCode.GAME_FULL }));

        // A public room evicts players who haven't asked for another match in time.
        LetOthersAskForReplay(isPublic: true);
        Step("the room closes", () => PublishEvent(new DisconnectedEvent()));

        LetOthersAskForReplay(isPublic: false);
        TapReplayTwice();
        CloseJournal();
        OpenLobby();
        TestGame.Until(() => Scenes.Active == kLobby);
        // Otherwise the results of the next match would show the rewards of this one.
        Assert.Null(Game.LastGameEndResponse);

        void LetOthersAskForReplay(bool isPublic)
        {
            Room.GameSettings!.IsPublic = isPublic;
            ReadResults();
            Tap("Positive");
            // Ann's second request doesn't count.
            foreach (string name in (string[])["Ann", "Ann", "Cat"]) Step($"{name} wants another match", () => Want(name));
        }

        // The second tap is ignored.
        void TapReplayTwice() => Tap(kReplay, kReplay);
    }

    [Fact]
    public void A_spectator_is_taken_along_to_the_lobby_of_the_next_match()
    {
        var me = MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f);
        me.IsSpectator = true;
        me.InGameStatus = PlayerInGameStatus.SPECTATING;
        Enter(GameMode.MURDER_MYSTERY, "again_watched", me);
        ReadResults();
        RecordAfter(10);
        Step("the lobby opens", OpenLobby);
        RecordAfter(2);
        CloseJournal();
        TestGame.Until(() => Scenes.Active == kLobby);
    }

    /// <summary>Friends stay in their own room, even if they have made it public.</summary>
    [Theory]
    [InlineData(false, "Scene_MainMenu")]
    [InlineData(true, kLobby)]
    public void REPLAY_in_a_public_event_leads_to_its_page_unless_friends_are_in_the_room(bool hasFriends, string scene)
    {
        EnterPublicEvent(hasFriends);
        ReadResults();
        Tap("Positive", kReplay);
        Assert.Equal(hasFriends, UIManager.Instance.IsOpen(ScreenId.GameEndStatsScreenId));
        if (hasFriends) OpenLobby();
        TestGame.Until(() => Scenes.Active == scene);
    }

    /// <summary>A player who waited for a match without being able to pay would be evicted from the lobby.</summary>
    [Fact]
    public void A_player_who_cannot_pay_for_another_event_match_is_told_before_waiting_for_it()
    {
        EnterPublicEvent(hasFriends: true);
        GameEventManager.InitService(gameEventService: null!, "Mop", allowCaching: true);
        var events = GameEventManager.GetInstance()!;
        var entry = new Api.EventEntry { Id = "feast", DataAsJson = """{"fee":{"c":"gold","v":10}}""" };
        events.SetGameEventEntryDetail(VLConstants.ClientGameId, new(entry, entryStatus: default));
        ReadResults();
        Tap("Positive", kReplay);
        // The events are kept for as long as the process runs, so later tests would find this one.
        events.RemoveAllGameEventEntryDetails(VLConstants.ClientGameId);
        // If the client had asked the room for another match, the button would be disabled.
        Assert.True(UIManager.Instance.GetScreen(ScreenId.GameEndStatsScreenId)!.Node.Find(kReplay)!.Get<Button>()!.Interactable);
    }

    void EnterPublicEvent(bool hasFriends)
    {
        // The steps need a journal. It has no name, since it is never compared with a file.
        Enter(GameMode.MURDER_MYSTERY, journal: "", MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        Room.Code = "QUINCE";
        Room.EventId = "feast";
        Room.GameSettings!.EventId = "feast";
        Room.GameSettings.IsPublic = true;
        if (!hasFriends) return;
        Game.SFS.OnServerResponse(RoomHandleCommands.FRIENDS, new KeyValues().PutUtf(RequestKeys.CODE, Room.Code).PutTexts(ResponseKeys.FRIENDS, ["Ann"]));
    }

    void ReadResults() => Step("reads how it went", ShowResults, seconds: 4);

    static void ShowResults()
    {
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, playAnimation: false);
        // Quick players ask for another match while the local player still looks at the rewards.
        foreach (Player player in Room.Players) player.WantsToReplay = player.Id == "Ben";
        Room.GameStatus = GameStatus.GAME_END;
        Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 40.5f));
        // Without rewards, the screen shows a notice, which "Positive" closes.
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        QZGameEndStatsScreen.Open(isVictory: false, "PUMBLE");
    }

    static void Want(string name)
    {
        Room.FindPlayer(name)!.WantsToReplay = true;
        PublishEvent(new PlayerWantsToReplayEvent { Id = name });
    }

    static void OpenLobby()
    {
        Room.GameStatus = GameStatus.REPLAY_LOBBY;
        PublishEvent(new GameStatusUpdatedEvent());
    }
}
