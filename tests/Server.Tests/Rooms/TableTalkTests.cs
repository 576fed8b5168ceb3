using System.Text.RegularExpressions;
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

    /// <summary>QUORRELS_TALK names another file of such rows, of which each misread one is printed.</summary>
    [Fact]
    public void Nine_of_ten_sentences_are_read_as_they_are_meant_and_hardly_one_blames_an_innocent()
    {
        string? fresh = Environment.GetEnvironmentVariable("QUORRELS_TALK");
        string file = fresh ?? Path.Combine(GameFolders.Content, "..", "tests", "Server.Tests", "Rooms", "TableTalk.txt");
        string[][] rows = [.. File.ReadLines(file).Where(line => !line.StartsWith('#')).Select(line => line.Split(" | "))];
        var misread = rows.Select(row => (Sentence: row[0], Meant: row[1], Before: row.ElementAtOrDefault(2) ?? ""))
            .Select(row => (row.Sentence, Meant: Sorted(row.Meant), row.Before, Read: Read(row.Sentence.TrimStart('!', ' '), row.Meant, row.Before)))
            .Where(row => row.Read != row.Meant).ToList();
        var blaming = misread.FindAll(row => Blamed(row.Read).Except(Blamed(row.Meant)).Any());
        int otherwise = misread.Count(row => Gist(row.Read) != Gist(row.Meant));
        string report = string.Join('\n', misread.Select(row => $"{row.Sentence} | {row.Meant} | {row.Before}\n    read: {row.Read}"))
            + $"\n{rows.Length} sentences, {misread.Count} misread, {otherwise} in kind or person, {blaming.Count} blame somebody wrongly";
        if (fresh is not null) Assert.Fail(report);
        Assert.True(misread.Count <= rows.Length * 0.09, report);
        Assert.True(blaming.Count <= rows.Length * 0.012 && !blaming.Exists(row => row.Sentence[0] == '!'), report);
    }

    string Read(string sentence, string meant, string before)
    {
        string[] events = before.Split(" // ");
        IEnumerable<string> Those(string who) => events.Where(known => known.StartsWith(who, StringComparison.Ordinal)).Select(known => known[who.Length..]);
        var rooms = new[] { GameMap.MANSION, GameMap.PRISON }.Select(RoomsOf).MaxBy(map => RoomsIn(meant).Count(map.ContainsValue))!;
        IEnumerable<string> speakers = events.Where(known => known.Contains(": ")).Select(known => known.Split(": ")[0]);
        string[] more = [.. Those("seat "), .. Those("dead "), .. Those("called by "), .. speakers, .. NamesIn(meant)];
        var table = sTable.Concat(more.Select(name => (Name: name, Hero: ""))).DistinctBy(who => who.Name)
            .ToDictionary(who => who.Name, who => new Sitter(who.Name, who.Hero));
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

    /// <summary>Names, rooms and claims in the order in which they are described.</summary>
    static string Sorted(string claims)
    {
        static string Ordered(string list) => string.Join(", ", list.Split(", ").OrderBy(name => name == "me" ? kSpeaker : name, StringComparer.Ordinal));
        string OfClaim(string claim) => Regex.Replace(claim, "(?<=^[a-z]+ | with )[^ ]+(, [^ ]+)+|(?<= in )[A-Z', ]+(?= with |$)", list => Ordered(list.Value));
        return string.Join("; ", claims.Split("; ").Select(OfClaim).Order(StringComparer.Ordinal));
    }

    static IEnumerable<string> NamesIn(string meant) =>
        meant.Split("; ").SelectMany(claim => claim.Split(' ', ',').Where(word => word.Length > 1 && char.IsUpper(word[0]) && char.IsLower(word[1])));

    static string Describe(Saying saying, Dictionary<string, string> rooms)
    {
        // whoever lies there was seen there
        bool isOfBody = saying is { Kind: SayingKind.Saw, Whom.Length: 0 };
        string whom = Names(" ", (isOfBody ? saying.With : saying.Whom).Select(who => who.Name));
        string with = isOfBody ? "" : Names(" with ", saying.With.Select(who => who.Name));
        return saying.Kind.ToString().ToLowerInvariant() + whom + Names(" in ", saying.Rooms.Select(key => rooms[key])) + with;
    }

    /// <summary>What is claimed and about whom, without places and company.</summary>
    static string Gist(string claims) =>
        string.Join("; ", claims.Split("; ").Select(claim => claim.Split(" in ")[0].Split(" with ")[0]).Distinct().Order(StringComparer.Ordinal));

    static string Names(string before, IEnumerable<string> names) =>
        names.Any() ? before + string.Join(", ", names.Order(StringComparer.Ordinal).Select(name => name == kSpeaker ? "me" : name)) : "";

    static IEnumerable<string> Blamed(string claims) => claims.Split("; ").Where(claim => Array.Exists(sBlames, claim.StartsWith))
        .SelectMany(claim => claim.Split(" in ")[0].Split(" with ")[0].Split(' ').Skip(1)).Select(name => name.Trim(','));
}
