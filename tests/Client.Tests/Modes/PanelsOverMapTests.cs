using Engine;
using Protocol.Rooms;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>The map must not come back while a panel covers it, because its buttons and sounds come back with it.</summary>
public sealed class PanelsOverMapTests : StagedHunt
{
    [Theory]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE)]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.DEVIL)]
    public void The_map_returns_only_after_the_message_that_closed_its_panel_is_gone(GameMode mode, PlayerRole mine)
    {
        bool isCaught = mode == GameMode.COPS_N_ROBBERS;
        var panel = isCaught ? ScreenId.MiniMapnPopupId : ScreenId.SabotageScreenId;
        var message = isCaught ? ScreenId.PlayerCapturedPopUpId : ScreenId.MazeSabotageUIId;
        Enter(mode, journal: null, MakePlayer("Mop", mine, x: -1.5f));
        UIManager.Instance.QueuePush(panel);
        App.Advance(1);
        if (isCaught) Catch("Ben", "Mop");
        else
        {
            Room.MazeState!.MazeStatus = MazeStatus.STARTING;
            Room.Timers = TimersOf((TimerType.MAZE_TIMER, 2.5f));
            PublishEvent(new MazeStateUpdatedEvent());
        }
        TestGame.Until(() => !UIManager.Instance.IsOpen(panel));
        for (int look = 0; look < 10; look++)
        {
            App.Advance(0.1f);
            Assert.True(UIManager.Instance.IsOpen(message));
            Assert.NotEqual(PlayerCanvasMode.eInGameMap, Game.PlayerCanvasMode);
        }
        TestGame.Until(() => !UIManager.Instance.IsOpen(message));
        Assert.Equal(PlayerCanvasMode.eInGameMap, Game.PlayerCanvasMode);
    }

    [Fact]
    public void A_player_who_missed_a_whole_meeting_can_walk_on()
    {
        Enter(GameMode.MURDER_MYSTERY, journal: null, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f));
        Room.MeetingCalledBy = "Ann";
        PublishEvent(new PlayerEmergencyCalledEvent { ById = "Ann", EmergencyAnimationTimeout = 2000 });
        App.Advance(4);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.EmergencyMettingCalledPopUpId));
        Assert.Equal(PlayerCanvasMode.eInGameUI, Game.PlayerCanvasMode);
        // The messages about the meeting are lost. The next one is the full state of the room, in which the meeting is over.
        Room.MeetingCalledBy = null;
        PublishEvent(new FullStateRefreshEvent());
        App.Advance(1);
        Assert.Equal(PlayerCanvasMode.eInGameMap, Game.PlayerCanvasMode);
    }

    /// <summary>The screen that tells spectators their role closes while the meeting is open. That must not bring back the map.</summary>
    [Fact]
    public void A_spectator_who_joins_during_a_vote_sees_the_meeting()
    {
        var me = MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f);
        me.IsSpectator = true;
        me.InGameStatus = PlayerInGameStatus.SPECTATING;
        Enter(GameMode.MURDER_MYSTERY, journal: null, me, begin: () => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 30.5f)), GameStatus.MEETING_VOTING);
        TestGame.Until(() => !UIManager.Instance.IsOpen(ScreenId.RoleRevealScreenId));
        Assert.Equal(PlayerCanvasMode.eInGameUI, Game.PlayerCanvasMode);
        Room.GameStatus = GameStatus.IN_PROGRESS;
        PublishEvent(new GameStatusUpdatedEvent());
        App.Advance(1);
        Assert.Equal(PlayerCanvasMode.eInGameMap, Game.PlayerCanvasMode);
    }
}
