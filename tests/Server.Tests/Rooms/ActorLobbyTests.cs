/*
 * Plays sessions of scripted clients against a server in the test's own process, to check who may
 * join, lead, be kicked or pay, how bots fill the seats, and what becomes of a room after its
 * match. Each test sets up its own TestRooms, signs players in, sends their requests and waits
 * with Until for a condition on what a client has received or the accounts have recorded. What
 * clients can't see is read from the rooms themselves through VisitRoomsAsync. A client takes in
 * messages while its own Until runs or when Listen is called, so a test that waits for one player
 * must let the other listen in between. Host, Play and Decide at the end lead a player into a
 * lobby, into a match and to its winner.
 */
using Protocol;
using Protocol.Rooms;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>
/// Two kinds of IDs occur in these tests. Actors in a room, HostId and the pid of a chat line use
/// the name in capitals, such as BOB. Requests to kick or follow somebody, the players of a classic
/// room and the records of the accounts use TestAccounts.IdOf instead.
/// </summary>
public class ActorLobbyTests
{
    /// <summary>An event that players can only enter if they pay a fee in gold.</summary>
    const string kEventWithFee = "TDMRB";

    /// <summary>
    /// One lobby goes through all steps, and their order matters: Cat's wish to play is first
    /// refused because of the lock and granted once it's open, and Bob must be out before the match
    /// starts, so that his seat is free.
    /// </summary>
    [Fact]
    public async Task In_a_private_lobby_spectators_can_join_in_and_the_host_starts_the_match()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM_2V2");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        ScriptedPlayer cat = await rooms.SignInAsync("Cat");
        bob.Join(ann.Settings.code);
        cat.Join(ann.Settings.code, JoinAs.SPECTATOR_ONLY);
        await cat.Until(() => cat.State.FindOne(Types.SPECTATOR, "CAT") is not null, "watching");
        await bob.Until(() => bob.Me is not null, "in");

        // Only the host can change the room.
        bob.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVTDM" });
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "TDMRB", LockRoom = true });
        await bob.Until(() => bob.Settings.eventId == "TDMRB", "told of the new event");
        ScriptedPlayer dan = await rooms.SignInAsync("Dan");
        // PLAYER_ONLY rules out a place as a spectator, so the lock leaves Dan with an error
        // instead of letting him watch.
        dan.Join(ann.Settings.code, JoinAs.PLAYER_ONLY);
        await dan.Until(() => dan.JoinError == ErrorCode.GAME_FULL, "locked out");

        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => cat.Heard.Contains(RoomHandleCommands.EXTRA_PLAYER_RESPONCE), "kept out by the lock");
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { LockRoom = false });
        await cat.Until(() => !cat.Settings.LockRoom, "told of the open door");
        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => cat.State!.Cache!.MyPlayerActor?.Type == Types.PLAYER, "playing too");
        ann.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf(RequestKeys.PLAYER_ID, TestAccounts.IdOf("Bob")));
        await bob.Until(() => bob.Evicted == LeaveGameReason.EVICT_KICKED, "out");

        // Forgets the changes seen in the lobby so far, so that the search below finds the
        // countdown to this match.
        ann.Changed.Clear();
        ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVTDM"));
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        // The countdown is sent together with the settings. Otherwise the lobby doesn't show it.
        int counting = ann.Changed.FindIndex(c => c.Comp.Data is Status { NextStatus: Statuses.STARTING });
        Assert.Equal(Types.GENERAL_SETTINGS, ann.Changed[counting + 1].Comp.Type);
        // Bob was kicked and Dan never got in, so the eight are Ann, Cat and six bots.
        Assert.Equal(8, ann.State.FindAll(Types.PLAYER).Count);
        Assert.Equal(ann.Squad, ann.SquadOf("CAT"));
    }

    /// <summary>
    /// In QVTDM, quick play puts Ann and Bob on different sides, as another test here asserts. The
    /// rows that name Ann and Bob for this event therefore show that the named friend decides on
    /// Cat's side, and not the code, which is the same in both.
    /// </summary>
    [Theory]
    [InlineData("QVTDM", "Ann")]
    [InlineData("QVTDM", "Bob")]
    [InlineData("QVME", "Bob")]
    public async Task A_player_who_follows_a_friend_into_a_public_room_plays_on_the_same_side(string eventId, string friend)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        ann.QuickPlay(eventId);
        await ann.Until(() => ann.Me is not null, "in");
        bob.QuickPlay(eventId);
        await bob.Until(() => bob.Me is not null, "in");
        cat.Join(ann.Settings.code, friend: TestAccounts.IdOf(friend));
        await cat.Until(() => cat.RoomStatus == Statuses.IN_PROGRESS, "playing");
        // Squad is empty until the client knows its side. Without this wait, two players without a
        // squad would compare as equal.
        await cat.Until(() => cat.Squad != "", "in a squad");
        Assert.Equal(cat.SquadOf(friend.ToUpperInvariant()), cat.Squad);
    }

    /// <param name="isAlreadyStarting">Whether the countdown is over, and the match about to begin, when the player joins.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_player_who_joins_by_code_during_the_countdown_plays_beside_friends(bool isAlreadyStarting)
    {
        // The phase in which Cat joins lasts long enough for her.
        const double kLong = 30, kShort = 1;
        // Worked out for the two rows: with false, the countdown takes 30 seconds and the
        // beginning 1; with true, the countdown takes 1 and the beginning 30.
        double countdown = isAlreadyStarting ? kShort : kLong;
        double begin = isAlreadyStarting ? kLong : kShort;
        await using var rooms = new TestRooms(speed: 10, prepare: world =>
        {
            // A with expression makes a copy. The new pace takes effect only because the next line
            // puts it into a new Lobby and assigns that to the world.
            var pace = world.Lobby.Pace with { Countdown = countdown, Begin = begin };
            world.Lobby = world.Lobby with { Pace = pace };
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        await Host(ann, "QVTDM");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        // Bots have filled the match to eight when Cat arrives, so she can only play if one of
        // them makes way for her.
        await ann.Until(() => ann.State!.FindAll(Types.PLAYER).Count == 8, "among bots");
        if (isAlreadyStarting) await ann.Until(() => ann.RoomStatus == Statuses.STARTING, "on her way out");
        cat.Join(ann.Settings.code);
        await cat.Until(() => cat.RoomStatus == Statuses.IN_PROGRESS && cat.Squad != "", "playing");
        Assert.Equal(cat.Squad, cat.SquadOf(ann.Id));
        Assert.Equal(cat.Squad, cat.SquadOf(bob.Id));
    }

    /// <param name="isAmongStrangers">Whether Bob disconnects from a public room. Otherwise, he leaves a private one.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_bot_replaces_a_player_who_leaves_or_disconnects_during_the_countdown(bool isAmongStrangers)
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world =>
        {
            // A busy machine may need some real seconds to notice that Bob is gone. The countdown must not end before.
            var unhurried = world.Lobby.Pace with { Countdown = 30 };
            // So long that the test would notice if Bob's seat weren't freed at once.
            var keepSeat = world.Lobby.KeepSeat with { Lobby = 600 };
            // The same slow countdown goes into both Pace and Alone, so the test doesn't depend on
            // which of them the room follows.
            world.Lobby = world.Lobby with { Pace = unhurried, Alone = unhurried, KeepSeat = keepSeat };
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        if (isAmongStrangers) ann.QuickPlay("QVTDM");
        else ann.HostGame(eventId: "QVTDM");
        await ann.Until(() => ann.State is not null, "in");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        if (!isAmongStrangers) ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        // NextStatus names the status to which the countdown leads. RoomStatus turns to STARTING
        // only when the countdown is over, which would be too late for Bob to leave during it.
        await bob.Until(() => bob.Game.FindOne<Status>(Types.STATUS, Ids.GAME)?.NextStatus == Statuses.STARTING, "counting down");
        if (isAmongStrangers) bob.Cut();
        else bob.LeaveRoom();
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        // Eight players without Bob mean that a bot sits in his place. If his seat were merely
        // kept for him, his actor would still be found by the next check.
        Assert.Equal(8, ann.State.FindAll(Types.PLAYER).Count);
        Assert.Null(ann.State.FindOne(Types.PLAYER, bob.Id));
    }

    /// <summary>
    /// The events cover both kinds of rooms, those with actors and the classic ones, since each has
    /// to find company for a lone player.
    /// </summary>
    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVBR")]
    [InlineData("QVME")]
    [InlineData("QVHIDE")]
    public async Task A_bot_joins_a_lone_player_within_a_second(string eventId)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.QuickPlay(eventId);
        // The limit is tighter than the second in the test's name. Ann counts herself, so more
        // than one player means that somebody has joined her.
        await rooms.Within(seconds: 0.7, ann, () => CountPlayers() > 1, "with somebody");

        // In a classic room, the players are listed in Classic. Otherwise Classic is null, and the
        // player actors of the room's state are counted.
        int CountPlayers() => ann.Classic?.Players.Count ?? ann.State.FindAll(Types.PLAYER).Count;
    }

    /// <summary>
    /// Making the room public takes it out of Ann's hands. She never sends START_MATCH, so the
    /// match can only begin because the room goes on by itself, like one entered by quick play.
    /// </summary>
    [Fact]
    public async Task A_room_that_its_host_makes_public_fills_and_starts_by_itself()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM_2V2");
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVTDM_2V2", isPublic = true });
        // The Host component stays in the room, and only its HostId is gone. Null and an empty
        // text both mean that nobody leads.
        await ann.Until(() => ann.Game.FindOne<Host>(Types.HOST) is { HostId: null or "" }, "without a host");
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "in the match");
    }

    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVHIDE")]
    public async Task Bots_in_a_room_have_other_names_than_its_players_and_each_other(string eventId)
    {
        await using var rooms = new TestRooms(speed: 10);
        // Names that differ only in case or digits count as the same.
        rooms.Accounts.Crowd = ["ANN77", "Cat", "Cat2", "Bob9"];
        ScriptedPlayer ann = await rooms.SignInAsync("Ann5");
        ann.QuickPlay(eventId);
        // Of the four bots, ANN77 clashes with Ann5, and Cat and Cat2 clash with each other. So
        // only Bob9 and one of the Cats can join Ann, which makes three.
        await ann.Until(() => NamesWithoutNumbers().Length == 3, "in company");
        // Three names have been reached once, but a bot with a clashing name might still follow.
        // The wait gives it time to show up.
        await rooms.Seconds(10);
        Assert.Equal(["Ann", "Bob", "Cat"], NamesWithoutNumbers());

        // The bot Bob9 makes room for a player with the same name.
        ScriptedPlayer bob = await rooms.SignInAsync("Bob634");
        bob.QuickPlay(eventId);
        await bob.Until(() => Names().Contains("Bob634"), "with her");
        await rooms.Seconds(10);
        // If Bob9 had stayed beside Bob634, the list would hold Bob twice.
        Assert.Equal(["Ann", "Bob", "Cat"], NamesWithoutNumbers());

        // Only digits at the end are cut off, and the case is kept, so ANN77 would appear as ANN
        // and fail the comparison with Ann. Sorting makes the result independent of the order of
        // seats.
        string[] NamesWithoutNumbers() => [.. Names().Select(name => name.TrimEnd("0123456789".ToCharArray())).Order()];

        List<string> Names()
        {
            List<string> names = [];
            // Asks the rooms instead of a client, because the two kinds of rooms show their
            // players to clients in different ways. The call blocks until the visit is over, since
            // Until takes a condition that can't await.
            rooms.Server.VisitRoomsAsync(room => names.AddRange(room.Seated.Select(seat => seat.Who.Name))).GetAwaiter().GetResult();
            return names;
        }
    }

    /// <summary>
    /// The same two bots are on offer in both rows. QVME takes one of them, which makes two players
    /// with Ann, while QVTDM takes both, which makes three. The second row shows that nothing but
    /// the mode keeps the other bot out.
    /// </summary>
    [Theory]
    [InlineData("QVME", 2)]
    [InlineData("QVTDM", 3)]
    public async Task Bots_with_names_too_long_for_the_panels_do_not_join_Pool_Party(string eventId, int expectedPlayers)
    {
        await using var rooms = new TestRooms(speed: 10);
        rooms.Accounts.Crowd = ["GeneralJam32", "Plonk73"];
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.QuickPlay(eventId);
        await ann.Until(() => ann.State?.FindAll(Types.PLAYER).Count == expectedPlayers, "in company");
        // The expected number may be reached just before one bot too many joins, so the count is
        // checked again after a while.
        await rooms.Seconds(10);
        Assert.Equal(expectedPlayers, ann.State!.FindAll(Types.PLAYER).Count);
    }

    /// <summary>A room prefers bots whose heroes are rare in it, so that players can be told apart. Even so, the same bots mustn't join every time.</summary>
    [Theory]
    [InlineData("QVDEVIL", 10)]
    [InlineData("QVTDM", 8)]
    public async Task No_bot_joins_rooms_more_than_twice_as_often_as_another(string eventId, int players)
    {
        await using var rooms = new TestRooms(speed: 40);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        Dictionary<string, int> met = [];
        // Fifty rounds give enough meetings to compare: with ten players, Ann meets 50 * 9 = 450
        // bots in all, and with eight players 50 * 7 = 350, counting a bot again in every round.
        for (int i = 0; i < 50; i++)
        {
            ann.QuickPlay(eventId);
            List<RoomPlayer> here = [];
            await ann.Until(() =>
            {
                if (!ann.IsInRoom) return false;
                // Kept outside the condition, so that the bots counted below are the very ones
                // that made the room complete. Another visit later might find other players.
                here = Seated();
                return here.Count == players;
            }, "in company");
            foreach (RoomPlayer bot in here.Where(who => who.Name != "Ann")) met[bot.Name] = met.GetValueOrDefault(bot.Name) + 1;
            // In Murder Mystery, the ten players have ten different heroes.
            if (eventId == "QVDEVIL") Assert.Distinct(here.Select(who => who.Equipped["hero"]));
            ann.LeaveRoom();
            // The next round must fill a new room. If the old one were still open, quick play
            // could lead Ann back to the same bots.
            await rooms.UntilEmpty();
        }
        // For example, if the rarest bot was met 10 times, no other may have been met more than 20
        // times. If the check fails, the message lists the bots from the rarest to the most
        // frequent.
        Assert.True(met.Values.Max() <= 2 * met.Values.Min(), string.Join(' ', met.OrderBy(m => m.Value)));

        List<RoomPlayer> Seated()
        {
            List<RoomPlayer> seated = [];
            rooms.Server.VisitRoomsAsync(room => seated.AddRange(room.Seated.Select(seat => seat.Who))).GetAwaiter().GetResult();
            return seated;
        }
    }

    /// <summary>
    /// Bob's kept seat is what holds the lobby open after Ann has left. Nobody in it is connected
    /// then, so it has no host until he returns.
    /// </summary>
    [Fact]
    public async Task A_player_who_rejoins_a_lobby_without_a_host_becomes_its_host()
    {
        await using var rooms = new TestRooms(speed: 2);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        string code = ann.Settings.code;
        bob.Join(code);
        await bob.Until(() => bob.Me is not null, "with her");
        bob.Cut();
        // Ann must not leave before the server has noticed that Bob is gone. Otherwise it could
        // hand the lobby to him at once, and his rejoining would prove nothing.
        await ann.Until(() => ann.Changed.Exists(c => c.Comp.Data is DisconnectedData { isDisconnected: true }), "alone");
        ann.LeaveRoom();

        // A client whose connection was cut isn't used again. A new one signs in with the same
        // name and so gets the same account and seat.
        bob = await rooms.SignInAsync("Bob");
        bob.Join(code);
        await bob.Until(() => bob.State is not null && bob.Game.FindOne<Host>(Types.HOST)?.HostId == "BOB", "the host");
    }

    /// <summary>
    /// How the friends' room comes to its end. After AllLeave and Fault the same server goes on,
    /// while NewServer has the friends sign in to a second one. The type has to be public because a
    /// public test method takes it as a parameter.
    /// </summary>
    public enum RoomEnds { AllLeave, Fault, NewServer }

    /// <summary>
    /// Dan hosts, Cat is kicked and Bob plays on until the room closes. Then all three come back
    /// with its old code. The last row also asks for an event that is played in a classic room, so
    /// the party must survive a change in the kind of room as well.
    /// </summary>
    [Theory]
    [InlineData(RoomEnds.AllLeave, "QVTDM")]
    [InlineData(RoomEnds.Fault, "QVTDM")]
    [InlineData(RoomEnds.NewServer, "QVTDM")]
    [InlineData(RoomEnds.NewServer, "QVYARD")]
    public async Task Friends_whose_room_has_closed_meet_again_with_the_same_host_and_without_kicked_players(RoomEnds end, string nextEventId)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer dan = await rooms.SignInAsync("Dan"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        await Host(dan, "QVTDM");
        string code = dan.Settings.code;
        foreach (ScriptedPlayer friend in new[] { bob, cat })
        {
            friend.Join(code);
            await friend.Until(() => friend.Me is not null, "with him");
        }
        dan.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf(RequestKeys.PLAYER_ID, TestAccounts.IdOf("Cat")));
        await cat.Until(() => cat.Evicted == LeaveGameReason.EVICT_KICKED, "out");
        dan.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVTDM"));
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "in the match");

        // The restarted server; null if the first one goes on.
        await using TestRooms? restarted = end == RoomEnds.NewServer ? RestartServer(rooms) : null;
        switch (end)
        {
            case RoomEnds.AllLeave:
                dan.LeaveRoom();
                bob.LeaveRoom();
                await rooms.UntilEmpty();
                break;
            case RoomEnds.Fault:
                // The room closes if an action that was scheduled with MoveOnAfter throws an exception.
                await rooms.Server.VisitRoomsAsync(room => room.Later.MoveOnAfter(seconds: 0, () => throw new InvalidOperationException("a broken rule")));
                await rooms.UntilEmpty();
                break;
            case RoomEnds.NewServer:
                // The old clients are connected to the first server, so the variables get new
                // ones. All that follows is the same for the three ways to close a room.
                dan = await restarted!.SignInAsync("Dan");
                bob = await restarted.SignInAsync("Bob");
                cat = await restarted.SignInAsync("Cat");
                break;
        }

        // The order of the three matters. Cat comes first, when no room is open, so only the
        // memory of the party can keep her out. Bob then leads because he is the first one let in,
        // and Dan's arrival must take the lead from him again.
        cat.MeetAgain(code, nextEventId);
        await cat.Until(() => cat.JoinError == ErrorCode.KICKED_FROM_GAME, "still out");
        bob.MeetAgain(code, nextEventId);
        await bob.Until(() => bob.IsLedBy(bob), "the first");
        dan.MeetAgain(code, nextEventId);
        await dan.Until(() => dan.IsLedBy(dan), "the host again");
    }

    /// <summary>Starts another server, which knows only what the earlier one has saved about parties.</summary>
    static TestRooms RestartServer(TestRooms earlier) => new(speed: 10, prepare: world => ((TestAccounts)world.Accounts).Learn(earlier.Accounts));

    /// <summary>The friends use the codes of two rooms that have closed, and the server has been restarted since.</summary>
    [Fact]
    public async Task The_codes_of_all_earlier_rooms_lead_to_where_friends_are_now()
    {
        // The first room holds Dan, Bob, Cat and Eve; the second holds Dan and Cat, who is kicked
        // there. Both belong to the first server. Dan opens the third and the fourth on the next
        // one, where friends then use the codes of rooms that are long closed.
        await using var rooms = new TestRooms(speed: 10);
        string[] names = ["Dan", "Bob", "Cat", "Eve"];
        List<string> codes = [];
        var (dan, bob, cat, eve) = await SignIn(rooms);
        string first = await HostAnother(dan);
        await Join(dan, first, bob, cat, eve);
        dan.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVTDM"));
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        foreach (ScriptedPlayer friend in new[] { dan, bob, cat, eve }) friend.LeaveRoom();
        await rooms.UntilEmpty();
        string second = await HostAnother(dan);
        await Join(dan, second, cat);
        await Kick(dan, cat);
        // Cat may be out before the server has saved the party, from which the next server learns of the kick.
        await rooms.Seconds(1);

        await using TestRooms next = RestartServer(rooms);
        (dan, bob, cat, eve) = await SignIn(next);
        string third = await HostAnother(dan);
        // After so many seconds, the server forgets a party without an open room, and no longer waits for an absent leader.
        double longAbsence = next.Server.World.Lobby.KeepSeat.Party + 200;
        // Dan's third room stays open during this time. So the server must still know his party
        // afterwards, with the two older codes and the kick.
        await next.Seconds(longAbsence);
        // Cat was kicked from the second room but tries the code of the first. She must be refused
        // all the same, as the kick holds for the party and not for one code.
        cat.Join(first);
        await cat.Until(() => cat.JoinError == ErrorCode.KICKED_FROM_GAME, "still out");
        await Join(dan, first, bob);
        // Eve has never been in the second room. Its code leads her to Dan nevertheless, because
        // it belongs to the same party.
        await Join(dan, second, eve);

        // A leader who stays away for too long loses the room to the stand-in.
        dan.LeaveRoom();
        await bob.Until(() => bob.IsLedBy(bob), "standing in");
        // StandsIn tells a temporary host from a real one. Bob leads the room from the moment Dan
        // leaves, but it isn't his yet.
        Assert.True(bob.Game.FindOne<Host>(Types.HOST)!.StandsIn);
        eve.LeaveRoom();
        // Bob stays in the third room, which keeps it open while Dan's time runs out.
        await next.Seconds(longAbsence);
        await Join(bob, third, eve);
        await bob.Until(() => !bob.Game.FindOne<Host>(Types.HOST)!.StandsIn, "their leader");

        // In a new room of his own, Dan can kick players again, and leads everybody who joins.
        foreach (ScriptedPlayer friend in new[] { bob, eve }) friend.LeaveRoom();
        await next.UntilEmpty();
        string fourth = await HostAnother(dan);
        ScriptedPlayer fay = await next.SignInAsync("Fay");
        // The first code leads to wherever Dan is now, which is his fourth room, although Bob has
        // become the leader in the third.
        await Join(dan, first, fay);
        await Kick(dan, fay);
        await Join(dan, first, bob);
        // Bob was a leader himself a moment ago. In Dan's room he must be a guest again.
        await bob.Until(() => bob.IsLedBy(dan), "led");

        // Bob opens another room, but Dan's can still be joined.
        await HostAnother(bob);
        await Join(dan, fourth, eve);

        // Waits for a code that isn't in the list yet, because the client may still show the
        // settings of its last room right after it has asked for a new one. The new code is added,
        // so the next call won't accept it either.
        async Task<string> HostAnother(ScriptedPlayer host)
        {
            host.HostGame(eventId: "QVTDM");
            await host.Until(() => host.State is not null && !codes.Contains(host.Settings.code), "in another room");
            codes.Add(host.Settings.code);
            return codes[^1];
        }

        async Task<(ScriptedPlayer, ScriptedPlayer, ScriptedPlayer, ScriptedPlayer)> SignIn(TestRooms there)
        {
            // Task.WhenAll returns the players in the order of the names, whichever sign-in ends
            // first. The tuple relies on that order: Dan, Bob, Cat, Eve.
            var players = await Task.WhenAll(names.Select(there.SignInAsync));
            return (players[0], players[1], players[2], players[3]);
        }

        // The code may be that of an earlier room, but must lead to the one in which the host is now.
        static async Task Join(ScriptedPlayer host, string code, params ScriptedPlayer[] friends)
        {
            foreach (ScriptedPlayer friend in friends)
            {
                friend.MeetAgain(code, "QVTDM");
                await friend.Until(() => friend.Me is not null && friend.Settings.code == host.Settings.code, "with the host");
            }
        }

        // The host's vote is enough, and nobody else has to agree. The guest must be in the host's
        // room, and the method returns when the guest's client has heard of the kick.
        static async Task Kick(ScriptedPlayer host, ScriptedPlayer guest)
        {
            host.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf(RequestKeys.PLAYER_ID, TestAccounts.IdOf(guest.Name)));
            await guest.Until(() => guest.Evicted == LeaveGameReason.EVICT_KICKED, "out");
        }
    }

    [Fact]
    public async Task Surplus_bots_leave_the_lobby_when_the_host_chooses_a_smaller_match()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM");
        var bots = await rooms.Accounts.GetBotsAsync();
        // Seats the bots directly, so that the test doesn't depend on when the lobby would add
        // some. Ann and six bots make seven; the match for four then has to send three bots away,
        // but never Ann.
        await rooms.Server.VisitRoomsAsync(room =>
        {
            foreach (var bot in bots.Take(6)) room.TakeIn(bot, friendId: "");
        });
        await ann.Until(() => ann.State.FindAll(Types.PLAYER).Count == 7, "in company");
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVTDM_2V2" });
        await ann.Until(() => ann.State.FindAll(Types.PLAYER).Count == 4, "one of four");
        Assert.NotNull(ann.Me);
    }

    [Fact]
    public async Task An_invited_bot_is_as_strong_as_its_level()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM");
        RoomPlayer bot = (await rooms.Accounts.GetBotsAsync())[0];
        await rooms.Server.VisitRoomsAsync(room =>
        {
            Assert.True(room.TakeIn(bot, friendId: ""));
            // QVTDM is played in a room with actors, so the cast holds. It gives access to the
            // numbers with which the bot's hero really fights.
            HeroNumbers hero = ((ActorRoom)room).OfAccount(bot.Id)!.Hero;
            // The heroes of all test accounts have level 2.
            Assert.Equal(2, hero.Level);
            // Compares with the same hero at level 1 instead of a fixed figure. So the test still
            // holds if the values of the heroes change, as long as a higher level gives more
            // health.
            Assert.True(hero.Health > room.World.Heroes.Build(hero.BaseId, level: 1, skin: "").Health);
        });
    }

    [Fact]
    public async Task A_player_who_leaves_the_match_stays_listed_and_another_client_takes_over_the_bots()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        ann.QuickPlay("QVTDM");
        bob.QuickPlay("QVTDM");
        await Task.WhenAll(ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "playing"),
            bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing"));
        Assert.NotEqual(ann.Squad, bob.Squad);
        // Two players and six bots make up the match, and each client controls three bots. When
        // Bob leaves, Ann's client must take over his three, which makes six; otherwise they would
        // have no owner.
        Assert.Equal((3, 3), (ann.MyBots.Count(), bob.MyBots.Count()));
        bob.Send(RoomSendCommands.LEAVE_GAME_MIDWAY, new KeyValues());
        await bob.Until(() => bob.Changed.Exists(c => c.Comp.Id == Ids.MATCH_LEAVE_MIDGAME), "told what he did");
        await ann.Until(() => ann.MyBots.Count() == 6, "the owner of all bots");
        // A player who has left is still listed under the same ID, but as a LEFT_PLAYER instead of
        // a PLAYER.
        Assert.NotNull(ann.State.FindOne(Types.LEFT_PLAYER, "BOB"));
        await ann.Until(() => rooms.Accounts.Ended.Any(o => o.PlayerId == TestAccounts.IdOf("Bob") && o.Quit), "reported as left");

        // What happens in the match afterwards isn't sent to Bob, who is looking at his results.
        ann.SendComponent(Types.IS_ACTIVE, new Active { IsActive = false });
        // When Ann has received her own change, the room has sent it out. Only then does it mean
        // something that Bob hasn't got it.
        await ann.Until(() => ann.Last<Active>(active => !active.IsActive) is not null, "minimised");
        // Bob's client must first take in what has arrived. Otherwise the next check would pass
        // even if the change had been sent to him.
        bob.Listen();
        Assert.Null(bob.Last<Active>(active => !active.IsActive));
    }

    /// <summary>
    /// Bob and Cat lose their connections in the lobby, but their seats are kept for 600 seconds,
    /// so they are still in the room when the match begins. Bob then returns, and Cat goes
    /// elsewhere.
    /// </summary>
    [Fact]
    public async Task A_match_counts_for_a_player_who_disconnected_before_it_only_after_a_rejoin()
    {
        await using var rooms = new TestRooms(speed: 20, prepare: world => world.Lobby = world.Lobby with
        {
            KeepSeat = world.Lobby.KeepSeat with { Lobby = 600 },
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        await Host(ann, "QVTDM");
        string code = ann.Settings.code;
        foreach (ScriptedPlayer friend in new[] { bob, cat })
        {
            friend.Join(code);
            await friend.Until(() => friend.Me is not null, "in");
            friend.Cut();
        }
        await ann.Until(() => ann.Changed.Count(c => c.Comp.Data is DisconnectedData { isDisconnected: true }) > 1, "alone");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => !rooms.Accounts.Started.IsEmpty, "playing");
        // The match is reported once so far, and only for Ann. Neither the bots nor the two absent
        // players are named, although their seats are kept.
        Assert.Equal([TestAccounts.IdOf("Ann")], rooms.Accounts.Started.Single().PlayerIds);

        bob = await rooms.SignInAsync("Bob");
        bob.Join(code, JoinAs.PLAYER_ONLY, again: true);
        await bob.Until(() => rooms.Accounts.Started.Any(match => match.PlayerIds.Contains(TestAccounts.IdOf("Bob"))), "playing too");
        cat = await rooms.SignInAsync("Cat");
        cat.HostGame(eventId: "QVTDM");
        await ann.Until(() => ann.State.FindOne(Types.LEFT_PLAYER, "CAT") is not null, "without Cat, who has gone elsewhere");
        // Cat gives up her seat in a running match, but it never counted for her. So nothing may
        // be reported as ended, let alone as quit.
        Assert.Empty(rooms.Accounts.Ended);
    }

    [Fact]
    public async Task Leaving_right_after_a_match_is_decided_does_not_count_as_quitting()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM_2V2");
        await Decide(ann);
        ann.LeaveRoom();
        await rooms.UntilEmpty();
        // Single also makes sure that the match is reported exactly once, and that leaving adds no
        // second report.
        Assert.False(Assert.Single(rooms.Accounts.Ended).Quit);
    }

    [Fact]
    public async Task A_spectator_can_play_the_next_match_after_all_players_have_left()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), cat = await rooms.SignInAsync("Cat");
        await Play(ann, "QVTDM_2V2");
        cat.Join(ann.Settings.code, JoinAs.SPECTATOR_ONLY);
        await cat.Until(() => cat.RoomStatus == Statuses.IN_PROGRESS, "watching");
        await Decide(ann, watcher: cat);
        // Ann doesn't ask for another match and is sent home when the room is cleared. Cat stays,
        // since spectators aren't evicted with the players.
        await ann.Until(() =>
        {
            // Otherwise, only Ann would receive messages here.
            cat.Listen();
            return ann.Evicted != LeaveGameReason.NONE;
        }, "sent home");
        await cat.Until(() => cat.RoomStatus == Statuses.LOBBY, "in the lobby");
        // Meanwhile the lobby finds only spectators, and stops adding bots.
        await rooms.Seconds(3);
        // Cat's change to a player must set the resting lobby in motion again. She sends no
        // START_MATCH, as the room is public and starts by itself.
        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => cat.RoomStatus == Statuses.IN_PROGRESS, "playing");
    }

    [Fact]
    public async Task A_hero_trained_after_a_fight_is_stronger_in_the_next_one()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM_2V2");
        await Decide(ann);
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var visitor = room.Visitors.Single();
            // Acts as if Ann had trained her hero after the fight. By the form of these IDs, the
            // last number is the level, so she now has level 5 instead of the 2 of the test
            // accounts. The room looks at the new account when Refresh is called.
            visitor.Account = visitor.Account! with { Equipped = new Dictionary<string, string> { ["hero"] = "IGS-1-5" } };
            room.Refresh(visitor);
        });
        ann.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        await ann.Until(() => ann.Me.FindOne<Protocol.Rooms.Hero>(Types.HERO)?.heroAvatarId == "IGS-1-5", "better in the next one");
    }

    [Fact]
    public async Task The_next_fight_does_not_wait_for_bots()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM_2V2");
        await Decide(ann);
        await ann.Until(() => ann.MatchStatus == Statuses.PW_SCORE_UPDATE, "on the stage");
        // Both moments are taken from the clock of the rooms, so the 20 seconds below are measured
        // in the same time as the 30 seconds on the podium.
        DateTimeOffset asked = rooms.Clock.Steady;
        ann.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        await ann.Until(() => ann.RoomStatus != Statuses.IN_PROGRESS, "back in the lobby");
        // If somebody were undecided, the winners would stay on the podium for 30 seconds.
        Assert.InRange((rooms.Clock.Steady - asked).TotalSeconds, 0, 20);
    }

    [Fact]
    public async Task Players_who_are_still_at_the_results_keep_them_when_the_room_is_cleared()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM_2V2");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing");
        bob.ReportLoaded();
        await Decide(ann, watcher: bob);
        await Both(player => player.MatchStatus == Statuses.PW_SCORE_UPDATE, "on the stage");
        // Holds on to the states while the results are on show, because a client may have another
        // state, or none, once it is out of the room. The checks below then tell whether clearing
        // the room has removed anything from them.
        State[] results = [ann.State!, bob.State!];
        await Both(player => player.Evicted != LeaveGameReason.NONE, "out of the room");
        Assert.All(results, room =>
        {
            Assert.NotNull(room.FindOne(Types.GAME, Ids.GAME)!.FindOne<WinnerComp>(Types.WINNER));
            // All four players of the match, Ann, Bob and two bots, must still be there with their
            // figures.
            Assert.Equal(4, room.FindAll(Types.PLAYER).Count(player => player.FindOne<PlayerStats>(Types.PLAYER_STATS) is not null));
        });

        // Ann's Until does the waiting, and Bob takes in his messages inside the condition. It
        // must hold for both players at the same time.
        Task Both(Predicate<ScriptedPlayer> areThey, string what) => ann.Until(() =>
        {
            bob.Listen();
            return areThey(ann) && areThey(bob);
        }, what);
    }

    /// <summary>
    /// In one case Bob stays until the match is over, in the other he leaves midway and looks at
    /// his results while Ann fights on. The warning must come in both.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task The_host_is_warned_of_a_friend_who_is_still_at_the_results(bool isOutEarly)
    {
        const int kOnHomeScreen = 1, kInMatch = 5;
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        // Bob has a second connection, for the chat. Through it his client tells the server which
        // screen he is on, which his seat in the room doesn't reveal.
        ChatUser chat = await ChatUser.SignInAsync(rooms, "Bob", kInMatch);
        await Host(ann, "QVTDM_2V2");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing");
        bob.ReportLoaded();
        if (isOutEarly) bob.Send(RoomSendCommands.LEAVE_GAME_MIDWAY, new KeyValues());
        await Decide(ann, watcher: bob);
        await ann.Until(() => ann.MatchStatus == Statuses.PW_SCORE_UPDATE, "on the stage");
        ann.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        await ann.Until(() => NamesAtResults() == "Bob", "told that he is still at the results");
        // Bob sends nothing to the room here. His name must vanish from Ann's list merely because
        // his status in the chat has changed.
        chat.Client.SendToZone(ChatCommands.STATUS, new KeyValues().PutInt(ChatCommands.STATUS_CODE, kOnHomeScreen));
        await ann.Until(() => NamesAtResults() == "", "told that he is at home");

        // A missing component counts as an empty list, so the text is empty both before a warning
        // and after it has been taken back.
        string NamesAtResults() => string.Join(' ', ann.Game.FindOne<MayFollow>(Types.MAY_FOLLOW)?.names ?? []);
    }

    [Fact]
    public async Task A_player_who_disconnects_after_asking_for_another_match_is_not_in_it()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM_2V2");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing");
        bob.ReportLoaded();
        await Decide(ann);
        await ann.Until(() => ann.MatchStatus == Statuses.PW_SCORE_UPDATE, "on the stage");
        bob.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        // The server must have noted Bob's wish before his connection is cut, or the test wouldn't
        // cover a player who had already asked for another match.
        await ann.Until(() => Bob().FindOne<Replay>(Types.REPLAY) is { IsReplay: true }, "told that he wants another one");
        bob.Cut();
        // Ann asks for the next match only after the server knows that Bob is away. His wish still
        // stands at that point, but must not bring him into the lobby.
        await ann.Until(() => Bob().FindOne<DisconnectedData>(Types.DISCONNECTED) is { isDisconnected: true }, "told that he is away");
        ann.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        await ann.Until(() => ann.RoomStatus == Statuses.LOBBY, "back in the lobby");
        Assert.Null(Bob());

        Actor? Bob() => ann.State.FindOne(Types.PLAYER, bob.Id);
    }

    [Fact]
    public async Task An_invited_bot_stays_with_the_player_who_invited_it()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM_2V2");
        RoomPlayer guest = (await rooms.Accounts.GetBotsAsync())[0];
        // The second argument names Ann as the one who brought the bot along. Other tests pass an
        // empty text there, and their bots are nobody's guests.
        await rooms.Server.VisitRoomsAsync(room => Assert.True(room.TakeIn(guest, TestAccounts.IdOf("Ann"))));
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "playing");
        await Decide(ann);
        await ann.Until(() => ann.MatchStatus == Statuses.PW_SCORE_UPDATE, "on the stage");
        ann.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        // Two players are Ann and her guest. The other two bots of the match must not come along,
        // so the lobby is caught before it is filled again.
        await ann.Until(() => ann.RoomStatus == Statuses.LOBBY && ann.State.FindAll(Types.PLAYER).Count == 2, "back in the lobby with him");
        ann.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "Ready?"));
        // The sender's short ID tells the guest's line from Ann's own, and the check for msg skips
        // lines that carry no text.
        await ann.Until(() => ann.Said.Exists(line => line.GetText("pid") == guest.ShortId && line.Has("msg")), "answered");

        ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVHIDE"));
        await ann.Until(() => ann.Classic?.Players.Exists(player => player.Id == guest.Id) == true, "in the mansion with him");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_party_moves_together_to_a_mode_that_needs_another_kind_of_room(bool isFromListOfEvents)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.State is not null, "with her");

        // Ann is disconnected for a moment, but stays the host.
        string code = ann.Settings.code;
        ann.Cut();
        ann = await rooms.SignInAsync("Ann");
        ann.Join(code);
        await ann.Until(() => ann.State is not null, "back");
        // There are two ways to change the mode, and both must move the party to the new room.
        // Only the one through the settings locks the door as well, which decides what Cat may do
        // later.
        if (isFromListOfEvents) ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVYARD"));
        else ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVYARD", LockRoom = true });
        foreach (ScriptedPlayer player in new[] { ann, bob }) await player.Until(() => player.Classic?.Players.Count == 2, "there with the other");
        Assert.Equal(ann.Classic!.Code, bob.Classic!.Code);
        // The party came from a private room, so the new one must not be open to strangers.
        Assert.False(bob.Classic.GameSettings!.IsPublic);
        Assert.Equal(TestAccounts.IdOf("Ann"), bob.Classic.Players.Single(p => p.IsHost).Id);

        // The code of the old room leads to the new one. If that is locked, Cat can only watch.
        bool isLocked = !isFromListOfEvents;
        // In a locked room Cat only watches, so the list of players stays at two. In an open one
        // she is the third.
        int players = isLocked ? 2 : 3;
        ScriptedPlayer cat = await rooms.SignInAsync("Cat");
        cat.Join(code);
        await cat.Until(() => cat.Classic?.Players.Count == players, "with them");
    }

    /// <summary>
    /// The opposite way to the test above: the party comes from a classic room, which gives its
    /// members no squads to take along, and must still end up on one side of a fight.
    /// </summary>
    [Fact]
    public async Task A_party_that_its_host_takes_to_a_public_fight_is_on_one_side()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic is not null, "with her");
        ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "QVTDM"));
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS && bob.Squad != "", "in a squad");
        Assert.Equal(bob.SquadOf("ANN"), bob.Squad);
    }

    [Fact]
    public async Task Before_the_start_the_host_sees_who_cannot_pay_the_fee_of_the_chosen_event()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        // Broke lists the accounts that can't pay. Bob's is added after he has joined, so his seat
        // isn't in question until the event changes.
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Bob"));
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = kEventWithFee });
        await ann.Until(() => HasNoTicket(bob), "told that he can't pay");
        Assert.False(HasNoTicket(ann));
        rooms.Accounts.Broke.Clear();
        // Nobody sends a request after the list is cleared. The server has to look again by itself
        // whether Bob can pay.
        await ann.Until(() => !HasNoTicket(bob), "told that he can by now");
        // In the lobby, a player who can't pay is only marked and keeps the seat.
        Assert.Equal(LeaveGameReason.NONE, bob.Evicted);

        bool HasNoTicket(ScriptedPlayer player) => ann.State.FindOne(Types.PLAYER, player.Id)!.FindOne<NoTicket>(Types.NO_TICKET) is not null;
    }

    [Fact]
    public async Task Neither_guests_of_a_host_nor_spectators_can_avoid_the_fee_of_an_event()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.State is not null, "with her");
        ScriptedPlayer cat = await rooms.SignInAsync("Cat");
        cat.Join(ann.Settings.code, JoinAs.SPECTATOR_ONLY);
        await cat.Until(() => cat.State.FindOne(Types.SPECTATOR, "CAT") is not null, "watching");
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Cat"));
        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => IsLeftToWatch(cat), "refused");
        rooms.Accounts.Broke.Clear();
        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => cat.Me is not null, "let in, for she can pay by now");
        // Both are players by now and lose their gold only afterwards. Having a seat already must
        // not spare them the check when the event changes.
        foreach (ScriptedPlayer poor in new[] { bob, cat }) rooms.Accounts.Broke.Add(TestAccounts.IdOf(poor.Name));

        ann.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, kEventWithFee));
        // Guests who can't pay aren't sent away. They become spectators and carry the mark that
        // says why.
        foreach (ScriptedPlayer poor in new[] { bob, cat }) await poor.Until(() => IsLeftToWatch(poor), "watching");
        await ann.Until(() => !rooms.Accounts.Started.IsEmpty, "playing");
        // The match goes on without the two, so Ann is the only one for whom it is reported.
        Assert.Equal([TestAccounts.IdOf("Ann")], rooms.Accounts.Started.Single().PlayerIds);
    }

    /// <summary>
    /// Bob and Cat both watch, but only Cat has asked to play. The server must remember her refused
    /// request and seat her without another one, while Bob remains a spectator because he never
    /// asked.
    /// </summary>
    [Fact]
    public async Task A_spectator_who_lacked_gold_becomes_a_player_as_soon_as_the_fee_can_be_paid()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        await Host(ann, kEventWithFee);
        foreach (ScriptedPlayer friend in new[] { bob, cat }) friend.Join(ann.Settings.code, JoinAs.SPECTATOR_ONLY);
        await cat.Until(() => cat.State.FindOne(Types.SPECTATOR, "CAT") is not null, "watching");
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Cat"));
        cat.SendComponent(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
        await cat.Until(() => IsLeftToWatch(cat), "refused");
        rooms.Accounts.Broke.Clear();
        await ann.Until(() => ann.State.FindOne(Types.PLAYER, "CAT") is not null, "playing with her");
        Assert.NotNull(ann.State.FindOne(Types.SPECTATOR, "BOB"));
    }

    /// <summary>
    /// The mark on the spectator's actor tells a player who couldn't pay from one who watches by
    /// choice. For somebody who has a seat, no such actor is found, and the result is false as
    /// well.
    /// </summary>
    static bool IsLeftToWatch(ScriptedPlayer player) => player.State.FindOne(Types.SPECTATOR, player.Id)?.FindOne<NoTicket>(Types.NO_TICKET) is not null;

    [Fact]
    public async Task A_player_who_spends_the_fee_in_the_last_seconds_before_the_match_is_evicted()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, kEventWithFee);
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.RoomStatus == Statuses.STARTING, "on her way");
        // The countdown is over, and Ann could pay up to here. So only a last check right before
        // the match can still catch her.
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Ann"));
        await ann.Until(() => ann.JoinError == ErrorCode.NOT_ENOUGH_GOLD, "sent home");
        await rooms.UntilEmpty();
    }

    [Fact]
    public async Task A_host_who_has_started_a_match_cannot_enter_another_event_without_paying()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world =>
        {
            // Bots are still joining when the host picks another event.
            var slow = world.Lobby.Pace with { BotEvery = 600 };
            // With 600 seconds between two bots, the seats stay empty for the whole test, and the
            // lobby can't move on to the match.
            world.Lobby = world.Lobby with { Pace = slow, Alone = slow };
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        // Ann can still pay when the server accepts her start, and loses the gold only afterwards.
        // The refusal below therefore comes from the change of the event and not from the start.
        await ann.Until(() => ann.Me.FindOne<Started>(Types.STARTED) is { IsStarted: true }, "heard");
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Ann"));
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = kEventWithFee });
        await ann.Until(() => ann.JoinError == ErrorCode.NOT_ENOUGH_GOLD, "turned away");
    }

    [Fact]
    public async Task Messages_pings_and_emotes_reach_everybody_under_the_senders_name()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Host(ann, "QVTDM");
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        // Bob can send messages to the room only while IsInRoom is true. So the client must have entered the room before it handles the room's first
        // message.
        bob.BeforeMessage = (_, _) => Assert.True(bob.IsInRoom);
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "in");
        // The text is five times as long as the server lets through. The check below expects it to
        // be cut to 100 characters.
        bob.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", new string('x', 500)));
        // Bob claims to be Ann.
        bob.Send(AcsContract.RELAY_ANIMATION_SENDER, new AnimationData { Type = AnimationType.EMOTE, ReactionEmojiId = 3, PlayerId = new("ANN") }.ToSFS());
        bob.Send(AcsContract.PING_MSG_SENDER, new KeyValues().PutUtf(PingMessage.MESSAGE, "Here, ass").PutUtf(PingMessage.ELEMENT_ID, "PCHAT-001")
            .PutBool(PingMessage.IS_TIMER_NEEDED, true).PutInt(PingMessage.PosX, 1500));
        // Said keeps the order in which Bob sent the three: the text, the emote and the ping. The
        // indexes 0 to 2 below rely on it.
        await ann.Until(() => ann.Said.Count == 3, "told");
        // The second entry is the emote in which Bob gave Ann's ID. It must arrive under BOB,
        // because the server goes by the connection and not by what the message claims.
        Assert.Equal(["BOB", "BOB", "BOB"], ann.Said.Select(s => s.GetText("pid")));
        Assert.Equal(100, ann.Said[0].GetText("msg")!.Length);
        Assert.Equal(3, ann.Said[1].GetInt("react"));
        Assert.Equal(1500, ann.Said[2].GetInt("x"));
        Assert.Equal("Here, ***", ann.Said[2].GetText("msg"));
        // The marker disappears together with its timer.
        Assert.NotNull(ann.State.FindOne(Types.PLAYER, "BOB").FindOneComp(Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER));
        await ann.Until(() => ann.State.FindOne(Types.PLAYER, "BOB").FindOneComp(Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER) is null, "without the mark");
    }

    [Fact]
    public async Task An_idle_player_is_evicted_from_a_fight_but_can_rejoin()
    {
        // Idle players are out after 30 seconds, but a seat in a match is kept for 600. So Ann's
        // is still there when she comes back.
        await using var rooms = new TestRooms(speed: 20, prepare: world => world.Lobby = world.Lobby with
        {
            Idle = new() { OutAfter = 30 },
            KeepSeat = world.Lobby.KeepSeat with { Match = 600 },
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM");
        ann.ReportLoaded();
        string code = ann.Settings.code;
        await ann.Until(() =>
        {
            // Idle clients go on reporting their latency, which doesn't count as activity.
            ann.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = 30 });
            return ann.Evicted == LeaveGameReason.EVICT_INACTIVE_FOR_LONG;
        }, "out");
        ann.Join(code, JoinAs.PLAYER_ONLY, again: true);
        await ann.Until(() => ann.State is not null, "back");
    }

    [Fact]
    public async Task A_player_whose_connection_stays_slow_is_evicted_unless_it_recovers()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        await Host(ann, "QVTDM");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "in");
        int maxLatency = rooms.Server.World.Lobby.Latency.OutAbove;
        // The limit itself is still allowed: a latency of maxLatency + 1 is too slow, while
        // maxLatency is not.
        foreach (ScriptedPlayer slow in new[] { ann, bob }) slow.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = maxLatency + 1 });
        // Ann recovers right after her slow report, while Bob sends no better one. A single slow
        // report must not lead to an eviction.
        ann.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = maxLatency });
        await bob.Until(() => bob.Evicted == LeaveGameReason.EVICT_HIGH_LATENCY, "out");
        Assert.NotEqual(LeaveGameReason.EVICT_HIGH_LATENCY, ann.Evicted);
    }

    [Fact]
    public async Task An_outdated_client_can_sign_in_only_to_rejoin_its_match()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM");
        ann.Cut();
        // From here on, every client counts as outdated. It is set only after Ann has signed in
        // and started to play, or she couldn't have entered at all.
        rooms.Server.World.IsTooOld = _ => true;

        // Bob's client is created directly, because his sign-in is meant to fail and the test has
        // to read the reason from the client.
        var bob = new ScriptedPlayer("Bob", rooms.Server.Port, rooms.Thumbprint);
        await bob.Until(() => bob.LostBecause is not null, "answered");
        Assert.Equal("Update", bob.LostBecause);
        // This fails if the server refuses Ann, whose seat in the match is still kept.
        await rooms.SignInAsync("Ann");
    }

    [Fact]
    public async Task A_late_spectator_sees_the_remaining_time_and_players_with_different_heroes()
    {
        await using var rooms = new TestRooms(speed: 40);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        await Play(ann, "QVTDM");
        ann.ReportLoaded();
        await ann.Until(() => ann.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
        // The ID of the timer comes from Ann's state, so that the same timer can be looked up in
        // Bob's.
        string timer = ann.Game.FindOne<Status>(Types.STATUS, Ids.TDM_STATUS)!.TimerId;
        DateTimeOffset until = rooms.Clock.Now + TimeSpan.FromSeconds(30);
        await ann.Until(() => rooms.Clock.Now >= until, "half a minute on");

        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.State is not null, "watching");
        var left = bob.Game.FindOne<Protocol.Rooms.Acs.Timer>(Types.TIMER, timer)!;
        // Times are in milliseconds, so 30_000 are the 30 seconds that have gone by. A timer that
        // started anew for Bob would show the full time and fail, as would one that has run out.
        Assert.InRange(left.TimeLeft, 1, left.TimeFull - 30_000);
        List<Actor> players = bob.State.FindAll(Types.PLAYER);
        // At most two of the eight players may have the same hero.
        Assert.True(players.Select(HeroOf).Distinct().Count() >= 7);
        // One player with trophies is enough. An account without an entry for them counts as 0.
        Assert.Contains(players, player => TrophiesOf(player) > 0);

        // The first number of a hero's ID stands for the hero, and the second for the level.
        static string HeroOf(Actor player) => player.FindOne<Protocol.Rooms.Hero>(Types.HERO)!.heroAvatarId.Split('-')[1];

        static int TrophiesOf(Actor player) => player.FindOne<PlayerGame>(Types.PLAYERGAME)!.stats!.GetValueOrDefault(PlayerGame.TROPHIES_IN_STATS);
    }

    /// <summary>
    /// Waits for State, which is set in rooms with actors. For an event in a classic room, wait for
    /// Classic instead, as the test with HIDE_N_SEEK does.
    /// </summary>
    static async Task Host(ScriptedPlayer host, string eventId)
    {
        host.HostGame(eventId);
        await host.Until(() => host.State is not null, "hosting");
    }

    /// <summary>
    /// Quick play leads into a public room that fills with bots and starts by itself, so no
    /// START_MATCH is needed before the wait.
    /// </summary>
    static async Task Play(ScriptedPlayer player, string eventId)
    {
        player.QuickPlay(eventId);
        await player.Until(() => player.RoomStatus == Statuses.IN_PROGRESS, "in the match");
    }

    /// <summary>Lets a player fight until the match has a winner.</summary>
    /// <param name="watcher">Another player, who receives messages in the meantime.</param>
    static Task Decide(ScriptedPlayer fighter, ScriptedPlayer? watcher = null) => fighter.Until(() =>
    {
        // This runs whenever the condition is checked, so the watcher keeps up with the match
        // while only the fighter is being waited for.
        watcher?.Listen();
        fighter.Brawl();
        // An empty list of winners doesn't decide the match. A winner of an earlier match that is
        // still in Changed would end the wait at once, so clear the list before the same fighter
        // decides a second one.
        return fighter.Changed.Exists(c => c.Comp.Data is WinnerComp { Winners.Count: > 0 });
    }, "the match decided");
}
