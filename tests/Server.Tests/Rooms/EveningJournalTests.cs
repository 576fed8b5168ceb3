using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>Records the state of a room and of two friends who play two matches in it. A third player leaves soon after each match has begun.</summary>
public sealed class EveningJournalTests
{
    /// <summary>Longest time, in seconds, that the server's clock advances before the players read their messages again.</summary>
    const int kStride = 4;

    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(20);

    [Theory]
    [InlineData("QVTDM_2V2")]
    [InlineData("QVHIDE")]
    [InlineData("QVME")]
    public async Task Friends_play_again_and_each_match_begins_when_their_host_says(string eventId)
    {
        await using var rooms = new TestRooms(speed: 1);
        rooms.Time.Hold();
        rooms.Accounts.HasRecords = true;
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        ScriptedPlayer[] friends = [ann, bob];
        var journal = new Journal($"evening-{eventId.ToLowerInvariant()}", Look);
        ann.HostGame(eventId);
        Pass(1);
        bob.Join(Code());

        await PlayMatchAsync(match: 1);
        foreach (ScriptedPlayer friend in friends) WantAnother(friend);
        Pass(1);
        journal.Note("it is over, and both want another one");
        // Bob returns to the lobby without the money for another match.
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Bob"));
        Until(() => !IsPlaying());
        journal.Note("the room is a lobby again");
        rooms.Accounts.Broke.Clear();

        // This time the host stays at the results.
        ScriptedPlayer hostAtResults = await PlayMatchAsync(match: 2);
        WantAnother(friends.Single(friend => friend != hostAtResults));
        Pass(1);
        journal.Note("it is over, and only his friend wants another one");
        Until(() => !IsPlaying());
        journal.Note("the room is a lobby again");
        // A host who was evicted because they stayed at the results must rejoin.
        if (hostAtResults.Evicted != LeaveGameReason.NONE) hostAtResults.Join(Code(), again: true);
        else WantAnother(hostAtResults);
        Pass(60);
        journal.Note("a minute after the other one has followed");
        journal.Close();

        // Plays from the lobby to the results of a match, and returns the host who has begun it.
        async Task<ScriptedPlayer> PlayMatchAsync(int match)
        {
            Pass(60);
            journal.Note("they have waited for a minute");
            PickHero(ann, $"IGS-{2 * match}");
            PickHero(bob, $"IGS-{2 * match + 1}");
            ScriptedPlayer host = friends.First(IsHost);
            ScriptedPlayer stranger = await rooms.SignInAsync($"Dan{match}");
            stranger.Join(Code());
            cat.Join(Code());
            Pass(1);
            stranger.Listen();
            int met = CountPlayersKnownTo(stranger);
            // The second request comes when the stranger has already been kicked. It mustn't cost the host another kick.
            for (int time = 1; time <= 2; time++) host.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf(stranger.Name)));
            Pass(1);
            journal.Note($"Cat is there, and {host.Name} has put out a stranger who had met {met}");
            host.Send(RoomSendCommands.START_MATCH, new KeyValues());
            Until(IsPlaying);
            Pass(1);
            journal.Note($"{host.Name} has begun a match");
            cat.LeaveRoom();
            Until(() => rooms.Accounts.Ended.Count(ended => !ended.Quit) >= 2 * match);
            Pass(1);
            LetPetsRest();
            return host;
        }

        // Whether the player's own client says that they lead the room.
        static bool IsHost(ScriptedPlayer friend) => friend.IsLedBy(friend);

        void Pass(int seconds)
        {
            for (int left = seconds; left > 0; left -= kStride)
            {
                rooms.Server.Pass(TimeSpan.FromSeconds(Math.Min(left, kStride)), sTimeout);
                foreach (ScriptedPlayer friend in friends) friend.Listen();
                cat.Listen();
            }
        }

        void Until(Func<bool> happens)
        {
            for (int seconds = 0; !happens(); seconds += kStride)
            {
                Assert.True(seconds < 900, "it never happened");
                // With this message, a client reports that it has opened the match's scene. Classic rooms wait for it.
                foreach (ScriptedPlayer friend in friends) friend.Send(RoomSendCommands.GAME_INIT, new KeyValues());
                Pass(kStride);
            }
        }

        void PickHero(ScriptedPlayer friend, string hero)
        {
            rooms.Accounts.Heroes[friend.Name] = hero;
            friend.TellOfRecord();
        }

        // Starts cooldowns of the pets' powers that would last into the next match. Only classic rooms have them.
        void LetPetsRest()
        {
            if (TheRoom() is not ClassicRoom classic) return;
            foreach (ClassicSeat seat in classic.Seats) seat.Timers.Start(TimerType.PET_POWER_COOLDOWN_TIMER, 9999, classic.World.Now);
        }

        Room? TheRoom()
        {
            Room? found = null;
            rooms.Server.VisitRoomsAsync(room => found = room).GetAwaiter().GetResult();
            return found;
        }

        static int CountPlayersKnownTo(ScriptedPlayer reader)
        {
            if (reader.Classic is { } game) return game.Players.Count + (game.LeftPlayers?.Count ?? 0);
            return reader.State.FindAll(Types.PLAYER).Count + reader.State.FindAll(Types.LEFT_PLAYER).Count;
        }

        string Code() => TheRoom()!.Code;
        bool IsPlaying() => TheRoom()!.IsPlaying;

        void WantAnother(ScriptedPlayer friend)
        {
            if (TheRoom() is ClassicRoom) friend.Send(RoomSendCommands.REPLAY, new KeyValues());
            else friend.SendComponent(Types.REPLAY, new Replay { IsReplay = true });
        }

        IEnumerable<(string, string)> Look()
        {
            if (TheRoom() is not { } room) yield break;
            string waiting = room.IsPublic ? "waits for anybody" : "waits";
            yield return ("the room", room.IsPlaying ? "plays" : waiting);
            yield return ("matches", $"{rooms.Accounts.Started.Count} begun, {rooms.Accounts.Ended.Count(ended => !ended.Quit)} played to the end");
            yield return ("players", $"{room.Seated.Count()}, {room.Seated.Count(seat => seat.IsBot)} of them bots");
            yield return ("host", friends.FirstOrDefault(IsHost)?.Name ?? "nobody");
            foreach (ScriptedPlayer friend in friends) yield return (friend.Name, Describe(friend, room));
        }

        static string Describe(ScriptedPlayer friend, Room room)
        {
            string? description = room is ClassicRoom classic ? DescribeSeat(classic, friend.Name) : DescribeOccupant((ActorRoom)room, friend.Name);
            return description ?? $"out: {friend.Evicted}";
        }

        static string? DescribeSeat(ClassicRoom room, string name)
        {
            if (room.Seats.FirstOrDefault(seat => seat.Account.Name == name) is not { } seat) return null;
            // Only noted in the lobby, where a player who is still eliminated would be a fault.
            string elimination = !seat.IsAlive && !room.IsPlaying ? " out" : "";
            string pet = seat.Timers.IsEmpty ? "" : ", his pet rests";
            return $"{seat.Status}{elimination}{Request(seat)}, may put out {seat.KicksLeft}{pet}";
        }

        static string? DescribeOccupant(ActorRoom room, string name)
        {
            if (room.OfAccount(TestAccounts.IdOf(name)) is not { } occupant) return null;
            string presence = occupant.HasBegun ? "has begun" : "is there";
            string ticket = occupant.Actor.FindOne<NoTicket>(Types.NO_TICKET) is null ? "" : ", can't pay";
            return $"{presence}{Request(occupant)}, has put out {occupant.Kicks}, fights as {occupant.Hero.BaseId}{ticket}";
        }

        static string Request(IRoomGuest guest) => guest.WantsReplay ? " and wants another match" : "";
    }
}
