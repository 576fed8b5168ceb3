using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The bots of a devil hunt: brings to each what happens before his eyes, and lets them talk and vote.</summary>
sealed class Crew(MysteryMatch match) : Troop<Guest>(match)
{
    Gossip mGossip = null!;
    Debate mDebate = null!;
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

    /// <summary>The bot who plays him; null for a player, and for who is dead.</summary>
    public Guest? Playing(Suspect? who) => Bots.Find(bot => bot.Me == who && bot.Me.IsPlaying);

    protected override bool IsOpen => Match.IsOpen || (Match.IsRunning && Match.Maze.IsRunning);

    protected override bool Stands(Suspect suspect) => !suspect.IsInVent;

    protected override Guest Make(Suspect suspect) => suspect.IsDevil ? new Villain(this, suspect) : new Sleuth(this, suspect);

    public override void Begin()
    {
        mGossip = new Gossip(Match);
        mDebate = new Debate(this, mGossip);
        mBallot = new Ballot(this, mGossip, mDebate);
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
            bot.SitDown(mGossip);
        }
        mGossip.Begin(Match.Meeting.Found);
        mDebate.Begin();
        foreach (Suspect dead in Match.Suspects.Where(s => s.Body is not null))
            foreach (Guest bot in Alive)
            {
                bot.Memory.LearnOfDeath(dead, dead == Match.Meeting.Found ? Match.Meeting.CalledBy : null);
                bot.Memory.LearnOfRole(dead);
            }
    }

    public void DiscussionBegins() => mDebate.Open();

    /// <summary>A human said something.</summary>
    public void Hear(Suspect speaker, string text)
    {
        if (!Match.Meeting.IsOn || !speaker.IsPlaying) return;
        mBallot.NoteLine(speaker);
        mDebate.Hear(speaker, text);
    }

    public void VoteBegins(double seconds) => mBallot.Begin(seconds);

    public void SawTyping(Suspect player) => mBallot.NoteTyping(player);

    /// <summary>Who put the blame on an innocent is not believed so soon again.</summary>
    public void VotesAreKnown(Suspect? ejected)
    {
        mGossip.VotesAreKnown();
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
        foreach (Guest bot in Alive)
            foreach (Suspect devil in bot.Memory.Caught) bot.Memory[devil].IsOldNews = true;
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
