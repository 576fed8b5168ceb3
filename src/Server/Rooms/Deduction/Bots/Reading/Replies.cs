using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Interprets clauses that make sense only as a reply to what was said just before.</summary>
static class Replies
{
    static readonly Saying[] sNothing = [];

    /// <summary>
    /// Functions that each interpret one kind of reply. They return null if the clause isn't such a reply, and an empty array if the clause claims nothing.
    /// </summary>
    public static Func<ResolvedClause, Saying[]?>[] Readings { get; } = [Answering, Seconding, Confirmation, Scoff, Dispute, Agreement];

    /// <summary>A name as an answer: "Ida" to "for whom do we vote?" or "whom did you see?", "Ida and I" to "who was in the kitchen?"</summary>
    static Saying[]? Answering(ResolvedClause s)
    {
        Saying? question = s.Talk.Last is { Kind: SayingKind.Asks } last ? last : s.Talk.Pending;
        if (question is null || !IsBareAnswer(s.Clause)) return null;
        // "whom did you see?"
        if (question.Query == Query.Sight && question.Whom.Contains(s.Talk.Speaker))
        {
            // If the speaker has already said where they were, the names tell who was there too.
            string[] ownRooms = s.Talk.ToldBy(s.Talk.Speaker);
            bool namesCompany = ownRooms.Length > 0 && s.Others.Length > 0;
            return namesCompany ? s.SayOfMe(SayingKind.Answers, ownRooms, s.Others) : s.Say(SayingKind.Saw, s.Others);
        }
        // A name is also a vote if the speaker was asked for their own opinion: "and you, Ida? Who is it?"
        bool isOwnView = question.Query == Query.View && question.Asked == s.Talk.Speaker && s.Others.Length > 0;
        // "for whom do we vote?"
        if (question.Query == Query.Vote || isOwnView) return s.Has(Nobody) ? s.Say(SayingKind.Skip, whom: []) : s.Say(SayingKind.Vote, s.Others);
        // "who was in the kitchen?"
        bool namesVisitors = question.Query == Query.Room && !s.Has(Nobody);
        if (!namesVisitors) return null;
        // "Ida and I"
        if (s.IsMe) return s.SayOfMe(SayingKind.Answers, question.Rooms, s.Others);
        return s.Say(SayingKind.Saw, s.Others, question.Rooms);
    }

    /// <summary>Whether the clause only names somebody: "Ida", "Ida and I", "nobody", "Ida, of course".</summary>
    static bool IsBareAnswer(MessageClause clause) =>
        clause.Words.All(word => word.Sense is Name or And or I or Is or Nobody || word.Text == "of course");

    /// <summary>Agreement with a vote: "Ida then" to somebody who wants her out.</summary>
    static Saying[]? Seconding(ResolvedClause s)
    {
        if (s.Talk.Last is not { Kind: SayingKind.Vote } vote) return null;
        bool namesSame = s.Others.Length > 0 && s.Others.All(vote.Whom.Contains);
        if (!namesSame) return null;
        // "it's Ida" is more than a vote.
        bool agrees = s.Clause.IsOnly(Name, And, Yes, Agrees, Points, Plan, Is) && s.Clause.Words[0].Sense != Points;
        return agrees ? s.Say(SayingKind.Vote, s.Others) : null;
    }

    /// <summary>Agreement with an alibi: "yes, he was", "that's true, we were together" to somebody who tells where and with whom they were.</summary>
    static Saying[]? Confirmation(ResolvedClause s)
    {
        bool confirms = s.Has(Yes, Agrees, Vouch, Together) && s.Clause.IsOnly(Yes, Agrees, Vouch, Certain, Together, He, I, We, Is, There, Plain);
        if (!confirms || s.Talk.Alibi is not { } alibi) return null;
        bool alibiNamesSpeaker = alibi.With.Concat(alibi.Whom).Contains(s.Talk.Speaker);
        // "me too" only tells where the speaker was.
        bool vouchesForOther = alibiNamesSpeaker || s.Has(He, Vouch);
        if (!vouchesForOther) return null;
        return s.Say(SayingKind.Defends, [alibi.By], alibi.Rooms, with: alibiNamesSpeaker ? [s.Talk.Speaker] : []);
    }

    /// <summary>Disbelief of what was said last.</summary>
    static Saying[]? Scoff(ResolvedClause s)
    {
        // "yeah right"
        bool scoffs = s.Has(Scoffs, Sure) && s.Clause.IsOnly(Scoffs, Sure, Yes);
        // "says you", but not "Ida says you were near"
        bool isSaysYou = s.Clause.Words[0].Text == "says" && s.Has(You) && s.Clause.IsOnly(Says, You, Name);
        if (!scoffs && !isSaysYou) return null;
        return s.Talk.Last is { Whom.Length: > 0, Kind: not SayingKind.Asks } last ? s.Say(SayingKind.Doubts, [last.By]) : null;
    }

    /// <summary>Doubt about a room: "what do you mean kitchen".</summary>
    static Saying[]? Dispute(ResolvedClause s)
    {
        if (!s.Has(Disputes) || s.Talk.Last is not { } last || !last.Rooms.Intersect(s.Rooms).Any()) return null;
        Saying[] denial = s.Say(SayingKind.Contradicts, last.Whom, last.Rooms);
        // "What do you mean kitchen, you were in the garden" also tells the right room. The rest isn't read as a dispute again, since it lacks the kitchen.
        var rest = new ResolvedClause(s.Clause.Without(last.Rooms), s.Talk);
        return [.. denial, .. Statements.Read(rest)];
    }

    /// <summary>Agreement with somebody's opinion: "Ida is right" repeats what she has said.</summary>
    static Saying[]? Agreement(ResolvedClause s)
    {
        // "I agree with Ida it's Otto" is read as an accusation.
        if (s.Has(Vote) || Statements.IsAboutCrime(s.Clause)) return null;
        if (s.Has(Disagrees)) return Disagreement(s);
        // "I don't believe what Ida says", "I'm in the library"
        if (!IsConsent(s.Clause) || s.Has(Lies) || s.Rooms.Count > 0) return null;
        // "me too" after "I was in the garden"
        if (s.Talk.Last is { Kind: SayingKind.Answers } told && s.Clause.IsOnly(Agrees, I)) return s.SayOfMe(SayingKind.Answers, told.Rooms);
        // "exactly" after "I saw Ida in the kitchen"
        if (s.Talk.Last is { Kind: SayingKind.Saw } seen && s.Clause.IsOnly(Agrees)) return [seen with { By = s.Talk.Speaker }];
        if (AgreedWith(s) is not { } whose || s.Talk.OpinionOf(whose) is not { } opinion) return sNothing;
        // Nobody agrees that they did it themselves.
        if (opinion.Whom.Contains(s.Talk.Speaker)) return sNothing;
        // "Ida isn't right"
        return s.Has(Not) ? s.Say(SayingKind.Doubts, [whose]) : [opinion with { By = s.Talk.Speaker }];
    }

    /// <summary>The player whose opinion the speaker shares: the one whom the clause names, or else the last speaker. Null if there is none.</summary>
    static TablePlayer? AgreedWith(ResolvedClause s)
    {
        TablePlayer? lastSpeaker = s.Talk.Last?.By;
        // "You are right about Ida" shares the last speaker's opinion, not hers.
        if (s.Clause.HasPair(IsRightAbout, word => word.IsPerson)) return lastSpeaker;
        // "I agree with Ida" has her as company, "Ida is right" as the subject.
        return s.Company.Concat(s.Others).FirstOrDefault() ?? lastSpeaker;
    }

    /// <summary>Whether the word is a phrase such as "right about sb". The vocabulary writes "sb" for any person.</summary>
    static bool IsRightAbout(Word word) => word.Sense == Agrees && word.Text.EndsWith("about sb", StringComparison.Ordinal);

    /// <summary>Whether the clause agrees with somebody.</summary>
    static bool IsConsent(MessageClause clause)
    {
        // "exactly"
        if (clause.Has(Agrees)) return true;
        // "yes he was"
        if (clause.Has(Yes) && clause.Has(He) && Questions.IsReply(clause)) return true;
        // "Ida is right"
        return clause.Words is [.., { Sense: Is }, { Text: "right" }];
    }

    /// <summary>A statement that somebody is wrong, which defends those whom they have blamed.</summary>
    static Saying[]? Disagreement(ResolvedClause s)
    {
        // "I was wrong" defends those whom the speaker has blamed.
        bool isOwnMistake = s.Clause.Subjects is [{ Text: "i" }, ..];
        if (isOwnMistake && s.Talk.Own is { } own && SpeakerContext.IsBlame(own)) return s.Say(SayingKind.Defends, own.Whom);
        // "You are wrong about Ida" defends her, not the player who is told so.
        TablePlayer[] named = [.. s.Others.Concat(s.Affected).Where(who => who != s.Talk.Partner)];
        if (named.Length > 0) return s.Say(SayingKind.Defends, named);
        // "You are wrong" defends those whom the last speaker has blamed.
        return s.Talk.Last is { } last && SpeakerContext.IsBlame(last) ? s.Say(SayingKind.Defends, last.Whom) : null;
    }
}
