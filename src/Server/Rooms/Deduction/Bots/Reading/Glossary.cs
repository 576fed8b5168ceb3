using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Finds out what each word stands for: a player, a room, or a sense of the vocabulary; also where a letter slipped.</summary>
public sealed class Glossary
{
    const int kLongestName = 3;

    /// <summary>Stands in a phrase for whomever it is about.</summary>
    const string kSomebody = "sb";

    /// <summary>A shorter word with a wrong letter is as likely another word.</summary>
    const int kShortestSlip = 5, kShortestName = 4, kShortestStart = 3;

    /// <summary>Phrases by their first word, the longest first.</summary>
    readonly Dictionary<string, List<(string[] Words, Word Means)>> mPhrases = [];
    readonly Dictionary<string, HashSet<Sitter>> mNames = [];
    readonly Dictionary<string, string[]> mTitles;
    readonly HashSet<string> mFillers, mHails, mPlain;

    /// <summary>One form of each word that means something, by what all its forms begin with.</summary>
    readonly Dictionary<string, string> mForms = [];

    /// <summary>All that is no slip of the hand.</summary>
    readonly HashSet<string> mWords;

    /// <param name="rooms">Their names by their keys.</param>
    public Glossary(Vocabulary vocabulary, Spelling spelling, IEnumerable<Sitter> table, IReadOnlyDictionary<string, string> rooms)
    {
        mTitles = vocabulary.Titles;
        mFillers = [.. vocabulary.Fillers];
        mHails = [.. vocabulary.Hails];
        mPlain = [.. vocabulary.Plain.SelectMany(line => line.Split(' '))];
        foreach (var (sense, phrases) in vocabulary.Means)
            foreach (string phrase in phrases) Add(spelling.WordsOf(phrase), new Word(phrase, sense));
        foreach (var (key, name) in rooms)
        {
            foreach (string called in vocabulary.Rooms.GetValueOrDefault(key, []).Prepend(name)) AddRoom(spelling.WordsOf(called), key, Place);
            foreach (string work in vocabulary.Chores.GetValueOrDefault(key, [])) AddRoom(spelling.WordsOf(work), key, WorkPlace);
        }
        IEnumerable<string> ofPhrases = mPhrases.Values.SelectMany(alike => alike).SelectMany(phrase => phrase.Words);
        mWords = [.. ofPhrases, .. mPlain, .. mFillers, Spelling.kPause, Spelling.kEnd, Spelling.kAsks];
        foreach (string word in mPhrases.Keys.Where(IsKnown)) mForms.TryAdd(Spelling.StemOf(word), word);
        foreach (var alike in mPhrases.Values) alike.Sort((one, other) => other.Words.Length.CompareTo(one.Words.Length));
        foreach (var names in new Func<Sitter, IEnumerable<string>>[] { WholeNameOf, BareNameOf, PartsOf, sitter => [sitter.Hero] }) AddNames(table, names);
    }

    void Add(List<string> words, Word means)
    {
        if (!mPhrases.TryGetValue(words[0], out var alike)) mPhrases[words[0]] = alike = [];
        alike.RemoveAll(known => known.Words.SequenceEqual(words));
        alike.Add(([.. words], means));
    }

    /// <summary>Two rooms may be called the same.</summary>
    void AddRoom(List<string> words, string key, Sense sense)
    {
        string[] others = mPhrases.GetValueOrDefault(words[0], []).Find(known => known.Words.SequenceEqual(words)).Means?.Rooms ?? [];
        Add(words, new Word(string.Join(' ', words), sense) { Rooms = [.. others, key] });
    }

    /// <summary>"DrSnooze7" answers to all of it, to "snooze" and to "doc", and to his hero's name, each where nobody has a better right to it.</summary>
    void AddNames(IEnumerable<Sitter> table, Func<Sitter, IEnumerable<string>> namesOf)
    {
        string[] taken = [.. mNames.Keys];
        foreach (Sitter sitter in table)
        {
            foreach (string name in namesOf(sitter).Select(name => name.ToLowerInvariant()).Where(name => name.Length > 0 && !taken.Contains(name)))
            {
                if (!mNames.TryGetValue(name, out HashSet<Sitter>? alike)) mNames[name] = alike = [];
                alike.Add(sitter);
            }
        }
    }

    static string[] WholeNameOf(Sitter sitter) => [new([.. sitter.Name.Where(char.IsLetterOrDigit)])];
    static string[] BareNameOf(Sitter sitter) => [WholeNameOf(sitter)[0].TrimEnd([.. "0123456789"])];

    IEnumerable<string> PartsOf(Sitter sitter)
    {
        string parts = string.Concat(BareNameOf(sitter)[0].Select(letter => char.IsUpper(letter) ? " " + letter : letter.ToString()));
        foreach (string part in parts.Trim().ToLowerInvariant().Split(' '))
        {
            if (part.Length >= kShortestStart && !IsKnown(part)) yield return part;
            foreach (string title in mTitles.GetValueOrDefault(part, [])) yield return title;
        }
    }

    /// <summary>It has a meaning of its own, and is no part of a name.</summary>
    bool IsKnown(string word) =>
        mPlain.Contains(word) || mFillers.Contains(word) || mPhrases.GetValueOrDefault(word, []).Exists(known => known.Words.Length == 1);

    public List<Word> Read(List<string> typed)
    {
        List<string> words = [.. typed.Select(Mend)];
        List<Word> read = [];
        for (int at = 0; at < words.Count;)
        {
            var (found, length) = NameAt(words, at) ?? PhraseAt(words, at) ?? (Guess(words, at, read.LastOrDefault()), 1);
            at += length;
            bool isHailed = at < words.Count && mHails.Contains(words[at]);
            read.AddRange(isHailed && found is [{ Sense: Name } name] ? [name with { IsHailed = true }] : found);
        }
        return read;
    }

    (Word[] Found, int Length)? NameAt(List<string> words, int at)
    {
        // "a doctor", "my tea", "any biscuits"
        if (at > 0 && words[at - 1] is "a" or "an" or "my" or "any" or "more" or "some") return null;
        for (int length = Math.Min(kLongestName, words.Count - at); length > 0; length--)
        {
            List<string> parts = words.GetRange(at, length);
            // somebody may be called "WhoMe"
            if (length > 1 && parts.TrueForAll(IsKnown)) continue;
            if (mNames.TryGetValue(string.Concat(parts), out var named)) return ([NameOf(string.Join(' ', parts), named)], length);
        }
        return null;
    }

    static Word NameOf(string typed, IEnumerable<Sitter> whom) => new(typed, Name) { Whom = [.. whom] };

    (Word[] Found, int Length)? PhraseAt(List<string> words, int at)
    {
        foreach (var (phrase, means) in mPhrases.GetValueOrDefault(words[at], []))
        {
            if (Match(phrase, words, at) is var (whom, length)) return ([means, .. whom], length);
        }
        return null;
    }

    /// <summary>Fillers may stand between its words, and somebody where it has "sb": "show sb the door".</summary>
    (Word[] Whom, int Length)? Match(string[] phrase, List<string> words, int at)
    {
        int next = at;
        Word[] whom = [];
        foreach (string word in phrase)
        {
            if (word == kSomebody && next > at && next < words.Count && PersonAt(words, next) is var (person, length))
            {
                whom = person;
                next += length;
                continue;
            }
            while (next < words.Count && words[next] != word && mFillers.Contains(words[next])) next++;
            if (next == words.Count || words[next] != word) return null;
            next++;
        }
        return (whom, next - at);
    }

    (Word[] Found, int Length)? PersonAt(List<string> words, int at)
    {
        if (NameAt(words, at) is { } name) return name;
        Word? stands = mPhrases.GetValueOrDefault(words[at], []).Find(known => known.Words.Length == 1 && known.Means.IsSomebody).Means;
        return stands is null ? null : ([stands], 1);
    }

    /// <summary>Nothing that is said of somebody, if it can't be left out.</summary>
    Word[] Guess(List<string> words, int at, Word? before)
    {
        string typed = words[at];
        // "It's pop" can only mean Plop
        bool isAwaited = at + 1 == words.Count && before?.Sense is Points or Vote && !mFillers.Contains(typed);
        if (isAwaited && Alike(mNames.Keys, typed, kShortestStart) is { } awaited) return [NameOf(typed, mNames[awaited])];
        return mFillers.Contains(typed) ? [] : [new Word(typed, Plain)];
    }

    /// <summary>The word that was meant where a letter slipped or only the beginning of a name was typed.</summary>
    string Mend(string typed)
    {
        if (mWords.Contains(typed) || mNames.ContainsKey(typed)) return typed;
        if (mForms.TryGetValue(Spelling.StemOf(typed), out string? form)) return form;
        if (typed.EndsWith('s') && mNames.ContainsKey(typed[..^1])) return typed[..^1];
        if (typed.EndsWith('s') && mWords.Contains(typed[..^1])) return typed[..^1];
        return Alike(mNames.Keys, typed, kShortestName) ?? StartOf(mNames.Keys, typed) ?? Alike(mWords, typed, kShortestSlip)
            ?? Sounding(mNames.Keys, typed) ?? typed;
    }

    /// <summary>The name that he wrote as he says it, or in a hurry without its vowels: "kazu", "bisct".</summary>
    static string? Sounding(IEnumerable<string> names, string typed)
    {
        if (typed.Length < kShortestName) return null;
        string sound = Spelling.SoundOf(typed), bones = Spelling.BonesOf(typed);
        return names.FirstOrDefault(name => Spelling.SoundOf(name) == sound)
            ?? names.FirstOrDefault(name => bones.Length >= kShortestName && name[0] == typed[0] && Spelling.BonesOf(name) == bones);
    }

    static string? Alike(IEnumerable<string> known, string typed, int shortest) =>
        typed.Length < shortest ? null : known.FirstOrDefault(word => word.Length >= shortest && word[0] == typed[0] && Spelling.IsSlip(typed, word));

    /// <summary>The only name that begins so.</summary>
    static string? StartOf(IEnumerable<string> names, string typed)
    {
        if (typed.Length < kShortestStart) return null;
        List<string> longer = [.. names.Where(name => name.StartsWith(typed, StringComparison.Ordinal)).Take(2)];
        return longer.Count == 1 ? longer[0] : null;
    }
}
