using Maps;
using Protocol.Rooms;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>The bots' side of the discussion at a meeting: decides which of them speaks when, and who answers whom.</summary>
sealed class Debate(MysteryBots crew, Gossip gossip)
{
    readonly Lines mLines = new(crew.Match.Room.World.Content, crew.Match.Chance);

    /// <summary>Bots that will still speak of their own accord, in this order.</summary>
    readonly List<Guest> mTurns = [];
    DateTimeOffset mLastLine;

    /// <summary>What each bot has said last, and when.</summary>
    readonly Dictionary<Suspect, (DateTimeOffset At, Claim Claim)> mLastClaims = [];

    /// <summary>Number of answers that bots are about to give. Until then, nobody begins with something else.</summary>
    int mAnswersDue;
    bool mHasAskedForVote;

    /// <summary>When a player has last asked each question.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Kind, Suspect? Whom, Suspect? With, string Room), DateTimeOffset> mQuestions = [];

    /// <summary>When each bot has last answered a kind of question.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Question), DateTimeOffset> mAnswers = [];

    /// <summary>Players who were already asked what they say to an accusation.</summary>
    readonly HashSet<Suspect> mChallenged = [];

    /// <summary>How often each bot has defended itself.</summary>
    readonly Dictionary<Suspect, int> mDefences = [];

    MysteryMatch Match => crew.Match;
    BotRules.TalkRules Rules => crew.Rules.Talk;
    bool IsTalking => !Match.HasEnded && (Match.Room.Status == GameStatus.MEETING_DISCUSSION || (IsVoting && SecondsLeft > 0.5));
    bool IsVoting => Match.Room.Status == GameStatus.MEETING_VOTING;
    double SecondsLeft => Match.Room.Timers.Left(TimerType.STATUS_CHANGE_IN, Match.Now);

    /// <summary>A player who hasn't voted yet; null if there is none.</summary>
    Suspect? UndecidedPlayer => Match.Living.FirstOrDefault(s => !s.IsBot && s.IsThere && s.Vote.Length == 0);

    /// <summary>Bots that may ask something, beginning with those that have been silent longest. Those that have seen a devil have nothing to ask.</summary>
    IEnumerable<Guest> Questioners => crew.Alive.Where(bot => !bot.Memory.Caught.Any())
        .OrderByDescending(bot => SecondsSilent(bot.Me)).ThenBy(_ => Match.Chance.Next());
    double RandomPause => Match.Chance.Between(Rules.Every);

    public void Begin()
    {
        mLines.Begin();
        mTurns.Clear();
        mLastClaims.Clear();
        mQuestions.Clear();
        mAnswers.Clear();
        mDefences.Clear();
        mChallenged.Clear();
        mAnswersDue = 0;
        mHasAskedForVote = false;
    }

    /// <summary>Opens the discussion. The bot that has called the meeting speaks first, then those that have seen a devil.</summary>
    public void Open()
    {
        mTurns.AddRange(crew.Alive.OrderByDescending(bot => bot.Me == Match.Meeting.CalledBy).ThenByDescending(bot => bot.Memory.Caught.Any())
            .ThenBy(_ => Match.Chance.Next()));
        double first = 1 + Match.Chance.NextDouble();
        // If a player has called the meeting, everybody wants to know why.
        if (Match.Meeting.CalledBy is { IsBot: false } caller) Ask(ClaimKind.AsksWhat, caller, first);
        After(Match.Meeting.CalledBy is { IsBot: false } ? first + RandomPause : first, GoOn);
        if (gossip.LastWords is { } words) After(first + 2 * RandomPause, () => Recall(words));
    }

    /// <summary>Lets a bot point out that the victim had wanted somebody out at the last meeting.</summary>
    void Recall(Claim words)
    {
        if (crew.Alive.Where(bot => bot.Me != words.Whom && !bot.Me.IsDevil).MinBy(_ => Match.Chance.Next()) is { } bot)
            Say(new Claim(bot.Me, ClaimKind.Recalls, words.Whom, words.By) { Where = [] });
    }

    /// <summary>Lets the next bot speak that has something to tell.</summary>
    void GoOn()
    {
        if (!IsTalking) return;
        while (mAnswersDue == 0 && mTurns.Find(MaySpeak) is { } bot)
        {
            mTurns.Remove(bot);
            if (!bot.Me.IsPlaying || bot.Me.Vote.Length > 0 || bot.Stance.Testify() is not { } claim || !Say(claim)) continue;
            // First the bot tells where the body lay, and then what it has seen there.
            if (claim.Kind == ClaimKind.Found) mTurns.Insert(0, bot);
            break;
        }
        if (mTurns.Count > 0 || mAnswersDue > 0) After(RandomPause, GoOn);
        else After(Rules.Silence, AskOn);
    }

    /// <summary>Whether the bot may speak again. If it has reported the body, it tells at once what else it has seen there.</summary>
    bool MaySpeak(Guest bot) => gossip.FoundBy(bot.Me) is not null || SecondsSilent(bot.Me) >= Rules.Rest;

    /// <summary>Keeps the discussion going as long as a player hasn't voted, although the bots have nothing more to tell.</summary>
    void AskOn()
    {
        // There must be time for an answer.
        if (!IsTalking || UndecidedPlayer is not { } player || (IsVoting && SecondsLeft < Rules.Rest)) return;
        double silent = (Match.Now - mLastLine).TotalSeconds;
        Claim? words = silent >= Rules.Silence ? AskForVote(player) ?? AskForReason() ?? Propose() : null;
        if (words is not null && Say(words) && words.IsQuestion)
        {
            Answer(words);
            if (words.Kind == ClaimKind.AsksWhy) After(Rules.Every[0] + Rules.Every[1], () => Conclude(words.By, words.With!));
        }
        After(Math.Max(1, Rules.Silence - silent), AskOn);
    }

    /// <summary>Lets a bot ask for the player's vote, once at each meeting; otherwise null. If nobody is blamed yet, an undecided bot asks everybody.</summary>
    Claim? AskForVote(Suspect player)
    {
        if (mHasAskedForVote || gossip.NamedBy(player) is { IsPlaying: true }) return null;
        mHasAskedForVote = true;
        List<Guest> voters = [.. Questioners.Where(bot => bot.Me.Vote.Length == 0 && bot.Stance.Vote != player.Id)];
        Guest? undecided = voters.Find(bot => bot.Stance.Case() is null);
        if ((undecided ?? voters.FirstOrDefault()) is not { } curious) return null;
        bool isOpen = undecided is not null && gossip.MostBlamed is null;
        return new Claim(curious.Me, ClaimKind.AsksVote, isOpen ? null : player);
    }

    /// <summary>Lets a bot ask another one why it is against somebody; null if there is nothing to ask.</summary>
    Claim? AskForReason()
    {
        List<Guest> bots = [.. crew.Alive.OrderBy(_ => Match.Chance.Next())];
        foreach (Guest accuser in bots)
        {
            if (gossip.NamedBy(accuser.Me) is not { IsPlaying: true } named || accuser.Stance.Vote != named.Id) continue;
            // If there is an eyewitness, nobody needs more reasons.
            if (gossip.AccuserOf(named) is not null) continue;
            Guest? curious = Questioners.Where(bot => bot != accuser && bot.Me != named && !gossip.HasNamed(bot.Me, named))
                .FirstOrDefault(bot => SecondsSilent(bot.Me) >= Rules.Rest);
            if (curious is null) continue;
            Claim why = new(curious.Me, ClaimKind.AsksWhy, accuser.Me, named) { Where = [] };
            if (!gossip.IsOld(why)) return why;
        }
        return null;
    }

    /// <summary>Lets the bot that has asked for a reason say what it thinks of the answer.</summary>
    void Conclude(Suspect curious, Suspect accused)
    {
        string? vote = crew.LivingBot(curious)?.Stance.Vote;
        if (vote == Meeting.kSkip && !gossip.HasWaived(curious)) Waive(curious, accused);
        if (vote == accused.Id && !gossip.HasNamed(curious, accused) && !gossip.Belies(curious, vote))
            Say(new Claim(curious, ClaimKind.Votes, accused) { Wording = Wording.Joins });
    }

    /// <summary>Lets a bot say that it skips, unless there are several witnesses against the accused.</summary>
    void Waive(Suspect sceptic, Suspect accused)
    {
        int witnesses = gossip.WitnessesAgainst(accused);
        if (witnesses < 2) Say(new Claim(sceptic, ClaimKind.OneWord, accused) { Wording = witnesses == 0 ? Wording.Thin : null });
    }

    /// <summary>Lets a bot propose to skip the vote, or ask another one for its vote; null if there is nothing to say.</summary>
    Claim? Propose()
    {
        List<Guest> bots = [.. crew.Alive.Where(bot => SecondsSilent(bot.Me) >= Rules.Rest).OrderBy(_ => Match.Chance.Next())];
        if (!gossip.HasProposedToSkip && bots.Find(bot => bot.Stance.Vote == Meeting.kSkip && !gossip.HasWaived(bot.Me)) is { } doubter)
            return new Claim(doubter.Me, ClaimKind.Skips) { Wording = Wording.Proposes };
        if (gossip.Polls >= Rules.Polls) return null;
        Guest? silent = bots.Find(bot => bot.Me.Vote.Length == 0 && !gossip.HasWaived(bot.Me) && gossip.NamedBy(bot.Me) is null);
        Guest? curious = Questioners.FirstOrDefault(bot => bot != silent && SecondsSilent(bot.Me) >= Rules.Rest);
        return silent is null || curious is null ? null : new Claim(curious.Me, ClaimKind.AsksVote, silent.Me);
    }

    /// <summary>Lets somebody speak after some seconds. If the last message is too recent by then, they wait longer.</summary>
    /// <param name="by">The bot that speaks, if it must also rest from its own last message.</param>
    public void After(double seconds, Action speak, Suspect? by = null) => Match.Room.Later.After(seconds, () =>
    {
        double wait = Math.Max(Rules.Pause - (Match.Now - mLastLine).TotalSeconds, by is null ? 0 : Rules.Rest - SecondsSilent(by));
        if (wait > 0) After(wait, speak);
        else speak();
    });

    double SecondsSilent(Suspect who) => mLastClaims.TryGetValue(who, out var last) ? (Match.Now - last.At).TotalSeconds : double.MaxValue;

    /// <summary>Whether the bot has just said the same in other words.</summary>
    bool HasJustSaid(Claim claim)
    {
        if (SecondsSilent(claim.By) >= Rules.Rest) return false;
        Claim last = mLastClaims[claim.By].Claim;
        last = last.Because ?? last;
        Claim now = claim.Because ?? claim;
        if (last.Whom != now.Whom || now.Wording is Wording.Agreed or Wording.Contrary) return false;
        return last.Kind == now.Kind || (last.Names && now.Wording == Wording.Stays) || (last.Wording == Wording.Confirms && now.Wording == Wording.Confirms);
    }

    /// <summary>Lets a bot say something. Returns false if the bot can't speak, or has nothing new to say.</summary>
    /// <param name="isAsked">True for an answer, which may repeat what was said before.</param>
    public bool Say(Claim claim, bool isAsked = false)
    {
        // A vote can't be taken back, so the bot says nothing against it.
        if (claim.By.Vote is { Length: > 0 } vote && !claim.GoesWith(vote)) return false;
        if (!claim.By.IsPlaying || !IsTalking || HasJustSaid(claim)) return false;
        bool isOld = gossip.IsOld(claim);
        if (isOld && !isAsked) return false;
        if (mLines.For(claim, isAsked) is not { } line) return false;
        mLastLine = Match.Now;
        mLastClaims[claim.By] = (Match.Now, claim);
        if (claim.Kind == ClaimKind.Place) mAnswers[(claim.By, ClaimKind.AsksWhere)] = Match.Now;
        Match.Room.Say(claim.By.Seat, line);
        gossip.Note(claim, line);
        if (!isOld) TakeIn(claim);
        return true;
    }

    /// <param name="isAsked">False for a mere addition, which isn't made if it has already been said.</param>
    void SayLater(Func<Claim?> answer, bool isAsked = true)
    {
        DateTimeOffset asked = Match.Now;
        mAnswersDue++;
        After(RandomPause, () =>
        {
            mAnswersDue--;
            // By then, the discussion has moved on.
            if ((Match.Now - asked).TotalSeconds > Rules.Stale) return;
            if (answer() is { } claim && (isAsked || !gossip.IsOld(claim))) Say(claim, isAsked: true);
        });
    }

    /// <summary>Lets a bot ask a player something, unless the player has spoken by then.</summary>
    void Ask(ClaimKind question, Suspect whom, double after) => After(after, () =>
    {
        if (!whom.IsPlaying || !gossip.IsAwaited(whom)) return;
        Guest? curious = crew.Alive.Where(bot => bot.Me != whom && !gossip.HasNamed(bot.Me, whom) && !bot.Memory.Caught.Contains(whom))
            .OrderBy(bot => bot.Memory.SawLately(whom, crew.Rules.Suspicion.Lately)).ThenBy(_ => Match.Chance.Next()).FirstOrDefault();
        if (curious is null) return;
        var claim = new Claim(curious.Me, question, whom);
        bool hasHeard = gossip.IsOld(claim) || (question == ClaimKind.AsksWhere && gossip.AlibiOf(whom) is not null);
        if (!hasHeard) Say(claim, isAsked: true);
        else if (mChallenged.Add(whom)) Say(claim with { Wording = Wording.Challenge }, isAsked: true);
    });

    /// <summary>Called when a player has written something. Lets the bots answer, argue and remember it.</summary>
    public void Hear(Suspect speaker, string text)
    {
        bool wasAwaited = gossip.IsAwaited(speaker) && gossip.IsAsked(speaker);
        List<Claim> claims = gossip.Understand(speaker, text);
        foreach (Claim claim in claims)
        {
            if (claim.IsQuestion)
            {
                // Of several questions to the same player, only the last is answered.
                bool isLast = claim == claims.FindLast(other => other.IsQuestion && other.Whom == claim.Whom);
                if (isLast && IsNew(claim)) Answer(claim);
            }
            else if (gossip.IsOld(claim)) HearAgain(claim);
            else
            {
                if (claim.Blames) Argue(claim);
                else TakeIn(claim);
                // Then the others say how they would vote.
                if (claim.Kind == ClaimKind.Skips) Answer(new Claim(speaker, ClaimKind.AsksVote));
            }
            if (CompanionIn(claim) is { } companion) SayLater(() => companion.Stance.Confirm(claim), isAsked: false);
        }
        // If the player also blames somebody, that one replies.
        bool mayHearReason = !claims.Exists(claim => claim.Blames);
        Claim? answer = claims.Find(claim => claim.Kind is ClaimKind.Place or ClaimKind.Alibi or ClaimKind.Found);
        if (wasAwaited && answer is { IsVague: false } && !claims.Exists(claim => claim.IsQuestion || claim.Blames)) Reply(answer, mayHearReason);
    }

    /// <summary>Handles what a player says again. It convinces nobody, but the bot that it is about still replies.</summary>
    void HearAgain(Claim claim)
    {
        gossip.Heard(claim.By);
        if (claim.Provokes && crew.LivingBot(claim.Whom) is { } pressed) DefendLater(pressed, claim);
    }

    /// <summary>Whether the question wasn't just asked. Messages in a row are read together, which repeats it. Once it was answered, it counts again.</summary>
    bool IsNew(Claim question)
    {
        var asked = (question.By, question.Kind, question.Whom, question.With, question.Room);
        bool isNew = !mQuestions.TryGetValue(asked, out DateTimeOffset at) || (Match.Now - at).TotalSeconds > Rules.Stale
            || (question.Whom is { } whom && mAnswers.GetValueOrDefault((whom, question.Kind)) > at);
        mQuestions[asked] = Match.Now;
        return isNew;
    }

    /// <summary>The bot with whom the speaker claims to have been; null if there is none.</summary>
    Guest? CompanionIn(Claim claim) => claim.Kind switch
    {
        ClaimKind.Place or ClaimKind.Alibi => crew.LivingBot(claim.With),
        ClaimKind.Clean when claim.With == claim.By => crew.LivingBot(claim.Whom),
        // "You did see me, you came in", said to a bot that has denied it.
        ClaimKind.Clean when gossip.SightBy(claim.Whom!, claim.By) is { HasSeen: false } => crew.LivingBot(claim.Whom),
        _ => null,
    };

    /// <summary>Lets the bot that is asked answer. If everybody is asked, one or two bots that know something do.</summary>
    void Answer(Claim question)
    {
        if (!gossip.IsOld(question)) gossip.Add(question);
        if (question.Whom is not null)
        {
            if (crew.LivingBot(question.Whom) is { } asked) AnswerLater(asked, question);
            return;
        }
        SayLater(() =>
        {
            List<Claim> answers = [.. crew.Alive.Where(bot => bot.Me != question.By && bot.Me != question.With).OrderBy(_ => Match.Chance.Next())
                .Select(bot => bot.Stance.Answer(question)).Where(answer => answer.Kind != ClaimKind.Skips || !gossip.HasWaived(answer.By))
                .OrderBy(answer => answer.IsBlank || answer.Wording == Wording.Again).ThenBy(answer => answer.Wording == Wording.Earlier)];
            // By then, the second bot has heard the first one.
            if (answers.Count > 1 && !answers[1].IsBlank) SayLater(() => crew.LivingBot(answers[1].By)?.Stance.Answer(question));
            return answers.FirstOrDefault();
        });
    }

    void DefendLater(Guest accused, Claim blame) => ReplyLater(accused, blame.By, ClaimKind.AsksGuilt, () => accused.Stance.Defend(blame));

    void AnswerLater(Guest asked, Claim question) => ReplyLater(asked, question.By, question.Kind, () => asked.Stance.Answer(question));

    /// <summary>Lets a bot reply once if several others ask the same. To a player, it replies even if it has said something else meanwhile.</summary>
    void ReplyLater(Guest bot, Suspect to, ClaimKind question, Func<Claim> answer)
    {
        DateTimeOffset since = Match.Now;
        SayLater(() =>
        {
            bool hasAnswered = mAnswers.TryGetValue((bot.Me, question), out DateTimeOffset answered) && answered > since;
            if (hasAnswered || (to.IsBot && mLastClaims.GetValueOrDefault(bot.Me).At > since)) return null;
            mAnswers[(bot.Me, question)] = Match.Now;
            if (question == ClaimKind.AsksGuilt) mDefences[bot.Me] = DefencesOf(bot.Me) + 1;
            return answer();
        });
    }

    int DefencesOf(Suspect who) => mDefences.GetValueOrDefault(who);

    /// <summary>Lets a bot say what it thinks of a player's answer, preferably one that knows better.</summary>
    void Reply(Claim answer, bool mayHearReason) => SayLater(() =>
    {
        Claim? opinion = crew.Alive.Where(bot => bot.Me != answer.By && bot.Me != answer.Whom && !bot.Me.IsDevil && !gossip.HasNamed(bot.Me, answer.By))
            .OrderByDescending(bot => bot.Memory.Believes(answer) is not null).ThenBy(bot => bot.Memory.Doubt(answer.By))
            .FirstOrDefault()?.Stance.Judge(answer);
        bool isVerdict = opinion is { Kind: ClaimKind.Clean } or { Blames: true };
        if (mayHearReason && answer.Kind == ClaimKind.Alibi && !isVerdict && Reason(answer.By) is { } reason) return reason;
        if (opinion is { Kind: ClaimKind.Unsure } && answer.By != Match.Meeting.CalledBy) return null;
        // Somebody else may have said or asked the same by then.
        return opinion is null || !gossip.IsOld(opinion) ? opinion : null;
    });

    /// <summary>The answer to "why me?": the last bot that has blamed the player repeats what it has against them.</summary>
    Claim? Reason(Suspect blamed) => gossip.AccusersOf(blamed).Select(crew.LivingBot).FirstOrDefault(bot => bot is not null) is { } accuser
        ? accuser.Stance.Answer(new Claim(blamed, ClaimKind.AsksWhy, accuser.Me, blamed)) : null;

    /// <summary>Reacts to a player who blames somebody. A bot that has seen the same says so. If most bots aren't convinced, one of them says why.</summary>
    void Argue(Claim claim)
    {
        TakeIn(claim);
        if (claim.Room.Length > 0) SayLater(() => Second(claim), isAsked: false);
        After(Rules.Every[0] + Rules.Every[1], () => Weigh(claim));
    }

    /// <summary>The claim of a bot that remembers the accused in the same room; null if there is none.</summary>
    Claim? Second(Claim claim)
    {
        Suspect whom = claim.Whom!;
        List<Guest> witnesses = [.. crew.Alive
            .Where(bot => bot.Me != whom && !(bot.Me.IsDevil && whom.IsDevil) && bot.Memory.Remembers(whom, claim.Where))
            .Where(bot => gossip.SightBy(bot.Me, whom) is not { HasSeen: false })];
        // Preferably one that knows that the accused is lying.
        if (witnesses.OrderByDescending(bot => bot.Memory.IsTooFar(whom, claim.Denied)).FirstOrDefault() is not { } witness) return null;
        MapShape[] denied = witness.Memory.IsTooFar(whom, claim.Denied) ? claim.Denied : [];
        return new Claim(witness.Me, ClaimKind.Seconds, whom) { Where = claim.Where, Denied = denied };
    }

    /// <summary>Lets a bot say why the accusation isn't enough for it, unless most bots believe it.</summary>
    void Weigh(Claim claim)
    {
        Suspect whom = claim.Whom!;
        var votes = crew.Alive.Where(bot => bot.Me != whom).OrderBy(_ => Match.Chance.Next()).Select(bot => (Bot: bot, bot.Stance.Vote)).ToList();
        if (votes.Count(v => v.Vote == whom.Id) * 2 > votes.Count) return;
        Guest? sceptic = votes.Find(v => v.Vote == Meeting.kSkip && v.Bot.Me.Vote.Length == 0
            && !gossip.HasNamed(v.Bot.Me, whom) && !gossip.HasWaived(v.Bot.Me)).Bot;
        if (sceptic is null) return;
        bool isSeconded = gossip.IsSeconded(whom);
        if (isSeconded && !claim.TellsOtherRoom) return;
        if (isSeconded) Say(new Claim(sceptic.Me, ClaimKind.HadTime, whom));
        else Waive(sceptic.Me, whom);
    }

    /// <summary>Notes a new claim, which changes the bots' suspicions, and lets those whom it concerns reply.</summary>
    void TakeIn(Claim claim)
    {
        gossip.Add(claim);
        foreach (Guest bot in crew.Alive)
            if (bot.Me != claim.By) bot.Memory.Hear(claim);
        if (claim is { Names: true, Whom: { IsBot: false } player }) Ask(ClaimKind.AsksWhere, player, RandomPause);
        if (crew.LivingBot(claim.Whom) is { } concerned)
        {
            // Players always get an answer.
            bool replies = !claim.By.IsBot || Match.Chance.NextDouble() * (1 + DefencesOf(concerned.Me)) < Rules.Answers;
            if (claim.IsQuestion) AnswerLater(concerned, claim);
            else if (claim.Provokes && replies) DefendLater(concerned, claim);
        }
        if (claim is { Kind: ClaimKind.Place, With: null } && Match.Chance.NextDouble() < Rules.Notices)
        {
            SayLater(() => crew.Alive.Where(bot => bot.Me != claim.By).Select(bot => bot.Stance.Notice(claim)).FirstOrDefault(notice => notice is not null),
                isAsked: false);
        }
        // The speaker says now that they weren't where a player has seen them.
        if (claim.Kind != ClaimKind.Place || gossip.SightingOf(claim.By) is not { By.IsBot: false, Denied.Length: 0 } seen || seen.Room == claim.Room) return;
        // With that, the speaker has already replied to it.
        mAnswers[(claim.By, ClaimKind.AsksGuilt)] = Match.Now + TimeSpan.FromSeconds(Rules.Rest);
        Argue(seen with { Kind = seen.Blames ? seen.Kind : ClaimKind.Odd, Denied = claim.Where });
    }
}
