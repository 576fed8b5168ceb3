using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Tells messages about the current match from everything else that players talk about.</summary>
sealed class Topic
{
    /// <summary>A clause with small talk is still about the match if it has one of these words.</summary>
    static readonly Sense[] sMatters = [Odd, Distrusts, Vote, Skip, Lies, Clean, Where, Place, WorkPlace];

    /// <summary>A question with one of these words is about the match, unless it is only about the speaker's own game.</summary>
    static readonly Sense[] sCase =
    [
        Kill, Vent, Devil, DidIt, SelfReport, Odd, Near, Fled, Clean, Saw, Knows, Dead, Found, Rings, Proof, Vote, Out, Skip,
        Alone, There, Anyone, Everyone,
    ];

    /// <summary>A question with one of these words is always about the match.</summary>
    static readonly Sense[] sAround = [Where, Moves, Maybe, With, Says, Speak, Work, Disagrees, Sure];

    /// <summary>Ordinary words that fit any subject, and so don't hint at another one.</summary>
    static readonly string[] sPointers = ["it", "this", "that", "anyway", "else", "anything", "something", "alive"];

    /// <summary>Number of words up to which every question counts as being about the match: "who?", "why not".</summary>
    const int kShortQuestion = 2;

    /// <summary>True after a clause about another match, until one names a player, a room or a vote.</summary>
    bool mIsOtherRound;

    /// <summary>Whether the clause is about the current match.</summary>
    public bool IsCase(MessageClause clause)
    {
        if (clause.Has(OtherRound)) mIsOtherRound = true;
        else if (clause.Words.Any(word => word.Sense is Name or Place or Vote or Skip)) mIsOtherRound = false;
        if (mIsOtherRound || clause.Has(Idle) || IsOfThings(clause)) return false;
        if (!clause.Has(SmallTalk) || Statements.IsOfCrime(clause)) return true;
        return clause.Has(sMatters) && !IsOfFeeling(clause);
    }

    /// <summary>Whether the speaker only tells how they felt: "I was so scared in the dark hallway".</summary>
    static bool IsOfFeeling(MessageClause clause)
    {
        bool isOfSpeakerOnly = clause.Words.Any(word => word.Text == "i") && !clause.Has(Name, Odd, Distrusts, Vote, Lies, Clean);
        if (!isOfSpeakerOnly) return false;
        IEnumerable<Word> beforeRoom = clause.Words.TakeWhile(word => word.Sense is not (Place or WorkPlace));
        return beforeRoom.Any(word => word.Sense == SmallTalk);
    }

    /// <summary>Whether a question is about the match: "who was there?" and "you ok?", but not "who likes cake?"</summary>
    public static bool IsAskedOfCase(MessageClause clause)
    {
        bool isComplaint = clause.Has(Why) && clause.Words.Any(word => word.Text == "me");
        if (isComplaint || clause.Words.Count <= kShortQuestion || clause.IsOnly(At, Place, WorkPlace, Or, And)) return true;
        if (clause.Has(sCase)) return !IsOfAsker(clause);
        bool isOfSomebody = clause.Has(You, He) || clause.Words.Any(word => word.Sense == Name);
        // Ordinary words hint at another subject. In a question about somebody, one of them may still be about the match.
        int ordinaryWords = clause.Words.Count(word => word.Sense == Plain && !sPointers.Contains(word.Text));
        return clause.Has(sAround) || ordinaryWords <= (isOfSomebody ? 1 : 0);
    }

    /// <summary>Whether the question is only about the speaker's own game: "where can I see my chores?"</summary>
    static bool IsOfAsker(MessageClause clause) =>
        !clause.Has(Why) && clause.Words.Any(word => word.Text == "i") && !clause.Words.Any(word => word.IsPerson && word.Sense != I);

    /// <summary>Whether what sounds like a suspicion is harmless: "she has a weird hat", "he killed the mood", "stop following me".</summary>
    static bool IsOfThings(MessageClause clause)
    {
        List<Word> words = [.. clause.Words];
        if (words.Exists(word => word.Text == "stop") && !clause.Has(Lies)) return true;
        int at = words.FindIndex(word => word.Sense is Odd or Fled or Kill or Vent or Devil);
        if (at < 0) return false;
        // "He is acting mad sus" does suspect him.
        bool isOddTwice = words[at].Sense == Odd && words.FindLastIndex(word => word.Sense == Odd) > at;
        if (isOddTwice) return false;
        // "she always runs so fast"
        if (words[at].Sense == Fled && words.Exists(word => word.Text is "always" or "usually" or "often")) return true;
        // "she loves vents"
        if (at > 0 && words[at - 1].Sense == SmallTalk) return true;
        string before = at > 0 ? words[at - 1].Text : "";
        Sense after = at + 1 < words.Count ? words[at + 1].Sense : At;
        // "she is easy to kill", "she had a reason to run"
        if (before == "to" && words[at].Sense is Odd or Fled or Kill && after != I) return true;
        if (words[at].Sense is Devil or Odd && IsOfTaste(words[..at])) return true;
        if (words[at].Sense == Devil) return after == SmallTalk && (at == 0 || words[at - 1].Sense != Is);
        // "he killed my plant", but "saw him kill harp"
        if (words[at].Sense == Kill && after == WorkPlace) return !clause.Has(Saw);
        if (words[at].Sense == Kill) return after is Plain or SmallTalk or Odd && !words.Skip(at).Any(later => later.IsPerson);
        // "too quiet for me"
        bool isOfThing = after == Plain && words[at + 1].Text != "for" && before is "is" or "has" or "have" or "got";
        return words[at].Sense is Odd or Fled && (after == SmallTalk || isOfThing);
    }

    /// <summary>Whether the words before "killer" or "weird" are about a thing: "your hat is weird", "that dance in the lobby was killer".</summary>
    static bool IsOfTaste(List<Word> before)
    {
        if (before is not [.., { Sense: Is }]) return false;
        if (before is [.., { Sense: SmallTalk }, _]) return true;
        return before.Zip(before.Skip(1)).Any(pair => pair.First.Text is "that" or "this" && pair.Second.Sense == SmallTalk);
    }
}
