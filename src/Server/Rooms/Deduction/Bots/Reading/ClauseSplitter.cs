using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Splits a message into clauses that each say one thing.</summary>
public static class ClauseSplitter
{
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

    /// <summary>Words of a question. If the part before has one of them, a name after it only tells who should answer.</summary>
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
        foreach (var (part, isAsked) in Join(Parts(simplified)))
        {
            foreach (List<Word> clause in Split(part))
                if (clause.Count > 0) clauses.Add(new MessageClause(clause, isAsked));
        }
        return clauses;
    }

    /// <summary>Applies a correction: "Ida vented, I mean Otto" says that Otto did; but "not Ida, I mean Otto" stays as it is.</summary>
    static List<Word> Corrected(List<Word> words)
    {
        int at = words.FindLastIndex(word => word.Text is "i mean" or "i meant");
        if (at < 0) return words;
        int slip = words.FindLastIndex(at, word => word.Sense == Name);
        if (slip < 0) return words;
        bool isDenied = slip > 0 && words[slip - 1].Sense == Not;
        List<Word> correction = [.. words[(at + 1)..].TakeWhile(word => !IsStop(word))];
        if (isDenied || correction is not [{ Sense: Name } meant]) return words;
        return [.. words[..slip], meant, .. words[(slip + 1)..at], .. words[(at + 2)..]];
    }

    /// <summary>Simplifies "it was Ida who rang" to "Ida rang".</summary>
    static List<Word> Simplified(List<Word> words)
    {
        int at = words.FindIndex(word => word.Text is "it was" or "it is" or "that was");
        if (at < 0) return words;
        if (words[(at + 1)..] is not [{ Sense: Name } name, { Text: "who" or "that" }, { IsPerson: false, Text: not "else" } deed, ..]) return words;
        return IsStop(deed) ? words : [.. words[..at], name, .. words[(at + 3)..]];
    }

    static bool IsStop(Word word) => word.Text is Spelling.kPause or Spelling.kEnd or Spelling.kAsks;

    /// <summary>Splits the words at punctuation marks, and drops what the speaker takes back.</summary>
    static List<(List<Word> Words, bool IsAsked)> Parts(List<Word> words)
    {
        List<(List<Word>, bool)> parts = [];
        List<Word> part = [];
        foreach (Word word in words)
        {
            if (word.Sense == TakesBack)
            {
                // "it's Ida. Never mind"
                if (part.Count == 0 && parts.Count > 0) parts.RemoveAt(parts.Count - 1);
                part = [];
                continue;
            }
            if (!IsStop(word))
            {
                part.Add(word);
                continue;
            }
            if (part.Count > 0) parts.Add((part, word.Text == Spelling.kAsks));
            part = [];
        }
        if (part.Count == 0) return parts;
        // "He was with you right" is a question, "he is usually right" isn't.
        bool isAsked = part is [.., { Sense: not (Is or Plain) }, { Text: "right" }];
        parts.Add((part, isAsked));
        return parts;
    }

    /// <summary>Joins parts that make sense only together: "saw him. Ida! In the kitchen".</summary>
    static List<(List<Word> Words, bool IsAsked)> Join(List<(List<Word> Words, bool IsAsked)> parts)
    {
        List<(List<Word> Words, bool IsAsked)> joined = [];
        foreach (var (at, part) in parts.Index())
        {
            // The first word of "right, vote Ida" doubts nothing.
            if (at == 0 && parts.Count > 1 && part is { IsAsked: false, Words: [{ Text: "right" }] }) continue;
            if (joined.Count == 0 || IsCalled(parts, at)) joined.Add(part);
            else if (IsTag(joined[^1].Words, part)) joined[^1] = (joined[^1].Words, IsAsked: true);
            else if (GoesOnWith(joined[^1], part)) joined[^1] = ([.. joined[^1].Words, .. part.Words], part.IsAsked);
            else joined.Add(part);
        }
        return joined;
    }

    /// <summary>Whether the part makes the one before it a question: "you met Otto, didn't you?", "I was with Ida, right Ida?"</summary>
    static bool IsTag(List<Word> before, (List<Word> Words, bool IsAsked) part)
    {
        bool isTag = part.Words is [{ Sense: Yes or No or Scoffs or Agrees or Or }] or [{ Sense: Yes or No or Scoffs or Agrees or Or }, { Sense: Name }]
            or [{ Sense: Not }, { Sense: You or He or I or We }];
        return isTag && part.IsAsked && before.Exists(IsAddressed);

        bool IsAddressed(Word word) => word.Sense == You || (word.Sense == Name && part.Words[^1].Whom.Intersect(word.Whom).Any());
    }

    /// <summary>Whether the part is only the name of the player whom the next part addresses: "it wasn't me. Ida, did you see anything?"</summary>
    static bool IsCalled(List<(List<Word> Words, bool IsAsked)> parts, int at) =>
        parts[at].Words is [{ Sense: Name }] && at + 1 < parts.Count && parts[at + 1].Words.Exists(word => word.Sense == You);

    /// <summary>Whether a part belongs to the one before it. The examples in the method are of parts that don't.</summary>
    static bool GoesOnWith((List<Word> Words, bool IsAsked) before, (List<Word> Words, bool IsAsked) part)
    {
        // "who was there? Ida!"
        if (before.IsAsked && !part.IsAsked) return false;
        // "ok boomer. Who was there?", "thank you. And you, Ida?"
        if (before.Words.TrueForAll(word => word.Sense == Plain) || part.Words is [{ Sense: And }, { Sense: You }, ..]) return false;
        // "poor Nono. Ida, was anybody there?"
        if (before.Words is [{ Sense: Name, Whom: [{ IsDead: true }] }] && part.Words[0].Sense == Name) return false;
        // "In the garden, Ida. Otto was there, too"
        if (before.Words is [.., { Sense: Place }, { Sense: Name }] && part.Words is [{ Sense: Name }, { Sense: Is or With }, ..]) return false;
        // "I say Ida, she only wants me out"
        if (before.Words is [{ Sense: Maybe }, { Sense: Name }] && part.Words is [{ Sense: He }, _, _, ..]) return false;
        if (IsAnswered(before, part) || IsHandedOn(before.Words, part)) return false;
        if (GoesOnWithDeed(before.Words, part.Words) || IsFragment(before.Words)) return true;
        return IsFragment(part.Words) && !IsOfAnother(part.Words, before.Words);
    }

    /// <summary>Whether the part tells what somebody was seen doing: "I saw him. Ida. Kill her".</summary>
    static bool GoesOnWithDeed(List<Word> before, List<Word> part) => (part[0].Sense is Kill or Vent or Fled) && before.Exists(word => word.Sense == Saw);

    /// <summary>
    /// Whether the part asks somebody else the same: "OK, Ida then. Otto?", "I don't know. You?", "I was in the garden. Ida you too?",
    /// "Ida for me. Otto you in?"
    /// </summary>
    static bool IsHandedOn(List<Word> before, (List<Word> Words, bool IsAsked) part)
    {
        if (!part.IsAsked) return false;
        bool isOfAnother = part.Words is [{ Sense: Name or You }] or [{ Sense: Name }, { Sense: You }] or [{ Sense: Name }, { Sense: You }, { Text: "in" }];
        bool wasQuestion = before[0].Sense == Is || before[0].Text is "is it" or "was it" || before.Exists(word => sAsksWhom.Contains(word.Sense));
        return isOfAnother && !wasQuestion;
    }

    /// <summary>Whether the part asks something new after a short answer: "kitchen! Do you want to know more?", "kitchen. You?", "Ida. You Otto?"</summary>
    static bool IsAnswered((List<Word> Words, bool IsAsked) before, (List<Word> Words, bool IsAsked) part)
    {
        bool isNewQuestion = !before.IsAsked && part.IsAsked && (part.Words.Count > 1 || part.Words[0].Sense == You);
        if (!isNewQuestion) return false;
        bool wasRoom = before.Words.TrueForAll(word => word.Sense is Place or WorkPlace or At);
        bool wasName = before.Words is [{ Sense: Name }] or [{ Sense: Name }, { Sense: Plain }];
        bool asksSomebody = part.Words is [{ Sense: You }, { Sense: Name }] or [{ Sense: Name }, { Sense: You }];
        return wasRoom || (wasName && asksSomebody);
    }

    /// <summary>Whether the word says something about the person before it. The "not" of "Ida not Otto" belongs to Otto.</summary>
    static bool SaysSomething(List<Word> part, int at) =>
        part[at].Sense switch
        {
            Not => at + 1 == part.Count || !part[at + 1].IsPerson,
            // In "I don't believe anything Ida says", she is no new subject.
            Says => !part.Take(at).Any(word => word.Sense == Lies),
            var sense => sVerbs.Contains(sense),
        };

    /// <summary>Whether the part is about another player than the one before it: "Ida is good, Otto I don't know".</summary>
    static bool IsOfAnother(List<Word> part, List<Word> before)
    {
        return before.Exists(word => word.Sense == Name) && part.Exists(IsNewName);

        bool IsNewName(Word word) => word.Sense == Name && !before.Exists(known => known.Whom.Intersect(word.Whom).Any());
    }

    /// <summary>Whether the part says nothing alone: "in the garden" only tells where something was. But "no way" denies what was said before.</summary>
    static bool IsFragment(List<Word> part)
    {
        if (part is [{ Sense: At }, { Sense: Place }]) return true;
        if (part.Exists(word => sClaims.Contains(word.Sense)) || part is [{ Sense: Not }]) return false;
        bool deniesPerson = part.Zip(part.Skip(1)).Any(pair => pair.First.Sense == Not && pair.Second.IsPerson);
        return !deniesPerson && !IsOfSpeaker(part);
    }

    /// <summary>Whether the part only tells something about the speaker: "I'm the queen", "and we were late".</summary>
    static bool IsOfSpeaker(List<Word> part) => part.SkipWhile(word => word.Sense == And).ToList() is [{ Text: "i" or "we" }, { Sense: Is }, _, ..];

    /// <summary>Splits a part into clauses where punctuation is missing: "Ida didn't do it Otto did".</summary>
    static IEnumerable<List<Word>> Split(List<Word> part)
    {
        List<Word> clause = [];
        for (int at = 0; at < part.Count; at++)
        {
            Sense sense = part[at].Sense;
            Word? next = at + 1 < part.Count ? part[at + 1] : null;
            // "when you found him", but not "when in the kitchen"
            bool isAside = sense == When && next is not null && next.Sense is not (Place or WorkPlace or At);
            if (sense == And && next is not null && SharedSubject(clause, part[at], next) is { } same)
            {
                yield return clause;
                // In "I was in the garden then in the cellar", "I was" also belongs to the cellar.
                Word? was = next.Sense is Place or At ? clause.Find(said => said.Sense == Is) : null;
                clause = was is null ? [same] : [same, was];
                continue;
            }
            if (sense is But or Because || isAside || IsNewClause(clause, part, at))
            {
                // Words such as "only", "maybe" and "and" at the end already belong to the next clause.
                int ends = clause.FindLastIndex(said => said.Sense is not (Only or Maybe or And or No)) + 1;
                yield return clause[..ends];
                clause = clause[ends..];
            }
            // Words that only connect two clauses are left out.
            bool isLink = sense is But or So || (sense == When && !isAside);
            if (!isLink) clause.Add(part[at]);
        }
        yield return clause;
    }

    static bool IsNewClause(List<Word> clause, List<Word> part, int at) =>
        HasNewSubject(clause, part, at) || HasNewClaim(clause, part, at) || IsRebuke(clause, part, at)
        || IsConclusion(part, at) || IsListed(part, at) || IsQuestion(clause, part, at);

    /// <summary>
    /// The person whom the next clause is about, too: "Ida ran and killed", "Ida was in the garden then in the cellar". Null if no clause with the same
    /// subject begins here.
    /// </summary>
    static Word? SharedSubject(List<Word> clause, Word and, Word next)
    {
        bool isNextDeed = sDeeds.Contains(next.Sense);
        bool isNextStop = and.Text == "then" && (next.Sense is Place or At) && clause.Exists(said => said.Sense == Place);
        if (!isNextDeed && !isNextStop) return null;
        if (!clause.Exists(said => sVerbs.Contains(said.Sense))) return null;
        // In "Ida I was in the garden then in the cellar", it is the speaker and not Ida.
        Word? first = clause is [{ Sense: Name }, { Text: "i" } speaker, ..] ? speaker : clause.Find(said => said.IsPerson);
        bool isAtBeginning = first is not null && clause.IndexOf(first) <= 1;
        return isAtBeginning ? first : null;
    }

    /// <summary>Whether the next clause begins with this person, because the current one already says something.</summary>
    static bool HasNewSubject(List<Word> clause, List<Word> part, int at)
    {
        bool isSubject = part[at].IsPerson && !part[at].IsObject && at + 1 < part.Count && SaysSomething(part, at + 1);
        if (!isSubject || IsBound(part, at) || EndsLate(clause, part, at)) return false;
        // "Saw" doesn't count as the verb: in "saw Ida and Otto run", Otto belongs to the same clause.
        bool hasVerb = clause.Exists(said => sVerbs.Contains(said.Sense) && said.Sense != Saw);
        return (hasVerb || IsWhole(clause)) && !IsCondition(clause);
    }

    /// <summary>Whether the last person still belongs to the clause: "I don't like how quiet Ida is".</summary>
    static bool EndsLate(List<Word> clause, List<Word> part, int at) =>
        at + 2 == part.Count && part[at + 1].Sense == Is && clause.Exists(said => said.Sense == Odd) && !clause.Exists(said => said.Sense is Name or He);

    /// <summary>Whether the clause is an unfinished condition: "if it was Ida" goes on until "I would be dead".</summary>
    static bool IsCondition(List<Word> clause) => clause.Exists(said => said.Sense == If) && !clause.Exists(said => said.Sense == Would);

    /// <summary>Whether the person belongs to the word before: "vote Ida", but not "Ida is innocent we were together".</summary>
    static bool IsBound(List<Word> part, int at)
    {
        if (at == 0) return false;
        // In "it's odd that Ida knows", she is a part of what is odd.
        if (at > 1 && part[at - 1].Text == "that" && part[at - 2].Sense == Odd) return true;
        bool isSubject = part[at].Text is "i" or "we" or "he" or "she" or "they";
        return sBinds.Contains(part[at - 1].Sense) && !(isSubject && part[at - 1].Sense is Vote or Clean);
    }

    /// <summary>Whether the clause is already complete with a single name: "why Ida", "ask Ida".</summary>
    static bool IsWhole(List<Word> clause) => clause is [{ Sense: Why } or { Text: "ask" }, { Sense: Name }];

    /// <summary>Whether a question begins here: "I was away what happened".</summary>
    static bool IsQuestion(List<Word> clause, List<Word> part, int at)
    {
        bool asks = (part[at].Sense is What or Where or How) && at + 1 < part.Count && part[at + 1].Sense is Is or Dead;
        if (!asks || clause.Count < 2) return false;
        return (clause[^1].Sense is Plain or Place or WorkPlace or Work) && clause.Exists(said => said.Sense == Is);
    }

    /// <summary>Whether a rebuke begins here: "it's you liar".</summary>
    static bool IsRebuke(List<Word> clause, List<Word> part, int at) =>
        part[at] is { Sense: Lies } && clause.Zip(clause.Skip(1)).Any(pair => pair.First.Sense == Points && pair.Second.IsPerson);

    /// <summary>Whether another accusation or denial begins here: "it's Ida not Otto", "it isn't Ida it's Otto".</summary>
    static bool HasNewClaim(List<Word> clause, List<Word> part, int at)
    {
        // "I was in the kitchen no sign of Ida"
        if (part[at].Sense == Absent) return true;
        if (at == 0 || part[at - 1].Sense == Or || clause.Exists(said => said.Sense == If)) return false;
        bool isClaim = (part[at].Sense is Points or Not) && at + 1 < part.Count && part[at + 1].IsPerson;
        return isClaim && clause.Zip(clause.Skip(1)).Any(pair => (pair.First.Sense is Points or Not) && pair.Second.IsPerson);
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
