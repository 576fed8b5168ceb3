using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Tests.Rooms;

public sealed class BabbleTests
{
    /// <summary>Longest match, and time between two messages, in steps of 50 ms.</summary>
    const int kMaxSteps = 6000, kStepsBetweenMessages = 20;

    /// <summary>A message has fewer words and phrases than this.</summary>
    const int kPhraseLimit = 6;

    /// <summary>If a message made the bots throw an exception, the match would end for everybody.</summary>
    [Fact]
    public void Bots_talk_and_vote_on_whatever_a_player_types() => Assert.InRange(Enumerable.Range(1, 10).Sum(Babble), 200, int.MaxValue);

    /// <summary>Lets a player write random words in all meetings of a match. Returns the number of messages.</summary>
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
        for (int step = 0; step < kMaxSteps && !match.HasEnded; step++)
        {
            staged.Step();
            if (step % kStepsBetweenMessages > 0 || staged.Room.Status is not (GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING)) continue;
            match.Said(player.Seat, string.Join(' ', Enumerable.Range(0, chance.Next(1, kPhraseLimit)).Select(_ => Word())));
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
