namespace Server.Rooms.Deduction.Bots;

/// <summary>The votes of the bots: who is undecided first hears out a player who speaks, and nobody votes against his own word without saying so.</summary>
sealed class Ballot(Crew crew, Gossip gossip)
{
    readonly Dictionary<Suspect, Speech> mSpeeches = [];
    DateTimeOffset mListensUntil, mClosesAt;

    MysteryMatch Match => crew.Match;
    BotRules.VoteRules Rules => crew.Rules.Votes;

    public void Begin(double seconds)
    {
        mSpeeches.Clear();
        mListensUntil = Match.Now + TimeSpan.FromSeconds(Math.Min(Rules.Listens, seconds / 2));
        mClosesAt = Match.Now + TimeSpan.FromSeconds(seconds * Rules.Closes);
        foreach (Guest bot in crew.Alive.ToList())
            Match.Room.Later.After(Math.Min(seconds - 1, Match.Chance.Between(Rules.Within)), () => VoteOrListen(bot));
    }

    /// <summary>A player has pressed a key in the chat.</summary>
    public void NoteTyping(Suspect player)
    {
        Speech speech = SpeechOf(player);
        speech.Typed = Match.Now;
        speech.Began ??= Match.Now;
    }

    public void NoteLine(Suspect player) => mSpeeches[player] = new Speech { Spoke = Match.Now };

    /// <summary>Who has seen it himself need not hear anybody.</summary>
    void VoteOrListen(Guest bot)
    {
        if (!bot.Me.IsPlaying || Match.HasEnded) return;
        bool listens = !bot.Memory.Caught.Any() && Match.Living.Any(s => !s.IsBot && s.IsThere && (IsAwaited(s) || IsSpeaking(s)));
        if (listens) Match.Room.Later.After(Match.Chance.Between(crew.Rules.Talk.Every), () => VoteOrListen(bot));
        else Vote(bot);
    }

    void Vote(Guest bot)
    {
        string vote = bot.ChooseVote(gossip);
        if (gossip.Belies(bot.Me, vote)) crew.Say(new Claim(bot.Me, vote == Meeting.kSkip ? ClaimKind.Skips : ClaimKind.Turns, Match.Find(vote)));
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
