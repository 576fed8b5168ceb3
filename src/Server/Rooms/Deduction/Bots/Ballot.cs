using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Lets the bots vote. Before that, they listen to players who are still talking, and say whom they are against.</summary>
sealed class Ballot(MysteryBots crew, Gossip gossip, Debate debate)
{
    readonly Dictionary<Suspect, Speech> mSpeeches = [];
    DateTimeOffset mBegan;

    /// <summary>Time until which bots wait for players who are expected to say something.</summary>
    DateTimeOffset mListensUntil;

    /// <summary>Time until which bots wait for players who haven't voted or are still talking. After that, they wait for nobody.</summary>
    DateTimeOffset mWaitsUntil;

    MysteryMatch Match => crew.Match;
    BotRules.VoteRules Rules => crew.Rules.Votes;

    /// <summary>Living players who are present, without bots.</summary>
    IEnumerable<Suspect> Players => Match.Living.Where(s => !s.IsBot && s.IsThere);

    /// <param name="votingTime">Seconds until the vote is over.</param>
    public void Begin(double votingTime)
    {
        mSpeeches.Clear();
        mBegan = Match.Now;
        mListensUntil = Match.Now + TimeSpan.FromSeconds(Math.Min(Rules.Listens, votingTime / 2));
        mWaitsUntil = Match.Now + TimeSpan.FromSeconds(votingTime * Rules.Closes);
        foreach (Guest bot in crew.Alive.ToList())
        {
            double thinkingTime = Math.Min(votingTime / 2, Match.Chance.Between(Rules.Within));
            Match.Room.Later.After(thinkingTime, () => debate.WhenQuiet(() => Announce(bot), restingBot: bot.Me));
            double timeToFirstCheck = Match.Chance.Between(Rules.Looks);
            Match.Room.Later.After(thinkingTime + timeToFirstCheck, () => VoteOrListen(bot, thinkingTime));
        }
    }

    /// <summary>Called when a player's client reports that they are typing in the chat.</summary>
    public void NoteTyping(Suspect player)
    {
        Speech speech = SpeechOf(player);
        speech.Typed = Match.Now;
        speech.Began ??= Match.Now;
    }

    /// <summary>Called when a player has sent a message, so that they no longer count as typing.</summary>
    public void NoteLine(Suspect player) => mSpeeches[player] = new Speech { Spoke = Match.Now };

    /// <summary>Lets a bot say for whom it will vote, unless it has already done so or will skip.</summary>
    void Announce(Guest bot)
    {
        if (bot.Me.Vote.Length > 0 || bot.Stance.Case() is not { } reason) return;
        bool changesItsMind = gossip.Contradicts(bot.Me, reason.Whom!.Id);
        if (changesItsMind) AnnounceTurn(bot.Me, reason);
        else if (!gossip.HasNamed(bot.Me, reason.Whom)) AnnounceVote(bot.Me, reason);
    }

    /// <summary>Lets a bot say that it has changed its mind, and why: "No, wait. It was Ida."</summary>
    void AnnounceTurn(Suspect voter, Claim reason)
    {
        var turn = new Claim(voter, ClaimKind.Turns, reason.Whom);
        // If somebody else has already turned against this player, the bot only says "Ida for me, too".
        bool isFirst = !gossip.HasAnyoneTurnedAgainst(reason.Whom!);
        debate.Say(isFirst ? turn with { Because = reason } : turn with { Wording = Wording.Joins });
    }

    /// <summary>Lets a bot say for whom it will vote, and why. If the reason isn't new, the bot only agrees: "Ida for me, too."</summary>
    void AnnounceVote(Suspect voter, Claim reason)
    {
        var vote = new Claim(voter, ClaimKind.Votes, reason.Whom);
        if (gossip.IsKnown(reason))
        {
            // Only a few bots say that they merely agree. The others just vote.
            if (gossip.FollowersAgainst(reason.Whom!) >= crew.Rules.Talk.Agree) return;
            // "I haven't seen Ida either", or "Ida for me, too".
            debate.Say(vote with { Wording = reason.Wording == Wording.Unseen ? Wording.Neither : Wording.Joins });
        }
        // "Ida did it" announces the vote, too.
        else if (reason.Kind == ClaimKind.Did) debate.Say(reason);
        else debate.Say(vote with { Because = reason });
    }

    /// <summary>Lets a bot vote, or checks again later if it still waits for players to vote or to say something.</summary>
    /// <param name="thinkingTime">Seconds that the bot needs to make up its mind. If a player hasn't voted by then, the bot waits some seconds longer.</param>
    void VoteOrListen(Guest bot, double thinkingTime)
    {
        if (!bot.Me.IsPlaying || Match.HasEnded) return;
        bool mayTakeMoreTime = Match.Now < mWaitsUntil && (Match.Now - mBegan).TotalSeconds < thinkingTime + Rules.Talks;
        bool waitsForVotes = mayTakeMoreTime && Players.Any(player => player.Vote.Length == 0);
        // A bot that has seen a devil needn't listen to anybody.
        bool waitsForWords = !bot.Memory.Caught.Any() && Players.Any(player => IsAwaited(player) || IsSpeaking(player));
        if (waitsForVotes || waitsForWords)
        {
            Match.Room.Later.After(Match.Chance.Between(Rules.Looks), () => VoteOrListen(bot, thinkingTime));
            return;
        }
        // If the bot has something to say before it votes, and there is still time, it pauses after its own last message first.
        bool restsFirst = Match.Now < mWaitsUntil && HasToExplain(bot);
        debate.WhenQuiet(() => Vote(bot), restingBot: restsFirst ? bot.Me : null);
    }

    /// <summary>Whether the bot has something to say before it votes: whom it is against, or that it has changed its mind.</summary>
    bool HasToExplain(Guest bot)
    {
        if (gossip.Contradicts(bot.Me, bot.Stance.Vote)) return true;
        return bot.Stance.Case() is { } reason && !gossip.HasNamed(bot.Me, reason.Whom!);
    }

    void Vote(Guest bot)
    {
        Announce(bot);
        string vote = bot.Stance.Case()?.Whom!.Id ?? Meeting.kSkip;
        // A bot that was against somebody says that it skips after all.
        if (vote == Meeting.kSkip && gossip.Contradicts(bot.Me, vote)) debate.Say(new Claim(bot.Me, ClaimKind.Skips), mayRepeat: true);
        Match.Meeting.Vote(bot.Me, vote);
    }

    /// <summary>Whether bots still wait for the player to say something, since nobody types as fast as bots vote.</summary>
    bool IsAwaited(Suspect player) => Match.Now < mListensUntil && player.Vote.Length == 0 && gossip.IsAwaited(player);

    /// <summary>Whether the player has just said something, or is typing. Typing counts for a limited time, or a client could delay the votes.</summary>
    bool IsSpeaking(Suspect player)
    {
        if (Match.Now > mWaitsUntil) return false;
        Speech speech = SpeechOf(player);
        bool hasJustSpoken = IsWithin(speech.Spoke, Rules.Answers);
        bool isTyping = IsWithin(speech.Typed, Rules.Types) && IsWithin(speech.Began, Rules.Sentence);
        return hasJustSpoken || isTyping;
    }

    bool IsWithin(DateTimeOffset? since, double seconds) => since is { } then && (Match.Now - then).TotalSeconds < seconds;

    Speech SpeechOf(Suspect player)
    {
        if (mSpeeches.TryGetValue(player, out Speech? known)) return known;
        var speech = new Speech();
        mSpeeches[player] = speech;
        return speech;
    }

    /// <summary>When a player sent their last message, when they began to type the next one, and when their client last reported typing.</summary>
    sealed class Speech
    {
        public DateTimeOffset? Spoke { get; init; }
        public DateTimeOffset? Began { get; set; }
        public DateTimeOffset? Typed { get; set; }
    }
}
