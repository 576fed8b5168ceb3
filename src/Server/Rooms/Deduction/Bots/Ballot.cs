using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The votes of the bots: who is undecided first hears out a player who speaks, and nobody votes for somebody whom nobody has named aloud.</summary>
sealed class Ballot(Crew crew, Gossip gossip, Debate debate)
{
    readonly Dictionary<Suspect, Speech> mSpeeches = [];
    DateTimeOffset mBegan, mListensUntil, mClosesAt;

    MysteryMatch Match => crew.Match;
    BotRules.VoteRules Rules => crew.Rules.Votes;

    /// <summary>Players who have not voted yet.</summary>
    IEnumerable<Suspect> Undecided => Match.Living.Where(s => !s.IsBot && s.IsThere && s.Vote.Length == 0);

    public void Begin(double seconds)
    {
        mSpeeches.Clear();
        mBegan = Match.Now;
        mListensUntil = Match.Now + TimeSpan.FromSeconds(Math.Min(Rules.Listens, seconds / 2));
        mClosesAt = Match.Now + TimeSpan.FromSeconds(seconds * Rules.Closes);
        foreach (Guest bot in crew.Alive.ToList())
        {
            double after = Math.Min(seconds / 2, Match.Chance.Between(Rules.Within));
            Match.Room.Later.After(after, () => debate.After(0, () => Announce(bot), bot.Me));
            Match.Room.Later.After(after + Match.Chance.Between(Rules.Looks), () => VoteOrListen(bot, after));
        }
    }

    /// <summary>A player has pressed a key in the chat.</summary>
    public void NoteTyping(Suspect player)
    {
        Speech speech = SpeechOf(player);
        speech.Typed = Match.Now;
        speech.Began ??= Match.Now;
    }

    public void NoteLine(Suspect player) => mSpeeches[player] = new Speech { Spoke = Match.Now };

    /// <summary>
    /// Nobody has to go whom nobody has named: who will vote for somebody says so before, with the best that he can say against him.
    /// Of those who only agree one or two say so, and the others just vote.
    /// </summary>
    void Announce(Guest bot)
    {
        if (bot.Me.Vote.Length > 0 || bot.Stance.Case() is not { } reason) return;
        bool isTurn = gossip.Belies(bot.Me, reason.Whom!.Id);
        if (!isTurn && gossip.HasNamed(bot.Me, reason.Whom)) return;
        var vote = new Claim(bot.Me, isTurn ? ClaimKind.Turns : ClaimKind.Votes, reason.Whom);
        if (!isTurn && gossip.IsKnown(reason))
        {
            Wording agrees = reason.Wording == Wording.Unseen ? Wording.Neither : Wording.Joins;
            if (gossip.FollowersAgainst(reason.Whom) < crew.Rules.Talk.Agree) debate.Say(vote with { Wording = agrees });
        }
        // after the first who has changed his mind the others only agree
        else if (isTurn && gossip.HasWonOver(reason.Whom)) debate.Say(vote with { Wording = Wording.Joins });
        else debate.Say(reason.Kind == ClaimKind.Did && !isTurn ? reason : vote with { Because = reason });
    }

    /// <param name="after">Seconds that he needs to make up his mind; as long as players do so, too, he takes more time.</param>
    void VoteOrListen(Guest bot, double after)
    {
        if (!bot.Me.IsPlaying || Match.HasEnded) return;
        bool talks = Undecided.Any() && Match.Now < mClosesAt && (Match.Now - mBegan).TotalSeconds < after + Rules.Talks;
        // Who has seen it himself need not hear anybody.
        bool listens = !bot.Memory.Caught.Any() && Match.Living.Any(s => !s.IsBot && s.IsThere && (IsAwaited(s) || IsSpeaking(s)));
        if (talks || listens) Match.Room.Later.After(Match.Chance.Between(Rules.Looks), () => VoteOrListen(bot, after));
        else debate.After(0, () => Vote(bot), Match.Now < mClosesAt && HasToExplain(bot) ? bot.Me : null);
    }

    /// <summary>What he has said so far doesn't tell how he will vote.</summary>
    bool HasToExplain(Guest bot) => gossip.Belies(bot.Me, bot.Stance.Vote) || (bot.Stance.Case() is { } reason && !gossip.HasNamed(bot.Me, reason.Whom!));

    void Vote(Guest bot)
    {
        Announce(bot);
        string vote = bot.Stance.Case()?.Whom!.Id ?? Meeting.kSkip;
        if (vote == Meeting.kSkip && gossip.Belies(bot.Me, vote)) debate.Say(new Claim(bot.Me, ClaimKind.Skips), isAsked: true);
        Match.Meeting.Vote(bot.Me, vote);
    }

    /// <summary>Nobody types as fast as bots vote.</summary>
    bool IsAwaited(Suspect player) => Match.Now < mListensUntil && player.Vote.Length == 0 && gossip.IsAwaited(player);

    /// <summary>He has just said something, or is about to. A program that only claims to write is soon believed no more.</summary>
    bool IsSpeaking(Suspect player)
    {
        if (Match.Now > mClosesAt) return false;
        Speech speech = SpeechOf(player);
        return IsWithin(speech.Spoke, Rules.Answers) || (IsWithin(speech.Typed, Rules.Types) && IsWithin(speech.Began, Rules.Sentence));
    }

    bool IsWithin(DateTimeOffset? since, double seconds) => since is { } then && (Match.Now - then).TotalSeconds < seconds;

    Speech SpeechOf(Suspect player) => mSpeeches.TryGetValue(player, out Speech? speech) ? speech : mSpeeches[player] = new Speech();

    /// <summary>When a player has spoken last, and since when he has been writing his next line.</summary>
    sealed class Speech
    {
        public DateTimeOffset? Spoke { get; init; }
        public DateTimeOffset? Began { get; set; }
        public DateTimeOffset? Typed { get; set; }
    }
}
