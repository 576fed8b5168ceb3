using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>A part of a message that says one thing, and who does what in it.</summary>
public sealed class MessageClause
{
    /// <summary>Words that may stand between a person and what that person says or sees.</summary>
    static readonly Sense[] sBetween = [Is, Not, Maybe, Would, Only, Plain];

    /// <summary>Words that can blame somebody. If none of them stands before "it's Otto", the players named before it aren't blamed.</summary>
    static readonly Sense[] sBlames = [Points, Maybe, Or, Kill, Vent, DidIt, Devil, Odd, Near, Fled, Lies, Not];

    readonly List<Word> mWords;

    /// <param name="called">Whom the clause addresses, if only the conversation before it tells that.</param>
    public MessageClause(List<Word> words, bool isAsked, Word? called = null)
    {
        IsReason = words is [{ Sense: Because }, _, ..];
        mWords = [];
        // "Because" itself is left out.
        for (int at = IsReason ? 1 : 0; at < words.Count; at++)
            if (!IsOwner(words, at) && !IsRelative(words, at)) mWords.Add(words[at]);
        IsAsked = isAsked;
        Called = called ?? Address.In(mWords);
        // "Ida, come on" must not become "Ida", which would accuse her after "who was it?"
        if (!IsOnly(Name, Appeals)) mWords.RemoveAll(word => word.Sense == Appeals);
        AssignParts();
    }

    public IReadOnlyList<Word> Words => mWords;

    /// <summary>True if the clause was marked as a question, usually by a question mark.</summary>
    public bool IsAsked { get; }

    /// <summary>True if the clause gives the reason for the one before it.</summary>
    public bool IsReason { get; }

    /// <summary>The name by which somebody is addressed; null if nobody is.</summary>
    public Word? Called { get; }

    /// <summary>Persons about whom the clause says something.</summary>
    public List<Word> Subjects { get; } = [];

    /// <summary>Persons who were with the subjects.</summary>
    public List<Word> Company { get; } = [];

    /// <summary>Persons to whom something was done, or near whom somebody was.</summary>
    public List<Word> Victims { get; } = [];

    /// <summary>Persons who have said or seen what the clause tells.</summary>
    public List<Word> Sources { get; } = [];

    /// <summary>Keys of the rooms where somebody was, or something happened.</summary>
    public List<string> Rooms { get; } = [];

    /// <summary>Keys of the rooms where, as the clause says, somebody was not.</summary>
    public List<string> WrongRooms { get; } = [];

    public bool Has(params Sense[] any) => mWords.Exists(word => any.Contains(word.Sense));

    /// <summary>Whether the first of these words in the clause is negated by a word before it, such as "not", "nobody" or "thought".</summary>
    public bool Denies(params Sense[] claims)
    {
        int at = mWords.FindIndex(word => claims.Contains(word.Sense));
        if (at < 0) return false;
        // A negation before "and" belongs to something else.
        IEnumerable<Word> backToAnd = mWords.Take(at).Reverse().TakeWhile(word => word.Sense != And);
        return backToAnd.Any(word => word.Sense is Not or Thought or Nobody);
    }

    public bool HasPair(Sense first, Sense second) => HasPair(word => word.Sense == first, word => word.Sense == second);

    /// <summary>Whether two words that fit these conditions stand side by side.</summary>
    public bool HasPair(Func<Word, bool> first, Func<Word, bool> second)
    {
        // Words that only tell how certain the speaker is are skipped: "it was definitely Ida".
        List<Word> words = mWords.FindAll(word => word.Sense is not (Certain or Maybe));
        return words.Zip(words.Skip(1)).Any(pair => first(pair.First) && second(pair.Second));
    }

    /// <summary>Whether the clause has no other words than these. They needn't all occur.</summary>
    public bool IsOnly(params Sense[] some) => mWords.TrueForAll(word => some.Contains(word.Sense));

    /// <summary>The same clause without the words for these rooms.</summary>
    public MessageClause Without(string[] rooms) => new([.. mWords.Where(word => !word.Rooms.Intersect(rooms).Any())], IsAsked);

    /// <summary>The same clause, addressed to one of the persons whom it names.</summary>
    public MessageClause SaidTo(Word called) => new([.. mWords], IsAsked, called);

    /// <summary>Whether the word only names an owner: "it's her first game" doesn't say that it's her, but "his story is weird" is about him.</summary>
    static bool IsOwner(List<Word> words, int at)
    {
        bool mayBeOwner = words[at].Text is "his" or "her" or "my" or "your" or "our" or "their";
        if (!mayBeOwner || at + 1 == words.Count) return false;
        return words[at + 1].Sense is Plain or SmallTalk or Work or WorkPlace or Place or Devil;
    }

    /// <summary>Whether the word can be left out: "Ida is the one blaming you" only says that she blames you.</summary>
    static bool IsRelative(List<Word> words, int at)
    {
        bool isTheOne = words[at].Text == "the one";
        // In "the one which", both can be left out. "The one who" is a single phrase of the vocabulary.
        bool isWhoAfterTheOne = words[at].Sense == Who && at > 0 && words[at - 1].Text == "the one";
        if (!isTheOne && !isWhoAfterTheOne) return false;
        Word? next = words.Skip(at + 1).FirstOrDefault(word => word.Sense != Who);
        return next?.Sense is Says or Saw or Vote or Rings or With;
    }

    /// <summary>Finds out which part each person and each room has in the clause.</summary>
    void AssignParts()
    {
        // The list to which the next person belongs.
        List<Word> into = Subjects;
        for (int i = 0; i < mWords.Count; i++)
        {
            Word word = mWords[i];
            if (word == Called) continue;
            Sense before = i > 0 ? mWords[i - 1].Sense : Plain;
            Word? next = mWords.ElementAtOrDefault(i + 1);
            if (word.IsPerson)
            {
                // In "he was with me and Ida", she is company; in "with me Ida was", she is the subject.
                bool endsCompany = into == Company && Company.Count > 0 && before is not (And or With or Near);
                // Unlike "me", "I" always begins a new subject: "Ida killed Otto I saw it".
                if (endsCompany || word.Text == "i") into = Subjects;
                bool isVictim = into == Subjects && IsDead(word);
                if (isVictim) Victims.Add(word);
                else into.Add(word);
                continue;
            }
            if (word.Sense is Place or WorkPlace)
            {
                AddRooms(i);
                continue;
            }
            // A word can move the persons before it to another list, and decide to which list those after it belong.
            switch (word.Sense)
            {
                // "I saw Ida"
                case Says or Saw: MakeWitnesses(i); break;
                // "I can vouch for Ida"
                case Vouch or Distrusts: MoveSubjectsTo(Sources); break;
                // "I vote for Ida"
                case Vote: Subjects.Clear(); break;

                // "I'm leaning towards Ida"
                case Maybe when next is { Sense: Name or He } && Subjects is [{ Sense: I }]: Subjects.Clear(); break;
                // "Otto thinks it's Ida", "Otto, I think it's Ida"
                case Maybe when next is { Sense: Points } && mWords[..i].TrueForAll(said => said.IsPerson || said.Sense == And):
                    MoveSubjectsTo(Sources);
                    break;

                // In "Ida was right it's Otto", only he is blamed.
                case Points when next is { Sense: Name } && !mWords[..i].Exists(said => sBlames.Contains(said.Sense)):
                    Subjects.Clear();
                    into = Subjects;
                    break;
                // "it's Ida"
                case Points: into = Subjects; break;

                // "Ida was with Otto"
                case With when next is { IsPerson: true }: into = Company; break;

                // "Ida was near me", "I was near Ida"
                case Near when next is { IsPerson: true } && (next.Sense == I || Subjects is [{ Text: "i" }]): into = Company; break;
                // "Ida was next to Otto"
                case Near when Subjects.Count > 0: into = Victims; break;

                // "Ida stood by me"
                case By when next is { Sense: I } && !Has(Kill, Odd): into = Company; break;
                // "Otto was killed by Ida"
                case By when next is { IsPerson: true } && Has(Kill, Odd):
                    MoveSubjectsTo(Victims);
                    into = Subjects;
                    break;

                // "Otto was killed"
                case Kill when IsPassive(i): MoveSubjectsTo(Victims); break;
                // "Ida killed Otto"
                case Kill: into = Victims; break;

                // "I find Ida odd"
                case Found when word.Text == "find" && Has(Odd, Clean): MoveSubjectsTo(Sources); break;
                // "Ida found Otto"
                case Found: into = Victims; break;

                // "I got a strange feeling from Ida"
                case Odd when Subjects is [{ Text: "i" }] && mWords[i - 1].Text is "have" or "had" or "got" or "get": MoveSubjectsTo(Sources); break;
                // "Ida was tailing Otto"
                case Odd when Subjects.Count > 0: into = Victims; break;

                // "Ida ran from Otto", "Ida tried to kill Otto"
                case Fled or Devil or Vent when Subjects.Count > 0: into = Victims; break;
                // "I was nowhere near him"
                case Clean when Subjects.Count > 0 && IsAway(word): into = Victims; break;
                // "I trust Ida more than Otto" says nothing about Otto, so his name goes into a list that nobody reads.
                case Plain when word.Text == "than": into = []; break;
            }
        }
    }

    /// <summary>Adds the rooms of a word. A word for work, such as a task, tells the room only if the clause names none.</summary>
    void AddRooms(int place)
    {
        Word word = mWords[place];
        if (word.Sense == WorkPlace && Has(Place)) return;
        if (word.Sense == Place && IsWrongRoom(place)) WrongRooms.AddRange(word.Rooms);
        else Rooms.AddRange(word.Rooms);
    }

    void MoveSubjectsTo(List<Word> part)
    {
        part.AddRange(Subjects);
        Subjects.Clear();
    }

    /// <summary>Whether the word tells that somebody was away from something, such as "nowhere near".</summary>
    static bool IsAway(Word word) => word.Sense == Clean && word.Text.Split(' ')[^1] is "near" or "from";

    /// <summary>Whether the clause rules out this room: "not kitchen", "nowhere near the kitchen", "in the garden not in the kitchen".</summary>
    bool IsWrongRoom(int place)
    {
        if (place == 0) return false;
        if (mWords[place - 1].Sense == Not || IsAway(mWords[place - 1])) return true;
        // Without another room before it, "not in the kitchen" is an ordinary denial: "I was not in the kitchen".
        return Rooms.Count > 0 && place > 1 && mWords[place - 1].Sense == At && mWords[place - 2].Sense == Not;
    }

    /// <summary>Makes the persons right before "saw" or "said" the sources of the clause, since it isn't about them: "I saw Ida".</summary>
    void MakeWitnesses(int verb)
    {
        if (Subjects.Count == 0) return;
        int person = mWords.LastIndexOf(Subjects[^1], verb - 1);
        List<Word> between = mWords[(person + 1)..verb];
        if (!between.TrueForAll(word => sBetween.Contains(word.Sense))) return;
        int first = Subjects.Count - 1;
        // In "Ida and I saw Otto", both are sources.
        while (first > 0 && HasOneWordBetween(Subjects[first - 1], Subjects[first])) first--;
        Sources.AddRange(Subjects.Skip(first));
        Subjects.RemoveRange(first, Subjects.Count - first);

        bool HasOneWordBetween(Word one, Word other) => mWords.IndexOf(other) - mWords.IndexOf(one) == 2;
    }

    /// <summary>Whether the subject is the victim: "Ida was killed".</summary>
    bool IsPassive(int verb) =>
        verb > 0 && (mWords[verb - 1].Text is "was" or "were" or "got" or "gets" or "been" or "being") && mWords[verb].Text.EndsWith('d');

    static bool IsDead(Word word) => word.Whom.Length > 0 && Array.TrueForAll(word.Whom, who => who.IsDead);

    public override string ToString() => string.Join(' ', mWords) + (IsAsked ? " ?" : "");
}
