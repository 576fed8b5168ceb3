using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Tests what bots say to each other in the meetings of Devil Hunt.</summary>
public sealed class MeetingTalkTests
{
    static readonly string[] sAgreements = ["Told", "Joins", "Neither"];

    /// <summary>All messages of each meeting in several matches.</summary>
    static readonly Lazy<List<(string By, string Line, bool NamesOther)>[]> sMeetings = new(() => [.. ParallelEnumerable.Range(1, 6).SelectMany(Play)]);

    [Fact]
    public void Of_those_who_only_agree_two_say_so_at_most() => Assert.All(sMeetings.Value, meeting =>
    {
        var agreed = meeting.SelectMany(said => MessageMeaning.Of(said.Line)).Where(spoken => sAgreements.Contains(spoken.Meaning));
        Assert.All(agreed.CountBy(spoken => spoken.Whom), whom => Assert.InRange(whom.Value, 1, 2));
    });

    /// <summary>Bots say where they were only after somebody has named them, or to clear somebody else.</summary>
    [Fact]
    public void Nobody_calls_the_roll() => Assert.All(sMeetings.Value, meeting => Assert.All(meeting.Index(), said =>
    {
        var (by, line, namesOther) = said.Item;
        bool wasNamed = meeting.Take(said.Index).Any(before => before.Line.Contains(by, StringComparison.Ordinal));
        Assert.True(wasNamed || namesOther || !MessageMeaning.Means(line, "Place"), $"{by}: {line}");
    }));

    static IEnumerable<List<(string By, string Line, bool NamesOther)>> Play(int seed)
    {
        var staged = new Staged<MysteryMatch>(seed, 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        List<List<(string By, string Line, bool NamesOther)>> meetings = [];
        DateTimeOffset heard = staged.Match.Now;
        while (!staged.Match.HasEnded)
        {
            bool wasOn = staged.Match.Meeting.IsOn;
            staged.Step();
            if (!staged.Match.Meeting.IsOn) continue;
            if (!wasOn) meetings.Add([]);
            Suspect[] all = [.. staged.Match.Suspects];
            meetings[^1].AddRange(all.SelectMany(by => staged.Said(by, heard)
                .Select(line => (by.Name, line, all.Any(other => other != by && line.Contains(other.Name, StringComparison.Ordinal))))));
            heard = staged.Match.Now + TimeSpan.FromMilliseconds(1);
        }
        return meetings;
    }
}
