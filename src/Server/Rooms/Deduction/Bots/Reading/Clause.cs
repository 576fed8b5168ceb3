using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>A part of a sentence that says one thing, and who does what in it.</summary>
public sealed class Clause
{
    /// <summary>May stand between somebody and what he says or sees.</summary>
    static readonly Sense[] sBetween = [Is, Not, Maybe, Would, Only, Plain];

    /// <summary>With none of these before "it's Otto" whoever is named there is not meant.</summary>
    static readonly Sense[] sBlames = [Points, Maybe, Or, Kill, Vent, DidIt, Devil, Odd, Near, Fled, Lies, Not];

    readonly List<Word> mWords;

    /// <param name="called">To whom it is said, where only the talk before it tells that.</param>
    public Clause(List<Word> words, bool isAsked, Word? called = null)
    {
        IsReason = words is [{ Sense: Because }, _, ..];
        mWords = [.. words.Where((_, at) => !IsOwner(words, at) && !IsRelative(words, at)).Skip(IsReason ? 1 : 0)];
        IsAsked = isAsked;
        Called = called ?? Address.In(mWords);
        if (!IsOnly(Name, Appeals)) mWords.RemoveAll(word => word.Sense == Appeals);
        ShareOut();
    }

    public IReadOnlyList<Word> Words => mWords;

    /// <summary>It ends with a question mark.</summary>
    public bool IsAsked { get; }

    /// <summary>It tells why the last one is so.</summary>
    public bool IsReason { get; }

    /// <summary>To whom it is said by name.</summary>
    public Word? Called { get; }

    /// <summary>Of whom it is said.</summary>
    public List<Word> Subjects { get; } = [];

    /// <summary>Who was with them.</summary>
    public List<Word> Company { get; } = [];

    /// <summary>To whom it happened.</summary>
    public List<Word> Victims { get; } = [];

    /// <summary>Who has said so, or has seen it.</summary>
    public List<Word> Sources { get; } = [];

    /// <summary>Where it was, and where it was not.</summary>
    public List<string> Rooms { get; } = [];
    public List<string> WrongRooms { get; } = [];

    public bool Has(params Sense[] any) => mWords.Exists(word => any.Contains(word.Sense));

    /// <summary>"Not" or "nobody" stands before it, and nothing else that could be meant.</summary>
    public bool Denies(params Sense[] claims)
    {
        int at = mWords.FindIndex(word => claims.Contains(word.Sense));
        int since = at < 0 ? 0 : mWords.FindLastIndex(at, word => word.Sense == And) + 1;
        return at >= 0 && mWords.FindIndex(since, at - since, word => word.Sense is Not or Thought or Nobody) >= 0;
    }

    public bool HasPair(Sense first, Sense second) => HasPair(word => word.Sense == first, word => word.Sense == second);

    /// <summary>These two stand side by side in it.</summary>
    public bool HasPair(Func<Word, bool> first, Func<Word, bool> second)
    {
        // "it was definitely Ida"
        List<Word> words = mWords.FindAll(word => word.Sense is not (Certain or Maybe));
        return words.Zip(words.Skip(1)).Any(pair => first(pair.First) && second(pair.Second));
    }

    public bool IsOnly(params Sense[] some) => mWords.TrueForAll(word => some.Contains(word.Sense));

    public Clause Without(string[] rooms) => new([.. mWords.Where(word => !word.Rooms.Intersect(rooms).Any())], IsAsked);

    /// <summary>The same, said to one whom it names.</summary>
    public Clause SaidTo(Word called) => new([.. mWords], IsAsked, called);

    /// <summary>"It's her first game" doesn't say that it's her, "his story is odd" is about him.</summary>
    static bool IsOwner(List<Word> words, int at) =>
        words[at].Text is "his" or "her" or "my" or "your" or "our" or "their"
        && at + 1 < words.Count && words[at + 1].Sense is Plain or SmallTalk or Work or WorkPlace or Place or Devil;

    /// <summary>"Ida is the one who blames you" only says that she blames you.</summary>
    static bool IsRelative(List<Word> words, int at)
    {
        int one = words[at].Sense == Who ? at - 1 : at;
        return one >= 0 && words[one].Text == "the one"
            && words.Skip(one + 1).FirstOrDefault(word => word.Sense != Who)?.Sense is Says or Saw or Vote or Rings or With;
    }

    void ShareOut()
    {
        List<Word> into = Subjects;
        bool hasRoom = Has(Place);
        for (int i = 0; i < mWords.Count; i++)
        {
            Word word = mWords[i];
            if (word == Called) continue;
            Sense before = i > 0 ? mWords[i - 1].Sense : Plain;
            if (word.IsPerson)
            {
                // "he was with me and Ida", but "with me Ida was"
                if (into == Company && Company.Count > 0 && before is not (And or With or Near)) into = Subjects;
                if (word.Text == "i") into = Subjects;
                (IsDead(word) && into == Subjects ? Victims : into).Add(word);
                continue;
            }
            switch (word.Sense)
            {
                case With when i + 1 < mWords.Count && mWords[i + 1].IsPerson: into = Company; break;
                case Near when i + 1 < mWords.Count && (mWords[i + 1].Sense == I || IsOfMe()) && mWords[i + 1].IsPerson: into = Company; break;
                case By when i + 1 < mWords.Count && mWords[i + 1].Sense == I && !Has(Kill, Odd): into = Company; break;
                case Says or Saw:
                    MakeWitnesses(i);
                    break;
                case Vote:
                    Subjects.Clear();
                    break;
                case Vouch or Distrusts:
                    Sources.AddRange(Subjects);
                    Subjects.Clear();
                    break;
                case By when i + 1 < mWords.Count && mWords[i + 1].IsPerson && Has(Kill, Odd):
                    Victims.AddRange(Subjects);
                    Subjects.Clear();
                    into = Subjects;
                    break;
                case Kill when IsPassive(i):
                    Victims.AddRange(Subjects);
                    Subjects.Clear();
                    break;
                // "Otto thinks it's Ida", "Otto, I think it's Ida"
                case Maybe when i + 1 < mWords.Count && mWords[i + 1].Sense == Points && mWords.Take(i).All(said => said.IsPerson || said.Sense == And):
                    Sources.AddRange(Subjects);
                    Subjects.Clear();
                    break;
                // "I'm leaning towards Ida"
                case Maybe when i + 1 < mWords.Count && mWords[i + 1].Sense is Name or He && Subjects is [{ Sense: I }]:
                    Subjects.Clear();
                    break;
                // "I find Ida odd"
                case Found when word.Text == "find" && Has(Odd, Clean):
                    Sources.AddRange(Subjects);
                    Subjects.Clear();
                    break;
                // "I have a bad feeling about Ida"
                case Odd when Subjects is [{ Text: "i" }] && mWords[i - 1].Text is "have" or "had" or "got" or "get":
                    Sources.AddRange(Subjects);
                    Subjects.Clear();
                    break;
                case Found or Kill: into = Victims; break;
                // "I was nowhere near him"
                case Clean when Subjects.Count > 0 && IsAway(word): into = Victims; break;
                case Near or Fled or Odd or Devil or Vent when Subjects.Count > 0: into = Victims; break;
                // "Ida was right it's Otto"
                case Points when i + 1 < mWords.Count && mWords[i + 1].Sense == Name && !mWords.Take(i).Any(said => sBlames.Contains(said.Sense)):
                    Subjects.Clear();
                    into = Subjects;
                    break;
                case Points: into = Subjects; break;
                // "I trust Ida more than Otto"
                case Plain when word.Text == "than": into = []; break;
                case Place: (before == Not || IsCorrected(i) || (i > 0 && IsAway(mWords[i - 1])) ? WrongRooms : Rooms).AddRange(word.Rooms); break;
                case WorkPlace when !hasRoom: Rooms.AddRange(word.Rooms); break;
            }
        }
    }

    /// <summary>"Nowhere near"</summary>
    static bool IsAway(Word word) => word.Sense == Clean && word.Text.Split(' ')[^1] is "near" or "from";

    /// <summary>"In the garden, not in the cellar"</summary>
    bool IsCorrected(int place) => Rooms.Count > 0 && place > 1 && mWords[place - 1].Sense == At && mWords[place - 2].Sense == Not;

    bool IsOfMe() => Subjects is [{ Text: "i" }];

    /// <summary>Those right before the word "saw" or "said" are not the ones of whom it is said: "Ida, I saw you".</summary>
    void MakeWitnesses(int verb)
    {
        if (Subjects.Count == 0 || !mWords.Take(verb).Reverse().TakeWhile(word => word != Subjects[^1]).All(word => sBetween.Contains(word.Sense))) return;
        int first = Subjects.Count - 1;
        // "Ida and I"
        while (first > 0 && mWords.IndexOf(Subjects[first]) - mWords.IndexOf(Subjects[first - 1]) == 2) first--;
        Sources.AddRange(Subjects.Skip(first));
        Subjects.RemoveRange(first, Subjects.Count - first);
    }

    /// <summary>"Ida was killed"</summary>
    bool IsPassive(int verb) => verb > 0 && mWords[verb - 1].Text is "was" or "were" or "got" or "gets" or "been" or "being" && mWords[verb].Text.EndsWith('d');

    static bool IsDead(Word word) => word.Whom.Length > 0 && Array.TrueForAll(word.Whom, who => who.IsDead);

    public override string ToString() => string.Join(' ', mWords) + (IsAsked ? " ?" : "");
}
