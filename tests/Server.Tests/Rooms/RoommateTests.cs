using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

/// <summary>Tests what happens when a client in a room repeats messages without end.</summary>
public sealed class RoommateTests
{
    /// <summary>Most messages and bytes that a roommate may receive per second beyond the usual ones: as much as in a busy fight.</summary>
    const int kExtraMessages = 30, kExtraBytes = 20_000;
    const int kSent = 400, kMaxSecondsToBegin = 60;

    /// <summary>Any number except 0 marks a message as one for a room. <see cref="ScriptedPlayer"/> then sends it to its own room.</summary>
    const int kRoomNumber = 1;

    /// <summary>Flags with which the functions of <see cref="EveryMessage.Messages"/> create the two variants of a message.</summary>
    const bool kFirstVariant = false, kOtherVariant = true;
    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(20), sSecond = TimeSpan.FromSeconds(1);

    int mBytes;

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public async Task Repeating_a_message_endlessly_does_not_flood_other_players_in_the_room(bool isClassic, bool isPlaying)
    {
        await using var rooms = new TestRooms(speed: 1);
        rooms.Accounts.HasRecords = true;
        rooms.Time.Hold();
        ScriptedPlayer mob = await rooms.SignInAsync("Mob"), bob = await rooms.SignInAsync("Bob");
        bool areTogether = false;
        List<string> faults = [];
        foreach (var (name, messageAt) in Messages())
        {
            // To test the lobby, the players meet again before each message, since an earlier one may have started the match, which sends a lot.
            if (!areTogether || !isPlaying) await Meet();
            var calm = Hear(() => { });
            var flooded = Hear(() =>
            {
                for (int i = 0; i < kSent; i++) mob.Send(messageAt(i));
            });
            bool isFlooded = flooded.Messages > calm.Messages + kExtraMessages || flooded.Bytes > calm.Bytes + kExtraBytes;
            if (isFlooded) faults.Add($"{name}: {flooded}, before {calm}");
            areTogether = false;
            await rooms.Server.VisitRoomsAsync(room =>
            {
                bool isTheirMatch = room.Visitors.Count == 2 && room.IsPlaying && room.HostVisitor?.Account!.Name == "Mob";
                if (isTheirMatch) areTogether = true;
            });
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // Returns how much Bob receives in the second after an action.
        (int Messages, int Bytes) Hear(Action act)
        {
            PassSecond();
            bob.Heard.Clear();
            mBytes = 0;
            act();
            // Lets the server handle the messages of the action before time passes.
            rooms.Server.Pass(TimeSpan.Zero, sTimeout);
            PassSecond();
            return (bob.Heard.Count, mBytes);
        }

        void PassSecond()
        {
            rooms.Server.Pass(sSecond, sTimeout);
            mob.Listen();
            bob.Listen();
        }

        // Lets Mob host a room and Bob join it. Mob sends the messages, since a host can do everything that a guest can.
        async Task Meet()
        {
            if (mob.LostBecause is not null) mob = await rooms.SignInAsync("Mob");
            if (bob.LostBecause is not null) bob = await rooms.SignInAsync("Bob");
            bob.BeforeMessage = CountBytes;
            PassSecond();
            mob.Heard.Clear();
            bob.Heard.Clear();
            if (isClassic) mob.HostGame(GameMode.HIDE_N_SEEK);
            else mob.HostGame(eventId: "QVTDM");
            await mob.Until(() => HasEntered(mob), "hosting", seconds: 20);
            bob.Join(isClassic ? mob.Classic!.Code : mob.Settings.code);
            await bob.Until(() => HasEntered(bob), "with the other", seconds: 20);
            if (!isPlaying) return;
            mob.Send(RoomSendCommands.START_MATCH, new KeyValues());
            for (int seconds = 0; !HasBegun(); seconds++)
            {
                Assert.True(seconds < kMaxSecondsToBegin, "the match never begins");
                PassSecond();
                mob.Send(RoomSendCommands.GAME_INIT, new KeyValues());
                bob.Send(RoomSendCommands.GAME_INIT, new KeyValues());
            }
        }

        bool HasBegun() => mob.RoomStatus == Statuses.IN_PROGRESS || mob.Classic?.GameStatus == GameStatus.IN_PROGRESS;
    }

    [Fact]
    public async Task A_player_who_keeps_joining_and_leaving_a_room_has_to_wait()
    {
        await using var rooms = new TestRooms(speed: 1);
        ScriptedPlayer mob = await rooms.SignInAsync("Mob"), bob = await rooms.SignInAsync("Bob");
        bob.HostGame(GameMode.HIDE_N_SEEK);
        await bob.Until(() => bob.Classic is not null, "hosting");
        // What Mob's requests cost the server. Players who owe too much have to wait.
        Bill bill = rooms.Server.World.Bills.Of(TestAccounts.IdOf("Mob"));
        // Time stands still, so that nothing is paid off meanwhile, however slow the machine is.
        rooms.Time.Hold();
        for (int times = 0; times < 60; times++)
        {
            mob.Heard.Clear();
            mob.Join(bob.Classic!.Code);
            await mob.Until(() => HasEntered(mob), "in the room");
            mob.LeaveRoom();
        }
        rooms.Time.LetGo();
        Assert.True(bill.Wait > TimeSpan.Zero, "he never has to wait");
    }

    static bool HasEntered(ScriptedPlayer player) => player.Heard.Exists(word => word is RoomHandleCommands.GAME_ENTERED or AcsContract.GAMEENTERED);

    /// <summary>
    /// Returns each command to the room server, with a function that creates the message to send at a given index: the two variants of a command alternate.
    /// Also returns the host's changes of the settings, alternating with starts of the match.
    /// </summary>
    static IEnumerable<(string Name, Func<int, Frame> MessageAt)> Messages()
    {
        // Both variants of a message are of the same kind, so one is enough to find the commands.
        var commands = EveryMessage.Messages()
            .Where(m => m.Zone == RoomSignIn.ZONE && m.Message(kRoomNumber, kFirstVariant).Kind == FrameKind.Command)
            .Select(m => (m.Name, m.Message)).ToList();
        var start = commands.First(m => m.Name == RoomSendCommands.START_MATCH).Message;
        var changes = commands.FindAll(m => m.Name is RoomSendCommands.UPDATE_GAME_SETTINGS or "component " + Types.UPDATE_SETTINGS);
        foreach (var (name, change) in changes) yield return (name + " and start", i => StartOrChange(i, start, change));
        foreach (var (name, message) in commands) yield return (name, i => message(kRoomNumber, i % 2 == 0 ? kOtherVariant : kFirstVariant));
    }

    /// <summary>Every other message starts the match. Those between them change the settings back and forth.</summary>
    static Frame StartOrChange(int index, Func<int, bool, Frame> start, Func<int, bool, Frame> change) => (index % 4) switch
    {
        1 => change(kRoomNumber, kOtherVariant),
        3 => change(kRoomNumber, kFirstVariant),
        _ => start(kRoomNumber, kFirstVariant),
    };

    void CountBytes(string command, KeyValues data)
    {
        var frames = new FrameBuffer();
        frames.Add(new Frame(FrameKind.Command, kRoomNumber, command, data));
        mBytes += frames.Length;
    }
}
