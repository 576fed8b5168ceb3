using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Tests.Rooms;

public sealed class BabbleTests
{
    /// <summary>Steps of the room: five minutes, and one second between two lines.</summary>
    const int kMatch = 6000, kBreath = 20;

    /// <summary>Words and phrases in a line.</summary>
    const int kLongest = 6;

    /// <summary>The match ends for everybody when its bots stumble over a line.</summary>
    [Fact]
    public void Bots_talk_and_vote_on_whatever_a_player_types() => Assert.InRange(Enumerable.Range(1, 10).Sum(Babble), 200, int.MaxValue);

    /// <summary>Answers how many lines he has said.</summary>
    static int Babble(int seed)
    {
        var staged = new Staged<MysteryMatch>(seed, 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        Suspect player = seed % 2 == 0 ? match.Devils.First() : match.Pumbles.First();
        player.Seat.BecomePerson();
        string[] names = [.. match.Suspects.Select(suspect => suspect.Name)];
        string[] words = [.. staged.World.Content.Rules.Read<Vocabulary>().Means.Values.SelectMany(phrases => phrases), "?", ".", ","];
        var chance = new Random(seed);
        int lines = 0;
        for (int step = 0; step < kMatch && !match.HasEnded; step++)
        {
            staged.Step();
            if (step % kBreath > 0 || staged.Room.Status is not (GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING)) continue;
            match.Said(player.Seat, string.Join(' ', Enumerable.Range(0, chance.Next(1, kLongest)).Select(_ => Word())));
            lines++;
        }
        return lines;

        string Word()
        {
            string[] some = chance.Next(3) == 0 ? names : words;
            return some[chance.Next(some.Length)];
        }
    }
}
