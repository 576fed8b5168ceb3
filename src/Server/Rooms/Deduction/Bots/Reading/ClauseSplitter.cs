using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Splits a message into clauses that each say one thing: first at punctuation marks, then where the punctuation is missing.</summary>
public static class ClauseSplitter
{
    /// <summary>The words between two punctuation marks.</summary>
    /// <param name="IsAsked">True if a question mark follows.</param>
    sealed record Part(List<Word> Words, bool IsAsked);

    /// <summary>Words that say something about the person before them. So that person can begin a new clause.</summary>
    static readonly HashSet<Sense> sVerbs =
    [
        Is, Not, DidIt, Kill, Vent, Odd, Fled, Lies, Says, Saw, Found, Vote, Moves, Clean,
        Points, Maybe, If, Would, Vouch, Distrusts, Absent, Skip, Rings, Knows,
    ];

    /// <summary>Words that say something by themselves. Names and rooms alone belong to what stands next to them.</summary>
    static readonly HashSet<Sense> sClaims =
    [
        DidIt, Kill, Vent, Devil, Odd, Distrusts, Absent, Near, Fled, Clean, Vouch, Lies, Scoffs, Says, Saw, Dead,
        Found, Proof, Vote, Out, Skip, SmallTalk, Idle, OtherRound, Who, What, Where, Why, How, Yes, No, Disagrees, Work, Moves, At, Plan,
        Together, With, Rings, Because, Spare, Protests, Agrees,
    ];

    /// <summary>Words that occur in questions. If a part has one of them, a name in the next part only tells who should answer.</summary>
    static readonly HashSet<Sense> sAsksWhom = [Who, What, Where, Why, How, You, Anyone, Speak];

    /// <summary>Words for what somebody does. After "and", they are about the same person as the words before.</summary>
    static readonly HashSet<Sense> sDeeds = [Kill, Vent, Fled, Saw, Lies, Moves, Not];

    /// <summary>Words that bind the person after them to the same clause.</summary>
    static readonly HashSet<Sense> sBinds =
    [
        Saw, Says, With, Points, Or, Is, Not, Vote, Near, Kill, By, Where, What, Who, Why,
        How, Maybe, If, Would, Sure, Found, Vouch, Clean, Distrusts,
    ];

    public static List<MessageClause> ClausesOf(List<Word> words)
    {
        List<MessageClause> clauses = [];
        List<Word> simplified = Simplified(Corrected(words));
        foreach (Part part in Join(PartsOf(simplified)))
        {
            foreach (List<Word> clause in Split(part.Words))
                if (clause.Count > 0) clauses.Add(new MessageClause(clause, part.IsAsked));
        }
        return clauses;
    }

    /// <summary>Applies a correction: "Ida vented, I mean Otto" says that Otto did; but "not Ida, I mean Otto" stays as it is.</summary>
    static List<Word> Corrected(List<Word> words)
    {
        int iMean = words.FindLastIndex(word => word.Text is "i mean" or "i meant");
        if (iMean < 0) return words;
        int slip = words.FindLastIndex(iMean, word => word.Sense == Name);
        if (slip < 0) return words;
        bool isDenied = slip > 0 && words[slip - 1].Sense == Not;
        List<Word> correction = [.. words[(iMean + 1)..].TakeWhile(word => !IsStop(word))];
        if (isDenied || correction is not [{ Sense: Name } meant]) return words;
        // The right name takes the place of the wrong one, and "I mean Otto" is left out.
        List<Word> corrected = [.. words];
        corrected[slip] = meant;
        corrected.RemoveRange(iMean, 2);
        return corrected;
    }

    /// <summary>Simplifies "it was Ida who rang" to "Ida rang".</summary>
    static List<Word> Simplified(List<Word> words)
    {
        int itWas = words.FindIndex(word => word.Text is "it was" or "it is" or "that was");
        if (itWas < 0) return words;
        // "it was Ida who I saw" and "it was Ida who else could it be" stay as they are.
        if (words[(itWas + 1)..] is not [{ Sense: Name }, { Text: "who" or "that" }, { IsPerson: false, Text: not "else" } deed, ..]) return words;
        if (IsStop(deed)) return words;
        List<Word> simplified = [.. words];
        int who = itWas + 2;
        simplified.RemoveAt(who);
        simplified.RemoveAt(itWas);
        return simplified;
    }

    static bool IsStop(Word word) => word.Text is Spelling.kPause or Spelling.kEnd or Spelling.kAsks;

    /// <summary>Splits the words at punctuation marks, and drops what the speaker takes back.</summary>
    static List<Part> PartsOf(List<Word> words)
    {
        List<Part> parts = [];
        List<Word> current = [];
        foreach (Word word in words)
        {
            if (word.Sense == TakesBack)
            {
                // In "it's Ida. Never mind", the part before the full stop is taken back, in "it's Ida never mind" the current one.
                if (current.Count == 0 && parts.Count > 0) parts.RemoveAt(parts.Count - 1);
                current = [];
            }
            else if (!IsStop(word))
            {
                current.Add(word);
            }
            else if (current.Count > 0)
            {
                parts.Add(new Part(current, IsAsked: word.Text == Spelling.kAsks));
                current = [];
            }
        }
        if (current.Count == 0) return parts;
        // "He was with you right" is a question, "he is usually right" isn't.
        bool isAsked = current is [.., { Sense: not (Is or Plain) }, { Text: "right" }];
        parts.Add(new Part(current, isAsked));
        return parts;
    }

    /// <summary>Joins parts that make sense only together: "saw him. Ida! In the kitchen".</summary>
    static List<Part> Join(List<Part> parts)
    {
        List<Part> joined = [];
        for (int at = 0; at < parts.Count; at++)
        {
            Part part = parts[at];
            // "Right" alone expresses doubt. But in "right, vote Ida" it means nothing, so it is left out.
            if (at == 0 && parts.Count > 1 && part is { IsAsked: false, Words: [{ Text: "right" }] }) continue;
            if (joined.Count == 0 || CallsPartnerOf(parts, at))
            {
                joined.Add(part);
                continue;
            }
            Part before = joined[^1];
            if (IsTag(before, part)) joined[^1] = before with { IsAsked = true };
            else if (GoesOnWith(before, part)) joined[^1] = new Part([.. before.Words, .. part.Words], part.IsAsked);
            else joined.Add(part);
        }
        return joined;
    }

    /// <summary>Whether the part only makes the one before it a question.</summary>
    static bool IsTag(Part before, Part part)
    {
        if (!part.IsAsked) return false;
        // "you met Otto, didn't you?"
        bool isDenial = part.Words is [{ Sense: Not }, { Sense: You or He or I or We }];
        // "I was with you, right?", "I was with Ida, right Ida?"
        bool beginsLikeTag = part.Words[0].Sense is Yes or No or Scoffs or Agrees or Sense.Or;
        bool onlyNameMayFollow = part.Words is [_] or [_, { Sense: Name }];
        bool wantsYes = beginsLikeTag && onlyNameMayFollow;
        return (isDenial || wantsYes) && before.Words.Exists(IsAddressed);

        // "You", or the name that the tag repeats
        bool IsAddressed(Word word) => word.Sense == You || (word.Sense == Name && part.Words[^1].Whom.Intersect(word.Whom).Any());
    }

    /// <summary>Whether the part is only the name of the player whom the next part addresses: "it wasn't me. Ida, did you see anything?"</summary>
    static bool CallsPartnerOf(List<Part> parts, int at) =>
        parts[at].Words is [{ Sense: Name }] && at + 1 < parts.Count && parts[at + 1].Words.Exists(word => word.Sense == You);

    /// <summary>Whether a part belongs to the one before it: "saw him. Ida!"</summary>
    static bool GoesOnWith(Part before, Part part)
    {
        // "who was there? Ida!"
        if (before.IsAsked && !part.IsAsked) return false;
        // "ok boomer. Who was there?"
        if (before.Words.TrueForAll(word => word.Sense == Plain)) return false;
        // "thank you. And you, Ida?"
        if (part.Words is [{ Sense: And }, { Sense: You }, ..]) return false;
        // "poor Nono. Ida, was anybody there?"
        if (before.Words is [{ Sense: Name, Whom: [{ IsDead: true }] }] && part.Words[0].Sense == Name) return false;
        // "In the garden, Ida. Otto was there, too"
        if (before.Words is [.., { Sense: Place }, { Sense: Name }] && part.Words is [{ Sense: Name }, { Sense: Is or With }, ..]) return false;
        // "I say Ida, she only wants me out"
        if (before.Words is [{ Sense: Maybe }, { Sense: Name }] && part.Words is [{ Sense: He }, _, _, ..]) return false;
        if (AsksAfterAnswer(before, part) || AsksAnotherTheSame(before, part)) return false;
        // "I saw him. Ida. Kill her"
        if (TellsWhatWasSeen(before.Words, part.Words)) return true;
        // "Ida. Killed him"
        if (IsFragment(before.Words)) return true;
        // "Otto did it. In the garden", but not "Ida is good, Otto I don't know"
        return IsFragment(part.Words) && !IsAboutAnother(part.Words, before.Words);
    }

    /// <summary>Whether the part tells what somebody was seen doing: "I saw him. Ida. Kill her".</summary>
    static bool TellsWhatWasSeen(List<Word> before, List<Word> part) =>
        (part[0].Sense is Kill or Vent or Fled) && before.Exists(word => word.Sense == Saw);

    /// <summary>
    /// Whether the part asks somebody else the same: "OK, Ida then. Otto?", "I don't know. You?", "I was in the garden. Ida you too?",
    /// "Ida for me. Otto you in?"
    /// </summary>
    static bool AsksAnotherTheSame(Part before, Part part)
    {
        if (!part.IsAsked) return false;
        bool onlyCalls = part.Words is [{ Sense: Name or You }] or [{ Sense: Name }, { Sense: You }] or [{ Sense: Name }, { Sense: You }, { Text: "in" }];
        if (!onlyCalls) return false;
        // In "were you there. Ida?", the name only tells who should answer.
        Word first = before.Words[0];
        bool wasQuestion = first.Sense == Is || first.Text is "is it" or "was it" || before.Words.Exists(word => sAsksWhom.Contains(word.Sense));
        return !wasQuestion;
    }

    /// <summary>Whether the part asks something new after a short answer.</summary>
    static bool AsksAfterAnswer(Part before, Part part)
    {
        if (before.IsAsked || !part.IsAsked) return false;
        // "kitchen! Do you want to know more?", "kitchen. You?"
        bool wasRoom = before.Words.TrueForAll(word => word.Sense is Place or WorkPlace or At);
        if (wasRoom) return part.Words.Count > 1 || part.Words[0].Sense == You;
        // "Ida. You Otto?"
        bool wasName = before.Words is [{ Sense: Name }] or [{ Sense: Name }, { Sense: Plain }];
        bool asksByName = part.Words is [{ Sense: You }, { Sense: Name }] or [{ Sense: Name }, { Sense: You }];
        return wasName && asksByName;
    }

    /// <summary>Whether the word says something about the person before it.</summary>
    static bool SaysSomething(List<Word> part, int at) =>
        part[at].Sense switch
        {
            // The "not" of "Ida not Otto" belongs to Otto.
            Not => at + 1 == part.Count || !part[at + 1].IsPerson,
            // In "I don't believe anything Ida says", she is no new subject.
            Says => !part.Take(at).Any(word => word.Sense == Lies),
            var sense => sVerbs.Contains(sense),
        };

    /// <summary>Whether the part is about another player than the one before it: "Ida is good, Otto I don't know".</summary>
    static bool IsAboutAnother(List<Word> part, List<Word> before)
    {
        return before.Exists(word => word.Sense == Name) && part.Exists(IsNewName);

        bool IsNewName(Word word) => word.Sense == Name && !before.Exists(known => known.Whom.Intersect(word.Whom).Any());
    }

    /// <summary>Whether the part says nothing alone: "Ida", "in the garden".</summary>
    static bool IsFragment(List<Word> part)
    {
        // "in the garden" only tells where something was.
        if (part is [{ Sense: At }, { Sense: Place }]) return true;
        if (part.Exists(word => sClaims.Contains(word.Sense))) return false;
        // "no way" denies what was said before, and "not Ida" clears her.
        if (part is [{ Sense: Not }] || HasBeforePerson(part, Not)) return false;
        return !IsAboutSpeaker(part);
    }

    /// <summary>Whether a word with one of these meanings stands right before a person: "it's Ida", "not Ida".</summary>
    static bool HasBeforePerson(List<Word> words, params Sense[] any)
    {
        for (int i = 1; i < words.Count; i++)
            if (words[i].IsPerson && any.Contains(words[i - 1].Sense)) return true;
        return false;
    }

    /// <summary>Whether the part only tells something about the speaker: "I'm the queen", "and we were late".</summary>
    static bool IsAboutSpeaker(List<Word> part)
    {
        List<Word> afterAnd = [.. part.SkipWhile(word => word.Sense == And)];
        return afterAnd is [{ Text: "i" or "we" }, { Sense: Is }, _, ..];
    }

    /// <summary>Splits a part into clauses where punctuation is missing: "Ida didn't do it Otto did".</summary>
    static IEnumerable<List<Word>> Split(List<Word> part)
    {
        List<Word> clause = [];
        for (int at = 0; at < part.Count; at++)
        {
            Word word = part[at];
            Word? next = part.ElementAtOrDefault(at + 1);
            if (word.Sense == And && next is not null && SharedSubject(clause, word, next) is { } subject)
            {
                yield return clause;
                // In "I was in the garden then in the cellar", "I was" also belongs to the cellar.
                Word? was = (next.Sense is Place or At) ? clause.Find(said => said.Sense == Is) : null;
                clause = was is null ? [subject] : [subject, was];
                continue;
            }
            bool beginsClause = word.Sense is But or Because || BeginsAside(word, next) || IsNewClause(clause, part, at);
            if (beginsClause)
            {
                // Words such as "only", "maybe" and "and" at the end already belong to the next clause.
                int length = 1 + clause.FindLastIndex(said => said.Sense is not (Only or Maybe or And or No));
                yield return clause[..length];
                clause = clause[length..];
            }
            if (!OnlyConnects(word, next)) clause.Add(word);
        }
        yield return clause;
    }

    /// <summary>Whether the word begins a clause about the time: "when you found him", but not "when in the kitchen".</summary>
    static bool BeginsAside(Word word, Word? next) => word.Sense == When && next is not null && next.Sense is not (Place or WorkPlace or At);

    /// <summary>Whether the word only connects what stands around it, and so is left out: "but", "so", and the "when" of "when in the kitchen".</summary>
    static bool OnlyConnects(Word word, Word? next) => word.Sense is But or So || (word.Sense == When && !BeginsAside(word, next));

    /// <summary>Whether a new clause begins with this word of the part. In the examples, a bar stands before the word.</summary>
    /// <param name="clause">The words of the current clause, which end before this one.</param>
    static bool IsNewClause(List<Word> clause, List<Word> part, int at)
    {
        // "Ida didn't do it | Otto did"
        if (HasNewSubject(clause, part, at)) return true;
        // "it isn't Ida | it's Otto"
        if (HasNewClaim(clause, part, at)) return true;
        // "it's you | liar"
        if (IsRebuke(clause, part, at)) return true;
        // "she ran | so it's Ida"
        if (IsConclusion(part, at)) return true;
        // "Ida kitchen | Otto garden"
        if (IsListed(part, at)) return true;
        // "I was away | what happened"
        return IsQuestion(clause, part, at);
    }

    /// <summary>
    /// The person whom the next clause is about, too: "Ida ran and killed", "Ida was in the garden then in the cellar". Null if no clause with the same
    /// subject begins here.
    /// </summary>
    static Word? SharedSubject(List<Word> clause, Word connector, Word next)
    {
        // "and killed"
        bool isNextDeed = sDeeds.Contains(next.Sense);
        // "then in the cellar"
        bool isNextRoom = connector.Text == "then" && (next.Sense is Place or At) && clause.Exists(said => said.Sense == Place);
        if (!isNextDeed && !isNextRoom) return null;
        // "Ida then killed" is a single clause.
        if (!clause.Exists(said => sVerbs.Contains(said.Sense))) return null;
        // In "Ida I was in the garden then in the cellar", the subject is the speaker and not Ida.
        Word? first = clause is [{ Sense: Name }, { Text: "i" } speaker, ..] ? speaker : clause.Find(said => said.IsPerson);
        // One word may stand before the person: "maybe Ida ran and killed".
        bool isAtBeginning = first is not null && clause.IndexOf(first) <= 1;
        return isAtBeginning ? first : null;
    }

    /// <summary>Whether the person at this index of the part is the subject of a new clause, since the current clause already says something.</summary>
    static bool HasNewSubject(List<Word> clause, List<Word> part, int at)
    {
        if (!part[at].IsPerson || part[at].IsObject) return false;
        bool hasOwnVerb = at + 1 < part.Count && SaysSomething(part, at + 1);
        if (!hasOwnVerb || IsBound(part, at) || IsAfterQuality(clause, part, at)) return false;
        // "Saw" doesn't count as the verb: in "saw Ida and Otto run", Otto belongs to the same clause.
        bool hasVerb = clause.Exists(said => sVerbs.Contains(said.Sense) && said.Sense != Saw);
        return (hasVerb || IsWhole(clause)) && !IsCondition(clause);
    }

    /// <summary>Whether the part ends with a person whom the clause already describes: "I don't like how quiet Ida is".</summary>
    static bool IsAfterQuality(List<Word> clause, List<Word> part, int at)
    {
        bool endsWithIs = at + 2 == part.Count && part[at + 1].Sense == Is;
        return endsWithIs && clause.Exists(said => said.Sense == Odd) && !clause.Exists(said => said.Sense is Name or He);
    }

    /// <summary>Whether the clause is an unfinished condition: "if it was Ida" goes on until "I would be dead".</summary>
    static bool IsCondition(List<Word> clause) => clause.Exists(said => said.Sense == If) && !clause.Exists(said => said.Sense == Would);

    /// <summary>Whether the person belongs to the word before: "vote Ida".</summary>
    static bool IsBound(List<Word> part, int at)
    {
        if (at == 0) return false;
        // In "it's odd that Ida knows", she is a part of what is odd.
        if (at > 1 && part[at - 1].Text == "that" && part[at - 2].Sense == Odd) return true;
        // "Ida is innocent we were together"
        bool isSubject = part[at].Text is "i" or "we" or "he" or "she" or "they";
        if (isSubject && part[at - 1].Sense is Vote or Clean) return false;
        return sBinds.Contains(part[at - 1].Sense);
    }

    /// <summary>Whether the clause is already complete with a single name: "why Ida", "ask Ida".</summary>
    static bool IsWhole(List<Word> clause) => clause is [{ Sense: Why } or { Text: "ask" }, { Sense: Name }];

    /// <summary>Whether a question begins here: "I was away what happened".</summary>
    static bool IsQuestion(List<Word> clause, List<Word> part, int at)
    {
        bool asks = (part[at].Sense is What or Where or How) && at + 1 < part.Count && part[at + 1].Sense is Is or Dead;
        if (!asks || clause.Count < 2) return false;
        bool isComplete = clause[^1].Sense is Plain or Place or WorkPlace or Work;
        return isComplete && clause.Exists(said => said.Sense == Is);
    }

    /// <summary>Whether a rebuke begins here: "it's you liar".</summary>
    static bool IsRebuke(List<Word> clause, List<Word> part, int at) =>
        part[at].Sense == Lies && HasBeforePerson(clause, Points);

    /// <summary>Whether another accusation or denial begins here: "it's Ida not Otto", "it isn't Ida it's Otto".</summary>
    static bool HasNewClaim(List<Word> clause, List<Word> part, int at)
    {
        // "I was in the kitchen no sign of Ida"
        if (part[at].Sense == Absent) return true;
        if (at == 0 || part[at - 1].Sense == Or || clause.Exists(said => said.Sense == If)) return false;
        bool isClaim = (part[at].Sense is Points or Not) && at + 1 < part.Count && part[at + 1].IsPerson;
        return isClaim && HasBeforePerson(clause, Points, Not);
    }

    /// <summary>Whether a conclusion begins here: "so it's Ida", "so why would she?", but not "it's so obvious".</summary>
    static bool IsConclusion(List<Word> part, int at)
    {
        if (part[at].Sense != So || at == 0 || at + 1 == part.Count) return false;
        if (part[at - 1].Sense is Points or Is) return false;
        Word next = part[at + 1];
        return next.IsPerson || next.Sense is Points or Not or Why || next.Text == "it";
    }

    /// <summary>Whether the next entry of a list begins here: "Ida kitchen Otto garden".</summary>
    static bool IsListed(List<Word> part, int at) =>
        at > 1 && at + 1 < part.Count && part[at].Sense == Name && part[at - 1].Sense == Place && part[at + 1].Sense == Place;
}
