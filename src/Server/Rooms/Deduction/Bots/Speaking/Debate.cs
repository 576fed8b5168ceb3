using Maps;
using Protocol.Rooms;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>The bots' side of the talk at the table: who speaks when, and who answers whom.</summary>
sealed class Debate(Crew crew, Gossip gossip)
{
    readonly Lines mLines = new(crew.Match.Room.World.Content, crew.Match.Chance);

    /// <summary>Who will speak next of his own accord.</summary>
    readonly List<Guest> mTurns = [];
    DateTimeOffset mLastLine;

    /// <summary>When each has spoken last, and what he has said.</summary>
    readonly Dictionary<Suspect, (DateTimeOffset At, Claim Claim)> mSpoke = [];

    /// <summary>Answers that somebody is about to give: until then nobody begins with something else.</summary>
    int mAnswersDue;
    bool mHasAsked;

    /// <summary>When a player has asked that last.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Kind, Suspect? Whom, Suspect? With, string Room), DateTimeOffset> mQuestions = [];

    /// <summary>When somebody has answered such a question last.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Question), DateTimeOffset> mAnswers = [];

    /// <summary>Players who were told once that it is their turn.</summary>
    readonly HashSet<Suspect> mChallenged = [];

    /// <summary>How often each has spoken for himself.</summary>
    readonly Dictionary<Suspect, int> mDefences = [];

    MysteryMatch Match => crew.Match;
    BotRules.TalkRules Rules => crew.Rules.Talk;
    bool IsTalking => !Match.HasEnded && (Match.Room.Status == GameStatus.MEETING_DISCUSSION || (IsVoting && SecondsLeft > 0.5));
    bool IsVoting => Match.Room.Status == GameStatus.MEETING_VOTING;
    double SecondsLeft => Match.Room.Timers.Left(TimerType.STATUS_CHANGE_IN, Match.Now);

    /// <summary>A player who has not voted yet.</summary>
    Suspect? Thinker => Match.Living.FirstOrDefault(s => !s.IsBot && s.IsThere && s.Vote.Length == 0);

    /// <summary>Who has seen who did it has nothing to ask any more.</summary>
    IEnumerable<Guest> Curious => crew.Alive.Where(bot => !bot.Memory.Caught.Any())
        .OrderByDescending(bot => SecondsSilent(bot.Me)).ThenBy(_ => Match.Chance.Next());
    double Breath => Match.Chance.Between(Rules.Every);

    public void Begin()
    {
        mLines.Begin();
        mTurns.Clear();
        mSpoke.Clear();
        mQuestions.Clear();
        mAnswers.Clear();
        mDefences.Clear();
        mChallenged.Clear();
        mAnswersDue = 0;
        mHasAsked = false;
    }

    /// <summary>Who has most to say comes first.</summary>
    public void Open()
    {
        mTurns.AddRange(crew.Alive.OrderByDescending(bot => bot.Me == Match.Meeting.CalledBy).ThenByDescending(bot => bot.Memory.Caught.Any())
            .ThenBy(_ => Match.Chance.Next()));
        double first = 1 + Match.Chance.NextDouble();
        // A player has called: everybody wants to know why.
        if (Match.Meeting.CalledBy is { IsBot: false } caller) Ask(ClaimKind.AsksWhat, caller, first);
        After(Match.Meeting.CalledBy is { IsBot: false } ? first + Breath : first, GoOn);
        if (gossip.LastWords is { } words) After(first + 2 * Breath, () => Recall(words));
    }

    /// <summary>Whoever was named by the one who died next has something to explain.</summary>
    void Recall(Claim words)
    {
        if (crew.Alive.Where(bot => bot.Me != words.Whom && !bot.Me.IsDevil).MinBy(_ => Match.Chance.Next()) is { } bot)
            Say(new Claim(bot.Me, ClaimKind.Recalls, words.Whom, words.By) { Where = [] });
    }

    /// <summary>The next one who has something to tell does so.</summary>
    void GoOn()
    {
        if (!IsTalking) return;
        while (mAnswersDue == 0 && mTurns.Find(MaySpeak) is { } bot)
        {
            mTurns.Remove(bot);
            if (!bot.Me.IsPlaying || bot.Me.Vote.Length > 0 || bot.Stance.Testify() is not { } claim || !Say(claim)) continue;
            // first where he lies, and then what the finder has seen there
            if (claim.Kind == ClaimKind.Found) mTurns.Insert(0, bot);
            break;
        }
        if (mTurns.Count > 0 || mAnswersDue > 0) After(Breath, GoOn);
        else After(Rules.Silence, AskOn);
    }

    /// <summary>Who has found somebody tells at once what else he saw there.</summary>
    bool MaySpeak(Guest bot) => gossip.FoundBy(bot.Me) is not null || SecondsSilent(bot.Me) >= Rules.Rest;

    /// <summary>When nobody has anything to tell any more and a player still thinks it over, somebody keeps the talk going.</summary>
    void AskOn()
    {
        // nobody asks what there is no time to answer
        if (!IsTalking || Thinker is not { } thinker || (IsVoting && SecondsLeft < Rules.Rest)) return;
        double silent = (Match.Now - mLastLine).TotalSeconds;
        if (silent >= Rules.Silence && (AskForVote(thinker) ?? AskForReason() ?? Propose()) is { } words && Say(words) && words.IsQuestion)
        {
            Answer(words);
            if (words.Kind == ClaimKind.AsksWhy) After(Rules.Every[0] + Rules.Every[1], () => Conclude(words.By, words.With!));
        }
        After(Math.Max(1, Rules.Silence - silent), AskOn);
    }

    /// <summary>Who has made up his own mind asks only the player.</summary>
    Claim? AskForVote(Suspect thinker)
    {
        if (mHasAsked || gossip.NamedBy(thinker) is { IsPlaying: true }) return null;
        mHasAsked = true;
        List<Guest> voters = [.. Curious.Where(bot => bot.Me.Vote.Length == 0 && bot.Stance.Vote != thinker.Id)];
        Guest? undecided = voters.Find(bot => bot.Stance.Case() is null);
        if ((undecided ?? voters.FirstOrDefault()) is not { } curious) return null;
        bool isOpen = undecided is not null && gossip.MostBlamed is null;
        return new Claim(curious.Me, ClaimKind.AsksVote, isOpen ? null : thinker);
    }

    /// <summary>One who is for somebody has to say why to one who is not.</summary>
    Claim? AskForReason()
    {
        List<Guest> bots = [.. crew.Alive.OrderBy(_ => Match.Chance.Next())];
        foreach (Guest accuser in bots)
        {
            if (gossip.NamedBy(accuser.Me) is not { IsPlaying: true } named || accuser.Stance.Vote != named.Id) continue;
            // whom somebody has seen do it needs no more reasons
            if (gossip.AccuserOf(named) is not null) continue;
            Guest? curious = Curious.Where(bot => bot != accuser && bot.Me != named && !gossip.HasNamed(bot.Me, named))
                .FirstOrDefault(bot => SecondsSilent(bot.Me) >= Rules.Rest);
            if (curious is null) continue;
            Claim why = new(curious.Me, ClaimKind.AsksWhy, accuser.Me, named) { Where = [] };
            if (!gossip.IsOld(why)) return why;
        }
        return null;
    }

    /// <summary>Who has asked for a reason says what he makes of it.</summary>
    void Conclude(Suspect curious, Suspect accused)
    {
        string? vote = crew.Playing(curious)?.Stance.Vote;
        if (vote == Meeting.kSkip && !gossip.HasWaived(curious)) Waive(curious, accused);
        if (vote == accused.Id && !gossip.HasNamed(curious, accused) && !gossip.Belies(curious, vote))
            Say(new Claim(curious, ClaimKind.Votes, accused) { Wording = Wording.Joins });
    }

    /// <summary>It is not enough for him, if there is no more than one who has seen it.</summary>
    void Waive(Suspect sceptic, Suspect accused)
    {
        int witnesses = gossip.WitnessesAgainst(accused);
        if (witnesses < 2) Say(new Claim(sceptic, ClaimKind.OneWord, accused) { Wording = witnesses == 0 ? Wording.Thin : null });
    }

    /// <summary>Who would vote for nobody says so, or wants to know what another would do.</summary>
    Claim? Propose()
    {
        List<Guest> bots = [.. crew.Alive.Where(bot => SecondsSilent(bot.Me) >= Rules.Rest).OrderBy(_ => Match.Chance.Next())];
        if (!gossip.HasProposedToSkip && bots.Find(bot => bot.Stance.Vote == Meeting.kSkip && !gossip.HasWaived(bot.Me)) is { } doubter)
            return new Claim(doubter.Me, ClaimKind.Skips) { Wording = Wording.Proposes };
        if (gossip.Polls >= Rules.Polls) return null;
        Guest? silent = bots.Find(bot => bot.Me.Vote.Length == 0 && !gossip.HasWaived(bot.Me) && gossip.NamedBy(bot.Me) is null);
        Guest? curious = Curious.FirstOrDefault(bot => bot != silent && SecondsSilent(bot.Me) >= Rules.Rest);
        return silent is null || curious is null ? null : new Claim(curious.Me, ClaimKind.AsksVote, silent.Me);
    }

    /// <summary>One speaks after the other.</summary>
    /// <param name="by">He gets his breath back first, if he has just spoken.</param>
    public void After(double seconds, Action speak, Suspect? by = null) => Match.Room.Later.After(seconds, () =>
    {
        double wait = Math.Max(Rules.Pause - (Match.Now - mLastLine).TotalSeconds, by is null ? 0 : Rules.Rest - SecondsSilent(by));
        if (wait > 0) After(wait, speak);
        else speak();
    });

    double SecondsSilent(Suspect who) => mSpoke.TryGetValue(who, out var last) ? (Match.Now - last.At).TotalSeconds : double.MaxValue;

    /// <summary>The same in other words.</summary>
    bool HasJustSaid(Claim claim) => SecondsSilent(claim.By) < Rules.Rest && (mSpoke[claim.By].Claim.Because ?? mSpoke[claim.By].Claim) is var last
        && (claim.Because ?? claim) is var now && last.Whom == now.Whom && now.Wording is not (Wording.Agreed or Wording.Contrary)
        && (last.Kind == now.Kind || (last.Names && now.Wording == Wording.Stays)
            || (last.Wording == Wording.Confirms && now.Wording == Wording.Confirms));

    /// <param name="isAsked">Then he says it once more rather than nothing.</param>
    public bool Say(Claim claim, bool isAsked = false)
    {
        // A vote can't be taken back.
        if (claim.By.Vote is { Length: > 0 } vote && !claim.GoesWith(vote)) return false;
        bool isOld = gossip.IsOld(claim);
        if (!claim.By.IsPlaying || !IsTalking || (isOld && !isAsked) || HasJustSaid(claim) || mLines.For(claim, isAsked) is not { } line) return false;
        mLastLine = Match.Now;
        mSpoke[claim.By] = (Match.Now, claim);
        if (claim.Kind == ClaimKind.Place) mAnswers[(claim.By, ClaimKind.AsksWhere)] = Match.Now;
        Match.Room.Say(claim.By.Seat, line);
        gossip.Note(claim, line);
        if (!isOld) TakeIn(claim);
        return true;
    }

    /// <param name="isAsked">Who only adds something doesn't say again what he has said.</param>
    void SayLater(Func<Claim?> answer, bool isAsked = true)
    {
        DateTimeOffset asked = Match.Now;
        mAnswersDue++;
        After(Breath, () =>
        {
            mAnswersDue--;
            // by then they speak of something else
            if ((Match.Now - asked).TotalSeconds > Rules.Stale) return;
            if (answer() is { } claim && (isAsked || !gossip.IsOld(claim))) Say(claim, isAsked: true);
        });
    }

    /// <summary>One of the bots speaks to a player, unless he has had his say by then.</summary>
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

    /// <summary>A player said something.</summary>
    public void Hear(Suspect speaker, string text)
    {
        bool wasAwaited = gossip.IsAwaited(speaker) && gossip.IsAsked(speaker);
        List<Claim> claims = gossip.Understand(speaker, text);
        foreach (Claim claim in claims)
        {
            if (claim.IsQuestion)
            {
                // who is asked several things at once answers the last
                bool isLast = claim == claims.FindLast(other => other.IsQuestion && other.Whom == claim.Whom);
                if (isLast && IsNew(claim)) Answer(claim);
            }
            else if (gossip.IsOld(claim)) HearAgain(claim);
            else
            {
                if (claim.Blames) Argue(claim);
                else TakeIn(claim);
                // then the others say what they would do
                if (claim.Kind == ClaimKind.Skips) Answer(new Claim(speaker, ClaimKind.AsksVote));
            }
            if (CompanionIn(claim) is { } companion) SayLater(() => companion.Stance.Confirm(claim), isAsked: false);
        }
        // whom he blames at the same time speaks for himself
        bool mayHearReason = !claims.Exists(claim => claim.Blames);
        Claim? answer = claims.Find(claim => claim.Kind is ClaimKind.Place or ClaimKind.Alibi or ClaimKind.Found);
        if (wasAwaited && answer is { IsVague: false } && !claims.Exists(claim => claim.IsQuestion || claim.Blames)) Reply(answer, mayHearReason);
    }

    /// <summary>Said again and again it is no truer, but whom a player presses still answers him.</summary>
    void HearAgain(Claim claim)
    {
        gossip.Heard(claim.By);
        if (claim.Provokes && crew.Playing(claim.Whom) is { } pressed) DefendLater(pressed, claim);
    }

    /// <summary>What a player types in a row is read together, and so his last question once more; after an answer he insists.</summary>
    bool IsNew(Claim question)
    {
        var asked = (question.By, question.Kind, question.Whom, question.With, question.Room);
        bool isNew = !mQuestions.TryGetValue(asked, out DateTimeOffset at) || (Match.Now - at).TotalSeconds > Rules.Stale
            || (question.Whom is { } whom && mAnswers.GetValueOrDefault((whom, question.Kind)) > at);
        mQuestions[asked] = Match.Now;
        return isNew;
    }

    /// <summary>Who was with the player, as that one says himself.</summary>
    Guest? CompanionIn(Claim claim) => claim.Kind switch
    {
        ClaimKind.Place or ClaimKind.Alibi => crew.Playing(claim.With),
        ClaimKind.Clean when claim.With == claim.By => crew.Playing(claim.Whom),
        // "you did see me, you came in"
        ClaimKind.Clean when gossip.SightBy(claim.Whom!, claim.By) is { HasSeen: false } => crew.Playing(claim.Whom),
        _ => null,
    };

    /// <summary>Whoever is asked answers; what everybody is asked, one or two who know it.</summary>
    void Answer(Claim question)
    {
        if (!gossip.IsOld(question)) gossip.Add(question);
        if (question.Whom is not null)
        {
            if (crew.Playing(question.Whom) is { } asked) AnswerLater(asked, question);
            return;
        }
        SayLater(() =>
        {
            List<Claim> answers = [.. crew.Alive.Where(bot => bot.Me != question.By && bot.Me != question.With).OrderBy(_ => Match.Chance.Next())
                .Select(bot => bot.Stance.Answer(question)).Where(answer => answer.Kind != ClaimKind.Skips || !gossip.HasWaived(answer.By))
                .OrderBy(answer => answer.IsBlank || answer.Wording == Wording.Again).ThenBy(answer => answer.Wording == Wording.Earlier)];
            // by then he has heard the first
            if (answers.Count > 1 && !answers[1].IsBlank) SayLater(() => crew.Playing(answers[1].By)?.Stance.Answer(question));
            return answers.FirstOrDefault();
        });
    }

    void DefendLater(Guest accused, Claim blame) => ReplyLater(accused, blame.By, ClaimKind.AsksGuilt, () => accused.Stance.Defend(blame));

    void AnswerLater(Guest asked, Claim question) => ReplyLater(asked, question.By, question.Kind, () => asked.Stance.Answer(question));

    /// <summary>Whom two ask the same, or blame at the same time, answers once; a player hears more than that.</summary>
    void ReplyLater(Guest bot, Suspect to, ClaimKind question, Func<Claim> answer)
    {
        DateTimeOffset since = Match.Now;
        SayLater(() =>
        {
            bool hasAnswered = mAnswers.TryGetValue((bot.Me, question), out DateTimeOffset answered) && answered > since;
            if (hasAnswered || (to.IsBot && mSpoke.GetValueOrDefault(bot.Me).At > since)) return null;
            mAnswers[(bot.Me, question)] = Match.Now;
            if (question == ClaimKind.AsksGuilt) mDefences[bot.Me] = DefencesOf(bot.Me) + 1;
            return answer();
        });
    }

    int DefencesOf(Suspect who) => mDefences.GetValueOrDefault(who);

    /// <summary>One says what he makes of a player's answer, best one who knows better.</summary>
    void Reply(Claim answer, bool mayHearReason) => SayLater(() =>
    {
        Claim? opinion = crew.Alive.Where(bot => bot.Me != answer.By && bot.Me != answer.Whom && !bot.Me.IsDevil && !gossip.HasNamed(bot.Me, answer.By))
            .OrderByDescending(bot => bot.Memory.Believes(answer) is not null).ThenBy(bot => bot.Memory.Doubt(answer.By))
            .FirstOrDefault()?.Stance.Judge(answer);
        bool isVerdict = opinion is { Kind: ClaimKind.Clean } or { Blames: true };
        if (mayHearReason && answer.Kind == ClaimKind.Alibi && !isVerdict && Reason(answer.By) is { } reason) return reason;
        if (opinion is { Kind: ClaimKind.Unsure } && answer.By != Match.Meeting.CalledBy) return null;
        // another may have said so already, or asked the same
        return opinion is null || !gossip.IsOld(opinion) ? opinion : null;
    });

    /// <summary>"Why me?": whoever has blamed him last says once more what he has against him.</summary>
    Claim? Reason(Suspect blamed) => gossip.AccusersOf(blamed).Select(crew.Playing).FirstOrDefault(bot => bot is not null) is { } accuser
        ? accuser.Stance.Answer(new Claim(blamed, ClaimKind.AsksWhy, accuser.Me, blamed)) : null;

    /// <summary>A player blames somebody. Who saw the same says so, and when that is not enough for them he hears why.</summary>
    void Argue(Claim claim)
    {
        TakeIn(claim);
        if (claim.Room.Length > 0) SayLater(() => Second(claim), isAsked: false);
        After(Rules.Every[0] + Rules.Every[1], () => Weigh(claim));
    }

    Claim? Second(Claim claim)
    {
        Suspect whom = claim.Whom!;
        List<Guest> witnesses = [.. crew.Alive
            .Where(bot => bot.Me != whom && !(bot.Me.IsDevil && whom.IsDevil) && bot.Memory.Remembers(whom, claim.Where))
            .Where(bot => gossip.SightBy(bot.Me, whom) is not { HasSeen: false })];
        // best one who knows that he lies
        if (witnesses.OrderByDescending(bot => bot.Memory.IsTooFar(whom, claim.Denied)).FirstOrDefault() is not { } witness) return null;
        MapShape[] denied = witness.Memory.IsTooFar(whom, claim.Denied) ? claim.Denied : [];
        return new Claim(witness.Me, ClaimKind.Seconds, whom) { Where = claim.Where, Denied = denied };
    }

    void Weigh(Claim claim)
    {
        Suspect whom = claim.Whom!;
        var votes = crew.Alive.Where(bot => bot.Me != whom).OrderBy(_ => Match.Chance.Next()).Select(bot => (Bot: bot, bot.Stance.Vote)).ToList();
        if (votes.Count(v => v.Vote == whom.Id) * 2 > votes.Count) return;
        if (votes.Find(v => v.Vote == Meeting.kSkip && v.Bot.Me.Vote.Length == 0 && !gossip.HasNamed(v.Bot.Me, whom) && !gossip.HasWaived(v.Bot.Me)).Bot
            is not { } sceptic) return;
        bool isSeconded = gossip.IsSeconded(whom);
        if (isSeconded && !claim.TellsOtherRoom) return;
        if (isSeconded) Say(new Claim(sceptic.Me, ClaimKind.HadTime, whom));
        else Waive(sceptic.Me, whom);
    }

    void TakeIn(Claim claim)
    {
        gossip.Add(claim);
        foreach (Guest bot in crew.Alive)
            if (bot.Me != claim.By) bot.Memory.Hear(claim);
        if (claim is { Names: true, Whom: { IsBot: false } player }) Ask(ClaimKind.AsksWhere, player, Breath);
        if (crew.Playing(claim.Whom) is { } concerned)
        {
            // a player always gets his answer
            bool replies = !claim.By.IsBot || Match.Chance.NextDouble() * (1 + DefencesOf(concerned.Me)) < Rules.Answers;
            if (claim.IsQuestion) AnswerLater(concerned, claim);
            else if (claim.Provokes && replies) DefendLater(concerned, claim);
        }
        if (claim is { Kind: ClaimKind.Place, With: null } && Match.Chance.NextDouble() < Rules.Notices)
        {
            SayLater(() => crew.Alive.Where(bot => bot.Me != claim.By).Select(bot => bot.Stance.Notice(claim)).FirstOrDefault(notice => notice is not null),
                isAsked: false);
        }
        // now he says that he was not where a player saw him
        if (claim.Kind != ClaimKind.Place || gossip.SightingOf(claim.By) is not { By.IsBot: false, Denied.Length: 0 } seen || seen.Room == claim.Room) return;
        // he has just said what he has to say to it
        mAnswers[(claim.By, ClaimKind.AsksGuilt)] = Match.Now + TimeSpan.FromSeconds(Rules.Rest);
        Argue(seen with { Kind = seen.Blames ? seen.Kind : ClaimKind.Odd, Denied = claim.Where });
    }
}
