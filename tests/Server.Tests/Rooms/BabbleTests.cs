/*
 * Plays ten staged murder mystery matches while one seat, taken over by a person, sends random
 * text during meetings. Each match advances step by step, and its message count goes into a total
 * over all seeds. An exception from a step or from a message fails the test, as does too small a
 * total.
 */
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

    /// <summary>Number of words and phrases in the longest message.</summary>
    const int kMaxPhrases = 5;

    [Fact]
    public void Bots_keep_talking_and_voting_whatever_a_player_types()
    {
        int messages = Enumerable.Range(1, 10).Sum(Babble);
        // Without this minimum, the test would also pass if hardly any meeting took place. It
        // demands 20 messages a match on average.
        Assert.True(messages >= 200, $"only {messages} messages");
    }

    /// <summary>Lets a player write random words in the meetings of a match. Returns the number of messages.</summary>
    static int Babble(int seed)
    {
        var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        // Even seeds speak as a devil and odd ones as a pumble, so seeds 1 to 10 cover each side
        // five times.
        Suspect player = seed % 2 == 0 ? match.Devils.First() : match.Pumbles.First();
        player.Seat.BecomePerson();
        string[] names = [.. match.Suspects.Select(suspect => suspect.Name)];
        string[] words = [.. staged.World.Content.Rules.Read<Vocabulary>().Means.Values.SelectMany(phrases => phrases), "?", ".", ","];
        var chance = new Random(seed);
        int messages = 0;
        for (int step = 0; step < kMaxSteps && !match.HasEnded; step++)
        {
            staged.Step();
            bool canTalk = staged.Room.Status is GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING;
            // Steps count from the start of the match, so messages fall on steps 0, 20, 40 and so
            // on, if a meeting is open then.
            if (!canTalk || step % kStepsBetweenMessages > 0) continue;
            match.Said(player.Seat, RandomMessage());
            messages++;
        }
        return messages;

        string RandomMessage()
        {
            string[] phrases = new string[chance.Next(1, kMaxPhrases + 1)];
            for (int i = 0; i < phrases.Length; i++) phrases[i] = RandomPhrase();
            return string.Join(' ', phrases);
        }

        string RandomPhrase()
        {
            // One phrase in three, on average, is a suspect's name.
            string[] choices = chance.Next(3) == 0 ? names : words;
            return choices[chance.Next(choices.Length)];
        }
    }
}
