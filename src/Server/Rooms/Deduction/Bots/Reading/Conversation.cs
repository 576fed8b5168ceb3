namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What is said at one meeting, each line understood by those before it.</summary>
/// <param name="caller">Who has called everybody.</param>
/// <param name="victim">Who was found.</param>
public sealed class Conversation(Vocabulary vocabulary, Spelling spelling, Glossary glossary, Sitter? caller, Sitter? victim)
{
    readonly List<Saying> mSaid = [];

    /// <summary>So many lines of one player are read as one.</summary>
    const int kLongest = 4;

    /// <summary>What each has typed in a row, and when the last line came.</summary>
    readonly Dictionary<Sitter, (string[] Lines, bool IsWhole, DateTimeOffset At)> mLines = [];

    /// <summary>What he means, together with what he typed a moment ago: "it was", "it was", "Ida!"</summary>
    public List<Saying> Hear(Sitter speaker, string text, DateTimeOffset now)
    {
        bool goesOn = mLines.TryGetValue(speaker, out var last) && (now - last.At).TotalSeconds < vocabulary.Together;
        string[] lines = goesOn ? [.. last.Lines.TakeLast(kLongest - 1), text] : [text];
        List<Saying> said = Read(speaker, text);
        Saying[] asked = [.. said.Where(saying => saying.Kind == SayingKind.Asks)];
        mLines[speaker] = (lines, said.Count > 0, now);
        // what says nothing together may still do so alone
        if (goesOn && Read(speaker, string.Join('\n', lines)) is { Count: > 0 } together) said = together;
        // after a whole sentence a question stands for itself
        if (goesOn && last.IsWhole) said = [.. said.Where(saying => saying.Kind != SayingKind.Asks), .. asked];
        if (said.Count == 0) said.Add(new Saying(speaker, SayingKind.Talk, [], [], []));
        mSaid.AddRange(said);
        return said;
    }

    List<Saying> Read(Sitter speaker, string text) =>
        new Reader(new Talk(speaker, mSaid, caller, victim)).Read(Sentence.ClausesOf(glossary.Read(spelling.WordsOf(text))));
}
