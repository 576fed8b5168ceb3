using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Finds the meaning of each word in a message: a player, a room, or a sense from the vocabulary. Corrects typing errors.</summary>
public sealed class Glossary
{
    /// <summary>Largest number of words that can form one name.</summary>
    const int kMaxNameWords = 3;

    /// <summary>
    /// Stands for any person in phrases of the vocabulary such as "give sb chance". It doesn't work as the first word, by which phrases are found.
    /// </summary>
    const string kSomebody = "sb";

    /// <summary>
    /// Least number of letters for correcting a word, for correcting a name, and for completing a name of which only the beginning was typed. Anything
    /// shorter may as well be another word.
    /// </summary>
    const int kMinWordLength = 5, kMinNameLength = 4, kMinNameStart = 3;

    readonly Spelling mSpelling;

    sealed record Phrase(string[] Words, Word Means);

    /// <summary>Phrases by their first word, the longest first.</summary>
    readonly Dictionary<string, List<Phrase>> mPhrases = [];

    /// <summary>Players by each name by which they may be called, in lower case. Several players may share one.</summary>
    readonly Dictionary<string, HashSet<TablePlayer>> mNames = [];

    /// <summary>Other forms of titles in names, such as "doc" for "dr".</summary>
    readonly Dictionary<string, string[]> mTitles;

    /// <summary>
    /// Three kinds of words: fillers, which can be left out; words such as "dude", which show that the player named before them is addressed; and ordinary
    /// words, which aren't taken for misspelt names.
    /// </summary>
    readonly HashSet<string> mFillers, mHails, mPlain;

    /// <summary>One form of each known word, by the stem that all its forms share.</summary>
    readonly Dictionary<string, string> mForms = [];

    /// <summary>All known words, which are never corrected.</summary>
    readonly HashSet<string> mWords;

    /// <param name="rooms">Names of the rooms, by their keys.</param>
    public Glossary(Vocabulary vocabulary, IEnumerable<TablePlayer> table, IReadOnlyDictionary<string, string> rooms)
    {
        mSpelling = new Spelling(vocabulary);
        mTitles = vocabulary.Titles;
        mFillers = [.. vocabulary.Fillers];
        mHails = [.. vocabulary.Hails];
        mPlain = [.. vocabulary.Plain.SelectMany(line => line.Split(' '))];
        foreach (var (sense, phrases) in vocabulary.Means)
            foreach (string phrase in phrases) Add(mSpelling.WordsOf(phrase), new Word(phrase, sense));
        foreach (var (key, name) in rooms)
        {
            foreach (string called in vocabulary.Rooms.GetValueOrDefault(key, []).Prepend(name)) AddRoom(mSpelling.WordsOf(called), key, Place);
            foreach (string work in vocabulary.Chores.GetValueOrDefault(key, [])) AddRoom(mSpelling.WordsOf(work), key, WorkPlace);
        }
        IEnumerable<string> ofPhrases = mPhrases.Values.SelectMany(alike => alike).SelectMany(phrase => phrase.Words);
        mWords = [.. ofPhrases, .. mPlain, .. mFillers, Spelling.kPause, Spelling.kEnd, Spelling.kAsks];
        foreach (string word in mPhrases.Keys.Where(IsKnown)) mForms.TryAdd(Spelling.StemOf(word), word);
        foreach (var alike in mPhrases.Values) alike.Sort((one, other) => other.Words.Length.CompareTo(one.Words.Length));
        // A name that is taken isn't given to anybody else later, so the better claims to a name come first.
        AddNames(table, sitter => [WholeNameOf(sitter)]);
        AddNames(table, sitter => [BareNameOf(sitter)]);
        AddNames(table, PartsOf);
        AddNames(table, sitter => [sitter.Hero]);
    }

    /// <summary>Adds a phrase. If it is already known, the new meaning replaces the old one.</summary>
    void Add(List<string> words, Word means)
    {
        if (!mPhrases.TryGetValue(words[0], out var alike)) mPhrases[words[0]] = alike = [];
        alike.RemoveAll(known => known.Words.SequenceEqual(words));
        alike.Add(new Phrase([.. words], means));
    }

    /// <summary>Adds a name of a room, or a task that is done there. Two rooms may have the same one.</summary>
    void AddRoom(List<string> words, string key, Sense sense)
    {
        Phrase? sameName = mPhrases.GetValueOrDefault(words[0], []).Find(known => known.Words.SequenceEqual(words));
        string[] otherRooms = sameName?.Means.Rooms ?? [];
        Add(words, new Word(string.Join(' ', words), sense) { Rooms = [.. otherRooms, key] });
    }

    /// <summary>
    /// Adds names by which players may be called. "DrSnooze7" may also be called "snooze", "doc", or by the name of the hero, unless somebody else
    /// has a better claim to that name.
    /// </summary>
    void AddNames(IEnumerable<TablePlayer> table, Func<TablePlayer, IEnumerable<string>> namesOf)
    {
        // Names from earlier calls are better claims. In this call, all claims are equally good, so several players can get the same name.
        string[] takenBefore = [.. mNames.Keys];
        foreach (TablePlayer sitter in table)
        {
            foreach (string written in namesOf(sitter))
            {
                string name = written.ToLowerInvariant();
                if (name.Length == 0 || takenBefore.Contains(name)) continue;
                if (!mNames.TryGetValue(name, out HashSet<TablePlayer>? sharers)) mNames[name] = sharers = [];
                sharers.Add(sitter);
            }
        }
    }

    static string WholeNameOf(TablePlayer sitter) => string.Concat(sitter.Name.Where(char.IsLetterOrDigit));

    /// <summary>The name without the digits at its end.</summary>
    static string BareNameOf(TablePlayer sitter) => WholeNameOf(sitter).TrimEnd([.. "0123456789"]);

    /// <summary>Names by which a player may be called for a part of their name: "snooze" and "doc" for "DrSnooze".</summary>
    IEnumerable<string> PartsOf(TablePlayer sitter)
    {
        // "DrSnooze" becomes " Dr Snooze".
        string spaced = string.Concat(BareNameOf(sitter).Select(letter => char.IsUpper(letter) ? " " + letter : letter.ToString()));
        foreach (string part in spaced.Trim().ToLowerInvariant().Split(' '))
        {
            if (part.Length >= kMinNameStart && !IsKnown(part)) yield return part;
            foreach (string title in mTitles.GetValueOrDefault(part, [])) yield return title;
        }
    }

    /// <summary>Whether the word has a meaning of its own, so that it isn't taken for a part of a name.</summary>
    bool IsKnown(string word) =>
        mPlain.Contains(word) || mFillers.Contains(word) || mPhrases.GetValueOrDefault(word, []).Exists(known => known.Words.Length == 1);

    /// <summary>Returns the words and phrases of a message with their meanings.</summary>
    public List<Word> Read(string text)
    {
        List<string> words = [.. mSpelling.WordsOf(text, IsWordOrName).Select(Correct)];
        List<Word> read = [];
        int at = 0;
        while (at < words.Count)
        {
            var (found, length) = NameAt(words, at) ?? PhraseAt(words, at) ?? (Guess(words, at, read.LastOrDefault()), 1);
            at += length;
            // "Ida dude"
            bool isHailed = at < words.Count && mHails.Contains(words[at]);
            if (isHailed && found is [{ Sense: Name } name]) read.Add(name with { IsHailed = true });
            else read.AddRange(found);
        }
        return read;
    }

    /// <summary>The name that begins at a position, and the number of its words; null if there is none.</summary>
    (Word[] Found, int Length)? NameAt(List<string> words, int at)
    {
        // After words like "a" and "my", there is no name: "a doctor", "my tea", "any biscuits".
        if (at > 0 && words[at - 1] is "a" or "an" or "my" or "any" or "more" or "some") return null;
        for (int length = Math.Min(kMaxNameWords, words.Count - at); length > 0; length--)
        {
            List<string> parts = words.GetRange(at, length);
            // Known words don't form a name, although somebody may be called "WhoMe".
            if (length > 1 && parts.TrueForAll(IsKnown)) continue;
            if (mNames.TryGetValue(string.Concat(parts), out var named)) return ([NameOf(string.Join(' ', parts), named)], length);
        }
        return null;
    }

    static Word NameOf(string typed, IEnumerable<TablePlayer> whom) => new(typed, Name) { Whom = [.. whom] };

    /// <summary>
    /// The phrase that begins at a position, and the number of its words; null if there is none. "Show Ida the door" also returns the word for Ida.
    /// </summary>
    (Word[] Found, int Length)? PhraseAt(List<string> words, int at)
    {
        foreach (var (phrase, means) in mPhrases.GetValueOrDefault(words[at], []))
        {
            if (Match(phrase, words, at) is (var whom, var length)) return ([means, .. whom], length);
        }
        return null;
    }

    /// <summary>
    /// Compares a phrase with the message from a position on, where the phrase's first word has already been found. The message may have fillers between the
    /// other words. Returns the number of words that match, fillers included, and the person named in place of "sb" in a phrase like "show sb the door"; null
    /// if the phrase doesn't match.
    /// </summary>
    (Word[] Whom, int Length)? Match(string[] phrase, List<string> words, int at)
    {
        int next = at + 1;
        Word[] whom = [];
        foreach (string word in phrase.Skip(1))
        {
            bool standsForPerson = word == kSomebody && next < words.Count;
            if (standsForPerson && PersonAt(words, next) is (var person, var length))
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

    /// <summary>The name or pronoun that begins at a position, and the number of its words; null if there is none.</summary>
    (Word[] Found, int Length)? PersonAt(List<string> words, int at)
    {
        if (NameAt(words, at) is { } name) return name;
        // "him"
        Phrase? pronoun = mPhrases.GetValueOrDefault(words[at], []).Find(known => known.Words.Length == 1 && known.Means.IsSpecificPlayer);
        return pronoun is null ? null : ([pronoun.Means], 1);
    }

    /// <summary>The meaning of a word that is in no phrase; empty for a filler.</summary>
    Word[] Guess(List<string> words, int at, Word? before)
    {
        string typed = words[at];
        // Where a name must follow, a similar word is enough: "it's pop" can only mean Plop.
        bool isNameExpected = at + 1 == words.Count && !mFillers.Contains(typed) && before?.Sense is Points or Vote;
        if (isNameExpected && Alike(mNames.Keys, typed, kMinNameStart) is { } expected) return [NameOf(typed, mNames[expected])];
        return mFillers.Contains(typed) ? [] : [new Word(typed, Plain)];
    }

    bool IsWordOrName(string typed) => mWords.Contains(typed) || mNames.ContainsKey(typed);

    /// <summary>Corrects a typing error, or completes a name of which only the beginning was typed.</summary>
    string Correct(string typed)
    {
        if (IsWordOrName(typed)) return typed;
        if (mForms.TryGetValue(Spelling.StemOf(typed), out string? form)) return form;
        // "Ida's"
        if (typed.EndsWith('s') && IsWordOrName(typed[..^1])) return typed[..^1];
        // Names come first, or a misspelt name could become another word. Those that only sound alike come last, since that is the vaguest likeness.
        return Alike(mNames.Keys, typed, kMinNameLength)
            ?? NameByStart(mNames.Keys, typed)
            ?? Alike(mWords, typed, kMinWordLength)
            ?? NameBySound(mNames.Keys, typed)
            ?? typed;
    }

    /// <summary>The name that was typed as it sounds, or without its vowels: "kazu", "bisct". Null if there is none.</summary>
    static string? NameBySound(IEnumerable<string> names, string typed)
    {
        if (typed.Length < kMinNameLength) return null;
        // "kazu"
        string sound = Spelling.SoundOf(typed);
        if (names.FirstOrDefault(name => Spelling.SoundOf(name) == sound) is { } alike) return alike;
        // "bisct"
        string bones = Spelling.BonesOf(typed);
        if (bones.Length < kMinNameLength) return null;
        return names.FirstOrDefault(name => name[0] == typed[0] && Spelling.BonesOf(name) == bones);
    }

    /// <summary>The first known word that differs from the typed one by a typing error; null if there is none.</summary>
    static string? Alike(IEnumerable<string> known, string typed, int shortest)
    {
        if (typed.Length < shortest) return null;
        return known.FirstOrDefault(word => word.Length >= shortest && word[0] == typed[0] && Spelling.IsSlip(typed, word));
    }

    /// <summary>The only name that begins with these letters; null if there are none or several.</summary>
    static string? NameByStart(IEnumerable<string> names, string typed)
    {
        if (typed.Length < kMinNameStart) return null;
        List<string> longer = [.. names.Where(name => name.StartsWith(typed, StringComparison.Ordinal)).Take(2)];
        return longer.Count == 1 ? longer[0] : null;
    }
}
