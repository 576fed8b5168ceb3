using System.Text.RegularExpressions;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Tests.Rooms;

/// <summary>Tests how bots understand what players write during a meeting.</summary>
public sealed class TableTalkTests
{
    const string kSpeaker = "Quill";

    /// <summary>Marks a sentence that bots don't understand yet.</summary>
    const char kMisread = '~';

    static readonly string[] sBlames = ["accuses", "suspects", "contradicts", "doubts", "vote"];
    static readonly (string Name, string Hero)[] sTable =
    [
        ("Jojo79", "Rocco"), ("Magpie", "Zuzu"), ("Nono", "Purla"), ("LampPost", "Snorri"), ("DrSnooze", "Mizzle"), ("KingKazoo", "Mungo"),
        ("Plop", "Beepo"), ("Pickles", "Paprika"), ("Biscuit", "Spritz"), ("TeaCosy", "Hoopla"), (kSpeaker, ""),
    ];

    readonly GameContent mContent = new(GameFolders.Content);

    /// <summary>
    /// The sentences are in `TableTalk.txt`. The environment variable QUORRELS_TALK can name another file like it. The test then always fails, to list all
    /// sentences that bots misread.
    /// </summary>
    [Fact]
    public void Bots_understand_all_unmarked_sentences_and_blame_nobody_by_mistake()
    {
        string? otherFile = Environment.GetEnvironmentVariable("QUORRELS_TALK");
        string file = otherFile ?? Path.Combine(GameFolders.Content, "..", "tests", "Server.Tests", "Rooms", "TableTalk.txt");
        string[][] rows = [.. File.ReadLines(file).Where(line => !line.StartsWith('#')).Select(line => line.Split(" | "))];
        var sentences = rows.Select(Judge).ToList();
        var misread = sentences.FindAll(row => row.Read != row.Meant);
        if (otherFile is not null) Assert.Fail($"{ListRows(misread)}\n{rows.Length} sentences, {misread.Count} misread");
        var marked = sentences.FindAll(row => row.Sentence[0] == kMisread);
        var unexpected = misread.Except(marked).Concat(marked.Except(misread)).ToList();
        Assert.True(unexpected.Count == 0, $"{ListRows(unexpected)}\nThese are misread without a mark, or marked and read well.");
        var blaming = misread.FindAll(row => Blamed(row.Read).Except(Blamed(row.Meant)).Any());
        Assert.True(blaming.Count == 0, $"{ListRows(blaming)}\nThese blame somebody who is not meant.");

        (string Sentence, string Meant, string Before, string Read) Judge(string[] row)
        {
            string sentence = row[0];
            string meant = row[1];
            string before = row.ElementAtOrDefault(2) ?? "";
            return (sentence, Sorted(meant), before, Read(sentence.TrimStart(kMisread, ' '), meant, before));
        }

        static string ListRows(IEnumerable<(string Sentence, string Meant, string Before, string Read)> rows) =>
            string.Join('\n', rows.Select(row => $"{row.Sentence} | {row.Meant} | {row.Before}\n    read: {row.Read}"));
    }

    /// <summary>Plop was the last to speak, and Nono is dead.</summary>
    [Theory]
    [InlineData("magpie where were you?", Query.Place, "Magpie")]
    [InlineData("where is everyone?", Query.Place)]
    [InlineData("magpie who did you see near the body?", Query.Sight, "Magpie")]
    [InlineData("biscuit did you see anyone in the kitchen?", Query.Sight, "Biscuit")]
    [InlineData("magpie did you see biscuit kill nono?", Query.Sight, "Magpie")]
    [InlineData("who did you see magpie?", Query.Sight, "Magpie")]
    [InlineData("whom did you see, magpie?", Query.Sight, "Magpie")]
    [InlineData("who were you with magpie", Query.Sight, "Magpie")]
    [InlineData("who did you see with magpie?", Query.Sight, "Plop")]
    [InlineData("what do you say magpie?", Query.View, "Magpie")]
    [InlineData("who are you voting for magpie?", Query.Vote, "Magpie")]
    [InlineData("who saw magpie in the kitchen?", Query.Sight)]
    [InlineData("so magpie or biscuit?", Query.Vote)]
    [InlineData("magpie so u were in there too? see anything", Query.Sight, "Magpie")]
    [InlineData("magpie did u meet any1 in the kitchen", Query.Sight, "Magpie")]
    [InlineData("magpie where did nono go after", Query.Place, "Magpie")]
    [InlineData("magpie why skip", Query.Waiver, "Magpie")]
    [InlineData("why are you skipping magpie?", Query.Waiver, "Magpie")]
    [InlineData("magpie you said you were with biscuit", Query.Certainty, "Magpie")]
    [InlineData("who was near the body?", Query.Sight)]
    [InlineData("did anyone see biscuit?", Query.Sight)]
    [InlineData("where is the body magpie?", Query.Body, "Magpie")]
    [InlineData("where was it?", Query.Body)]
    [InlineData("magpie why do you say watch biscuit?", Query.Reason, "Magpie")]
    [InlineData("magpie why biscuit? what did you see", Query.View, "Magpie")]
    [InlineData("why biscuit?", Query.Reason)]
    [InlineData("proof?", Query.Reason, "Plop")]
    [InlineData("magpie who did you vote for and why?", Query.Vote, "Magpie")]
    [InlineData("biscuit who are you voting for?", Query.Vote, "Biscuit")]
    [InlineData("ok who do we vote?", Query.Vote)]
    [InlineData("magpie do you believe me? vote biscuit", Query.Trust, "Magpie")]
    [InlineData("do you trust me?", Query.Trust, "Plop")]
    [InlineData("magpie do you believe biscuit?", Query.Trust, "Magpie")]
    [InlineData("magpie i saw you in the grand hall, where did you go?", Query.Place, "Magpie")]
    [InlineData("magpie was anybody with you in the basement?", Query.Sight, "Magpie")]
    [InlineData("biscuit you were with me right?", Query.Company, "Biscuit")]
    [InlineData("magpie you saw biscuit there, right?", Query.Sight, "Magpie")]
    [InlineData("does anybody trust biscuit?", Query.Trust)]
    [InlineData("whats wrong with biscuit?", Query.Reason)]
    [InlineData("it wasnt me. magpie, did you see anything?", Query.Sight, "Magpie")]
    [InlineData("who else was in the bathroom?", Query.Room)]
    [InlineData("was anybody in the grand hall?", Query.Room)]
    [InlineData("magpie you were there with us, who was it?", Query.View, "Magpie")]
    [InlineData("who did it", Query.View)]
    [InlineData("magpie what do you think?", Query.View, "Magpie")]
    [InlineData("magpie say something! why did you kill him", Query.Guilt, "Magpie")]
    [InlineData("lamp for me. magpie u too?", Query.Vote, "Magpie")]
    [InlineData("i was in the kitchen. magpie u too?", Query.Place, "Magpie")]
    [InlineData("magpie, they both lie. who do u believe?", Query.Side, "Magpie")]
    [InlineData("magpie what happened after i left you two?", Query.View, "Magpie")]
    [InlineData("magpie are you sure?", Query.Certainty, "Magpie")]
    [InlineData("magpie believe me pls", Query.Trust, "Magpie")]
    [InlineData("ok lamp then, magpie?", Query.Vote, "Magpie")]
    [InlineData("lamp for me. magpie u in?", Query.Vote, "Magpie")]
    [InlineData("how many devils are left", Query.None)]
    public void Bots_understand_what_a_question_asks_and_whom(string sentence, Query query, string? asked = null)
    {
        List<Saying> said = Hear(sentence, "dead Nono // called by Plop // Plop: hello", RoomsOf(GameMap.MANSION));
        Saying? question = said.FindLast(saying => saying.Kind == SayingKind.Asks);
        Assert.Equal((query, asked), (question?.Query ?? Query.None, question?.Asked?.Name));
    }

    /// <summary>Returns what bots understand, in the form of the second column of `TableTalk.txt`.</summary>
    string Read(string sentence, string meant, string before)
    {
        // Takes the map that has the rooms named in the expected meaning.
        var maps = new[] { GameMap.MANSION, GameMap.PRISON }.Select(RoomsOf);
        Dictionary<string, string> rooms = maps.MaxBy(map => RoomsIn(meant).Count(map.ContainsValue))!;
        List<Saying> said = Hear(sentence, before, rooms, NamesIn(meant));
        if (meant == "talk" && said.TrueForAll(IsForNobody)) return meant;
        return string.Join("; ", said.Select(saying => Describe(saying, rooms)).Order(StringComparer.Ordinal));
    }

    /// <summary>Whether this is small talk: a question that names no player or room, and that no bot answers.</summary>
    static bool IsForNobody(Saying saying) => saying is { Kind: SayingKind.Asks, Query: Query.None, Whom: [], With: [], Rooms: [] };

    /// <summary>Lets the speaker write one or more messages, and returns what bots understand once they have read the last one.</summary>
    /// <param name="before">
    /// What has happened and been said before, such as "seat Otto // dead Nono // called by Plop // Plop: hello". `TableTalk.txt` explains it.
    /// </param>
    /// <param name="rooms">Names of the map's rooms by their keys.</param>
    /// <param name="named">Names of further players at the table.</param>
    List<Saying> Hear(string sentence, string before, Dictionary<string, string> rooms, params IEnumerable<string> named)
    {
        string[] events = before.Split(" // ");
        string[] dead = NamesAfter("dead ");
        string[] callers = NamesAfter("called by ");
        string[][] earlierMessages = [.. events.Select(known => known.Split(": ", 2)).Where(parts => parts.Length == 2)];
        IEnumerable<string> speakers = earlierMessages.Select(message => message[0]);

        Dictionary<string, TablePlayer> table = sTable.ToDictionary(who => who.Name, who => new TablePlayer(who.Name, who.Hero));
        string[] mentioned = [.. NamesAfter("seat "), .. dead, .. callers, .. speakers, .. named];
        foreach (string name in mentioned) table.TryAdd(name, new TablePlayer(name, hero: ""));
        foreach (string name in dead) table[name].IsDead = true;

        var vocabulary = mContent.Rules.Read<Vocabulary>();
        TablePlayer? caller = callers.Length > 0 ? table[callers[0]] : null;
        TablePlayer? victim = table.Values.FirstOrDefault(who => who.IsDead);
        var talk = new Conversation(vocabulary, new Glossary(vocabulary, table.Values, rooms), caller, victim);
        DateTimeOffset now = DateTimeOffset.UnixEpoch;
        foreach (string[] message in earlierMessages) talk.Hear(table[message[0]], message[1], now);
        // Bots read messages that follow each other within seconds as one. The new ones must not continue the earlier ones.
        now += TimeSpan.FromMinutes(1);
        List<Saying> said = [];
        foreach (string message in sentence.Split(" // "))
        {
            now += TimeSpan.FromSeconds(3);
            said = talk.Hear(table[kSpeaker], message, now);
        }
        return said;

        string[] NamesAfter(string words) =>
            [.. events.Where(known => known.StartsWith(words, StringComparison.Ordinal)).Select(known => known[words.Length..])];
    }

    /// <summary>Returns the names of a map's rooms by their keys.</summary>
    Dictionary<string, string> RoomsOf(GameMap map)
    {
        IEnumerable<string> keys = MapLayout.Load(GameFolders.Maps, map.ToString()).Rooms.Select(room => room.Name).Where(key => key.Length > 0);
        return keys.Distinct().ToDictionary(key => key, key => mContent.Texts("deduction").GetProperty(key).GetString()!);
    }

    /// <summary>Returns the rooms that a meaning names, in capitals as on the map.</summary>
    static IEnumerable<string> RoomsIn(string meant) =>
        from claim in meant.Split("; ")
        let withoutCompany = claim.Split(" with ")[0]
        from rooms in withoutCompany.Split(" in ").Skip(1)
        from room in rooms.Split(", ")
        select room;

    /// <summary>Sorts the claims, and the names and rooms in them, in the order of <see cref="Describe"/>.</summary>
    static string Sorted(string claims)
    {
        return string.Join("; ", claims.Split("; ").Select(SortedClaim).Order(StringComparer.Ordinal));

        // A claim is a kind and up to three lists, such as "saw Plop, Nono in KITCHEN, GARDEN with me".
        static string SortedClaim(string claim)
        {
            // Because of the brackets, " in " and " with " are parts, too: every second one.
            string[] parts = Regex.Split(claim, "( in | with )");
            if (parts[0].Split(' ', 2) is [var kind, var names]) parts[0] = $"{kind} {SortedList(names)}";
            for (int i = 2; i < parts.Length; i += 2) parts[i] = SortedList(parts[i]);
            return string.Concat(parts);
        }

        static string SortedList(string list) => string.Join(", ", list.Split(", ").OrderBy(name => name == "me" ? kSpeaker : name, StringComparer.Ordinal));
    }

    /// <summary>Returns the names of players in a meaning. Unlike rooms, they aren't in capitals.</summary>
    static IEnumerable<string> NamesIn(string meant) =>
        meant.Split(' ', ',', ';').Where(word => word.Length > 1 && char.IsUpper(word[0]) && char.IsLower(word[1]));

    static string Describe(Saying saying, Dictionary<string, string> rooms)
    {
        string kind = saying.Kind.ToString().ToLowerInvariant();
        string whom = Names(" ", saying.Whom.Select(who => who.Name));
        string where = Names(" in ", saying.Rooms.Select(key => rooms[key]));
        IEnumerable<string> with = saying.With.Select(who => who.Name);
        // A claim to have seen a body has no Whom. Its With contains the victims.
        bool isOfBody = saying is { Kind: SayingKind.Saw, Whom: [] };
        if (isOfBody) return kind + Names(" ", with) + where;
        return kind + whom + where + Names(" with ", with);
    }

    /// <summary>Lists names in order, with a word before them; returns an empty text if there are none.</summary>
    static string Names(string before, IEnumerable<string> names)
    {
        if (!names.Any()) return "";
        IEnumerable<string> inOrder = names.Order(StringComparer.Ordinal).Select(name => name == kSpeaker ? "me" : name);
        return before + string.Join(", ", inOrder);
    }

    /// <summary>Returns the names of the players who are blamed in claims such as "accuses Nono in KITCHEN; saw Plop".</summary>
    static IEnumerable<string> Blamed(string claims) =>
        from claim in claims.Split("; ")
        where Array.Exists(sBlames, claim.StartsWith)
        let kindAndNames = claim.Split(" in ")[0].Split(" with ")[0]
        from name in kindAndNames.Split(' ').Skip(1)
        select name.Trim(',');
}
