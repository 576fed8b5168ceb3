using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

public class ActorLobbyTests
{
    [Fact]
    public async Task A_host_waits_for_friends_watchers_join_in_and_the_match_begins_when_he_says()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame("QVTDM_2V2");
        await ann.Until(() => ann.State is not null, "hosting");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        ScriptedPlayer cat = await rooms.SignInAsync("Cat");
        bob.Join(ann.Settings.code);
        cat.Join(ann.Settings.code, joinAs: 2);
        await cat.Until(() => cat.State.FindOne(Types.SPECTATOR, "CAT") is not null, "watching");
        await bob.Until(() => bob.Me is not null, "in");

        // Only the host changes the room.
        bob.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVTDM" });
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "TDMRB", LockRoom = true });
        await bob.Until(() => bob.Settings.eventId == "TDMRB", "told of the new event");
        ScriptedPlayer dan = await rooms.SignInAsync("Dan");
        dan.Join(ann.Settings.code, joinAs: 1);
        await dan.Until(() => dan.JoinError == ErrorCode.GAME_FULL, "locked out");

        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => cat.State!.Cache!.MyPlayerActor?.Type == Types.PLAYER, "playing too");
        ann.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf("Bob")));
        await bob.Until(() => bob.Evicted == LeaveGameReason.EVICT_KICKED, "out");

        ann.Changed.Clear();
        ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf("eid", "QVTDM"));
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        // The countdown came with the settings, or no lobby would have shown it.
        int counting = ann.Changed.FindIndex(c => c.Comp.Data is Status { NextStatus: Statuses.STARTING });
        Assert.Equal(Types.GENERAL_SETTINGS, ann.Changed[counting + 1].Comp.Type);
        Assert.Equal(8, ann.State.FindAll(Types.PLAYER).Count);
        Assert.Equal(ann.Squad, ann.SquadOf("CAT"));
    }

    [Fact]
    public async Task A_player_who_leaves_the_match_stays_listed_and_his_bots_find_another_owner()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        ann.QuickPlay("QVTDM");
        bob.QuickPlay("QVTDM");
        await Task.WhenAll(ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "playing"), bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing"));
        Assert.NotEqual(ann.Squad, bob.Squad);
        Assert.Equal((3, 3), (ann.MyBots.Count(), bob.MyBots.Count()));
        bob.Send(RoomSendCommands.LEAVE_GAME_MIDWAY, new KeyValues());
        await ann.Until(() => ann.MyBots.Count() == 6, "the owner of all bots");
        Assert.NotNull(ann.State.FindOne(Types.LEFT_PLAYER, "BOB"));
        await ann.Until(() => rooms.Accounts.Ended.Any(o => o.PlayerId == TestAccounts.IdOf("Bob") && o.Quit), "reported as left");
    }
}
