using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The bots of a devil hunt: brings to each what happens before his eyes, and lets them talk and vote.</summary>
sealed class Crew(MysteryMatch match) : Troop<Guest>(match)
{
    Gossip mGossip = null!;
    Ballot mBallot = null!;

    /// <summary>What is broken, since when, and who is on his way to each of its repairs.</summary>
    string? mAlarm;
    DateTimeOffset mAlarmSince;
    readonly Dictionary<TaskRoomData, Sleuth> mSent = [];

    /// <summary>Somebody was killed on such an errand; once the table has heard of it nobody goes alone.</summary>
    bool mHasLostMender, mGoesInPairs;

    public MysteryMatch Match { get; } = match;
    public BotRules Rules { get; } = match.Room.Numbers<CrewRules>().Bots;

    public IEnumerable<Guest> Alive => Bots.Where(b => b.Me.IsPlaying);

    protected override bool IsOpen => Match.IsOpen || (Match.IsRunning && Match.Maze.IsRunning);

    protected override bool Stands(Suspect suspect) => !suspect.IsInVent;

    protected override Guest Make(Suspect suspect) => suspect.IsDevil ? new Villain(this, suspect) : new Sleuth(this, suspect);

    public override void Begin()
    {
        mGossip = new Gossip(Match, Rules.Talk);
        mBallot = new Ballot(this, mGossip);
        base.Begin();
    }

    public override void Step()
    {
        SendToRepairs();
        base.Step();
    }

    public void SawKill(Suspect killer, Suspect victim, List<Suspect> witnesses)
    {
        foreach (Guest bot in Bots)
            if (witnesses.Contains(bot.Me)) bot.Memory[killer].IsCaught = true;
        if (Of(victim) is not { } fallen) return;
        mHasLostMender |= mSent.Values.Any(sent => sent == fallen);
        Hold(victim, "");
        fallen.BecomeGhost();
    }

    public void SawVenting(Suspect devil, List<Suspect> witnesses)
    {
        foreach (Guest bot in Bots)
            if (witnesses.Contains(bot.Me)) bot.Memory[devil].IsCaught = true;
    }

    /// <summary>The bar moved while somebody stood at his work: that is a good sign for him.</summary>
    public void SawWork(Suspect worker)
    {
        if (Match.Room.Settings.TaskBarUpdate != TaskbarUpdate.ALWAYS) return;
        foreach (Guest bot in Alive)
            if (bot.Me != worker && Match.Eyes.Sees(bot.Me, worker)) bot.Memory[worker].Add(-Rules.Suspicion.MovedBar);
    }

    public void SawEjection(Suspect ejected) => Of(ejected)?.BecomeGhost();

    public void MeetingBegins()
    {
        mGoesInPairs = mHasLostMender;
        foreach (Guest bot in Bots)
        {
            Hold(bot.Me, "");
            bot.SitDown();
        }
        mGossip.Begin(Match.Meeting.Found);
        foreach (Suspect dead in Match.Suspects.Where(s => s.Body is not null))
            foreach (Guest bot in Alive)
            {
                bot.Memory.LearnOfDeath(dead, dead == Match.Meeting.Found ? Match.Meeting.CalledBy : null);
                bot.Memory.LearnOfRole(dead);
            }
    }

    /// <summary>One after the other, who has most to say first, and never so many lines that nobody can read them.</summary>
    public void DiscussionBegins(double seconds)
    {
        double at = 1 + Match.Chance.NextDouble();
        if (Match.Meeting is { CalledBy: { IsBot: true } finder, Found.Body: { } body }
            && mGossip.Locate(finder, ClaimKind.Found, Footing.PlaceOf(body)) is { } where)
        {
            Match.Room.Later.After(at, () => Say(where));
            at += Match.Chance.Between(Rules.Talk.Every);
        }
        // A player has called: everybody wants to know why.
        if (Match.Meeting.CalledBy is { IsBot: false } caller)
        {
            Ask(ClaimKind.AsksWhat, caller, at);
            at += Match.Chance.Between(Rules.Talk.Every);
        }
        foreach (Guest bot in Alive.OrderByDescending(b => b.Memory.Caught.Any() && !b.Me.IsDevil).ThenByDescending(b => b.Me == Match.Meeting.CalledBy)
            .ThenBy(_ => Match.Chance.Next()).ToList())
        {
            if (at > seconds - 1) break;
            Match.Room.Later.After(at, () => Speak(bot));
            at += Match.Chance.Between(Rules.Talk.Every);
        }
    }

    void Speak(Guest bot)
    {
        if (bot.Me.IsPlaying && bot.Speak(mGossip) is { } claim) Say(claim);
    }

    /// <param name="isAsked">Then he says it once more rather than nothing.</param>
    public void Say(Claim claim, bool isAsked = false)
    {
        // A vote can't be taken back.
        if (claim.By.Vote is { Length: > 0 } vote && !claim.GoesWith(vote)) return;
        bool isOld = mGossip.IsOld(claim);
        if (!claim.By.IsPlaying || !IsTalking || (isOld && !isAsked) || mGossip.LineFor(claim, Match.Chance) is not { } line) return;
        Match.Room.Say(claim.By.Seat, line);
        mGossip.Note(claim.By, line);
        if (!isOld) TakeIn(claim);
    }

    bool IsTalking => Match.Room.Status is GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING && !Match.HasEnded;

    /// <summary>One of the bots speaks to a player, unless he has had his say by then.</summary>
    void Ask(ClaimKind question, Suspect whom, double after) => Match.Room.Later.After(after, () =>
    {
        if (!whom.IsPlaying || !mGossip.IsAwaited(whom)) return;
        if (Alive.OrderBy(_ => Match.Chance.Next()).FirstOrDefault() is { } curious) Say(new Claim(curious.Me, question, whom));
    });

    /// <summary>And one of them says what he makes of the answer.</summary>
    void Reply(Claim answer) => Match.Room.Later.After(Match.Chance.Between(Rules.Talk.Every), () =>
    {
        if (Alive.OfType<Sleuth>().MinBy(bot => bot.Memory.Doubt(answer.By)) is { } judge) Say(judge.Judge(answer));
    });

    /// <summary>A human said something.</summary>
    public void Hear(Suspect speaker, string text)
    {
        if (!Match.Meeting.IsOn || !speaker.IsPlaying) return;
        mBallot.NoteLine(speaker);
        bool wasAwaited = mGossip.IsAwaited(speaker) && mGossip.IsAsked(speaker);
        List<Claim> claims = mGossip.Understand(speaker, text);
        foreach (Claim claim in claims)
        {
            // Said again and again it is no truer.
            if (mGossip.IsOld(claim)) mGossip.Heard(speaker);
            else if (claim.Blames) Argue(claim);
            else TakeIn(claim);
        }
        if (wasAwaited && claims.Find(claim => claim is { Blames: false, IsQuestion: false }) is { } answer) Reply(answer);
    }

    /// <summary>A player blames somebody. Who saw the same says so, and when that is not enough for them he hears why.</summary>
    void Argue(Claim claim)
    {
        TakeIn(claim);
        if (claim.Room.Length > 0) Match.Room.Later.After(Match.Chance.Between(Rules.Talk.Every), () => Second(claim));
        Match.Room.Later.After(Rules.Talk.Every[0] + Rules.Talk.Every[1], () => Weigh(claim));
    }

    void Second(Claim claim)
    {
        Suspect whom = claim.Whom!;
        List<Guest> witnesses = [.. Alive.Where(bot => bot.Me != whom && !(bot.Me.IsDevil && whom.IsDevil) && bot.Memory.Remembers(whom, claim.Where))];
        // best one who knows that he lies
        if (witnesses.OrderByDescending(bot => bot.Memory.IsTooFar(whom, claim.Denied)).FirstOrDefault() is not { } witness) return;
        MapShape[] denied = witness.Memory.IsTooFar(whom, claim.Denied) ? claim.Denied : [];
        Say(new Claim(witness.Me, ClaimKind.Seconds, whom) { Where = claim.Where, Denied = denied });
    }

    void Weigh(Claim claim)
    {
        Suspect whom = claim.Whom!;
        var votes = Alive.Where(bot => bot.Me != whom).OrderBy(_ => Match.Chance.Next()).Select(bot => (Bot: bot, Vote: VoteOf(bot))).ToList();
        if (votes.Count(v => v.Vote == whom.Id) * 2 > votes.Count || votes.Find(v => v.Vote == Meeting.kSkip).Bot is not { } sceptic) return;
        bool isSeconded = mGossip.IsSeconded(whom);
        if (!isSeconded || claim.TellsOtherRoom) Say(new Claim(sceptic.Me, isSeconded ? ClaimKind.HadTime : ClaimKind.OneWord, whom));
    }

    /// <summary>As he has voted, or would vote now.</summary>
    string VoteOf(Guest bot) => bot.Me.Vote.Length > 0 ? bot.Me.Vote : bot.ChooseVote(mGossip);

    void TakeIn(Claim claim)
    {
        mGossip.Add(claim);
        foreach (Guest bot in Alive)
            if (bot.Me != claim.By) bot.Memory.Hear(claim);
        // Who is blamed speaks up for himself, and a player always gets his answer.
        bool isAsked = !claim.By.IsBot;
        if (claim is { Blames: true, Whom: { IsBot: false } player }) Ask(ClaimKind.AsksWhere, player, Match.Chance.Between(Rules.Talk.Every));
        if ((claim.Blames || claim.IsQuestion) && Bots.Find(b => b.Me == claim.Whom && b.Me.IsPlaying) is { } blamed
            && (isAsked || Match.Chance.NextDouble() < Rules.Talk.Answers))
            Match.Room.Later.After(Match.Chance.Between(Rules.Talk.Every),
                () => Say(blamed.Answer(claim, mGossip), isAsked));
        // now he says that he was not where a player saw him
        if (claim.Kind == ClaimKind.Place && mGossip.SightingOf(claim.By) is { By.IsBot: false, Denied.Length: 0 } seen && seen.Room != claim.Room)
            Argue(seen with { Kind = seen.Blames ? seen.Kind : ClaimKind.Odd, Denied = claim.Where });
    }

    public void VoteBegins(double seconds) => mBallot.Begin(seconds);

    public void SawTyping(Suspect player) => mBallot.NoteTyping(player);

    /// <summary>Who put the blame on an innocent is not believed so soon again.</summary>
    public void VotesAreKnown(Suspect? ejected)
    {
        if (ejected is null || !ejected.IsUnmasked) return;
        foreach (Guest bot in Alive) bot.Memory.LearnOfRole(ejected);
        if (Match.Room.Settings.AnonymousVotes) return;
        foreach (Guest bot in Alive)
            foreach (Suspect other in bot.Memory.Others.Where(o => o.IsPlaying))
                if (other.Vote == ejected.Id) bot.Memory[other].Add(ejected.IsDevil ? -Rules.Hearsay.VotedRight : Rules.Hearsay.VotedAmiss);
                else if (other.Vote.Length > 0 && ejected.IsDevil && other.Vote != Meeting.kSkip) bot.Memory[other].Add(Rules.Hearsay.VotedAmiss);
    }

    public void MeetingEnds()
    {
        mAlarm = null;
        SetOut();
    }

    /// <summary>Keeps a hand on one of two places; the panels of the others show it.</summary>
    public void Hold(Suspect who, string spot)
    {
        if ((who.Seat.CustomData?.GetText(PlayerCustomData.TOUCHDOWN_LOC) ?? "") == spot) return;
        Match.Change(who, custom => custom.TouchDownLocation = spot);
    }

    /// <summary>The repair can still wait for a player.</summary>
    bool IsPatient => IsEarlier(Rules.Mend.LeavesToPeople);

    /// <param name="share">Of the time until all is lost.</param>
    bool IsEarlier(double share) => mAlarm is not null && (Match.Now - mAlarmSince).TotalSeconds <
        (Match.Rules.Sabotage.Kinds[mAlarm].WinIn is > 0 and var winIn ? winIn : 30) * share;

    /// <summary>A player is at it himself: nobody takes it out of his hand while there is time.</summary>
    public bool LeavesToPlayer(TaskRoomData spot) =>
        IsEarlier(Rules.Mend.LeavesInHand) && Match.Living.Any(s => !s.IsBot && Match.Errands.IsNear(s, spot, Match.Rules.Reach.Use));

    /// <summary>To each open repair one who is near. Where people play, one place is left to them for a while.</summary>
    void SendToRepairs()
    {
        if (Match.Sabotages.Active != mAlarm)
        {
            mAlarm = Match.Sabotages.Active;
            mAlarmSince = Match.Now;
            mSent.Clear();
        }
        if (mAlarm is null) return;
        bool isLeft = IsPatient && Match.Living.Any(s => !s.IsBot);
        List<TaskRoomData> spots = [.. Match.Sabotages.SpotsOf(mAlarm).Where(s => Match.Sabotages.OpenFixes.Any(f => f.Id == s.TaskId))];
        MakeRoomForPlayer(spots);
        foreach (TaskRoomData spot in spots)
        {
            if (mSent.TryGetValue(spot, out Sleuth? sent) && sent.Me.IsPlaying && sent.IsMending) continue;
            mSent.Remove(spot);
            if (isLeft && mSent.Count >= spots.Count - 1) continue;
            List<Sleuth> nearest = [.. Alive.OfType<Sleuth>().Where(b => b is { IsMending: false, IsReporting: false })
                .OrderBy(b => Vector2.DistanceSquared(b.Me.Place, spot.Box.Middle)).Take(mGoesInPairs ? 2 : 1)];
            if (nearest.Count == 0) return;
            mSent[spot] = nearest[0];
            double after = IsPatient ? Match.Chance.Between(Rules.Mend.After) : 0;
            foreach (Sleuth mender in nearest) mender.Mend(spot, after);
        }
    }

    /// <summary>Where a player has come himself, the bot goes on to a place that nobody minds: one hand is missing there.</summary>
    void MakeRoomForPlayer(List<TaskRoomData> spots)
    {
        if (spots.Find(s => mSent.ContainsKey(s) && LeavesToPlayer(s)) is not { } taken) return;
        if (spots.Find(s => !mSent.ContainsKey(s) && !LeavesToPlayer(s)) is not { } free) return;
        mSent.Remove(taken, out Sleuth? helper);
        if (!helper!.Me.IsPlaying || !helper.IsMending) return;
        Hold(helper.Me, "");
        mSent[free] = helper;
        helper.Mend(free, 0);
    }
}
