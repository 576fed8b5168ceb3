namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What is said at one meeting, each line understood by those before it.</summary>
/// <param name="caller">Who has called everybody.</param>
/// <param name="victim">Who was found.</param>
public sealed class Conversation(Vocabulary vocabulary, Spelling spelling, Glossary glossary, Sitter? caller, Sitter? victim)
{
    readonly List<Saying> mSaid = [];

    /// <summary>So many lines of one player are read as one.</summary>
    const int kLongest = 4;

    /// <summary>What each has typed in a row, how many of the last lines said nothing by themselves, and when the last came.</summary>
    readonly Dictionary<Sitter, (string[] Lines, int Loose, DateTimeOffset At)> mLines = [];

    /// <summary>What the first one said before anybody answered him.</summary>
    readonly List<string> mOpening = [];

    /// <summary>What he means, together with what he typed a moment ago: "it was", "it was", "Ida!"</summary>
    /// <param name="blames">He asks nothing, whatever it sounds like: "where was Ida all the time?"</param>
    public List<Saying> Hear(Sitter speaker, string text, DateTimeOffset now, bool blames = false)
    {
        if (mOpening.Count > 0 && mSaid[0].By != speaker) Address(speaker);
        bool goesOn = mLines.TryGetValue(speaker, out var last) && (now - last.At).TotalSeconds < vocabulary.Together;
        string[] lines = goesOn ? [.. last.Lines.TakeLast(kLongest - 1), text] : [text];
        List<Saying> said = Read(speaker, text);
        int loose = goesOn ? last.Loose : 0;
        mLines[speaker] = (lines, IsClaim(said) ? 0 : loose + 1, now);
        // two whole sentences stand for themselves, "lol" adds nothing to the last, and what says nothing together may still do so alone
        bool isApart = (loose == 0 && IsClaim(said)) || IsEmpty(text);
        List<Saying> fresh = isApart || loose == 0 ? said : Read(speaker, string.Join('\n', lines.TakeLast(loose + 1)));
        if (goesOn && !isApart && Read(speaker, string.Join('\n', lines)) is var together && IsClaim(together)) said = together;
        // what he asked with a whole sentence before that he does not ask again
        if (goesOn && loose + 1 < lines.Length)
            said = [.. said.Where(saying => saying.Kind != SayingKind.Asks), .. fresh.Where(saying => saying.Kind == SayingKind.Asks)];
        if (said.Count == 0) said.Add(new Saying(speaker, SayingKind.Talk, [], [], []));
        if (blames) said = [.. said.Select(saying => saying.Kind == SayingKind.Asks ? saying with { Kind = SayingKind.Suspects, Asked = null } : saying)];
        if (mSaid.TrueForAll(saying => saying.By == speaker)) mOpening.Add(text);
        mSaid.AddRange(said);
        return said;
    }

    /// <summary>Whom the first one meant by "you" shows when that one answers.</summary>
    void Address(Sitter listener)
    {
        Sitter first = mSaid[0].By;
        mSaid.Clear();
        foreach (string line in mOpening) mSaid.AddRange(Read(first, line, listener));
        mOpening.Clear();
    }

    bool IsEmpty(string text) => Sentence.ClausesOf(glossary.Read(spelling.WordsOf(text))).Count == 0;

    static bool IsClaim(List<Saying> said) => said.Exists(saying => saying.Kind != SayingKind.Talk);

    /// <summary>Also who claims nothing may have spoken of somebody.</summary>
    List<Saying> Read(Sitter speaker, string text, Sitter? listener = null)
    {
        var talk = new Talk(speaker, mSaid, caller, victim, listener);
        List<Word> words = glossary.Read(spelling.WordsOf(text));
        // "never mind", "sorry Ida, just kidding" after "it's Ida"
        bool takesBack = words.Find(word => word.Sense != Sense.Name)?.Sense == Sense.TakesBack;
        if (takesBack && talk.Own is { } own && Talk.IsBlame(own)) talk.Said.Add(new Saying(speaker, SayingKind.Defends, own.Whom, [], []));
        List<Saying> said = new Reader(talk).Read(Sentence.ClausesOf(words));
        return said.Count > 0 ? said : [new Saying(speaker, SayingKind.Talk, [], [], []) { Named = talk.Named }];
    }
}
