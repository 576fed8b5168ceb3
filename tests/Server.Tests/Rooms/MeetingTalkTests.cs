/*
 * Plays six seeded matches of bots without a network and checks what the bots say in their
 * meetings. Play steps a match to its end and collects one list of messages per meeting, each with
 * its speaker and whether it names another player. The lists of all matches are played in parallel
 * on first use and then shared by both tests, which only read them and match the lines to meanings
 * through MessageMeaning.
 */
using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Tests what bots say to each other in the meetings of Devil Hunt.</summary>
public sealed class MeetingTalkTests
{
    /// <summary>Meanings of messages that merely agree with an accusation.</summary>
    static readonly string[] sAgreements = ["Told", "Joins", "Neither"];

    /// <summary>All messages of each meeting in several matches.</summary>
    static readonly Lazy<List<(string By, string Line, bool NamesOther)>[]> sMeetings = new(() => [.. ParallelEnumerable.Range(1, 6).SelectMany(Play)]);

    [Fact]
    public void At_most_two_bots_merely_agree_with_the_same_accusation() => Assert.All(sMeetings.Value, meeting =>
    {
        // A line that fits several phrases yields several meanings, and each agreement among them
        // counts.
        var agreements = meeting.SelectMany(said => MessageMeaning.Of(said.Line)).Where(spoken => sAgreements.Contains(spoken.Meaning));
        var countByAccused = agreements.CountBy(spoken => spoken.Whom);
        // CountBy returns only names that occur, so the lower bound always holds and the upper one
        // is what is tested.
        Assert.All(countByAccused, accused => Assert.InRange(accused.Value, 1, 2));
    });

    [Fact]
    public void Bots_say_where_they_were_only_when_named_or_to_clear_somebody()
    {
        foreach (var meeting in sMeetings.Value)
            foreach (var (index, said) in meeting.Index())
            {
                if (!MessageMeaning.Means(said.Line, "Place")) continue;
                // Take(index) stops before the message itself, so only earlier lines of the same
                // meeting count as naming the speaker.
                bool wasNamed = meeting.Take(index).Any(before => before.Line.Contains(said.By, StringComparison.Ordinal));
                Assert.True(wasNamed || said.NamesOther, $"{said.By}: {said.Line}");
            }
    }

    static IEnumerable<List<(string By, string Line, bool NamesOther)>> Play(int seed)
    {
        var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        List<List<(string By, string Line, bool NamesOther)>> meetings = [];
        DateTimeOffset since = staged.Match.Now;
        while (!staged.Match.HasEnded)
        {
            bool wasOn = staged.Match.Meeting.IsOn;
            staged.Step();
            // Outside meetings `since` stays put, so the first read in a meeting reaches back to
            // the last read of the previous one.
            if (!staged.Match.Meeting.IsOn) continue;
            if (!wasOn) meetings.Add([]);
            foreach (Suspect speaker in staged.Match.Suspects)
                foreach (string line in staged.Said(speaker, since))
                {
                    IEnumerable<Suspect> others = staged.Match.Suspects.Where(suspect => suspect != speaker);
                    bool namesOther = others.Any(other => line.Contains(other.Name, StringComparison.Ordinal));
                    meetings[^1].Add((speaker.Name, line, namesOther));
                }
            // A millisecond later, so that no message is read twice.
            since = staged.Match.Now + TimeSpan.FromMilliseconds(1);
        }
        return meetings;
    }
}
