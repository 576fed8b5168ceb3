using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Interprets what somebody says about others or themselves. Each reading knows one kind of sentence, and the first one that fits counts.</summary>
static class Statements
{
    static readonly Saying[] sNothing = [];

    /// <summary>Words that turn a name into a vote: "Ida for me".</summary>
    static readonly string[] sVoteEndings = ["for me", "like last time", "like i said", "as i said", "then"];

    /// <summary>Each returns null if it doesn't fit the clause, and an empty array if the clause claims nothing.</summary>
    static readonly Func<ResolvedClause, Saying[]?>[] sReadings =
    [
        .. Replies.Readings, Choice, Waiver, Sparing, Ballot, Proposal, Doubting, Quote, Accusation, Vouching, Suspicion, Defence,
        .. Whereabouts.Readings, Naming,
    ];

    public static Saying[] Read(ResolvedClause s)
    {
        foreach (var reading in sReadings)
            if (reading(s) is { } said) return said;
        return sNothing;
    }

    /// <summary>A vote by name alone.</summary>
    static Saying[]? Choice(ResolvedClause s)
    {
        // "Ida, not Otto", "vote Ida not Otto"
        if (s.Clause.IsOnly(Name, Vote, Not) && s.Clause.Words is [.., { Sense: Name } wanted, { Text: "not" }, { Sense: Name } spared])
        {
            Saying[] vote = s.Say(SayingKind.Vote, s.Talk.Meant(s.Clause, [wanted]));
            Saying[] defence = s.Say(SayingKind.Defends, s.Talk.Meant(s.Clause, [spared]));
            return [.. vote, .. defence];
        }
        // "Ida for me"
        bool endsAsVote = s.Clause.Words is [{ Sense: Name }, var ending] && sVoteEndings.Contains(ending.Text);
        return endsAsVote ? s.Say(SayingKind.Vote, s.Others) : null;
    }

    /// <summary>An intention to skip the vote, or not to: "I skip", "don't skip".</summary>
    static Saying[]? Waiver(ResolvedClause s)
    {
        if (!s.Has(Skip)) return null;
        bool isAgainst = IsWarning(s) || s.Clause.HasPair(Not, Skip);
        // "Don't skip" is a request to vote, but for nobody in particular.
        return s.Say(isAgainst ? SayingKind.Vote : SayingKind.Skip, whom: []);
    }

    /// <summary>Whether the speaker warns against skipping: "if we skip we lose", but not "if nobody minds I'd skip".</summary>
    static bool IsWarning(ResolvedClause s)
    {
        // "skip if you want to"
        if (!s.Has(If) || s.Has(Plan)) return false;
        IEnumerable<Word> fromIfToSkip = s.Clause.Words.SkipWhile(word => word.Sense != If).TakeWhile(word => word.Sense != Skip);
        // If two persons are named before "skip", the later one is the subject of the main clause, like "I" in "if nobody minds I'd skip".
        bool isSkipInMainClause = fromIfToSkip.Count(word => word.IsPerson) > 1;
        return !isSkipInMainClause;
    }

    /// <summary>A request to spare somebody: "leave Ida alone".</summary>
    static Saying[]? Sparing(ResolvedClause s)
    {
        if (s.Clause.Words.FirstOrDefault(word => word.Sense == Spare) is not { } spares) return null;
        // "I saw Otto leave Ida in the kitchen"
        bool isAboutLeaving = spares.Text == "leave" && !s.Has(Alone, Out);
        if (isAboutLeaving) return null;
        Word? spared = s.Clause.Words.SkipWhile(word => word != spares).FirstOrDefault(word => word.IsPerson);
        return spared is null ? null : s.Say(SayingKind.Defends, s.Talk.Meant(s.Clause, [spared]));
    }

    /// <summary>A request to vote for somebody, or not to: "vote Ida", "Ida has to go", "don't vote Ida".</summary>
    static Saying[]? Ballot(ResolvedClause s)
    {
        if (s.Others.Length > 0 && IsSentOut(s.Clause)) return s.Say(SayingKind.Vote, s.Others);
        // "I vote for pizza"
        if (!s.Has(Vote) || s.Clause.HasPair(Vote, SmallTalk)) return null;
        // "Ida voted Otto" tells of her vote, not of the speaker's.
        IEnumerable<Word> fromFirstPlayer = s.Clause.Words.SkipWhile(word => word.Sense is not (Name or He));
        if (fromFirstPlayer.Any(word => word.Text is "votes" or "voted")) return sNothing;
        // "vote me out and you lose"
        if (s.Clause.Subjects is [{ IsObject: true, Sense: I }, ..]) return s.SayOfMe(SayingKind.Defends);
        if (!IsAgainstVote(s)) return s.Say(SayingKind.Vote, s.Others);
        // "don't vote"
        if (s.Others.Length == 0) return s.Say(SayingKind.Skip, whom: []);
        // "don't vote Ida"
        return s.Say(SayingKind.Defends, s.Others);
    }

    /// <summary>Whether the speaker is against a vote.</summary>
    static bool IsAgainstVote(ResolvedClause s)
    {
        bool isDenied = s.Denies(Vote);
        // "don't vote Ida"
        if (!s.Has(If)) return isDenied;
        // "if we vote Ida we lose", but not "if we don't vote Ida we lose"
        return !isDenied && s.Clause.Words.Any(word => word.Text == "lose");
    }

    /// <summary>Whether somebody should be voted out: "Ida has to go", but not "Ida has to go to bed".</summary>
    static bool IsSentOut(MessageClause clause)
    {
        // "I saw Ida knock Otto out"
        if (clause.Has(Kill)) return false;
        int at = clause.Words.ToList().FindIndex(word => word.Sense == Out);
        if (at <= 0) return false;
        // "Otto wants me out"
        Word who = clause.Words[at - 1];
        if (!who.IsPerson || who.Text == "me") return false;
        return clause.Words.ElementAtOrDefault(at + 1)?.Sense is not (At or Plain or Work or SmallTalk);
    }

    /// <summary>A plan for what to do next, which claims nothing: "let's split up", but not "let's keep an eye on Ida".</summary>
    static Saying[]? Proposal(ResolvedClause s) => s.Has(Plan) && !s.Has(Distrusts) ? sNothing : null;

    /// <summary>Whether the speaker says that the addressed player can't have seen something: "you can't have seen Ida".</summary>
    static bool DeniesSight(ResolvedClause s)
    {
        bool isAboutYourSight = s.Has(Saw) && s.Clause.Sources is [{ Sense: You }];
        return isAboutYourSight && s.Clause.Words.Any(word => word.Text is "cant" or "couldnt");
    }

    /// <summary>A statement that somebody lies: "Ida lies", "that's a lie", "you can't have seen Ida".</summary>
    static Saying[]? Doubting(ResolvedClause s)
    {
        if (DeniesSight(s) && s.Talk.Partner is { } witness) return s.Say(SayingKind.Doubts, [witness]);
        if (!s.Has(Lies)) return null;
        TablePlayer[] liars = s.Others.Length > 0 ? s.Others : s.Sources;
        if (liars.Length > 0) return s.Say(SayingKind.Doubts, liars, s.Rooms);
        // "I can't believe it" isn't about the speaker.
        bool isAboutMe = s.IsMe && !s.Clause.Words.Any(IsDisbelief);
        // "I never lie" defends the speaker only after an accusation, which Reader checks.
        if (isAboutMe && s.Has(Not)) return sNothing;
        // "somebody tried to frame me"
        if (isAboutMe) return s.SayOfMe(SayingKind.Defends);
        // "the clock lies"
        IEnumerable<Word> beforeLie = s.Clause.Words.TakeWhile(word => word.Sense != Lies);
        bool isAboutThing = beforeLie.Any(word => word.Sense == Plain && word.Text is not ("that" or "this" or "it"));
        if (isAboutThing || s.Talk.Partner is not { } partner) return sNothing;
        // "that's a lie"
        return s.Say(SayingKind.Doubts, [partner], s.Rooms);
    }

    /// <summary>Whether the word expresses disbelief, such as "can't believe".</summary>
    static bool IsDisbelief(Word word) => word.Sense == Lies && word.Text.Split(' ').Any(part => part is "dont" or "cant");

    /// <summary>Somebody's own words, held against them: "you said kitchen before", "only Ida says that".</summary>
    static Saying[]? Quote(ResolvedClause s)
    {
        // "You say it's me" is about the speaker.
        if (!s.Has(Says) || s.Clause.HasPair(Points, I)) return null;
        bool isAboutPartner = s.Clause.Sources.Exists(word => word.Sense == You);
        return isAboutPartner && s.Talk.Partner is { } partner ? QuoteOfPartner(s, partner) : QuoteOfOther(s);
    }

    /// <summary>What the speaker says about the words of the addressed player: "you said kitchen before".</summary>
    static Saying[] QuoteOfPartner(ResolvedClause s, TablePlayer partner)
    {
        if (s.Rooms.Count > 0)
        {
            // A player who only repeats the partner's claim doubts nothing.
            string[] told = s.Talk.ToldBy(partner);
            return s.Rooms.ToHashSet().SetEquals(told) ? sNothing : s.Say(SayingKind.Contradicts, [partner], told);
        }
        // "You said we were together" and "you said you were with Otto" ask whether that still holds.
        if (s.IsWithMe || s.Company.Length > 0)
        {
            Query stillSo = s.IsWithMe ? Query.Company : Query.Certainty;
            return [s.MakeSaying(SayingKind.Asks, [partner], with: s.Company) with { Asked = partner, Query = stillSo }];
        }
        // "you said it was Otto"
        return s.Others.Except([partner]).Any() ? s.Say(SayingKind.Doubts, [partner]) : sNothing;
    }

    /// <summary>What the speaker says about the words of a third player: "only Ida says that". Null if the clause isn't about such words.</summary>
    static Saying[]? QuoteOfOther(ResolvedClause s)
    {
        if (s.Sources.Length == 0) return null;
        if (s.Has(Only)) return s.Say(SayingKind.Doubts, s.Sources);
        // "Ida said Otto was in the kitchen" is about him.
        if (s.Others.Length > 0 || s.Rooms.Count == 0) return null;
        // "Ida said kitchen" only repeats her words, "Ida said kitchen and garden" doubts her.
        return s.Rooms.Count > 1 ? s.Say(SayingKind.Doubts, s.Sources) : sNothing;
    }

    /// <summary>A statement about who did it, or who didn't: "it was Ida", "Ida killed him", "Ida would never kill".</summary>
    static Saying[]? Accusation(ResolvedClause s)
    {
        if (s.Has(SelfReport)) return SelfReported(s);
        if (!IsAboutCrime(s.Clause)) return null;
        if (RepeatsOpinion(s.Clause)) return sNothing;
        if (s.Others.Length > 0)
        {
            bool isAboutMe = s.Clause.HasPair(Points, I);
            if (!isAboutMe) return AccusationOfOthers(s);
            // "They think it's me" is the speaker's defence against those who do.
            return s.Talk.IsBlamed(s.Talk.Speaker) ? s.SayOfMe(SayingKind.Defends) : sNothing;
        }
        if (s.IsMe) return OwnGuilt(s);
        // "he was killed in the kitchen"
        return s.Rooms.Count > 0 ? s.Say(SayingKind.Saw, whom: [], s.Rooms, s.Victims) : sNothing;
    }

    /// <summary>Whether the clause tells what somebody else thinks, which isn't the speaker's claim: "Otto thinks it's Ida".</summary>
    static bool RepeatsOpinion(MessageClause clause)
    {
        if (clause.Sources is not [{ Sense: Name or You }]) return false;
        // HasPair can't find this, since it skips "think" as a word that only tells how sure somebody is.
        return clause.Words.Zip(clause.Words.Skip(1)).Any(pair => pair is { First.Text: "think", Second.Sense: Points });
    }

    /// <summary>
    /// What the speaker says about their own guilt. "I did it" is never a confession: a speaker who is blamed means it ironically, and anybody else is
    /// joking.
    /// </summary>
    static Saying[] OwnGuilt(ResolvedClause s)
    {
        bool isDefence = IsDenied(s) || s.Talk.IsBlamed(s.Talk.Speaker);
        return isDefence ? s.SayOfMe(SayingKind.Defends, s.Rooms, s.Victims) : sNothing;
    }

    /// <summary>A statement that other players did it, or didn't: "it was Ida", "Ida would never kill".</summary>
    static Saying[] AccusationOfOthers(ResolvedClause s)
    {
        // "could be Ida, could be anyone"
        if (s.Has(Maybe) && s.Has(Anyone, Everyone)) return sNothing;
        bool isDenied = IsDenied(s);
        if (s.Has(If)) return Supposition(s, isDenied);
        // "Ida, don't kill me"
        if (s.Has(Kill) && s.Clause.Words.Any(word => word.Text == "dont")) return sNothing;
        // "Ida could have killed me" defends her, since the speaker is still alive.
        bool hasSparedMe = s.Has(Kill) && s.Affected.Contains(s.Talk.Speaker);
        if (isDenied || hasSparedMe) return s.Say(SayingKind.Defends, s.Others, s.Rooms);
        return s.Say(IsGuess(s) ? SayingKind.Suspects : SayingKind.Accuses, s.Others, s.Rooms, s.Victims);
    }

    /// <summary>Whether the clause denies a crime.</summary>
    static bool IsDenied(ResolvedClause s)
    {
        // "it isn't Ida", "Ida would never kill"
        if (s.Denies(Kill, Vent, Devil, DidIt, Points) || s.Clause.HasPair(Clean, Kill)) return true;
        // "not Ida"
        return s.Clause.HasPair(word => word.Sense == Not, word => word.IsPerson);
    }

    /// <summary>Whether the speaker isn't sure.</summary>
    static bool IsGuess(ResolvedClause s)
    {
        // "maybe it's Ida"
        if (s.Has(Maybe, Would)) return true;
        // "I believe it was Ida"
        if (s.Clause.HasPair(word => word.Text == "i believe", word => word.Sense == Points)) return true;
        // "it was Ida or Otto"
        if (s.Clause.HasPair(word => word.Sense == Or, word => word.Sense is Name or Points)) return true;
        // "Otto says it was Ida"
        return s.Clause.Sources.Exists(word => word.Sense is Name or He);
    }

    /// <summary>Whether the clause is about who did it.</summary>
    public static bool IsAboutCrime(MessageClause clause)
    {
        // "Ida killed him"
        if (clause.Has(Kill, Vent, Devil, DidIt)) return true;
        // "it was Ida", "not Ida"
        if (clause.HasPair(IsNaming, word => word.IsSpecificPlayer && word.Text != "i")) return true;
        // "Ida got Otto", if he is dead
        return clause.HasPair(word => word.Text == "got", word => word.Whom is [{ IsDead: true }]);
    }

    /// <summary>Whether the word calls the person after it the culprit, or innocent.</summary>
    static bool IsNaming(Word word)
    {
        // "it was Ida"
        if (word.Sense == Points) return true;
        // "not Ida", "it wasn't Ida", but not "I didn't, Ida did"
        return word.Sense == Not && word.Text is not ("dont" or "doesnt" or "didnt" or "wont" or "havent" or "hasnt");
    }

    /// <summary>A claim that the killer has reported the body: "Ida self reported". A mere "self report" means the player who has called the meeting.</summary>
    static Saying[] SelfReported(ResolvedClause s)
    {
        if (s.Others.Length > 0) return s.Say(SayingKind.Accuses, s.Others);
        return s.Talk.Caller is { } caller && caller != s.Talk.Speaker ? s.Say(SayingKind.Accuses, [caller]) : sNothing;
    }

    /// <summary>A statement with "if" about who did it.</summary>
    static Saying[] Supposition(ResolvedClause s, bool isDenied)
    {
        // "if it isn't Ida it's Otto" suspects both.
        if (isDenied && s.Others.Length > 1) return s.Say(SayingKind.Suspects, s.Others, s.Rooms);
        // "if it was Ida I would be dead" defends her.
        if (!isDenied && s.Has(Would)) return s.Say(SayingKind.Defends, s.Others, s.Rooms);
        // "if it isn't Ida we lose"
        return sNothing;
    }

    /// <summary>A statement that somebody can be a witness.</summary>
    static Saying[]? Vouching(ResolvedClause s)
    {
        if (!s.Has(Vouch)) return null;
        // "I can vouch for her"
        if (s.Others.Length > 0) return s.Say(SayingKind.Defends, s.Others, s.Rooms, s.Company);
        // "she can vouch for me"
        TablePlayer[] witnesses = [.. s.Sources, .. s.Company.Where(who => who != s.Talk.Speaker)];
        if (witnesses.Length == 0) return sNothing;
        return s.SayOfMe(KindOfAlibi(s), s.Rooms, witnesses);
    }

    /// <summary>A statement that somebody may have done it: "I have my eye on Ida", "Ida is so quiet", "Ida stood over the body".</summary>
    static Saying[]? Suspicion(ResolvedClause s)
    {
        if (s.Has(Distrusts) && s.Others.Length > 0) return s.Say(SayingKind.Suspects, s.Others, s.Rooms);
        // "Ida ran to the basement to fix it" is harmless.
        bool isErrand = s.Clause.HasPair(word => word.Text == "to", word => word.Sense is Work or Found or Rings || word.Text == "help");
        bool isOdd = s.Has(Odd) || (s.Has(Fled) && !isErrand);
        if (!isOdd && !IsNearBody(s)) return null;
        // "Ida and I came out of the kitchen together"
        if (s.Others.Length == 0 || s.IsMe || s.IsWithMe) return null;
        // "Ida wasn't near the body"
        bool isDenied = s.Denies(Odd, Fled, Near);
        return s.Say(isDenied ? SayingKind.Defends : SayingKind.Suspects, s.Others, s.Rooms, s.Victims);
    }

    /// <summary>Whether somebody was near the body: "Ida stood over the body".</summary>
    static bool IsNearBody(ResolvedClause s)
    {
        if (!s.Has(Near) || s.Rooms.Count > 0) return false;
        // Without a subject, the living players in the clause are the suspects: "found Ida near the body".
        if (s.Clause.Subjects.Count == 0) return true;
        // "Ida was near Otto" is harmless as long as he is alive.
        bool isNearLivingPlayer = s.Bystanders.Except(s.Others).Any();
        return !isNearLivingPlayer;
    }

    /// <summary>A statement that somebody is innocent, or isn't: "Ida is clean", "I'm innocent", "Ida isn't innocent".</summary>
    static Saying[]? Defence(ResolvedClause s)
    {
        if (!s.Has(Clean)) return null;
        // "nobody is innocent"
        if (s.Has(Nobody)) return sNothing;
        bool isDenied = s.Denies(Clean);
        if (s.Others.Length > 0) return s.Say(isDenied ? SayingKind.Suspects : SayingKind.Defends, s.Others, s.Rooms, s.Company);
        if (!s.IsMe || isDenied) return null;
        // "I swear we are clean"
        if (s.Has(We)) return s.Say(SayingKind.Defends, [.. s.Talk.Named, s.Talk.Speaker]);
        return s.SayOfMe(KindOfAlibi(s), s.Rooms, s.Company);
    }

    /// <summary>The kind of what speakers say in their own defence. If they name a room, they also tell where they were.</summary>
    static SayingKind KindOfAlibi(ResolvedClause s) => s.Rooms.Count > 0 ? SayingKind.Answers : SayingKind.Defends;

    /// <summary>A mere name.</summary>
    static Saying[]? Naming(ResolvedClause s)
    {
        if (s.Others.Length == 0) return null;
        // "no, Ida"
        if (s.Has(No) && s.Clause.IsOnly(Name, No)) return s.Say(SayingKind.Defends, s.Others);
        // "Ida or Otto"
        if (s.Others.Length > 1 && s.Clause.HasPair(Name, Or)) return s.Say(SayingKind.Suspects, s.Others);
        // "Ida, if you ask me"
        bool isGuess = s.Talk.IsAskedForName && s.Clause.Words is [{ Sense: Name }, { Sense: Plain or Maybe }];
        if (isGuess) return s.Say(SayingKind.Suspects, s.Others);
        // "Ida!" to "who was it?"
        bool isAnswer = s.Talk.IsAskedForName && s.Clause.IsOnly(Name, And, He);
        // "definitely Ida"
        bool isCertain = s.Has(Certain);
        return isAnswer || isCertain ? s.Say(SayingKind.Accuses, s.Others) : null;
    }
}
