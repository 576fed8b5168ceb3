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

    /// <summary>Answers that somebody is about to give: until then nobody begins with something else.</summary>
    int mAnswersDue;
    bool mHasAsked;

    /// <summary>When a player has asked that last.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Kind, Suspect? Whom, Suspect? With, string Room), DateTimeOffset> mQuestions = [];

    /// <summary>When somebody has answered such a question last.</summary>
    readonly Dictionary<(Suspect By, ClaimKind Question), DateTimeOffset> mAnswers = [];

    MysteryMatch Match => crew.Match;
    BotRules.TalkRules Rules => crew.Rules.Talk;
    bool IsTalking => Match.Room.Status is GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING && !Match.HasEnded;

    /// <summary>A player who has not voted yet.</summary>
    Suspect? Thinker => Match.Living.FirstOrDefault(s => !s.IsBot && s.IsThere && s.Vote.Length == 0);
    double Breath => Match.Chance.Between(Rules.Every);

    public void Begin()
    {
        mLines.Begin();
        mTurns.Clear();
        mQuestions.Clear();
        mAnswers.Clear();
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
        while (mAnswersDue == 0 && mTurns.Count > 0)
        {
            Guest bot = mTurns[0];
            mTurns.RemoveAt(0);
            if (!bot.Me.IsPlaying || bot.Me.Vote.Length > 0 || bot.Stance.Testify() is not { } claim || !Say(claim)) continue;
            // first where he lies, and then what the finder has seen there
            if (claim.Kind == ClaimKind.Found) mTurns.Insert(0, bot);
            break;
        }
        if (mTurns.Count > 0 || mAnswersDue > 0) After(Breath, GoOn);
        else if (!mHasAsked && Thinker is not null) After(Rules.Silence, AskAll);
    }

    /// <summary>When nobody has anything to tell any more and a player still thinks it over. Who has made up his own mind asks only him.</summary>
    void AskAll()
    {
        if (mHasAsked || !IsTalking || Thinker is not { } thinker || gossip.NamedBy(thinker) is { IsPlaying: true }) return;
        double silent = (Match.Now - mLastLine).TotalSeconds;
        if (silent < Rules.Silence)
        {
            After(Rules.Silence - silent, AskAll);
            return;
        }
        mHasAsked = true;
        List<Guest> voters = [.. crew.Alive.Where(bot => bot.Me.Vote.Length == 0 && bot.Stance.Vote != thinker.Id).OrderBy(_ => Match.Chance.Next())];
        Guest? undecided = voters.Find(bot => bot.Stance.Case() is null);
        if ((undecided ?? voters.FirstOrDefault()) is not { } curious) return;
        bool isOpen = undecided is not null && gossip.MostBlamed is null;
        Claim question = new(curious.Me, ClaimKind.AsksVote, isOpen ? null : thinker);
        if (Say(question)) Answer(question);
    }

    /// <summary>One speaks after the other.</summary>
    public void After(double seconds, Action speak) => Match.Room.Later.After(seconds, () =>
    {
        double wait = Rules.Pause - (Match.Now - mLastLine).TotalSeconds;
        if (wait > 0) After(wait, speak);
        else speak();
    });

    /// <param name="isAsked">Then he says it once more rather than nothing.</param>
    public bool Say(Claim claim, bool isAsked = false)
    {
        // A vote can't be taken back.
        if (claim.By.Vote is { Length: > 0 } vote && !claim.GoesWith(vote)) return false;
        bool isOld = gossip.IsOld(claim);
        if (!claim.By.IsPlaying || !IsTalking || (isOld && !isAsked) || mLines.For(claim, isAsked) is not { } line) return false;
        mLastLine = Match.Now;
        if (claim.Kind == ClaimKind.Place) mAnswers[(claim.By, ClaimKind.AsksWhere)] = Match.Now;
        Match.Room.Say(claim.By.Seat, line);
        gossip.Note(claim.By, line);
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
        Guest? curious = crew.Alive.Where(bot => !gossip.HasNamed(bot.Me, whom) && !bot.Memory.Caught.Contains(whom)).MinBy(_ => Match.Chance.Next());
        if (curious is null) return;
        var claim = new Claim(curious.Me, question, whom);
        bool hasHeard = gossip.IsOld(claim) || (question == ClaimKind.AsksWhere && gossip.AlibiOf(whom) is not null);
        Say(hasHeard ? claim with { Wording = Wording.Challenge } : claim, isAsked: true);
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
            // Said again and again it is no truer.
            else if (gossip.IsOld(claim)) gossip.Heard(speaker);
            else
            {
                if (claim.Blames) Argue(claim);
                else TakeIn(claim);
                // then the others say what they would do
                if (claim.Kind == ClaimKind.Skips) Answer(new Claim(speaker, ClaimKind.AsksVote));
                if (CompanionIn(claim) is { } companion) SayLater(() => companion.Stance.Confirm(claim), isAsked: false);
            }
        }
        // whom he blames at the same time speaks for himself
        bool mayHearReason = !claims.Exists(claim => claim.Blames);
        Claim? answer = claims.Find(claim => claim is { Blames: false, IsQuestion: false, Kind: not ClaimKind.Skips });
        if (wasAwaited && answer is not null) Reply(answer, mayHearReason);
    }

    /// <summary>What a player types in a row is read together, and so his last question once more.</summary>
    bool IsNew(Claim question)
    {
        var asked = (question.By, question.Kind, question.Whom, question.With, question.Room);
        bool isNew = !mQuestions.TryGetValue(asked, out DateTimeOffset at) || (Match.Now - at).TotalSeconds > Rules.Stale;
        mQuestions[asked] = Match.Now;
        return isNew;
    }

    /// <summary>Who was with the player, as that one says himself.</summary>
    Guest? CompanionIn(Claim claim) => claim.Kind switch
    {
        ClaimKind.Place or ClaimKind.Alibi => crew.Playing(claim.With),
        ClaimKind.Clean when claim.With == claim.By => crew.Playing(claim.Whom),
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
                .Select(bot => bot.Stance.Answer(question)).OrderBy(answer => answer.IsBlank || answer.Wording == Wording.Again)
                .ThenBy(answer => answer.Wording == Wording.Earlier)];
            // by then he has heard the first
            if (answers.Count > 1 && !answers[1].IsBlank) SayLater(() => crew.Playing(answers[1].By)?.Stance.Answer(question));
            return answers.FirstOrDefault();
        });
    }

    void AnswerLater(Guest asked, Claim question) => ReplyLater(asked, question.Kind, () => asked.Stance.Answer(question));

    /// <summary>Whom two ask the same, or blame at the same time, answers once.</summary>
    void ReplyLater(Guest bot, ClaimKind question, Func<Claim> answer)
    {
        DateTimeOffset since = Match.Now;
        SayLater(() =>
        {
            if (mAnswers.TryGetValue((bot.Me, question), out DateTimeOffset answered) && answered > since) return null;
            mAnswers[(bot.Me, question)] = Match.Now;
            return answer();
        });
    }

    /// <summary>One says what he makes of a player's answer, best one who knows better.</summary>
    void Reply(Claim answer, bool mayHearReason) => SayLater(() =>
    {
        Claim? opinion = crew.Alive.Where(bot => bot.Me != answer.By && bot.Me != answer.Whom && !bot.Me.IsDevil && !gossip.HasNamed(bot.Me, answer.By))
            .OrderByDescending(bot => bot.Memory.Believes(answer) is not null).ThenBy(bot => bot.Memory.Doubt(answer.By))
            .FirstOrDefault()?.Stance.Judge(answer);
        // he may have said so already, as the one who was with him
        if (opinion is { Kind: ClaimKind.Clean } && gossip.IsOld(opinion)) return null;
        return mayHearReason && answer.Kind == ClaimKind.Alibi && opinion is null or { Kind: ClaimKind.Unsure } ? Reason(answer.By) ?? opinion : opinion;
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
            .Where(bot => bot.Me != whom && !(bot.Me.IsDevil && whom.IsDevil) && bot.Memory.Remembers(whom, claim.Where))];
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
        if (votes.Find(v => v.Vote == Meeting.kSkip && v.Bot.Me.Vote.Length == 0 && !gossip.HasNamed(v.Bot.Me, whom)).Bot is not { } sceptic) return;
        bool isSeconded = gossip.IsSeconded(whom);
        if (!isSeconded || claim.TellsOtherRoom) Say(new Claim(sceptic.Me, isSeconded ? ClaimKind.HadTime : ClaimKind.OneWord, whom));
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
            bool replies = !claim.By.IsBot || Match.Chance.NextDouble() * (1 + gossip.DenialsOf(concerned.Me)) < Rules.Answers;
            if (claim.IsQuestion) AnswerLater(concerned, claim);
            else if (claim.Provokes && replies) ReplyLater(concerned, ClaimKind.AsksGuilt, () => concerned.Stance.Defend(claim));
        }
        if (claim is { Kind: ClaimKind.Place, With: null } && Match.Chance.NextDouble() < Rules.Notices)
        {
            SayLater(() => crew.Alive.Where(bot => bot.Me != claim.By).Select(bot => bot.Stance.Notice(claim)).FirstOrDefault(notice => notice is not null),
                isAsked: false);
        }
        // now he says that he was not where a player saw him
        if (claim.Kind == ClaimKind.Place && gossip.SightingOf(claim.By) is { By.IsBot: false, Denied.Length: 0 } seen && seen.Room != claim.Room)
            Argue(seen with { Kind = seen.Blames ? seen.Kind : ClaimKind.Odd, Denied = claim.Where });
    }
}
