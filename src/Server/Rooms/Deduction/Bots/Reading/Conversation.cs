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

    /// <summary>The player who has spoken first at this meeting; null before that.</summary>
    TablePlayer? mFirstSpeaker;

    /// <summary>True as soon as a second player has said something.</summary>
    bool mHasReply;

    /// <summary>What the first speaker has typed before anybody else said something.</summary>
    readonly List<string> mOpening = [];

    /// <summary>Interprets a message, together with what the player typed just before: "it was", "it was", "Ida!"</summary>
    /// <param name="blames">True if the message asks nothing, even if it sounds like a question: "where was Ida all the time?"</param>
    public List<Saying> Hear(TablePlayer speaker, string text, DateTimeOffset now, bool blames = false)
    {
        mFirstSpeaker ??= speaker;
        bool isFirstReply = !mHasReply && speaker != mFirstSpeaker;
        if (isFirstReply)
        {
            mHasReply = true;
            ReadOpeningAgain(mFirstSpeaker, listener: speaker);
        }
        if (!mHasReply) mOpening.Add(text);
        List<Saying> said = ReadWithEarlier(speaker, text, now);
        // Nothing is left if the message only adds to an earlier question, which isn't asked again.
        if (said.Count == 0) said.Add(new Saying(speaker, SayingKind.Talk, Whom: [], Rooms: [], With: []));
        if (blames) said = said.ConvertAll(WithoutQuestion);
        mSaid.AddRange(said);
        return said;

        static Saying WithoutQuestion(Saying saying) =>
            saying.Kind == SayingKind.Asks ? saying with { Kind = SayingKind.Suspects, Asked = null } : saying;
    }

    /// <summary>Interprets a message. If the speaker has typed several in a row that make sense only together, reads them as one.</summary>
    List<Saying> ReadWithEarlier(TablePlayer speaker, string text, DateTimeOffset now)
    {
        List<Saying> alone = Read(speaker, text);
        bool isComplete = SaysSomething(alone);
        Series earlier = SeriesOf(speaker, now);
        string[] lines = [.. earlier.Lines.TakeLast(kMaxJoinedMessages - 1), text];
        mSeries[speaker] = new Series(lines, Incomplete: isComplete ? 0 : earlier.Incomplete + 1, now);
        bool isFirst = earlier.Lines.Length == 0;
        if (isFirst) return alone;

        // "Ida did it" after another complete message, or "lol"
        bool wasComplete = earlier.Incomplete == 0;
        bool standsAlone = (wasComplete && isComplete) || IsEmpty(text);
        // The questions are moved to the end, since the next player's message is read as a reply to the last saying.
        if (standsAlone) return [.. StatementsIn(alone), .. QuestionsIn(alone)];

        string[] newLines = [.. lines.TakeLast(earlier.Incomplete + 1)];
        return ReadTogether(speaker, lines, newLines, alone);
    }

    /// <summary>Reads what a player has typed in a row as one message: "it was", "it was", "Ida!"</summary>
    /// <param name="newLines">The latest message, and those just before it that said nothing by themselves.</param>
    /// <param name="alone">What the latest message says by itself. This counts if the messages say nothing together.</param>
    List<Saying> ReadTogether(TablePlayer speaker, string[] lines, string[] newLines, List<Saying> alone)
    {
        List<Saying> together = Read(speaker, string.Join('\n', lines));
        List<Saying> said = SaysSomething(together) ? together : alone;
        if (newLines.Length == lines.Length) return said;
        // The message before the new ones was complete, so its questions aren't asked again.
        List<Saying> saidInNewLines = Read(speaker, string.Join('\n', newLines));
        return [.. StatementsIn(said), .. QuestionsIn(saidInNewLines)];
    }

    /// <summary>What the speaker has typed in a row until now; empty after a pause, when a new series begins.</summary>
    Series SeriesOf(TablePlayer speaker, DateTimeOffset now)
    {
        Series? latest = mSeries.GetValueOrDefault(speaker);
        if (latest is not null && (now - latest.At).TotalSeconds < vocabulary.Together) return latest;
        return new Series(Lines: [], Incomplete: 0, now);
    }

    static IEnumerable<Saying> StatementsIn(List<Saying> said) => said.Where(saying => saying.Kind != SayingKind.Asks);
    static IEnumerable<Saying> QuestionsIn(List<Saying> said) => said.Where(saying => saying.Kind == SayingKind.Asks);

    /// <summary>Reads the messages of the first speaker again when somebody answers, since this shows whom they meant by "you".</summary>
    void ReadOpeningAgain(TablePlayer first, TablePlayer listener)
    {
        mSaid.Clear();
        foreach (string line in mOpening) mSaid.AddRange(Read(first, line, listener));
    }

    bool IsEmpty(string text) => ClauseSplitter.ClausesOf(glossary.Read(text)).Count == 0;

    /// <summary>Whether a message claims or asks anything.</summary>
    static bool SaysSomething(List<Saying> said) => said.Exists(saying => saying.Kind != SayingKind.Talk);

    /// <summary>Interprets a text. If it claims nothing, returns a single saying that only holds the players whom the speaker has named.</summary>
    List<Saying> Read(TablePlayer speaker, string text, TablePlayer? listener = null)
    {
        var talk = new SpeakerContext(speaker, mSaid, caller, victim, listener);
        List<Word> words = glossary.Read(text);
        // "never mind" after "it's Ida". Names may come first: "Ida, just kidding"
        Word? firstNonName = words.Find(word => word.Sense != Sense.Name);
        bool takesBack = firstNonName?.Sense == Sense.TakesBack;
        if (takesBack && talk.Own is { } own && SpeakerContext.IsBlame(own))
            talk.Said.Add(new Saying(speaker, SayingKind.Defends, own.Whom, Rooms: [], With: []));
        // The reader also returns what talk.Said already holds.
        List<Saying> said = new Reader(talk).Read(ClauseSplitter.ClausesOf(words));
        return said.Count > 0 ? said : [new Saying(speaker, SayingKind.Talk, Whom: [], Rooms: [], With: []) { Named = talk.Named }];
    }
}
