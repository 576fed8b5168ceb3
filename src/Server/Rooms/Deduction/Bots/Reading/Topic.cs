using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Decides whether players talk about the current match or about something else.</summary>
sealed class Topic
{
    /// <summary>A clause with small talk can still be about the match if it has one of these words.</summary>
    static readonly Sense[] sMoreThanSmallTalk = [Odd, Distrusts, Vote, Skip, Lies, Clean, Where, Place, WorkPlace];

    /// <summary>A question with one of these words is about the match, unless it is only about the speaker's own game.</summary>
    static readonly Sense[] sUsuallyOfMatch =
    [
        Kill, Vent, Devil, DidIt, SelfReport, Odd, Near, Fled, Clean, Saw, Knows, Dead, Found, Rings, Proof, Vote, Out, Skip,
        Alone, There, Anyone, Everyone,
    ];

    /// <summary>A question with one of these words, but none of <see cref="sUsuallyOfMatch"/>, is about the match, too.</summary>
    static readonly Sense[] sOthersOfMatch = [Where, Moves, Maybe, With, Says, Speak, Work, Disagrees, Sure];

    /// <summary>Ordinary words that fit any subject, and so don't hint at another one.</summary>
    static readonly string[] sPointers = ["it", "this", "that", "anyway", "else", "anything", "something", "alive"];

    /// <summary>Number of words up to which every question counts as being about the match: "who?", "why not".</summary>
    const int kShortQuestion = 2;

    /// <summary>True after a clause about another match, until a later one names a player, a room or a vote.</summary>
    bool mIsOtherRound;

    /// <summary>Notes whether the speaker turns to another match, or back to this one. Must be called for each clause, in their order.</summary>
    public void Follow(MessageClause clause)
    {
        if (clause.Has(OtherRound)) mIsOtherRound = true;
        else if (clause.Words.Any(word => word.Sense is Name or Place or Vote or Skip)) mIsOtherRound = false;
    }

    /// <summary>Whether the clause that was last passed to <see cref="Follow"/> is about the current match.</summary>
    public bool IsAboutMatch(MessageClause clause)
    {
        if (mIsOtherRound || clause.Has(Idle) || IsHarmless(clause)) return false;
        if (!clause.Has(SmallTalk) || Statements.IsAboutCrime(clause)) return true;
        return clause.Has(sMoreThanSmallTalk) && !IsAboutFeeling(clause);
    }

    /// <summary>Whether the speaker only tells how they felt: "I was so scared in the garden", but not "I was in the garden, so scared".</summary>
    static bool IsAboutFeeling(MessageClause clause)
    {
        bool isAboutSpeakerOnly = clause.Words.Any(word => word.Text == "i") && !clause.Has(Name, Odd, Distrusts, Vote, Lies, Clean);
        if (!isAboutSpeakerOnly) return false;
        IEnumerable<Word> beforeRoom = clause.Words.TakeWhile(word => word.Sense is not (Place or WorkPlace));
        return beforeRoom.Any(word => word.Sense == SmallTalk);
    }

    /// <summary>Whether a question is about the match: "who was there?" and "why me?", but not "who likes cake?"</summary>
    public static bool IsQuestionAboutMatch(MessageClause clause)
    {
        // "why does everybody blame me?"
        bool isComplaint = clause.Has(Why) && clause.Words.Any(word => word.Text == "me");
        // "kitchen or garden?"
        bool isOnlyAboutRooms = clause.IsOnly(At, Place, WorkPlace, Or, And);
        if (isComplaint || isOnlyAboutRooms || clause.Words.Count <= kShortQuestion) return true;
        if (clause.Has(sUsuallyOfMatch)) return !IsAboutAsker(clause);
        if (clause.Has(sOthersOfMatch)) return true;
        // Ordinary words hint at another subject. A question about somebody may contain one of them.
        bool isAboutSomebody = clause.Has(You, He, Name);
        int ordinaryWords = clause.Words.Count(word => word.Sense == Plain && !sPointers.Contains(word.Text));
        return ordinaryWords <= (isAboutSomebody ? 1 : 0);
    }

    /// <summary>Whether the question is only about the speaker's own game: "where can I see my chores?", but not "why would I vent?"</summary>
    static bool IsAboutAsker(MessageClause clause)
    {
        bool isAboutOthers = clause.Words.Any(word => word.IsPerson && word.Sense != I);
        return clause.Words.Any(word => word.Text == "i") && !isAboutOthers && !clause.Has(Why);
    }

    /// <summary>Whether what sounds like a suspicion is harmless: "Ida has a weird hat", "Ida killed the mood", "stop following me".</summary>
    static bool IsHarmless(MessageClause clause)
    {
        List<Word> words = [.. clause.Words];
        // "stop following me", but not "stop lying, Ida"
        if (words.Exists(word => word.Text == "stop") && !clause.Has(Lies)) return true;
        int at = words.FindIndex(word => word.Sense is Odd or Fled or Kill or Vent or Devil);
        if (at < 0) return false;
        // "Ida is acting mad sus" does suspect her.
        bool isOddTwice = words[at].Sense == Odd && words.FindLastIndex(word => word.Sense == Odd) > at;
        if (isOddTwice) return false;
        Word? before = words.ElementAtOrDefault(at - 1);
        Word? after = words.ElementAtOrDefault(at + 1);
        // "Ida loves vents"
        if (before?.Sense == SmallTalk) return true;
        return words[at].Sense switch
        {
            Odd => IsInfinitive() || IsAboutThing(words[..at]) || DescribesThing(),
            Fled => IsInfinitive() || IsHabit() || DescribesThing(),
            Kill => IsInfinitive() || IsThingKilled(),
            Devil => IsAboutThing(words[..at]) || IsPraise(),
            _ => false,
        };

        // "Ida is easy to kill", "Ida had a reason to run", but not "Ida came to kill me"
        bool IsInfinitive() => before?.Text == "to" && after?.Sense != I;

        // "Ida always runs so fast"
        bool IsHabit() => words.Exists(word => word.Text is "always" or "usually" or "often");

        // "killer dance", but not "Ida is the killer dancer"
        bool IsPraise() => after?.Sense == SmallTalk && before?.Sense != Is;

        // "Ida has weird shoes", "Ida is weird looking", but not "Ida is quiet for once"
        bool DescribesThing()
        {
            if (after?.Sense == SmallTalk) return true;
            return after is { Sense: Plain, Text: not "for" } && before?.Text is "is" or "has" or "have" or "got";
        }

        bool IsThingKilled()
        {
            // "Ida killed my plant", but not "saw Ida kill harp", which names the place of the murder
            if (after?.Sense == WorkPlace) return !clause.Has(Saw);
            // "Ida killed the mood", but not "Ida killed sweet old Otto"
            return (after?.Sense is Plain or SmallTalk or Odd) && !words.Skip(at).Any(later => later.IsPerson);
        }
    }

    /// <summary>Whether the words before "killer" or "weird" are about a thing.</summary>
    static bool IsAboutThing(List<Word> before)
    {
        if (before is not [.. var subject, { Sense: Is }]) return false;
        // "your hat is weird"
        if (subject is [.., { Sense: SmallTalk }]) return true;
        // "that dance in the lobby was killer"
        for (int i = 1; i < subject.Count; i++)
            if ((subject[i - 1].Text is "that" or "this") && subject[i].Sense == SmallTalk) return true;
        return false;
    }
}
