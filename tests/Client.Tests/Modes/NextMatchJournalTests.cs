using Engine;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>The match is over: who wants another one, what becomes of a yes, and what is left when the room closes.</summary>
public sealed class NextMatchJournalTests : StagedHunt
{
    const string kReplay = "Replay/Replay", kLobby = "Scene_ClassicLobby";

    [Fact]
    public void After_a_hunt_he_asks_for_another_is_refused_comes_too_late_or_goes_along()
    {
        Enter(GameMode.MURDER_MYSTERY, "again_hunt", Guest("Mop", PlayerRole.PUMBLE, -1.5f));
        foreach (string end in (string[])["refused", "closed", "taken along"])
        {
            Room.GameSettings!.IsPublic = end == "closed";
            ReadResults();
            Tap("Positive");
            foreach (string name in (string[])["Ann", "Ann", "Cat"]) See($"{name} wants another match", () => Want(name));
            if (end == "closed") See("the room closes", () => Tell(new DisconnectedEvent()));
            else Tap(kReplay, kReplay);
            if (end == "refused") See("the room refuses", () => Tell(new ReplayFailedEvent { ErrorCode = ErrorCode.GAME_FULL }));
        }
        Close();
        OpenLobby();
        TestGame.Until(() => Scenes.Active == kLobby);
        Assert.Null(Game.LastGameEndResponse);
    }

    [Fact]
    public void Who_has_only_watched_is_taken_along()
    {
        var me = Guest("Mop", PlayerRole.PUMBLE, -1.5f);
        (me.IsSpectator, me.InGameStatus) = (true, PlayerInGameStatus.SPECTATING);
        Enter(GameMode.MURDER_MYSTERY, "again_watched", me);
        ReadResults();
        Pass(10);
        See("the lobby opens", OpenLobby);
        Pass(2);
        Close();
        TestGame.Until(() => Scenes.Active == kLobby);
    }

    /// <summary>Nobody there knows whom he would wait for.</summary>
    [Fact]
    public void Who_wants_more_of_an_event_among_strangers_is_led_to_its_page()
    {
        Enter(GameMode.MURDER_MYSTERY, "", Guest("Mop", PlayerRole.PUMBLE, -1.5f));
        (Room.EventId, Room.GameSettings!.EventId, Room.GameSettings.IsPublic) = ("feast", "feast", true);
        ReadResults();
        Tap("Positive", kReplay);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.GameEndStatsScreenId));
        TestGame.Until(() => Scenes.Active == "Scene_MainMenu");
    }

    void ReadResults() => See("reads how it went", ShowResults, 4);

    static void ShowResults()
    {
        UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, false);
        // who is quick has asked while he still saw what he was paid
        foreach (Player player in Room.Players) player.WantsToReplay = player.Id == "Ben";
        (Room.GameStatus, Room.Timers) = (GameStatus.GAME_END, Clocks((TimerType.STATUS_CHANGE_IN, 40.5f)));
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        QZGameEndStatsScreen.Open(isVictory: false, "PUMBLE");
    }

    static void Want(string name)
    {
        Room.FindPlayer(name)!.WantsToReplay = true;
        Tell(new PlayerWantsToReplayEvent { Id = name });
    }

    static void OpenLobby()
    {
        Room.GameStatus = GameStatus.REPLAY_LOBBY;
        Tell(new GameStatusUpdatedEvent());
    }
}
