/*
 * Gathers what each person's program shows and hears in a staged match and turns it into journal
 * lines. Add registers a seat, Talk lets the registered people chat, and Told lets the programs
 * catch up and then groups equal facts and news by reader.
 */
using System.Text.RegularExpressions;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>The programs of all people in a staged match, for a journal: what stands in whose, and of what each was told how often.</summary>
sealed partial class Listeners(ClassicRoom room)
{
    readonly Dictionary<string, string> mNames = [];
    readonly List<(string Name, Listener Program)> mPrograms = [];
    int mTalks;

    public void Add(ClassicSeat seat)
    {
        mNames[seat.Id] = seat.Account.Name;
        mPrograms.Add((seat.Account.Name, new Listener(room, seat)));
    }

    public IEnumerable<(string, string)> Told()
    {
        // All programs listen before the queries below run. As an iterator, Told does nothing
        // until its result is enumerated.
        foreach (var (_, program) in mPrograms) program.Listen();
        var facts = from reader in mPrograms from fact in reader.Program.Facts().Distinct() group reader.Name by fact;
        foreach (var fact in facts) yield return ($"known: {WithNames(fact.Key)}:", $"to {All(fact)}");
        // Readers are grouped by how often they heard the news, for example "by Ann Bob 2 times,
        // by Cat".
        var heard = from reader in mPrograms from news in reader.Program.Heard group (reader.Name, Times: news.Value) by news.Key;
        foreach (var news in heard)
            yield return ($"heard: {WithNames(news.Key)}:", string.Join(", ", news.GroupBy(reader => reader.Times, reader => reader.Name)
                .Select(readers => $"by {All(readers)}{(readers.Key > 1 ? $" {readers.Key} times" : "")}")));
    }

    /// <summary>
    /// Works by count alone, so each reader may appear only once.
    /// </summary>
    string All(IEnumerable<string> names) => names.Count() == mPrograms.Count ? "all" : string.Join(' ', names);

    /// <summary>All of them write something, each time something else.</summary>
    public void Talk()
    {
        mTalks++;
        foreach (ClassicSeat seat in room.Seats.Where(seat => mNames.ContainsKey(seat.Id)).ToList())
            room.Receive(seat.Visitor!, RoomSendCommands.CHAT, new KeyValues(1).PutUtf(RequestKeys.MESSAGE, $"line {mTalks}"));
    }

    string WithNames(string text) => Ids().Replace(text, id => mNames.GetValueOrDefault(id.Value, id.Value));

    /// <summary>
    /// Also matches ordinary words such as "idle", which WithNames leaves unchanged because no seat
    /// has that id.
    /// </summary>
    [GeneratedRegex(@"\bid\w+")]
    private static partial Regex Ids();
}
