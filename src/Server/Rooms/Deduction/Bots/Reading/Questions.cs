using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Interprets questions. They accuse nobody, but some of them aren't meant as questions.</summary>
static class Questions
{
    static readonly Saying[] sNothing = [];
    static readonly Sense[] sAsks = [Who, What, Where, Why, How];

    /// <summary>What a question asks, with the condition for it. The first one that fits counts.</summary>
    static readonly (Query Query, Func<ResolvedClause, bool> Fits)[] sQueries =
    [
        (Query.Trust, s => IsPlea(s.Clause) || (s.Clause.HasPair(Why, Not) && s.Others.Length > 0)),
        (Query.Side, s => s.Has(Who) && s.Clause.Words.Any(word => word.Text is "do you believe" or "do you trust")),
        (Query.Waiver, s => s.Has(Why) && (s.Has(Skip) || IsOfWaiver(s))),
        (Query.Vote, s => IsChoice(s.Clause)),
        (Query.Vote, s => (s.Has(Vote) && (s.Has(Who) || !s.Has(Why))) || IsForSupport(s.Clause)),
        (Query.View, s => s.Clause.HasPair(What, Dead)),
        (Query.Guilt, s => s.Clause.HasPair(Points, You)),
        (Query.Reason, s => s.Has(Why) && s.Has(Odd) && !s.Has(Kill, DidIt, Devil, Vent)),
        (Query.Guilt, s => s.Has(You) && s.Has(Kill, DidIt, Devil, Vent, Odd) && !s.Has(Saw, Who, Maybe, Says)),
        (Query.Certainty, s => s.Has(Sure) && s.Clause.IsOnly(Sure, You, Is, Name)),
        (Query.Reason, s => s.Has(Why, Proof, Sure) || (s.Has(What) && s.Has(Odd) && s.Others.Length > 0)),
        (Query.Body, s => s.Has(Where) && s.Has(Dead, Found, Points)),
        (Query.Trust, s => s.Has(Clean, Lies) && (s.Clause.IsAsked || s.Clause.HasPair(Is, Name))
            && (s.Has(Lies, You, Anyone, Who) || s.Others.Length > 0 || IsOfAsker(s))),
        (Query.Company, s => s.Has(Saw, With, Near, Together) && !s.Has(Who) && IsOfAsker(s)),
        // "who saw Ida in the kitchen?" is about her
        (Query.Room, s => s.Rooms.Count > 0 && s.Has(Who, Anyone, Someone) && !s.Has(You) && !(s.Has(Saw) && s.Others.Length > 0)),
        (Query.Sight, s => (s.Has(Saw, Near, With) || s.Clause.IsOnly(Name, Is, Anyone, There, Plain)) && !s.Has(Where, What)),
        (Query.View, s => s.Has(What, Who, Anyone) && s.Has(Saw, DidIt, Kill, Devil, Odd, Points, Maybe, Vent, Knows)),
        (Query.Place, s => s.Has(Where, Speak) || (s.Has(You) && s.Has(Work, Alone, Moves)) || s.Rooms.Count > 0),
        (Query.View, s => s.Others.Length > 0 && s.Has(Points, DidIt, Kill, Devil, Odd)),
        (Query.View, s => !s.Has(You) && s.Others.Length == 0 && s.Clause.IsOnly(Who, What, Is, Plain, Everyone, I, We)),
        // "what do you say?"
        (Query.View, s => s.Has(What) && s.Clause.HasPair(You, Says)),
        (Query.Other, s => s.Has(You) || s.Others.Length > 0),
    ];

    /// <summary>Whether the clause is a question, with or without a question mark.</summary>
    public static bool IsOne(MessageClause clause)
    {
        if (IsPlea(clause)) return true;
        if (clause.Has(Speak) && clause.Words.Any(word => word.Sense == Name)) return true;
        // "Ida, garden, yes or no"
        if (clause.HasPair(Yes, Or) && clause.HasPair(Or, No)) return true;
        if (clause.Has(Hints) && clause.Has(Odd, Distrusts)) return false;
        // "no I wasn't??"
        if (IsReply(clause) && clause.Has(I) && clause.Has(Not)) return false;
        if (clause.IsAsked || (clause.Has(Where) && clause.Has(You))) return true;
        // "Ida, anybody there"
        if (clause.Words.FirstOrDefault(word => word.Sense != Name)?.Sense == Anyone) return true;
        List<Word> words = [.. clause.Words.SkipWhile(word => word.Sense is Name or And)];
        if (words.Count == 0) return false;
        if (sAsks.Contains(words[0].Sense) || words[^1].Sense is Why or Where) return true;
        if (words.Count == 1) return false;
        if (IsOfSight(clause)) return true;
        if (clause.Words[0].Text is "could" or "would" or "might" or "was it" or "is it" or "do" or "does") return true;
        // "were you", "you sure"
        if (words is [{ Sense: Is or Not }, { Sense: You }, ..] or [{ Sense: You }, { Sense: Sure }, ..]) return true;
        // "was she", "is that", but not "got her"
        bool isSubject = (words[1].IsSomebody && !words[1].IsObject) || words[1].Text is "this" or "that" or "it";
        if (isSubject && words[0] is { Sense: Is, Text: not "got" }) return true;
        return clause.Words[0].Sense == Is && words[1].IsPerson;
    }

    public static Saying[] Read(ResolvedClause s)
    {
        if (s.Clause.IsOnly(What) || IsRequest(s.Clause)) return sNothing;
        return Irony(s) ?? Guess(s) ?? Proposal(s) ?? Question(s);
    }

    /// <summary>Whether the speaker asks for trust or help: "Ida, believe me", "help me, Ida".</summary>
    static bool IsPlea(MessageClause clause) => clause.Has(Name) && clause.IsOnly(Name, I, Clean, Lies, Plain)
        && clause.HasPair(AsksForTrust, word => word.Text == "me");

    public static bool AsksForTrust(Word verb) => verb.Text is "believe" or "trust" or "help";

    /// <summary>Whether the clause asks for a favour that says nothing about the match: "can you wait for me?"</summary>
    static bool IsRequest(MessageClause clause) => clause.HasPair(word => word.Text is "can" or "could", word => word.Sense is You or Everyone)
        && clause.IsOnly(Name, Is, Would, Maybe, You, Everyone, I, We, Plain, Moves, SmallTalk, At);

    /// <summary>Questions that really doubt or defend somebody: "how did you see that?", "why me?", "why would she?"</summary>
    static Saying[]? Irony(ResolvedClause s)
    {
        if (s.Has(How) && s.Has(Saw) && s.Talk.Partner is { } witness) return s.Say(SayingKind.Doubts, [witness], s.Rooms);
        // "didn't you say kitchen before?"
        if (s.Has(Says) && s.Has(Not) && s.Talk.Partner is { } teller && s.Rooms.Except(s.Talk.ToldBy(teller)).Any())
            return s.Say(SayingKind.Doubts, [teller]);
        // "are we supposed to believe that?"
        if (s.Has(Lies) && s.Has(We) && !s.Has(You, Who) && s.Talk.Partner is { } liar) return s.Say(SayingKind.Doubts, [liar]);
        if (!s.Has(Why)) return null;
        if (s.Has(I) && !s.Has(You) && s.Others.Length == 0) return s.SayOfMe(SayingKind.Defends);
        if (s.Has(Clean, Lies)) return s.Say(SayingKind.Doubts, s.Others);
        return s.Has(Would) && !s.Has(You) ? s.Say(SayingKind.Defends, s.Others) : null;
    }

    /// <summary>"Maybe Ida?" as the answer to somebody who wants a name.</summary>
    static Saying[]? Guess(ResolvedClause s)
    {
        if (!s.Talk.IsAskedForName || s.Others.Length == 0) return null;
        bool isGuess = s.Has(Maybe) && s.Clause.IsOnly(Maybe, Name, Or, Points);
        return isGuess ? s.Say(SayingKind.Suspects, s.Others) : null;
    }

    /// <summary>Questions that propose a vote: "skip?", "all on Ida?"</summary>
    static Saying[]? Proposal(ResolvedClause s)
    {
        if (IsOpen(s)) return null;
        if (s.Has(Skip)) return s.Say(SayingKind.Skip, []);
        bool proposesVote = s.Has(Vote) && (s.Others.Length > 0 || s.Has(We));
        return proposesVote ? s.Say(SayingKind.Vote, s.Others) : null;
    }

    /// <summary>Whether the question asks for information, and so proposes nothing.</summary>
    static bool IsOpen(ResolvedClause s) => s.Has(sAsks) || s.Has(Anyone, Someone, Everyone, Nobody) || s.Clause.HasPair(Or, Not) || IsOfSight(s.Clause);

    /// <summary>Whether the clause asks what somebody saw, without naming them: "see anybody", "saw anything".</summary>
    static bool IsOfSight(MessageClause clause) =>
        clause.Words.SkipWhile(word => word.Sense == Name).ToList() is [{ Sense: Saw }, { Sense: Anyone } or { Text: "anything" }, ..];

    static Saying[] Question(ResolvedClause s)
    {
        bool isOfCall = s.Has(SelfReport) || (s.Has(Rings) && s.Has(You));
        if (isOfCall && s.Talk.Caller is { } caller) return s.Say(SayingKind.Asks, [caller]);
        // "when you found him" belongs to the question before it
        bool isAside = s.Clause.Words[0].Sense == When;
        if (isAside && s.Talk.Said.LastOrDefault() is { Kind: SayingKind.Asks, Asked: not null }) return sNothing;
        // "where did you find him?" is about the finder
        TablePlayer? finder = null;
        if (s.Has(Found) && s.Has(You)) finder = s.Talk.SpokenTo ?? s.Talk.Caller;
        TablePlayer[] about = finder is null ? About(s) : [finder];
        if (isAside || IsOfOthers(s.Clause)) about = [];
        if (about.Length + s.Affected.Length + s.Rooms.Count == 0 && !IsOpen(s)) return sNothing;
        TablePlayer[] victim = IsOfBody(s) && s.Talk.Victim is { } found ? [found] : [];
        TablePlayer[] hit = s.Has(Found) && !isAside ? [] : s.Affected;
        Saying asks = s.Say(SayingKind.Asks, about, s.Rooms, hit.Concat(s.Company).Concat(victim).Distinct().Except(about))[0];
        bool isYesOrNo = !s.Has(sAsks);
        asks = asks with
        {
            IfSo = isYesOrNo && !isAside ? Statements.Read(s) : [],
            Asked = AskedIn(s),
            Query = QueryOf(s),
            IsOfBody = IsNearBody(s.Clause),
            IsOffer = IsForSupport(s.Clause) || (isYesOrNo && !IsChoice(s.Clause)),
        };
        // "Ida. Otto, you too?" also votes for Ida.
        bool isForNamed = IsToo(s.Clause) && s.Talk.Said.Count == 0 && s.Talk.Named.Length > 0 && !s.Talk.Named.Intersect(s.Others).Any();
        return isForNamed ? [.. s.Say(SayingKind.Vote, s.Talk.Named), asks with { Query = Query.Vote }] : [asks];
    }

    static bool IsNearBody(MessageClause clause) => clause.Words.Any(word => word.Sense == Near && word.Text.EndsWith("body", StringComparison.Ordinal));

    static bool IsToo(MessageClause clause) => clause.Words.Any(word => word.Text == "you too");

    static Query QueryOf(ResolvedClause s)
    {
        // "Ida?" to "who was it?"
        if (s.Talk.IsAskedForName && s.Clause.IsOnly(Name)) return Query.Guilt;
        if (IsToo(s.Clause) && s.Talk.OwnMatter is { } own) return own;
        // "really, Ida?" to what she has just said
        bool isOfTeller = s.Talk.Last is { Kind: not SayingKind.Asks } last && s.Others is [var teller] && teller == last.By;
        if (isOfTeller && s.Talk.Read == 0 && s.Clause.IsOnly(Name)) return Query.Certainty;
        if (IsEcho(s.Clause)) return s.Talk.Matter ?? Query.View;
        return Array.Find(sQueries, query => query.Fits(s)).Query;
    }

    /// <summary>Whether the clause asks somebody else the same: "and you?", "what about you, Ida?", "Ida?"</summary>
    static bool IsEcho(MessageClause clause) =>
        clause.Has(You, Name) && clause.Words.All(word => word.Sense is You or Name or And or What or How || word.Text == "about");

    /// <summary>Whether the clause asks who else supports a vote: "who else is for Ida?", "Otto, you in?"</summary>
    static bool IsForSupport(MessageClause clause)
    {
        bool isForSomebody = clause.HasPair(word => word.Text == "for", word => word.IsPerson);
        return isForSomebody ? clause.Has(Who, Anyone, You) : clause.Words is [.., { Sense: You }, { Text: "in" }];
    }

    /// <summary>Whether the clause asks to choose between players: "so Ida or Otto?"</summary>
    static bool IsChoice(MessageClause clause) => clause.IsOnly(Name, Or, So, Plain) && clause.HasPair(Name, Or) && clause.HasPair(Or, Name);

    /// <summary>Whether the clause asks why somebody skips: "why, Ida?", after she has said so.</summary>
    static bool IsOfWaiver(ResolvedClause s)
    {
        if (!s.Clause.IsOnly(Why, Name) || s.Talk.Partner is not { } asked) return false;
        return s.Others.All(who => who == asked) && s.Talk.OpinionOf(asked) is { Kind: SayingKind.Skip };
    }

    /// <summary>Whether the question is about the one who asks it: "do you believe me?"</summary>
    static bool IsOfAsker(ResolvedClause s) => s.Clause.Words.Any(word => word is { Sense: I, IsObject: true });

    /// <summary>The player who is asked by name: "Ida, who was near the body?", "Ida, say something", "where is the body, Ida?" Otherwise null.</summary>
    public static TablePlayer? CalledIn(MessageClause clause)
    {
        if (clause.Words is [{ Sense: Name, Whom: [var first] }, { Sense: Who or What or Where or Why or How or Speak }, ..]) return first;
        if (IsOfOthers(clause)) return clause.Words[0].Whom[0];
        // In "Ida, do you believe him?", "do you believe" is a single phrase.
        if (clause.IsAsked && clause.Words is [{ Sense: Name, Whom: [var doubter] }, { Sense: Lies }, ..]) return doubter;
        if (clause.IsAsked && clause.Words is [{ Sense: Who }, { Sense: Lies }, { Sense: Name, Whom: [var judge] }]) return judge;
        // "Ida, is Otto telling the truth?"
        if (clause.IsAsked && clause.Words is [{ Sense: Name, Whom: [var witness] }, { Sense: Is }, { Sense: Name }, ..]) return witness;
        // "why skip, Ida?"
        bool isForLast = (clause.Has(Where) && clause.Has(Dead, Found)) || (clause.Has(Why) && clause.Has(Skip));
        if (!isForLast) return null;
        return clause.Words[^1] is { Sense: Name, Whom: [{ IsDead: false } last] } ? last : null;
    }

    /// <summary>The player who should answer; null if everybody may. In "in the garden, Ida. Why?", it is Ida, who has asked for the place.</summary>
    static TablePlayer? AskedIn(ResolvedClause s)
    {
        if (s.Clause.IsOnly(Why) && s.Talk.Named is [{ IsDead: false } named]) return named;
        if (s.Talk.SpokenTo is not null || s.Clause.IsOnly(Why) || s.Has(You, Proof, Sure)) return s.Talk.Partner;
        if (!IsEcho(s.Clause) && !IsPlea(s.Clause)) return null;
        return s.Others is [var only] ? only : null;
    }

    /// <summary>Whether the named player is asked about others: "Ida, was anybody there?"</summary>
    static bool IsOfOthers(MessageClause clause) => clause.Words is [{ Sense: Name, Whom.Length: 1 }, { Sense: Is }, { Sense: Anyone or Someone }, ..];

    /// <summary>Whether the question asks for the place of the body: "where?", "where's the body?"</summary>
    static bool IsOfBody(ResolvedClause s) => s.Has(Where) && s.Clause.IsOnly(Where, Is, Dead, Found);

    /// <summary>Players about whom the question is, preferably others than the one who is asked.</summary>
    static TablePlayer[] About(ResolvedClause s)
    {
        TablePlayer[] third = [.. s.Others.Where(who => who != s.Talk.Partner)];
        if (third.Length > 0) return third;
        if (s.Others.Length > 0) return s.Others;
        bool isOfLast = s.Has(Proof, Sure) || s.Clause.IsOnly(Alone) || s.Clause.IsOnly(Why) || s.Clause.IsOnly(With, Who);
        if (isOfLast && s.Talk.Partner is { } partner) return [partner];
        if (s.Affected.Length > 0 && !s.Has(Found)) return s.Affected;
        if (s.Has(You) && s.Talk.Partner is { } asked) return [asked];
        return [.. s.Company.Where(who => who != s.Talk.Speaker)];
    }

    /// <summary>Whether the clause is a mere answer: "yes", "he was", "no she didn't".</summary>
    public static bool IsReply(MessageClause clause) =>
        clause.Has(Yes, No, Not, Certain, Sure)
        && clause.IsOnly(Yes, No, Is, Not, He, I, Points, Certain, Sure, There);

    /// <summary>What "yes" or "no" to a question claims.</summary>
    public static Saying[] Reply(Saying asked, ResolvedClause s)
    {
        // "Why Ida? Never."
        if (s.Has(No, Not) && asked.By == s.Talk.Speaker && asked.IfSo.Length == 0) return s.Say(SayingKind.Defends, asked.Whom);
        Func<Saying, TablePlayer, Saying?> answer = s.Has(No, Not) ? Deny : Affirm;
        return [.. asked.IfSo.Select(claim => answer(claim, s.Talk.Speaker)).OfType<Saying>()];
    }

    /// <summary>What "yes" claims. It says more if the speaker was there or is meant themselves.</summary>
    static Saying Affirm(Saying claim, TablePlayer speaker)
    {
        SayingKind kind = claim.Kind;
        if (kind == SayingKind.Saw && claim.With.Contains(speaker)) kind = SayingKind.Defends;
        if (kind == SayingKind.Saw && claim.Whom.Contains(speaker)) kind = SayingKind.Answers;
        if (kind == SayingKind.Answers && !claim.Whom.Contains(speaker)) kind = SayingKind.Defends;
        return claim with { By = speaker, Kind = kind };
    }

    /// <summary>What "no" claims; null if it claims nothing.</summary>
    static Saying? Deny(Saying claim, TablePlayer speaker) => claim.Kind switch
    {
        SayingKind.Accuses or SayingKind.Suspects => claim with { By = speaker, Kind = SayingKind.Defends },
        // Without a room, "no" only means that the speaker hasn't met that player.
        SayingKind.Saw when claim.Rooms.Length > 0 && !claim.Whom.Contains(speaker) => claim with { By = speaker, Kind = SayingKind.Contradicts },
        _ => null,
    };
}
