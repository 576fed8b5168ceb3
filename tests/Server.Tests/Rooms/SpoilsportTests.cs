/*
 * Drives the rooms of a test server through scripted players who flood it, send an overlong text,
 * guess codes, sign in twice or are banned, and checks what they and the others receive. Each test
 * opens its own TestRooms, signs players in, lets one host and others join by code, and then waits
 * with Until for a change in what a client knows. A classic room shows in a player's Classic, the
 * other kind in State and Settings, so tests for both kinds look at both. Two tests hold the
 * rooms' clock and move it with Pass, so that a request stays waiting for as long as they need.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Tests.Rooms;

/// <summary>Tests that no player can spoil the game for others in the rooms.</summary>
public class SpoilsportTests
{
    /// <summary>
    /// Handed to each call of Pass beside the time by which the clock moves, which is zero or one
    /// second in these tests.
    /// </summary>
    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(20);

    /// <summary>
    /// Bob shares Mob's room and Ann has a room of her own, so the flood is checked against a
    /// neighbour in the same room and a player in another one. It runs once for each kind of room,
    /// because settings travel as a command in a classic room and as a component in the other.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Only_the_player_who_floods_the_rooms_has_to_wait(bool isClassic)
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer mob = await rooms.SignInAsync("Mob"), bob = await rooms.SignInAsync("Bob"), ann = await rooms.SignInAsync("Ann");
        if (isClassic) mob.HostGame(GameMode.HIDE_N_SEEK);
        else mob.HostGame(eventId: "QVTDM");
        ann.HostGame(eventId: "QVTDM");
        await Task.WhenAll(ann.Until(() => ann.State is not null, "hosting"), mob.Until(() => mob.State is not null || mob.Classic is not null, "hosting"));
        bob.Join(mob.Classic?.Code ?? mob.Settings.code);
        await bob.Until(() => bob.State is not null || bob.Classic is not null, "with Mob");
        // Counted only once Bob is in the room, so that what he heard before that stays out of the
        // range checked at the end.
        int before = bob.Heard.Count;

        // The lock or the event flips in each round, so no request for settings equals the one
        // before it. With the second request, Mob sends 40,000 messages.
        for (int i = 0; i < 20_000; i++)
        {
            if (isClassic) mob.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, new GameSettings { Mode = GameMode.HIDE_N_SEEK, LockRoom = i % 2 == 0 }.ToSFS());
            else mob.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = i % 2 == 0 ? "QVBR" : "QVTDM" });
            // A request that depends on the settings doesn't make the room send them sooner.
            mob.Send(RoomSendCommands.GO_TO_EVENT, new KeyValues().PutUtf(RequestKeys.EVENT_ID, "none"));
        }
        Say(mob);
        // An honest player's connection can also deliver many messages at once, after an interruption.
        for (int i = 0; i < 3000; i++) ann.SendComponent(Types.UPDATABLE_LATENCY, new LatencyComp { Latency = i % 50 });
        foreach (ScriptedPlayer player in new[] { ann, bob })
        {
            Say(player);
            await player.Until(() => LinesHeardBy(player) == 1, "heard");
        }
        // Bob's wait ended when his own client heard a line, and Mob's client may receive that
        // line a little later.
        await mob.Until(() => LinesHeardBy(mob) > 0, "heard");
        // The message is Bob's. Mob's own one still has to wait.
        Assert.Equal(1, LinesHeardBy(mob));
        // Of the thousands of changes, only a few have been sent to Bob.
        Assert.InRange(bob.Heard.Count - before, 2, 200);

        // A player without State is in a classic room, which takes chat under another command.
        static void Say(ScriptedPlayer player) =>
            player.Send(player.State is null ? RoomSendCommands.CHAT : AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "still here"));

        // Counts the chat messages of both kinds of room, so the callers needn't know which one
        // the player is in.
        static int LinesHeardBy(ScriptedPlayer player) =>
            player.Heard.Count(word => word is AcsContract.CHAT or RoomHandleCommands.NEW_CHAT_MESSAGE);
    }

    /// <summary>
    /// The overlong text is a vent ID within an ordinary change of position, so this covers a field
    /// that isn't meant for free text. Bob is cut off while seated in Ann's room, and is told the
    /// reason.
    /// </summary>
    [Fact]
    public async Task A_player_who_sends_an_overlong_text_is_disconnected()
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic?.Players.Count == 2, "with Ann");
        string overlong = new('x', 20_000);
        var position = new Protocol.Rooms.Classic.Position(0, 0, ventId: overlong, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
        bob.Send(RoomSendCommands.UPDATE_POSITION, position.ToSFS());
        await bob.Until(() => bob.LostBecause is not null, "cut off");
        Assert.Contains("too long", bob.LostBecause);
    }

    /// <summary>
    /// Ann unlocks and then locks the room, while Bob asks to unlock it and to start. The lock must
    /// stay off while the clock stands still and come on after a second, which shows that Bob's
    /// messages neither hasten Ann's request nor replace it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Nothing_that_a_guest_sends_overrides_the_hosts_latest_request(bool isClassic)
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        if (isClassic) ann.HostGame(GameMode.HIDE_N_SEEK);
        else ann.HostGame(eventId: "QVTDM");
        await ann.Until(() => ann.State is not null || ann.Classic is not null, "hosting");
        bob.Join(ann.Classic?.Code ?? ann.Settings.code);
        await bob.Until(() => bob.State is not null || bob.Classic is not null, "with Ann");

        // Held before the first request, or else the second one could be applied before the check
        // that it is still waiting.
        rooms.Time.Hold();
        // The room applies the first request at once, and the second one after a moment.
        Lock(ann, isLocked: false);
        Lock(ann, isLocked: true);
        // The server handles both requests, but its clock stands still.
        rooms.Server.Pass(TimeSpan.Zero, sTimeout);
        // Nothing that a guest sends makes the room apply the second request sooner.
        Lock(bob, isLocked: false);
        bob.Send(RoomSendCommands.START_MATCH, new KeyValues());
        rooms.Server.Pass(TimeSpan.Zero, sTimeout);
        // The next check doesn't wait as Until does, so Bob's client has to take in its messages
        // first.
        bob.Listen();
        Assert.False(IsLocked());
        rooms.Server.Pass(TimeSpan.FromSeconds(1), sTimeout);
        rooms.Time.LetGo();
        await bob.Until(IsLocked, "told of the lock", seconds: 20);

        // Reads what Bob's client knows, from the classic settings if he has them and otherwise
        // from those of the other kind of room.
        bool IsLocked() => bob.Classic?.GameSettings!.LockRoom ?? bob.Settings.LockRoom;

        void Lock(ScriptedPlayer player, bool isLocked)
        {
            if (isClassic) player.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, new GameSettings { Mode = GameMode.HIDE_N_SEEK, LockRoom = isLocked }.ToSFS());
            else player.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = "QVTDM", LockRoom = isLocked });
        }
    }

    /// <summary>
    /// Ann asks for two events in a row and is cut off while the second one waits. Back in the same
    /// room, she must find the first.
    /// </summary>
    [Fact]
    public async Task A_request_that_is_still_waiting_lapses_when_the_player_disconnects()
    {
        const string kAppliedAtOnce = "QVTDM_2V2";
        // This would be applied after a moment, and move everybody to a room of another kind.
        const string kStillWaiting = "QVHIDE";
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(eventId: "QVTDM");
        await ann.Until(() => ann.State is not null, "hosting");
        string code = ann.Settings.code;
        rooms.Time.Hold();
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = kAppliedAtOnce });
        ann.SendComponent(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = kStillWaiting });
        // The server handles both requests, but its clock stands still.
        rooms.Server.Pass(TimeSpan.Zero, sTimeout);
        ann.Cut();
        bool isGone = false;
        // The clock may move on only after the room has lost its visitor, or the request could
        // still be applied for a player who is present. The delay is in real time, because the
        // rooms' clock is held.
        while (!isGone)
        {
            await rooms.Server.VisitRoomsAsync(room => isGone = room.Visitors.Count == 0);
            await Task.Delay(5);
        }
        rooms.Server.Pass(TimeSpan.FromSeconds(1), sTimeout);
        rooms.Time.LetGo();

        ann = await rooms.SignInAsync("Ann");
        ann.Join(code, again: true);
        await ann.Until(() => ann.State is not null, "back");
        Assert.Equal(kAppliedAtOnce, ann.Settings.eventId);
    }

    /// <summary>
    /// Bob tries QU1000 to QU1019 and then Ann's code, which makes 21 refusals. Cat gets in with
    /// that same code afterwards, so the room itself was open and the refusal concerned Bob.
    /// </summary>
    [Fact]
    public async Task After_many_wrong_room_codes_a_player_is_refused_even_with_the_right_one()
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        for (int i = 0; i < 20; i++) bob.Join("QU" + (1000 + i));
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.TurnedAway == 21, "refused each time");
        Assert.Null(bob.Classic);
        ScriptedPlayer cat = await rooms.SignInAsync("Cat");
        cat.Join(ann.Classic.Code);
        await cat.Until(() => cat.Classic is not null, "let in");
    }

    /// <summary>
    /// Three connections share Ann's account. Taking a seat with a later one must clear the seat of
    /// the earlier one, whether that is still connected, like the first, or already cut, like the
    /// second.
    /// </summary>
    [Fact]
    public async Task An_account_has_one_seat_and_a_banned_player_cannot_open_another_room()
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer first = await rooms.SignInAsync("Ann"), second = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        first.HostGame(GameMode.HIDE_N_SEEK);
        await first.Until(() => first.Classic is not null, "hosting");
        bob.Join(first.Classic!.Code);
        await bob.Until(() => bob.Classic?.Players.Count == 2, "with Ann");
        second.HostGame(eventId: "QVTDM");
        await second.Until(() => second.State is not null, "in a room of its own");
        await first.Until(() => first.LostBecause == "Signed in elsewhere", "put out");
        await bob.Until(() => bob.Classic!.Players.Count == 1, "left by her");

        second.Cut();
        ScriptedPlayer third = await rooms.SignInAsync("Ann");
        third.Join(bob.Classic!.Code);
        await third.Until(() => third.Classic is not null, "with Bob");
        await third.Until(() => rooms.Server.CountAsync().Result.Rooms == 1, "out of the other room");

        // Banned only now, after signing in and taking a seat, so it is the attempt to host that
        // gets him disconnected.
        rooms.Accounts.Banned.Add(TestAccounts.IdOf("Bob"));
        bob.HostGame(GameMode.HIDE_N_SEEK);
        await bob.Until(() => bob.LostBecause is not null, "refused");
    }

    /// <summary>
    /// A null event ID stands for a room hosted by its mode. Both cases lead to a classic room, so
    /// the waits look only at Classic.
    /// </summary>
    [Theory]
    [InlineData("EVT-CROWN")]
    [InlineData(null)]
    public async Task A_player_banned_in_a_lobby_is_disconnected_at_the_start_without_an_error_about_gold(string? eventId)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        if (eventId is null) ann.HostGame(GameMode.HIDE_N_SEEK);
        else ann.HostGame(eventId);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic?.Players.Count == 2, "with Ann");
        // Bob is already seated when the ban comes, so the start of the match is what puts him
        // out.
        rooms.Accounts.Banned.Add(TestAccounts.IdOf("Bob"));
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.LostBecause is not null, "put out");
        Assert.Equal(ErrorCode.NONE, bob.JoinError);
    }
}
