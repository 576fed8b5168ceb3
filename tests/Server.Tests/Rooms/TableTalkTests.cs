using Maps;
using Protocol.Rooms;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Tests.Rooms;

/// <summary>Reads what people type at the table as the bots do.</summary>
public sealed class TableTalkTests
{
    const string kSpeaker = "Quill";
    static readonly string[] sBlames = ["accuses", "suspects", "contradicts", "doubts", "vote"];
    static readonly (string Name, string Hero)[] sTable =
    [
        ("Jojo79", "Rocco"), ("Magpie", "Zuzu"), ("Nono", "Purla"), ("LampPost", "Snorri"), ("DrSnooze", "Mizzle"), ("KingKazoo", "Mungo"),
        ("Plop", "Beepo"), ("Pickles", "Paprika"), ("Biscuit", "Spritz"), ("TeaCosy", "Hoopla"), (kSpeaker, ""),
    ];

    readonly GameContent mContent = new(GameFolders.Content);

    [Fact]
    public void Nine_of_ten_sentences_are_read_as_they_are_meant_and_hardly_one_blames_an_innocent()
    {
        string file = Path.Combine(GameFolders.Content, "..", "tests", "Server.Tests", "Rooms", "TableTalk.txt");
        string[][] rows = [.. File.ReadLines(file).Where(line => !line.StartsWith('#')).Select(line => line.Split(" | "))];
        var misread = rows.Select(row => (Sentence: row[0], Meant: row[1], Read: Read(row[0].TrimStart('!', ' '), row[1], row.ElementAtOrDefault(2) ?? "")))
            .Where(row => row.Read != row.Meant).ToList();
        var blaming = misread.FindAll(row => Blamed(row.Read).Except(Blamed(row.Meant)).Any());
        string report = string.Join('\n', misread.Select(row => $"{row.Sentence} | {row.Meant}\n    read: {row.Read}"));
        Assert.True(misread.Count <= rows.Length * 0.09, report);
        Assert.True(blaming.Count <= rows.Length * 0.012 && !blaming.Exists(row => row.Sentence[0] == '!'), report);
    }

    string Read(string sentence, string meant, string before)
    {
        string[] events = before.Split(" // ");
        IEnumerable<string> Those(string who) => events.Where(known => known.StartsWith(who, StringComparison.Ordinal)).Select(known => known[who.Length..]);
        var rooms = new[] { GameMap.MANSION, GameMap.PRISON }.Select(RoomsOf).First(map => RoomsIn(meant).All(map.ContainsValue));
        var table = sTable.Concat(Those("seat ").Select(name => (Name: name, Hero: ""))).ToDictionary(who => who.Name, who => new Sitter(who.Name, who.Hero));
        foreach (string dead in Those("dead ")) table[dead].IsDead = true;
        var vocabulary = mContent.Rules.Read<Vocabulary>();
        var spelling = new Spelling(vocabulary);
        var talk = new Conversation(vocabulary, spelling, new Glossary(vocabulary, spelling, table.Values, rooms),
            Those("called by ").Select(name => table[name]).FirstOrDefault(), table.Values.FirstOrDefault(who => who.IsDead));
        DateTimeOffset now = DateTimeOffset.UnixEpoch;
        foreach (string[] line in events.Select(known => known.Split(": ", 2)).Where(line => line.Length == 2)) talk.Hear(table[line[0]], line[1], now);
        now += TimeSpan.FromMinutes(1);
        List<Saying> said = [];
        foreach (string line in sentence.Split(" // ")) said = talk.Hear(table[kSpeaker], line, now += TimeSpan.FromSeconds(3));
        return string.Join("; ", said.Select(saying => Describe(saying, rooms)).Order(StringComparer.Ordinal));
    }

    Dictionary<string, string> RoomsOf(GameMap map) => MapLayout.Load(GameFolders.Maps, map.ToString()).Rooms.Select(room => room.Name)
        .Where(key => key.Length > 0).Distinct().ToDictionary(key => key, key => mContent.Texts("deduction").GetProperty(key).GetString()!);

    /// <summary>They are written in capitals, as on the map.</summary>
    static IEnumerable<string> RoomsIn(string meant) =>
        meant.Split("; ").SelectMany(claim => claim.Split(" with ")[0].Split(" in ").Skip(1)).SelectMany(rooms => rooms.Split(", "));

    static string Describe(Saying saying, Dictionary<string, string> rooms)
    {
        string whom = Names(" ", saying.Whom.Select(who => who.Name)), with = Names(" with ", saying.With.Select(who => who.Name));
        return saying.Kind.ToString().ToLowerInvariant() + whom + Names(" in ", saying.Rooms.Select(key => rooms[key])) + with;
    }

    static string Names(string before, IEnumerable<string> names) =>
        names.Any() ? before + string.Join(", ", names.Order(StringComparer.Ordinal).Select(name => name == kSpeaker ? "me" : name)) : "";

    static IEnumerable<string> Blamed(string claims) => claims.Split("; ").Where(claim => Array.Exists(sBlames, claim.StartsWith))
        .SelectMany(claim => claim.Split(" in ")[0].Split(" with ")[0].Split(' ').Skip(1)).Select(name => name.Trim(','));
}
