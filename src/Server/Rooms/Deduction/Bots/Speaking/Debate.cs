using Maps;
using Protocol.Rooms;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>The bots' side of the discussion at a meeting: decides which of them speaks when, and who answers whom.</summary>
sealed class Debate(MysteryBots crew, Gossip gossip)
{
    readonly Lines mLines = new(crew.Match.Room.World.Content, crew.Match.Chance);

    /// <summary>Bots that still have a turn to speak of their own accord.</summary>
    readonly List<Guest> mTurns = [];

    /// <summary>When a bot last said something.</summary>
    DateTimeOffset mLastLine;

    /// <summary>What each bot has said last, and when.</summary>
    readonly Dictionary<Suspect, (DateTimeOffset At, Claim Claim)> mLastClaims = [];

    /// <summary>Number of answers and comments that bots are about to give. As long as there are any, no bot takes its turn.</summary>
    int mAnswersDue;
    bool mHasTriedToAskForVote;

    /// <summary>Time at which each player last asked each question.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Kind, Suspect? Whom, Suspect? With, string Room), DateTimeOffset> mQuestions = [];

    /// <summary>
    /// For each speaker and kind of question, the time up to which all such questions to the speaker count as answered. It is usually the time of the speaker's
    /// last answer.
    /// </summary>
    readonly Dictionary<(Suspect By, ClaimKind Question), DateTimeOffset> mAnsweredUntil = [];

    /// <summary>Players who were already asked what they say to an accusation.</summary>
    readonly HashSet<Suspect> mChallenged = [];

    /// <summary>How often each bot has defended itself.</summary>
    readonly Dictionary<Suspect, int> mDefences = [];

    MysteryMatch Match => crew.Match;
    BotRules.TalkRules Rules => crew.Rules.Talk;

    /// <summary>True while bots may speak: during the discussion, and in the vote until half a second before its end.</summary>
    bool IsTalking => !Match.HasEnded && (Match.Room.Status == GameStatus.MEETING_DISCUSSION || (IsVoting && SecondsLeft > 0.5));
    bool IsVoting => Match.Room.Status == GameStatus.MEETING_VOTING;
    double SecondsLeft => Match.Room.Timers.Left(TimerType.STATUS_CHANGE_IN, Match.Now);

    /// <summary>A player who hasn't voted yet; null if there is none.</summary>
    Suspect? UndecidedPlayer => Match.Living.FirstOrDefault(s => !s.IsBot && s.IsThere && s.Vote.Length == 0);

    /// <summary>Bots that may ask something, beginning with those that have been silent longest. Those that have caught a devil have nothing to ask.</summary>
    IEnumerable<Guest> Questioners => crew.Alive.Where(bot => !bot.Memory.Caught.Any())
        .OrderByDescending(bot => SecondsSilent(bot.Me)).ThenBy(_ => Match.Chance.Next());
    double RandomPause => Match.Chance.Between(Rules.Every);
    double AveragePause => (Rules.Every[0] + Rules.Every[1]) / 2;

    /// <summary>Seconds in which two messages are written on average.</summary>
    double TimeForTwoMessages => 2 * AveragePause;

    public void Begin()
    {
        mLines.Begin();
        mTurns.Clear();
        mLastClaims.Clear();
        mQuestions.Clear();
        mAnsweredUntil.Clear();
        mDefences.Clear();
        mChallenged.Clear();
        mAnswersDue = 0;
        mHasTriedToAskForVote = false;
    }

    /// <summary>Opens the discussion. The bot that has called the meeting speaks first, then those that have caught a devil.</summary>
    public void Open()
    {
        mTurns.AddRange(crew.Alive
            .OrderByDescending(bot => bot.Me == Match.Meeting.CalledBy)
            .ThenByDescending(bot => bot.Memory.Caught.Any())
            .ThenBy(_ => Match.Chance.Next()));
        double firstPause = 1 + Match.Chance.NextDouble();
        double firstTurn = firstPause;
        // If a player has called the meeting, everybody wants to know why.
        if (Match.Meeting.CalledBy is { IsBot: false } caller)
        {
            Ask(ClaimKind.AsksWhat, caller, firstPause);
            firstTurn = firstPause + RandomPause;
        }
        After(firstTurn, GoOn);
        if (gossip.LastWords is { } words) After(firstPause + 2 * RandomPause, () => Recall(words));
    }

    /// <summary>Lets a bot point out that the victim had wanted somebody out at the last meeting.</summary>
    void Recall(Claim words)
    {
        Guest? speaker = crew.Alive.Where(bot => bot.Me != words.Whom && !bot.Me.IsDevil).MinBy(_ => Match.Chance.Next());
        if (speaker is null) return;
        // "Otto wanted Ida out at the last meeting, and now Otto is dead." `Where` is cleared, since it would otherwise be the place of Otto's body.
        Say(new Claim(speaker.Me, ClaimKind.Recalls, Whom: words.Whom, With: words.By) { Where = [] });
    }

    /// <summary>Picks the next bot that has something to tell, and lets it speak. Goes on until all have had their turn.</summary>
    void GoOn()
    {
        if (!IsTalking) return;
        while (mAnswersDue == 0 && mTurns.Find(MaySpeak) is { } next)
        {
            mTurns.Remove(next);
            bool hasSpoken = TakeTurn(next);
            if (hasSpoken) break;
        }
        if (mTurns.Count > 0 || mAnswersDue > 0) After(RandomPause, GoOn);
        else After(Rules.Silence, AskOn);
    }

    /// <summary>Lets a bot say what it has to tell. Returns false if there is nothing.</summary>
    bool TakeTurn(Guest bot)
    {
        if (!bot.Me.IsPlaying || bot.Me.Vote.Length > 0) return false;
        if (bot.Stance.Testify() is not { } claim) return false;
        bool isSaid = Say(claim);
        // First the bot tells where the body lay, and then, in another turn, what else it has to say.
        if (isSaid && claim.Kind == ClaimKind.Found) mTurns.Insert(0, bot);
        return isSaid;
    }

    /// <summary>Whether the bot has been silent for long enough to speak again. A bot that has reported the body needn't wait.</summary>
    bool MaySpeak(Guest bot) => gossip.FoundBy(bot.Me) is not null || SecondsSilent(bot.Me) >= Rules.Rest;

    /// <summary>Keeps the discussion going as long as a player hasn't voted, although the bots have nothing more to tell.</summary>
    void AskOn()
    {
        if (!IsTalking || UndecidedPlayer is not { } player) return;
        // There must be time for an answer.
        if (IsVoting && SecondsLeft < Rules.Rest) return;
        double secondsToWait = Rules.Silence - (Match.Now - mLastLine).TotalSeconds;
        if (secondsToWait > 0)
        {
            After(Math.Max(1, secondsToWait), AskOn);
            return;
        }
        BreakSilence(player);
        // If no bot could say anything, AskOn tries again after this second. Otherwise, AskOn waits for the next silence.
        After(seconds: 1, AskOn);
    }

    /// <summary>Lets a bot ask or propose something, and another one answer.</summary>
    void BreakSilence(Suspect undecided)
    {
        Claim? words = null;
        bool hasNamedSomebody = gossip.NamedBy(undecided) is { IsPlaying: true };
        if (!hasNamedSomebody && !mHasTriedToAskForVote)
        {
            // There is only one attempt in a meeting, even if no bot wants to ask.
            mHasTriedToAskForVote = true;
            words = QuestionForVote(undecided);
        }
        words ??= AskForReason() ?? Propose();
        if (words is null) return;
        bool isSaid = Say(words);
        if (!isSaid || !words.IsQuestion) return;
        if (words.Whom is null) AnswerForAllLater(words);
        else if (crew.LivingBot(words.Whom) is { } asked) HurryAnswer(asked, words);
        // "Otto, why Ida?"
        if (words.Kind == ClaimKind.AsksWhy) After(TimeForTwoMessages, () => Conclude(words.By, accused: words.With!));
    }

    /// <summary>
    /// Lets a bot answer sooner on average. <see cref="Say"/> already makes it answer after a random pause, and this starts a second one. The bot answers
    /// after the shorter pause, and <see cref="ReplyLater"/> drops the other answer.
    /// </summary>
    void HurryAnswer(Guest asked, Claim question) => AnswerLater(asked, question);

    /// <summary>A bot's question "who gets your vote?" to the player. If nobody is blamed yet, an undecided bot asks everybody. Null if no bot asks.</summary>
    Claim? QuestionForVote(Suspect player)
    {
        // A bot that wants the player out asks them nothing.
        List<Guest> bots = [.. Questioners.Where(bot => bot.Me.Vote.Length == 0 && bot.Stance.Vote != player.Id)];
        Guest? undecided = bots.Find(bot => bot.Stance.Case() is null);
        // "Who gets your vote?"
        if (undecided is not null && gossip.MostBlamed is null) return new Claim(undecided.Me, ClaimKind.AsksVote);
        // "Ida, who gets your vote?"
        Guest? curious = undecided ?? bots.FirstOrDefault();
        return curious is null ? null : new Claim(curious.Me, ClaimKind.AsksVote, player);
    }

    /// <summary>A bot's question "why Ida?" to another bot that is against her; null if there is nothing to ask.</summary>
    Claim? AskForReason()
    {
        List<Guest> bots = [.. crew.Alive.OrderBy(_ => Match.Chance.Next())];
        foreach (Guest accuser in bots)
        {
            if (gossip.NamedBy(accuser.Me) is not { IsPlaying: true } named) continue;
            bool isStillAgainstThem = accuser.Stance.Vote == named.Id;
            if (!isStillAgainstThem) continue;
            // If there is an eyewitness, nobody needs more reasons.
            if (gossip.EyewitnessAgainst(named) is not null) continue;
            // A bot that has blamed the same player has no need to ask.
            Guest? curious = Questioners.Where(bot => bot != accuser && bot.Me != named && !gossip.HasNamed(bot.Me, named))
                .FirstOrDefault(bot => SecondsSilent(bot.Me) >= Rules.Rest);
            if (curious is null) continue;
            Claim why = new(curious.Me, ClaimKind.AsksWhy, Whom: accuser.Me, With: named);
            if (!gossip.IsOld(why)) return why;
        }
        return null;
    }

    /// <summary>Lets the bot that has asked for a reason say what it thinks of the answer.</summary>
    void Conclude(Suspect curious, Suspect accused)
    {
        if (crew.LivingBot(curious) is not { } bot) return;
        string vote = bot.Stance.Vote;
        if (vote == Meeting.kSkip && !gossip.HasWaived(curious)) Waive(curious, accused);
        bool isConvinced = vote == accused.Id && !gossip.Contradicts(curious, vote);
        // "Ida for me, too."
        if (isConvinced && !gossip.HasNamed(curious, accused)) Say(new Claim(curious, ClaimKind.Votes, accused) { Wording = Wording.Joins });
    }

    /// <summary>Lets a bot say that it skips, unless there are several witnesses against the accused.</summary>
    void Waive(Suspect sceptic, Suspect accused)
    {
        int witnesses = gossip.WitnessesAgainst(accused);
        if (witnesses > 1) return;
        // "Nobody else saw it, so I skip" or, without any witness, "that's only a guess, so I skip".
        Say(new Claim(sceptic, ClaimKind.OneWord, accused) { Wording = witnesses == 0 ? Wording.Thin : null });
    }

    /// <summary>A bot's proposal to skip the vote, or its question "who gets your vote?" to another bot; null if there is nothing to say.</summary>
    Claim? Propose()
    {
        List<Guest> bots = [.. crew.Alive.Where(bot => SecondsSilent(bot.Me) >= Rules.Rest).OrderBy(_ => Match.Chance.Next())];
        if (!gossip.HasProposedToSkip)
        {
            Guest? doubter = bots.Find(bot => bot.Stance.Vote == Meeting.kSkip && !gossip.HasWaived(bot.Me));
            // "I'd skip this one."
            if (doubter is not null) return new Claim(doubter.Me, ClaimKind.Skips) { Wording = Wording.Proposes };
        }
        if (gossip.Polls >= Rules.Polls) return null;
        // "Ida, who gets your vote?", to a bot that hasn't said so yet.
        Guest? silent = bots.Find(bot => bot.Me.Vote.Length == 0 && !gossip.HasWaived(bot.Me) && gossip.NamedBy(bot.Me) is null);
        Guest? curious = Questioners.FirstOrDefault(bot => bot != silent && SecondsSilent(bot.Me) >= Rules.Rest);
        if (silent is null || curious is null) return null;
        return new Claim(curious.Me, ClaimKind.AsksVote, silent.Me);
    }

    /// <summary>Calls an action that lets a bot speak or vote, as soon as there has been a short pause since the last message of any bot.</summary>
    /// <param name="restingBot">The bot that speaks, if it must also rest from its own last message; otherwise null.</param>
    public void WhenQuiet(Action speak, Suspect? restingBot) => After(seconds: 0, speak, restingBot);

    /// <summary>Calls an action after some seconds, so that a bot can speak. If a bot has just said something by then, waits longer.</summary>
    /// <param name="restingBot">See <see cref="WhenQuiet"/>.</param>
    void After(double seconds, Action speak, Suspect? restingBot = null) => Match.Room.Later.After(seconds, () =>
    {
        double wait = Rules.Pause - (Match.Now - mLastLine).TotalSeconds;
        if (restingBot is not null) wait = Math.Max(wait, Rules.Rest - SecondsSilent(restingBot));
        // The bot's own last message is taken into account only once.
        if (wait > 0) After(wait, speak);
        else speak();
    });

    double SecondsSilent(Suspect who) => mLastClaims.TryGetValue(who, out var last) ? (Match.Now - last.At).TotalSeconds : double.MaxValue;

    /// <summary>Whether the bot has just said the same in other words.</summary>
    bool HasJustSaid(Claim claim)
    {
        if (SecondsSilent(claim.By) >= Rules.Rest) return false;
        // If a bot gives a reason for its vote, the reason is compared.
        Claim last = mLastClaims[claim.By].Claim.ReasonOrSelf();
        Claim next = claim.ReasonOrSelf();
        // "Yes, Ida" and "no, Ida" answer a new question.
        if (next.Wording is Wording.Agreed or Wording.Contrary) return false;
        if (last.Whom != next.Whom) return false;
        // "Ida did it", and then "Ida, as I said"
        bool namesAgain = last.Names && next.Wording == Wording.Stays;
        bool confirmsAgain = last.Wording == Wording.Confirms && next.Wording == Wording.Confirms;
        return last.Kind == next.Kind || namesAgain || confirmsAgain;
    }

    /// <summary>Lets a bot say something. Returns false if the bot can't speak, or has nothing new to say.</summary>
    /// <param name="mayRepeat">True if the bot may say what was said before, as in an answer.</param>
    public bool Say(Claim claim, bool mayRepeat = false)
    {
        // A vote can't be taken back, so the bot says nothing against it.
        if (claim.By.Vote is { Length: > 0 } vote && !claim.GoesWith(vote)) return false;
        if (!claim.By.IsPlaying || !IsTalking || HasJustSaid(claim)) return false;
        bool isOld = gossip.IsOld(claim);
        if (isOld && !mayRepeat) return false;
        if (mLines.For(claim, mayRepeat) is not { } line) return false;
        mLastLine = Match.Now;
        mLastClaims[claim.By] = (Match.Now, claim);
        // This also answers "where were you?"
        if (claim.Kind == ClaimKind.Place) mAnsweredUntil[(claim.By, ClaimKind.AsksWhere)] = Match.Now;
        Match.Room.Say(claim.By.Seat, line);
        gossip.Note(claim, line);
        if (!isOld) TakeIn(claim);
        return true;
    }

    /// <summary>Lets a bot say something after a random pause, unless it is too late by then.</summary>
    /// <param name="answer">Called after the pause. Returns null if there is nothing to say.</param>
    /// <param name="isAsked">False for a mere addition, which isn't made if it has already been said.</param>
    void SayLater(Func<Claim?> answer, bool isAsked = true)
    {
        DateTimeOffset since = Match.Now;
        mAnswersDue++;
        After(RandomPause, () =>
        {
            mAnswersDue--;
            if ((Match.Now - since).TotalSeconds > Rules.Stale) return;
            if (answer() is not { } claim) return;
            if (isAsked || !gossip.IsOld(claim)) Say(claim, mayRepeat: true);
        });
    }

    /// <summary>Lets a bot ask a player something, unless the player has spoken by then.</summary>
    void Ask(ClaimKind question, Suspect whom, double after) => After(after, () =>
    {
        if (!whom.IsPlaying || !gossip.IsAwaited(whom)) return;
        IEnumerable<Guest> impartial = crew.Alive.Where(bot => bot.Me != whom && !gossip.HasNamed(bot.Me, whom) && !bot.Memory.Caught.Contains(whom));
        // Preferably a bot that hasn't seen the player lately.
        Guest? curious = impartial
            .OrderBy(bot => bot.Memory.SawLately(whom, crew.Rules.Suspicion.Lately))
            .ThenBy(_ => Match.Chance.Next())
            .FirstOrDefault();
        if (curious is null) return;
        var claim = new Claim(curious.Me, question, whom);
        bool hasToldPlace = question == ClaimKind.AsksWhere && gossip.AlibiOf(whom) is not null;
        bool isSettled = hasToldPlace || gossip.IsOld(claim);
        if (!isSettled) Say(claim, mayRepeat: true);
        // Instead of the question, but only once: "What do you say to that, Ida?"
        else if (mChallenged.Add(whom)) Say(claim with { Wording = Wording.Challenge }, mayRepeat: true);
    });

    /// <summary>Called when a player has written something. Lets the bots answer, argue and remember it.</summary>
    public void Hear(Suspect speaker, string text)
    {
        // Checked first, since the claims below count as the player's answer.
        bool wasQuestioned = gossip.IsAwaited(speaker) && gossip.IsAsked(speaker);
        List<Claim> claims = gossip.Understand(speaker, text);
        foreach (Claim claim in claims)
        {
            if (claim.IsQuestion)
            {
                // Of several questions to the same player, only the last is answered.
                bool isLast = claim == claims.FindLast(other => other.IsQuestion && other.Whom == claim.Whom);
                if (isLast) HearQuestion(claim);
            }
            else if (gossip.IsOld(claim)) HearAgain(claim);
            else HearNew(claim);
            // After "I was with Ida", she says whether that is true.
            if (CompanionIn(claim) is { } companion) SayLater(() => companion.Stance.Confirm(claim), isAsked: false);
        }
        // If the player also asks or blames somebody, that one replies.
        bool concernsSomebody = claims.Exists(claim => claim.IsQuestion || claim.Blames);
        Claim? answer = claims.Find(claim => claim.Kind is ClaimKind.Place or ClaimKind.Alibi or ClaimKind.Found);
        if (wasQuestioned && !concernsSomebody && answer is { IsVague: false }) SayLater(() => ReplyTo(answer));
    }

    void HearNew(Claim claim)
    {
        if (claim.Blames) Argue(claim);
        else TakeIn(claim);
        // If a player wants to skip the vote, one or two bots say how they would vote.
        if (claim.Kind == ClaimKind.Skips) Answer(new Claim(claim.By, ClaimKind.AsksVote));
    }

    /// <summary>Handles a player's claim that was made before. It convinces nobody, but a bot that is blamed or pressed still replies.</summary>
    void HearAgain(Claim claim)
    {
        gossip.StopAwaiting(claim.By);
        if (claim.Provokes && crew.LivingBot(claim.Whom) is { } pressed) DefendLater(pressed, claim);
    }

    /// <summary>
    /// Lets the bots answer a player's question. Ignores it if the player has just asked the same, unless the one who is asked has answered since. A question
    /// can come up twice because messages in a row are read together.
    /// </summary>
    void HearQuestion(Claim question)
    {
        var asked = (question.By, question.Kind, question.Whom, question.With, question.Room);
        bool wasAsked = mQuestions.TryGetValue(asked, out DateTimeOffset at);
        mQuestions[asked] = Match.Now;
        bool wasJustAsked = wasAsked && (Match.Now - at).TotalSeconds <= Rules.Stale;
        bool wasAnsweredSince = question.Whom is { } whom && mAnsweredUntil.TryGetValue((whom, question.Kind), out DateTimeOffset until) && until > at;
        if (!wasJustAsked || wasAnsweredSince) Answer(question);
    }

    /// <summary>The bot with whom the speaker claims to have been; null if there is none.</summary>
    Guest? CompanionIn(Claim claim) => claim.Kind switch
    {
        ClaimKind.Place or ClaimKind.Alibi => crew.LivingBot(claim.With),
        // "Ida was with me"
        ClaimKind.Clean when claim.With == claim.By => crew.LivingBot(claim.Whom),
        // "You did see me, you came in", said to a bot that has denied it.
        ClaimKind.Clean when gossip.SightBy(claim.Whom!, claim.By) is { HasSeen: false } => crew.LivingBot(claim.Whom),
        _ => null,
    };

    /// <summary>Lets the bot that is asked answer. If everybody is asked, one or two bots do, preferably those that know something.</summary>
    void Answer(Claim question)
    {
        if (!gossip.IsOld(question)) gossip.Add(question);
        if (question.Whom is null) AnswerForAllLater(question);
        else if (crew.LivingBot(question.Whom) is { } asked) AnswerLater(asked, question);
    }

    /// <summary>Lets the bot with the best answer speak, and after it the one with the second best, unless that one has nothing to tell.</summary>
    void AnswerForAllLater(Claim question) => SayLater(() =>
    {
        List<Claim> answers = AnswersTo(question);
        // The second bot decides again what to answer, since it has heard the first one by then.
        if (answers.Count > 1 && !answers[1].IsBlank) SayLater(() => crew.LivingBot(answers[1].By)?.Stance.Answer(question));
        return answers.FirstOrDefault();
    });

    /// <summary>What the bots would answer to a question for everybody, the best answer first.</summary>
    List<Claim> AnswersTo(Claim question)
    {
        List<Claim> answers = [];
        foreach (Guest bot in crew.Alive.Where(bot => bot.Me != question.By && bot.Me != question.With).OrderBy(_ => Match.Chance.Next()))
        {
            Claim answer = bot.Stance.Answer(question);
            bool skipsAgain = answer.Kind == ClaimKind.Skips && gossip.HasWaived(answer.By);
            if (!skipsAgain) answers.Add(answer);
        }
        // Real answers come first, then "I was there, but earlier", and last those that tell nothing new.
        return [.. answers.OrderBy(answer => answer.IsBlank || answer.Wording == Wording.Again).ThenBy(answer => answer.Wording == Wording.Earlier)];
    }

    void DefendLater(Guest accused, Claim blame) => ReplyLater(accused, blame.By, ClaimKind.AsksGuilt, () => accused.Stance.Defend(blame));

    void AnswerLater(Guest asked, Claim question) => ReplyLater(asked, question.By, question.Kind, () => asked.Stance.Answer(question));

    /// <summary>
    /// Lets a bot reply after a random pause. If several others ask the same, the bot replies only once. If it has said something else in the meantime, it
    /// still replies to a player, but not to another bot.
    /// </summary>
    void ReplyLater(Guest bot, Suspect to, ClaimKind question, Func<Claim> answer)
    {
        DateTimeOffset since = Match.Now;
        SayLater(() =>
        {
            bool hasAnswered = mAnsweredUntil.TryGetValue((bot.Me, question), out DateTimeOffset until) && until > since;
            if (hasAnswered) return null;
            bool hasSpoken = mLastClaims.TryGetValue(bot.Me, out var last) && last.At > since;
            if (hasSpoken && to.IsBot) return null;
            mAnsweredUntil[(bot.Me, question)] = Match.Now;
            if (question == ClaimKind.AsksGuilt) mDefences[bot.Me] = DefencesOf(bot.Me) + 1;
            return answer();
        });
    }

    int DefencesOf(Suspect who) => mDefences.GetValueOrDefault(who);

    /// <summary>A bot's comment on a player's answer; null if there is nothing to say. Prefers a bot that has seen whether the answer is true.</summary>
    Claim? ReplyTo(Claim answer)
    {
        Guest? judge = crew.Alive.Where(IsImpartial)
            .OrderByDescending(bot => bot.Memory.Believes(answer) is not null)
            .ThenBy(bot => bot.Memory.Doubt(answer.By))
            .FirstOrDefault();
        Claim? opinion = judge?.Stance.Judge(answer);
        bool isVerdict = opinion is { Kind: ClaimKind.Clean } or { Blames: true };
        // To "it wasn't me", an accuser repeats the reason.
        if (answer.Kind == ClaimKind.Alibi && !isVerdict && Reason(answer.By) is { } reason) return reason;
        // Only the player who has called the meeting gets a mere "OK, Ida."
        if (opinion is { Kind: ClaimKind.Unsure } && answer.By != Match.Meeting.CalledBy) return null;
        // Somebody else may have said or asked the same since the player's answer.
        if (opinion is not null && gossip.IsOld(opinion)) return null;
        return opinion;

        bool IsImpartial(Guest bot)
        {
            bool isConcerned = bot.Me == answer.By || bot.Me == answer.Whom;
            return !isConcerned && !bot.Me.IsDevil && !gossip.HasNamed(bot.Me, answer.By);
        }
    }

    /// <summary>The answer to "why me?": the last bot that has blamed the player repeats what it has against them. Null if no living bot has.</summary>
    Claim? Reason(Suspect blamed)
    {
        Guest? accuser = gossip.AccusersOf(blamed).Select(crew.LivingBot).FirstOrDefault(bot => bot is not null);
        return accuser?.Stance.Answer(new Claim(blamed, ClaimKind.AsksWhy, accuser.Me, blamed));
    }

    /// <summary>Reacts to a player who blames somebody. A bot that has seen the same says so. If most bots aren't convinced, one of them says why.</summary>
    void Argue(Claim accusation)
    {
        Spread(accusation);
        if (accusation.Room.Length > 0) SayLater(() => SupportFor(accusation), isAsked: false);
        After(TimeForTwoMessages, () => Weigh(accusation));
    }

    /// <summary>The claim of a bot that remembers the accused in the room named by the accuser; null if there is none.</summary>
    Claim? SupportFor(Claim accusation)
    {
        Suspect whom = accusation.Whom!;
        Guest[] witnesses = [.. crew.Alive.Where(MayTestify)];
        Guest? witness = Array.Find(witnesses, KnowsOfLie) ?? witnesses.FirstOrDefault();
        if (witness is null) return null;
        return new Claim(witness.Me, ClaimKind.Seconds, whom) { Where = accusation.Where, Denied = KnowsOfLie(witness) ? accusation.Denied : [] };

        // Whether the accused can't have been where they say.
        bool KnowsOfLie(Guest bot) => bot.Memory.IsTooFar(whom, accusation.Denied);

        bool MayTestify(Guest bot)
        {
            bool areBothDevils = bot.Me.IsDevil && whom.IsDevil;
            bool saysItMissedThem = gossip.SightBy(bot.Me, whom) is { HasSeen: false };
            return bot.Me != whom && !areBothDevils && !saysItMissedThem && bot.Memory.Remembers(whom, accusation.Where);
        }
    }

    /// <summary>Lets a bot say why an accusation doesn't convince it, unless most bots are convinced.</summary>
    void Weigh(Claim claim)
    {
        Suspect whom = claim.Whom!;
        var votes = crew.Alive.Where(bot => bot.Me != whom).OrderBy(_ => Match.Chance.Next()).Select(bot => (Bot: bot, bot.Stance.Vote)).ToList();
        bool areMostConvinced = votes.Count(v => v.Vote == whom.Id) * 2 > votes.Count;
        if (areMostConvinced) return;
        Suspect? sceptic = votes.Where(v => v.Vote == Meeting.kSkip).Select(v => v.Bot.Me).FirstOrDefault(HasNotSaidSo);
        if (sceptic is null) return;
        if (!gossip.IsSeconded(whom)) Waive(sceptic, whom);
        // Nobody doubts any more where Ida was seen, but: "Ida had time to walk there, so I skip."
        else if (claim.TellsOtherRoom) Say(new Claim(sceptic, ClaimKind.HadTime, whom));

        bool HasNotSaidSo(Suspect voter) => voter.Vote.Length == 0 && !gossip.HasNamed(voter, whom) && !gossip.HasWaived(voter);
    }

    /// <summary>Notes a new claim, and lets those whom it concerns reply. If somebody says where they were, lets the bots check it.</summary>
    void TakeIn(Claim claim)
    {
        Spread(claim);
        if (claim.Kind == ClaimKind.Place) CheckAlibi(claim);
    }

    /// <summary>Notes a new claim, which changes the bots' suspicions, and lets those whom it concerns reply.</summary>
    void Spread(Claim claim)
    {
        gossip.Add(claim);
        foreach (Guest bot in crew.Alive)
            if (bot.Me != claim.By) bot.Memory.Hear(claim);
        if (claim is { Names: true, Whom: { IsBot: false } player }) Ask(ClaimKind.AsksWhere, player, RandomPause);
        if (crew.LivingBot(claim.Whom) is { } concerned) LetReply(concerned, claim);
    }

    /// <summary>Sometimes lets a bot comment on where somebody says they were, and compares it with what players have seen.</summary>
    void CheckAlibi(Claim alibi)
    {
        // "I saw you there, Ida", or "I was in the kitchen, too, and didn't see Ida".
        if (alibi.With is null && Match.Chance.NextDouble() < Rules.Notices) SayLater(() => NoticeOf(alibi), isAsked: false);
        CompareWithSighting(alibi);
    }

    /// <summary>Lets a bot answer a question to it, or reply to a claim about it.</summary>
    void LetReply(Guest bot, Claim claim)
    {
        // Players always get a reply. Against other bots, the chance falls with each defence: to a half, a third, a quarter.
        bool defendsItself = !claim.By.IsBot || Match.Chance.NextDouble() * (1 + DefencesOf(bot.Me)) < Rules.Answers;
        if (claim.IsQuestion) AnswerLater(bot, claim);
        else if (claim.Provokes && defendsItself) DefendLater(bot, claim);
    }

    /// <summary>A bot's comment on where somebody says they were; null if no bot has any.</summary>
    Claim? NoticeOf(Claim alibi) =>
        crew.Alive.Where(bot => bot.Me != alibi.By).Select(bot => bot.Stance.Notice(alibi)).FirstOrDefault(notice => notice is not null);

    /// <summary>Called when somebody says where they were. If a player has reported seeing them in another room, that counts as an accusation now.</summary>
    void CompareWithSighting(Claim alibi)
    {
        if (gossip.SightingOf(alibi.By) is not { By.IsBot: false } seen || seen.Room == alibi.Room) return;
        // A sighting that denies what the player said was an accusation from the start.
        if (seen.Denied.Length > 0) return;
        // By naming another room, the speaker has already replied to the accusation, and to all others that follow for a while.
        mAnsweredUntil[(alibi.By, ClaimKind.AsksGuilt)] = Match.Now + TimeSpan.FromSeconds(Rules.Rest);
        Argue(seen with { Kind = seen.Blames ? seen.Kind : ClaimKind.Odd, Denied = alibi.Where });
    }
}
