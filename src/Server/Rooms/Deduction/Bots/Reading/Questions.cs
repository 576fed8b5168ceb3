using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Interprets questions. Some of them are really claims or proposals, such as "why would she?" and "skip?"</summary>
static class Questions
{
    static readonly Saying[] sNothing = [];
    static readonly Sense[] sQuestionWords = [Who, What, Where, Why, How];

    /// <summary>What a question asks, with the condition for it. The first one that fits counts.</summary>
    static readonly (Query Query, Func<ResolvedClause, bool> Fits)[] sQueries =
    [
        // "Ida, believe me"
        (Query.Trust, s => IsPlea(s.Clause)),
        // "why not Ida?"
        (Query.Trust, s => s.Clause.HasPair(Why, Not) && s.Others.Length > 0),
        // "who do you believe?"
        (Query.Side, s => s.Has(Who) && s.Clause.Words.Any(word => word.Text is "do you believe" or "do you trust")),
        // "why are you skipping?"
        (Query.Waiver, s => s.Has(Why) && s.Has(Skip)),
        // "why, Ida?", after she has said that she skips
        (Query.Waiver, AsksWhySkipped),
        // "so Ida or Otto?"
        (Query.Vote, s => IsChoice(s.Clause)),
        // "who do we vote?", "who did you vote for and why?", but not "why vote Ida?"
        (Query.Vote, s => s.Has(Vote) && (s.Has(Who) || !s.Has(Why))),
        // "Ida, you in?"
        (Query.Vote, s => IsForSupport(s.Clause)),
        // "what happened?", where "happened" has the sense Dead
        (Query.View, s => s.Clause.HasPair(What, Dead)),
        // "was it you?"
        (Query.Guilt, s => s.Clause.HasPair(Points, You)),
        // "why are you so quiet?", but not "why are you so quiet killer?"
        (Query.Reason, s => s.Has(Why) && s.Has(Odd) && !s.Has(Kill, DidIt, Devil, Vent)),
        // "did you kill him?", but not "did you see Ida kill him?"
        (Query.Guilt, s => s.Has(You) && s.Has(Kill, DidIt, Devil, Vent, Odd) && !s.Has(Saw, Who, Maybe, Says)),
        // "are you sure?"
        (Query.Certainty, s => s.Has(Sure) && s.Clause.IsOnly(Sure, You, Is, Name)),
        // "why Ida?", "proof?"
        (Query.Reason, s => s.Has(Why, Proof, Sure)),
        // "what's wrong with Ida?"
        (Query.Reason, s => s.Has(What) && s.Has(Odd) && s.Others.Length > 0),
        // "where is the body?", "where was it?"
        (Query.Body, s => s.Has(Where) && s.Has(Dead, Found, Points)),
        // "do you trust me?", "is Ida lying?"
        (Query.Trust, IsAboutTrust),
        // "you were with me, right?"
        (Query.Company, s => s.Has(Saw, With, Near, Together) && !s.Has(Who) && IsAboutAsker(s)),
        // "who was in the kitchen?", but not "did you see anybody in the kitchen?" or "who saw Ida in the kitchen?"
        (Query.Room, s => s.Rooms.Count > 0 && s.Has(Who, Anyone, Someone) && !s.Has(You) && !IsAboutSightOfOthers(s)),
        // "who did you see?", but not "what did you see?"
        (Query.Sight, s => s.Has(Saw, Near, With) && !s.Has(Where, What)),
        // "was anybody there?"
        (Query.Sight, s => s.Clause.IsOnly(Name, Is, Anyone, There, Plain)),
        // "who did it?", "what did you see?"
        (Query.View, s => s.Has(What, Who, Anyone) && s.Has(Saw, DidIt, Kill, Devil, Odd, Points, Maybe, Vent, Knows)),
        // "where were you?", "Ida, explain"
        (Query.Place, s => s.Has(Where, Speak)),
        // "were you alone?", "did you do any tasks?"
        (Query.Place, s => s.Has(You) && s.Has(Work, Alone, Moves)),
        // "were you in the kitchen?"
        (Query.Place, s => s.Rooms.Count > 0),
        // "was it Ida?"
        (Query.View, s => s.Others.Length > 0 && s.Has(Points, DidIt, Kill, Devil, Odd)),
        // "who?"
        (Query.View, s => !s.Has(You) && s.Others.Length == 0 && s.Clause.IsOnly(Who, What, Is, Plain, Everyone, I, We)),
        // "what do you say?"
        (Query.View, s => s.Has(What) && s.Clause.HasPair(You, Says)),
        // "Ida, what is your alibi?"
        (Query.Other, s => s.Has(You) || s.Others.Length > 0),
    ];

    /// <summary>Whether the question is who has seen a player: "who saw Ida in the kitchen?"</summary>
    static bool IsAboutSightOfOthers(ResolvedClause s) => s.Has(Saw) && s.Others.Length > 0;

    /// <summary>Whether the clause is a question, with or without a question mark.</summary>
    public static bool IsQuestion(MessageClause clause)
    {
        if (IsPlea(clause)) return true;
        // "Ida, explain"
        if (clause.Has(Speak) && clause.Has(Name)) return true;
        // "Ida, garden, yes or no"
        if (clause.HasPair(Yes, Or) && clause.HasPair(Or, No)) return true;
        // "isn't it odd how quiet Ida is?"
        if (clause.Has(Hints) && clause.Has(Odd, Distrusts)) return false;
        // "no I wasn't??"
        if (IsReply(clause) && clause.Has(I) && clause.Has(Not)) return false;
        if (clause.IsAsked) return true;
        // "and where were you"
        if (clause.Has(Where) && clause.Has(You)) return true;
        // "Ida, anybody there"
        if (clause.Words.FirstOrDefault(word => word.Sense != Name)?.Sense == Anyone) return true;
        // The question may follow the names of those who are asked: "Ida, where were you"
        List<Word> afterNames = [.. clause.Words.SkipWhile(word => word.Sense is Name or And)];
        if (afterNames.Count == 0) return false;
        // "who was it", "Ida where"
        if (sQuestionWords.Contains(afterNames[0].Sense) || afterNames[^1].Sense is Why or Where) return true;
        if (afterNames.Count == 1) return false;
        if (AsksWhatWasSeen(clause)) return true;

        // The next two are questions only if no name stands before them.
        // "could it be Ida", but not "Ida could be it"
        if (clause.Words[0].Text is "could" or "would" or "might" or "was it" or "is it" or "do" or "does") return true;
        // "did anybody see her", but not "Ida had somebody with her"
        if (clause.Words is [{ Sense: Is }, { IsPerson: true }, ..]) return true;

        // "were you", "you sure"
        if (afterNames is [{ Sense: Is or Not }, { Sense: You }, ..] or [{ Sense: You }, { Sense: Sure }, ..]) return true;
        // "was she", "is that", but not "Ida got her"
        bool isSubject = (afterNames[1].IsSpecificPlayer && !afterNames[1].IsObject) || afterNames[1].Text is "this" or "that" or "it";
        return isSubject && afterNames[0] is { Sense: Is, Text: not "got" };
    }

    public static Saying[] Read(ResolvedClause s)
    {
        // "what?"
        if (s.Clause.IsOnly(What) || IsRequest(s.Clause)) return sNothing;
        return Irony(s) ?? Guess(s) ?? Proposal(s) ?? Question(s);
    }

    /// <summary>Whether the speaker asks for trust or help: "Ida, believe me", "help me, Ida".</summary>
    static bool IsPlea(MessageClause clause)
    {
        bool asksForTrust = clause.HasPair(AsksForTrust, word => word.Text == "me");
        return asksForTrust && clause.Has(Name) && clause.IsOnly(Name, I, Clean, Lies, Plain);
    }

    public static bool AsksForTrust(Word verb) => verb.Text is "believe" or "trust" or "help";

    /// <summary>Whether the clause asks for a favour that says nothing about the match: "can you wait for me?"</summary>
    static bool IsRequest(MessageClause clause)
    {
        bool asksWhetherYouCan = clause.HasPair(word => word.Text is "can" or "could", word => word.Sense is You or Everyone);
        return asksWhetherYouCan && clause.IsOnly(Name, Is, Would, Maybe, You, Everyone, I, We, Plain, Moves, SmallTalk, At);
    }

    /// <summary>Reads a question that really doubts or defends somebody, such as "why would she?" Null for any other question.</summary>
    static Saying[]? Irony(ResolvedClause s)
    {
        if (s.Talk.Partner is { } partner)
        {
            // "how did you see that?"
            if (s.Has(How) && s.Has(Saw)) return s.Say(SayingKind.Doubts, [partner], s.Rooms);
            // "didn't you say kitchen before?", unless the kitchen is where the partner last claimed to have been
            bool isOtherRoom = s.Rooms.Except(s.Talk.ToldBy(partner)).Any();
            if (s.Has(Says) && s.Has(Not) && isOtherRoom) return s.Say(SayingKind.Doubts, [partner]);
            // "are we supposed to believe that?", but not "who do we believe?"
            if (s.Has(Lies) && s.Has(We) && !s.Has(You, Who)) return s.Say(SayingKind.Doubts, [partner]);
        }
        if (!s.Has(Why)) return null;
        // "why me?"
        if (s.Has(I) && !s.Has(You) && s.Others.Length == 0) return s.SayOfMe(SayingKind.Defends);
        // "why are you lying?"
        if (s.Has(Clean, Lies)) return s.Say(SayingKind.Doubts, s.Others);
        // "why would she?"
        return s.Has(Would) && !s.Has(You) ? s.Say(SayingKind.Defends, s.Others) : null;
    }

    /// <summary>"Maybe Ida?" as the answer to somebody who wants a name; null if the question is no such answer.</summary>
    static Saying[]? Guess(ResolvedClause s)
    {
        if (!s.Talk.IsAskedForName || s.Others.Length == 0) return null;
        bool isGuess = s.Has(Maybe) && s.Clause.IsOnly(Maybe, Name, Or, Points);
        return isGuess ? s.Say(SayingKind.Suspects, s.Others) : null;
    }

    /// <summary>Questions that propose a vote: "skip?", "all on Ida?" Null if the question proposes nothing.</summary>
    static Saying[]? Proposal(ResolvedClause s)
    {
        if (AsksForInformation(s)) return null;
        if (s.Has(Skip)) return s.Say(SayingKind.Skip, whom: []);
        bool proposesVote = s.Has(Vote) && (s.Others.Length > 0 || s.Has(We));
        return proposesVote ? s.Say(SayingKind.Vote, s.Others) : null;
    }

    /// <summary>Whether the speaker really wants to know something, and so proposes nothing.</summary>
    static bool AsksForInformation(ResolvedClause s)
    {
        // "who do we vote?", "does anybody skip?"
        if (s.Has(sQuestionWords) || s.Has(Anyone, Someone, Everyone, Nobody)) return true;
        // "should we vote her or not?"
        return s.Clause.HasPair(Or, Not) || AsksWhatWasSeen(s.Clause);
    }

    /// <summary>Whether the clause asks what somebody saw, but leaves out "did you": "see anybody", "saw anything".</summary>
    static bool AsksWhatWasSeen(MessageClause clause)
    {
        List<Word> afterNames = [.. clause.Words.SkipWhile(word => word.Sense == Name)];
        return afterNames is [{ Sense: Saw }, { Sense: Anyone } or { Text: "anything" }, ..];
    }

    static Saying[] Question(ResolvedClause s)
    {
        // "why did you ring the bell?"
        bool isAboutCall = s.Has(SelfReport) || (s.Has(Rings) && s.Has(You));
        if (isAboutCall && s.Talk.Caller is { } caller) return s.Say(SayingKind.Asks, [caller]);
        // "when you found him"
        bool isAside = s.Clause.Words[0].Sense == When;
        Saying? question = isAside ? Aside(s) : MainQuestion(s);
        if (question is null) return sNothing;
        if (!InvitesToVote(s)) return [question];
        // "Ida. Otto you too?" also votes for Ida.
        return [.. s.Say(SayingKind.Vote, s.Talk.Named), question with { Query = Query.Vote }];
    }

    /// <summary>
    /// Reads a clause such as "when you found him", which only adds players and rooms to the previous question. Returns them as a question about nobody in
    /// particular. If the previous question is about nobody in particular, too, <see cref="Summary"/> merges the two. Null if there is nothing to add.
    /// </summary>
    static Saying? Aside(ResolvedClause s)
    {
        // A question for a certain player needs no addition.
        bool hasAskedOnePlayer = s.Talk.Said.LastOrDefault() is { Kind: SayingKind.Asks, Asked: not null };
        return hasAskedOnePlayer ? null : Ask(s, about: [], with: s.Affected.Concat(s.Company));
    }

    /// <summary>Reads a question that makes sense by itself. Null if it has nothing to do with the match.</summary>
    static Saying? MainQuestion(ResolvedClause s)
    {
        if (Ask(s, About(s), with: AlsoMentioned(s)) is not { } question) return null;
        // "Was Ida in the kitchen?" holds the claim that she was, in case somebody says "yes".
        return IsYesOrNo(s) ? question with { IfSo = Statements.Read(s) } : question;
    }

    /// <summary>Makes a question about some players that also mentions others. Null if it has nothing to do with the match: "can I go afk?"</summary>
    static Saying? Ask(ResolvedClause s, TablePlayer[] about, IEnumerable<TablePlayer> with)
    {
        bool isAboutNothing = about.Length == 0 && s.Affected.Length == 0 && s.Rooms.Count == 0;
        if (isAboutNothing && !AsksForInformation(s)) return null;
        // "who else is for Ida?", "was it Ida?", but not "Ida or Otto?"
        bool canBeYes = IsForSupport(s.Clause) || (IsYesOrNo(s) && !IsChoice(s.Clause));
        // Except also removes players who are mentioned twice.
        return s.MakeSaying(SayingKind.Asks, about, s.Rooms, with.Except(about)) with
        {
            Asked = AskedIn(s),
            Query = QueryOf(s),
            IsOfBody = IsNearBody(s.Clause),
            IsOffer = canBeYes,
        };
    }

    static bool IsYesOrNo(ResolvedClause s) => !s.Has(sQuestionWords);

    /// <summary>Whether the speaker has only named a player so far, and now asks another one to join: "Ida. Otto you too?"</summary>
    static bool InvitesToVote(ResolvedClause s)
    {
        bool hasOnlyNamed = s.Talk.Said.Count == 0 && s.Talk.Named.Length > 0;
        return IsToo(s.Clause) && hasOnlyNamed && !s.Talk.Named.Intersect(s.Others).Any();
    }

    /// <summary>Players who occur in the question besides those whom it is about: the victim, and those who were there too.</summary>
    static IEnumerable<TablePlayer> AlsoMentioned(ResolvedClause s)
    {
        TablePlayer[] victim = AsksForBody(s) && s.Talk.Victim is { } dead ? [dead] : [];
        // "where did you find him?" wants to know nothing about the victim.
        TablePlayer[] affected = s.Has(Found) ? [] : s.Affected;
        return affected.Concat(s.Company).Concat(victim);
    }

    /// <summary>Whether the clause is about being near the body: "who was near the body?"</summary>
    static bool IsNearBody(MessageClause clause) => clause.Words.Any(word => word.Sense == Near && word.Text.EndsWith("body", StringComparison.Ordinal));

    static bool IsToo(MessageClause clause) => clause.Words.Any(word => word.Text == "you too");

    /// <summary>What the question is about.</summary>
    static Query QueryOf(ResolvedClause s)
    {
        // "Ida?" to "who was it?"
        if (s.Talk.IsAskedForName && s.Clause.IsOnly(Name)) return Query.Guilt;
        // "I was in the garden. Ida, you too?"
        if (IsToo(s.Clause) && s.Talk.OwnMatter is { } own) return own;
        // "really, Ida?" to what she has just said
        bool isToLastSpeaker = s.Talk.Last is { Kind: not SayingKind.Asks } last && s.Others is [var named] && named == last.By;
        if (isToLastSpeaker && s.Talk.ClausesRead == 0 && s.Clause.IsOnly(Name)) return Query.Certainty;
        // "and you?"
        if (IsEcho(s.Clause)) return s.Talk.Matter ?? Query.View;
        foreach (var (query, fits) in sQueries)
            if (fits(s)) return query;
        return Query.None;
    }

    /// <summary>Whether the clause asks somebody else the same: "and you?", "what about you, Ida?", "Ida?"</summary>
    static bool IsEcho(MessageClause clause) =>
        clause.Has(You, Name) && clause.Words.All(word => word.Sense is You or Name or And or What or How || word.Text == "about");

    /// <summary>Whether the clause asks who else supports a vote: "who else is for Ida?", "Otto, you in?"</summary>
    static bool IsForSupport(MessageClause clause)
    {
        bool isForSomebody = clause.HasPair(word => word.Text == "for", word => word.IsPerson);
        if (isForSomebody) return clause.Has(Who, Anyone, You);
        return clause.Words is [.., { Sense: You }, { Text: "in" }];
    }

    /// <summary>Whether the clause asks to choose between players: "so Ida or Otto?"</summary>
    static bool IsChoice(MessageClause clause) => clause.IsOnly(Name, Or, So, Plain) && clause.HasPair(Name, Or) && clause.HasPair(Or, Name);

    /// <summary>Whether the clause asks why somebody skips: "why, Ida?", after she has said that she skips.</summary>
    static bool AsksWhySkipped(ResolvedClause s)
    {
        if (!s.Has(Why) || !s.Clause.IsOnly(Why, Name) || s.Talk.Partner is not { } asked) return false;
        return s.Others.All(who => who == asked) && s.Talk.OpinionOf(asked) is { Kind: SayingKind.Skip };
    }

    /// <summary>Whether the question is about the one who asks it: "do you believe me?"</summary>
    static bool IsAboutAsker(ResolvedClause s) => s.Clause.Words.Any(word => word is { Sense: I, IsObject: true });

    /// <summary>Whether the clause asks if somebody can be believed: "do you trust me?", "does anybody believe Ida?", "is Ida lying?"</summary>
    static bool IsAboutTrust(ResolvedClause s)
    {
        bool isQuestion = s.Clause.IsAsked || s.Clause.HasPair(Is, Name);
        if (!isQuestion || !s.Has(Clean, Lies)) return false;
        return s.Has(Lies, You, Anyone, Who) || s.Others.Length > 0 || IsAboutAsker(s);
    }

    /// <summary>The player whom the clause asks by name; null if there is none.</summary>
    public static TablePlayer? CalledIn(MessageClause clause)
    {
        // "Ida, who was near the body?", "Ida, say something"
        if (clause.Words is [{ Sense: Name, Whom: [var first] }, { Sense: Who or What or Where or Why or How or Speak }, ..]) return first;
        // "Ida, was anybody there?"
        if (IsAskedAboutOthers(clause)) return clause.Words[0].Whom[0];
        // "Ida, do you believe him?" Here, "do you believe" is a single phrase, with the sense Lies.
        if (clause.IsAsked && clause.Words is [{ Sense: Name, Whom: [var doubter] }, { Sense: Lies }, ..]) return doubter;
        // "who do you believe, Ida?"
        if (clause.IsAsked && clause.Words is [{ Sense: Who }, { Sense: Lies }, { Sense: Name, Whom: [var judge] }]) return judge;
        // "Ida, is Otto telling the truth?"
        if (clause.IsAsked && clause.Words is [{ Sense: Name, Whom: [var witness] }, { Sense: Is }, { Sense: Name }, ..]) return witness;
        // "where is the body, Ida?", "why skip, Ida?"
        bool isForLast = (clause.Has(Where) && clause.Has(Dead, Found)) || (clause.Has(Why) && clause.Has(Skip));
        if (!isForLast) return null;
        return clause.Words[^1] is { Sense: Name, Whom: [{ IsDead: false } last] } ? last : null;
    }

    /// <summary>The player who should answer; null if everybody may.</summary>
    static TablePlayer? AskedIn(ResolvedClause s)
    {
        // A bare "why?" is for the player whom the speaker has just named: "I was in the garden, Ida. Why?"
        if (s.Clause.IsOnly(Why) && s.Talk.Named is [{ IsDead: false } named]) return named;
        // "where were you?", "proof?"
        if (s.Talk.SpokenTo is not null || s.Clause.IsOnly(Why) || s.Has(You, Proof, Sure)) return s.Talk.Partner;
        // "who was it?"
        if (!IsEcho(s.Clause) && !IsPlea(s.Clause)) return null;
        // "Ida?", "Ida, believe me"
        return s.Others is [var only] ? only : null;
    }

    /// <summary>Whether the named player is asked about others: "Ida, was anybody there?"</summary>
    static bool IsAskedAboutOthers(MessageClause clause) => clause.Words is [{ Sense: Name, Whom.Length: 1 }, { Sense: Is }, { Sense: Anyone or Someone }, ..];

    /// <summary>Whether the question asks for the place of the body: "where?", "where's the body?"</summary>
    static bool AsksForBody(ResolvedClause s) => s.Has(Where) && s.Clause.IsOnly(Where, Is, Dead, Found);

    /// <summary>Players whom the question is about, preferably others than the one who is asked.</summary>
    static TablePlayer[] About(ResolvedClause s)
    {
        if (IsAskedAboutOthers(s.Clause)) return [];
        // "where did you find him?" is about the finder
        if (s.Has(Found) && s.Has(You) && (s.Talk.SpokenTo ?? s.Talk.Caller) is { } finder) return [finder];
        // "Ida, where was Otto?" is about him, "Ida, where were you?" about her.
        TablePlayer[] third = [.. s.Others.Where(who => who != s.Talk.Partner)];
        if (third.Length > 0) return third;
        if (s.Others.Length > 0) return s.Others;
        // "proof?", "alone?", "why?", "with who?"
        bool isAboutPartner = s.Has(Proof, Sure) || s.Clause.IsOnly(Alone) || s.Clause.IsOnly(Why) || s.Clause.IsOnly(With, Who);
        if (isAboutPartner && s.Talk.Partner is { } partner) return [partner];
        // "who was the last one to see Ida?"
        if (s.Affected.Length > 0 && !s.Has(Found)) return s.Affected;
        // "did you do any tasks?"
        if (s.Has(You) && s.Talk.Partner is { } asked) return [asked];
        // "who was with Ida?"
        return [.. s.Company.Where(who => who != s.Talk.Speaker)];
    }

    /// <summary>Whether the clause is a mere answer: "yes", "yes he was", "no she didn't".</summary>
    public static bool IsReply(MessageClause clause) =>
        clause.Has(Yes, No, Not, Certain, Sure)
        && clause.IsOnly(Yes, No, Is, Not, He, I, Points, Certain, Sure, There);

    /// <summary>Returns what the speaker claims by answering a question with "yes" or "no".</summary>
    public static Saying[] Reply(Saying asked, ResolvedClause s)
    {
        TablePlayer speaker = s.Talk.Speaker;
        bool isNo = s.Has(No, Not);
        if (!isNo) return [.. asked.IfSo.Select(claim => Affirm(claim, speaker))];
        // "Why Ida? Never." clears her, although the speaker's own question holds no claim that could be denied.
        bool isOwnQuestion = asked.By == speaker;
        if (isOwnQuestion && asked.IfSo.Length == 0) return s.Say(SayingKind.Defends, asked.Whom);
        return [.. asked.IfSo.Select(claim => Deny(claim, speaker)).OfType<Saying>()];
    }

    /// <summary>
    /// Returns what the speaker claims by answering "yes" to a question with this claim. A speaker who was with the others defends them. A speaker who was
    /// seen in a room admits having been there.
    /// </summary>
    static Saying Affirm(Saying claim, TablePlayer speaker)
    {
        SayingKind kind = claim.Kind switch
        {
            SayingKind.Saw when claim.With.Contains(speaker) => SayingKind.Defends,
            SayingKind.Saw when claim.Whom.Contains(speaker) => SayingKind.Answers,
            SayingKind.Answers when !claim.Whom.Contains(speaker) => SayingKind.Defends,
            _ => claim.Kind,
        };
        return claim with { By = speaker, Kind = kind };
    }

    /// <summary>Returns what the speaker claims by answering "no" to a question with this claim; null if that claims nothing.</summary>
    static Saying? Deny(Saying claim, TablePlayer speaker) => claim.Kind switch
    {
        SayingKind.Accuses or SayingKind.Suspects => claim with { By = speaker, Kind = SayingKind.Defends },
        // Without a room, "no" only means that the speaker hasn't met that player.
        SayingKind.Saw when claim.Rooms.Length > 0 && !claim.Whom.Contains(speaker) => claim with { By = speaker, Kind = SayingKind.Contradicts },
        _ => null,
    };
}
