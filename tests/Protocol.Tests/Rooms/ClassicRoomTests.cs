/*
 * Checks how classic rooms apply partial updates written as KeyValues with short keys. Updates to
 * a game or player change the existing object, so later steps in a test build on earlier ones.
 * Settings behave differently, because reading them discards earlier values.
 */
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Protocol.Tests.Rooms;

public class ClassicRoomTests
{
    [Fact]
    public void A_room_update_changes_only_the_keys_that_it_contains()
    {
        var data = new GameData { MyProfile = { OstraEngineId = "me" } };
        // Builds one chat entry; its "pid" equals the ID in MyProfile, as does that of the player
        // added below.
        KeyValues Chat(string text) => new KeyValues().PutUtf("pid", "me").PutLong("at", 1).PutUtf("msg", text);
        // Without a room, changes are ignored.
        data.DiffUpdateGame(newGame: false, new KeyValues().PutUtf("code", "lost"), addPlayers: true);
        Assert.Null(data.Game);

        // The player takes part in the match ("igsts"), the devils win ("wnnr"), and the timer of a sabotage runs ("tt").
        data.DiffUpdateGame(newGame: true, new KeyValues()
            .PutObjects("plys", new KeyValues().PutByte("spid", 200).PutUtf("pid", "me").PutByte("igsts", 1))
            .PutObjects("chts", Chat("one")).PutByte("wnnr", 2)
            .PutObjects("tms", new KeyValues().PutByte("tt", 5).PutInt("tl", 2500)), addPlayers: true);
        Game game = data.Game!;
        // The message holds 2500 milliseconds, which are read as 2.5 seconds.
        Assert.Equal((2.5f, PlayerRole.DEVIL), (game.TimeLeftForTimerType(TimerType.SABOTAGE_WIN_IN), game.Winner));

        // Player 3 is unknown, and isn't added.
        var position = new Position(1.2345f, -0.0019f, ventId: null, hiddenAtId: null, Direction.LEFT, animationState: 2);
        // Player 200 is found by "spid" alone, since this update leaves out "pid".
        data.DiffUpdateGame(newGame: false, new KeyValues()
            .PutObjects("plys", new KeyValues().PutByte("spid", 200).PutObject("pos", position.ToSFS()),
                new KeyValues().PutByte("spid", 3).PutUtf("pid", "new")), addPlayers: false);
        // Keys are deleted before new values are set.
        data.DiffUpdateGame(newGame: false, new KeyValues().PutTexts("_del", ["chts", "wnnr"]).PutObjects("chts", Chat("two")).PutObjects("tms"),
            addPlayers: true);
        Player me = Assert.Single(game.Players);
        // Still true after the update that had no "pid".
        Assert.True(me.IsMe);
        // Digits past the third decimal are cut off towards zero: -0.0019 gives -1, where rounding
        // down would give -2.
        Assert.Equal((1234, -1), (me.Position!.X, me.Position.Y)); // whole thousandths of a unit
        Assert.Equal("two", Assert.Single(game.Chats!).Message);
        Assert.Null(game.Winner);
        // The empty "tms" list removed the timer, so the result is null and not 0.
        Assert.Null(game.TimeLeftForTimerType(TimerType.SABOTAGE_WIN_IN));
    }

    [Fact]
    public void Resets_and_deletions_of_player_data_are_applied_before_new_values()
    {
        var player = new Player().WithSFS(new KeyValues().PutUtf("pid", "a").PutUtf("team", "1").PutBool("dead", true)
            .PutObject("pos", new Position().ToSFS()).PutObjects("tsks", new KeyValues().PutUtf("id", "T1"), new KeyValues().PutUtf("id", "T2")));
        // Tasks are merged by ID: T1 is missing here but stays, T2 changes in place and T3 is
        // appended.
        player.WithSFS(new KeyValues().PutObjects("tsks", new KeyValues().PutUtf("id", "T2").PutBool("done", true), new KeyValues().PutUtf("id", "T3")));
        Assert.Equal([("T1", false), ("T2", true), ("T3", false)], player.Tasks!.Select(t => (t.Id, t.IsDone)));

        // The new position comes first in the message and "_rst" last, which shows that the order
        // of the keys doesn't matter. If the deletion or reset ran after the new values, X would
        // not be 7.
        player.WithSFS(new KeyValues().PutObject("pos", new KeyValues().PutInt("x", 7)).PutTexts("_del", ["pos"]).PutBool("_rst", true));
        // A reset keeps the team.
        Assert.Equal((7, false, "1"), (player.Position!.X, player.IsDead, player.Team));
        // The reset also drops the task list, which this message doesn't supply again.
        Assert.Null(player.Tasks);
    }

    [Fact]
    public void Match_settings_are_replaced_completely_when_read_and_copied_exactly()
    {
        var settings = new GameSettings { MaxPlayers = 10, PumbleVision = 1.5f, DefaultVoiceChannel = VoiceChannelType.SQUAD };
        // Compared field by field below, including one that was never set here.
        GameSettings copy = settings.Clone();
        // There are 5 tutorial rounds by default.
        Assert.Equal((10, 1.5f, VoiceChannelType.SQUAD, 5), (copy.MaxPlayers, copy.PumbleVision, copy.DefaultVoiceChannel, copy.tutorialRounds));
        // Only "minp" is sent, so the maximum of 10 falls back to 0 and the voice channel to ALL
        // instead of keeping the copied values.
        copy.WithSFS(new KeyValues().PutInt("minp", 4));
        Assert.Equal((4, 0, VoiceChannelType.ALL), (copy.MinPlayers, copy.MaxPlayers, copy.DefaultVoiceChannel));
    }

    [Fact]
    public void Timers_are_sent_in_whole_milliseconds_and_never_fall_below_zero()
    {
        var timer = new Timer { TimeLeftInSec = 1.9999f };
        // 1.9999 seconds are 1999.9 milliseconds; the fraction is cut off, as rounding would give
        // 2000.
        Assert.Equal(1999, timer.ToSFS().GetInt("tl"));
        // The step is in milliseconds but the field in seconds. Taking 5 seconds from about 2
        // would leave -3, so the result is held at 0.
        timer.UpdateTimerLeft(deltaMS: 5000);
        Assert.Equal(0, timer.TimeLeftInSec);
    }
}
