namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>The conversation at one meeting. Each message is interpreted in the light of those before it.</summary>
/// <param name="caller">The player who has called the meeting.</param>
/// <param name="victim">The player whose body was reported.</param>
public sealed class Conversation(Vocabulary vocabulary, Glossary glossary, TablePlayer? caller, TablePlayer? victim)
{
    readonly List<Saying> mSaid = [];

    /// <summary>Largest number of a player's messages that are read as one.</summary>
    const int kMaxJoinedMessages = 4;

    /// <summary>Messages that a player has typed in a row.</summary>
    /// <param name="Incomplete">Number of the last messages that said nothing by themselves, such as "it was".</param>
    /// <param name="At">When the last one arrived.</param>
    sealed record Series(string[] Lines, int Incomplete, DateTimeOffset At);

    readonly Dictionary<TablePlayer, Series> mSeries = [];

    /// <summary>What the first speaker has typed before anybody else said something.</summary>
    readonly List<string> mOpening = [];

    /// <summary>Interprets a message, together with what the player typed just before: "it was", "it was", "Ida!"</summary>
    /// <param name="blames">True if the message asks nothing, even if it sounds like a question: "where was Ida all the time?"</param>
    public List<Saying> Hear(TablePlayer speaker, string text, DateTimeOffset now, bool blames = false)
    {
        if (mOpening.Count > 0 && mSaid[0].By != speaker) ReadOpeningAgain(listener: speaker);
        List<Saying> said = ReadWithEarlier(speaker, text, now);
        // Nothing is left if the message only adds to an earlier question, which isn't asked again.
        if (said.Count == 0) said.Add(new Saying(speaker, SayingKind.Talk, Whom: [], Rooms: [], With: []));
        if (blames) said = said.ConvertAll(WithoutQuestion);
        if (mSaid.TrueForAll(saying => saying.By == speaker)) mOpening.Add(text);
        mSaid.AddRange(said);
        return said;

        static Saying WithoutQuestion(Saying saying) =>
            saying.Kind == SayingKind.Asks ? saying with { Kind = SayingKind.Suspects, Asked = null } : saying;
    }

    /// <summary>Interprets a message. If the speaker has typed several in a row that make sense only together, reads them as one.</summary>
    List<Saying> ReadWithEarlier(TablePlayer speaker, string text, DateTimeOffset now)
    {
        List<Saying> alone = Read(speaker, text);
        Series? earlier = mSeries.GetValueOrDefault(speaker);
        // After a pause, a new series begins.
        if (earlier is not null && (now - earlier.At).TotalSeconds >= vocabulary.Together) earlier = null;
        int incomplete = earlier?.Incomplete ?? 0;
        string[] lines = [.. (earlier?.Lines ?? []).TakeLast(kMaxJoinedMessages - 1), text];
        mSeries[speaker] = new Series(lines, IsClaim(alone) ? 0 : incomplete + 1, now);
        if (earlier is null) return alone;
        // "Ida did it" after another complete message, or "lol"
        bool standsAlone = (incomplete == 0 && IsClaim(alone)) || IsEmpty(text);
        if (standsAlone) return Combine(alone, questions: alone);
        // "it was", "it was", "Ida!"
        List<Saying> together = Read(speaker, string.Join('\n', lines));
        List<Saying> said = IsClaim(together) ? together : alone;
        // This message, and those just before it that said nothing by themselves.
        string[] recentLines = [.. lines.TakeLast(incomplete + 1)];
        bool followsCompleteMessage = recentLines.Length < lines.Length;
        if (!followsCompleteMessage) return said;
        // Questions in an earlier, complete message aren't asked again, only those that came after it.
        return Combine(said, questions: Read(speaker, string.Join('\n', recentLines)));
    }

    /// <summary>Returns the claims of one reading, and after them the questions of another.</summary>
    static List<Saying> Combine(List<Saying> claims, List<Saying> questions) =>
        [.. claims.Where(saying => saying.Kind != SayingKind.Asks), .. questions.Where(saying => saying.Kind == SayingKind.Asks)];

    /// <summary>Reads the messages of the first speaker again when somebody answers, since this shows whom they meant by "you".</summary>
    void ReadOpeningAgain(TablePlayer listener)
    {
        TablePlayer first = mSaid[0].By;
        mSaid.Clear();
        foreach (string line in mOpening) mSaid.AddRange(Read(first, line, listener));
        mOpening.Clear();
    }

    bool IsEmpty(string text) => ClauseSplitter.ClausesOf(glossary.Read(text)).Count == 0;

    static bool IsClaim(List<Saying> said) => said.Exists(saying => saying.Kind != SayingKind.Talk);

    /// <summary>Interprets a text. If it claims nothing, returns a single saying that only holds the players whom the speaker has named.</summary>
    List<Saying> Read(TablePlayer speaker, string text, TablePlayer? listener = null)
    {
        var talk = new SpeakerContext(speaker, mSaid, caller, victim, listener);
        List<Word> words = glossary.Read(text);
        // "never mind", "sorry Ida just kidding" after "it's Ida"
        bool takesBack = words.Find(word => word.Sense != Sense.Name)?.Sense == Sense.TakesBack;
        if (takesBack && talk.Own is { } own && SpeakerContext.IsBlame(own))
            talk.Said.Add(new Saying(speaker, SayingKind.Defends, own.Whom, Rooms: [], With: []));
        // The reader also returns what talk.Said already holds.
        List<Saying> said = new Reader(talk).Read(ClauseSplitter.ClausesOf(words));
        return said.Count > 0 ? said : [new Saying(speaker, SayingKind.Talk, Whom: [], Rooms: [], With: []) { Named = talk.Named }];
    }
}
