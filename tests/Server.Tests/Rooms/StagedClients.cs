using System.Text.RegularExpressions;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>
/// The clients of all players in a staged match. Lists for a snapshot which players know each fact, and how often each message has reached them.
/// </summary>
sealed partial class StagedClients(ClassicRoom room)
{
    /// <summary>Only one of this many players is asked what they would know after reconnecting, because that takes long.</summary>
    const int kReconnectsEvery = 3;

    readonly Dictionary<string, string> mNames = [];
    readonly List<(string Name, StagedClient Client)> mClients = [];
    int mTalks;

    public void Add(ClassicSeat seat)
    {
        mNames[seat.Id] = seat.Account.Name;
        mClients.Add((seat.Account.Name, new StagedClient(room, seat)));
    }

    /// <summary>
    /// Lists for a <see cref="Journal"/> who knows each fact, what would change for players who reconnect, and who has received each message.
    /// </summary>
    public IEnumerable<(string, string)> Facts()
    {
        foreach (var (_, client) in mClients) client.Listen();
        var known = mClients.Select(reader => (reader.Name, reader.Client.Facts().Distinct()));
        foreach (var (fact, names) in NamesByFact(known)) yield return ($"known: {WithNames(fact)}:", $"to {NamesOrAll(names)}");

        // What some of the players know now, and what they would know after reconnecting.
        var readers = mClients.Where((_, index) => index % kReconnectsEvery == 0)
            .Select(reader => (reader.Name, Now: Lasting(reader.Client.Facts()), Then: Lasting(reader.Client.FactsAnew()))).ToList();
        var lost = readers.Select(reader => (reader.Name, reader.Now.Except(reader.Then)));
        foreach (var (fact, names) in NamesByFact(lost)) yield return ($"who would come back now misses that {WithNames(fact)}:", NamesOrAll(names));
        var gained = readers.Select(reader => (reader.Name, reader.Then.Except(reader.Now)));
        foreach (var (fact, names) in NamesByFact(gained)) yield return ($"only who would come back now hears that {WithNames(fact)}:", NamesOrAll(names));

        IEnumerable<string> messages = mClients.SelectMany(reader => reader.Client.Heard.Keys).Distinct();
        foreach (string message in messages) yield return ($"heard: {WithNames(message)}:", DescribeReceivers(message));
    }

    /// <summary>Turns a list of facts for each player into a list of players for each fact.</summary>
    static IEnumerable<(string Fact, IEnumerable<string> Names)> NamesByFact(IEnumerable<(string Name, IEnumerable<string> Facts)> players) =>
        from player in players
        from fact in player.Facts
        group player.Name by fact into names
        select (names.Key, names.AsEnumerable());

    /// <summary>Lists the players who have received a message. Those who have received it equally often stand together.</summary>
    string DescribeReceivers(string message)
    {
        var receivers = mClients.Where(reader => reader.Client.Heard.ContainsKey(message));
        var namesByTimes = receivers.GroupBy(reader => reader.Client.Heard[message], reader => reader.Name);
        return string.Join(", ", namesByTimes.Select(names => Describe(names, times: names.Key)));

        string Describe(IEnumerable<string> names, int times) => times > 1 ? $"by {NamesOrAll(names)} {times} times" : $"by {NamesOrAll(names)}";
    }

    /// <summary>Leaves out timers, chat messages and votes to kick somebody.</summary>
    static HashSet<string> Lasting(IEnumerable<string> facts) => [.. facts.Where(fact => !Passing().IsMatch(fact))];

    string NamesOrAll(IEnumerable<string> names) => names.Count() == mClients.Count ? "all" : string.Join(' ', names);

    /// <summary>Lets all players write a new message, and one of them show an emote.</summary>
    public void Talk()
    {
        mTalks++;
        ClassicSeat[] people = [.. room.Seats.Where(seat => mNames.ContainsKey(seat.Id))];
        foreach (ClassicSeat seat in people)
            room.Receive(seat.Visitor!, RoomSendCommands.CHAT, new KeyValues(capacity: 1).PutUtf(RequestKeys.MESSAGE, $"line {mTalks}"));
        room.Receive(people[0].Visitor!, RoomSendCommands.RELAY_ANIMATION, new AnimationData { Type = AnimationType.EMOTE, ReactionEmojiId = mTalks }.ToSFS());
    }

    string WithNames(string text) => Ids().Replace(text, id => mNames.GetValueOrDefault(id.Value, id.Value));

    [GeneratedRegex(@"\bid\w+")]
    private static partial Regex Ids();

    [GeneratedRegex(" (runs|stands still), | says | shall go, ")]
    private static partial Regex Passing();
}
