using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The bots of a mystery match. Notes what each of them has witnessed, sends them to repairs, and lets them discuss and vote.</summary>
sealed class MysteryBots(MysteryMatch match) : BotGroup<Guest>(match)
{
    /// <summary>Seconds in which bots want a sabotage repaired if it has no time limit.</summary>
    const double kRepairTime = 30;

    Gossip mGossip = null!;
    Debate mDebate = null!;
    Ballot mBallot = null!;

    /// <summary>The sabotage to which the bots react; null if there is none.</summary>
    string? mSabotage;
    DateTimeOffset mSabotageSince;

    /// <summary>
    /// The bot that was sent to each repair spot. After a meeting, which ends the sabotage, these bots still count as menders until the next sabotage: if one
    /// of them is killed, the bots have lost a mender.
    /// </summary>
    readonly Dictionary<TaskRoomData, Sleuth> mSent = [];

    /// <summary>
    /// Whether a bot that was sent to a repair has been killed, and whether bots go to repairs in pairs because of that. They do so from the next
    /// meeting on.
    /// </summary>
    bool mHasLostMender, mGoesInPairs;

    public MysteryMatch Match { get; } = match;
    public BotRules Rules { get; } = match.Room.Numbers<MysteryBotRules>().Bots;

    public IEnumerable<Guest> Alive => Bots.Where(b => b.Me.IsPlaying);

    /// <summary>The bot that plays this suspect; null for players, and if the bot is dead.</summary>
    public Guest? LivingBot(Suspect? who) => Bots.Find(bot => bot.Me == who && bot.Me.IsPlaying);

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
        LetGo(victim);
        fallen.BecomeGhost();
    }

    public void SawVenting(Suspect devil, List<Suspect> witnesses)
    {
        foreach (Guest bot in Bots)
            if (witnesses.Contains(bot.Me)) bot.Memory[devil].IsCaught = true;
    }

    /// <summary>Called when a task is finished. If the task bar moves at once, bots that can see the worker suspect them less.</summary>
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
            LetGo(bot.Me);
            bot.ResetStance(mGossip);
        }
        mGossip.Begin(Match.Meeting.Found);
        mDebate.Begin();
        foreach (Suspect dead in Match.Suspects.Where(s => s.Body is not null))
            foreach (Guest bot in Alive)
            {
                bot.Memory.LearnOfDeath(dead, foundBy: dead == Match.Meeting.Found ? Match.Meeting.CalledBy : null);
                // Devils kill only pumbles.
                bot.Memory.LearnOfRole(dead);
            }
    }

    public void DiscussionBegins() => mDebate.Open();

    /// <summary>Called when a player has written in the chat.</summary>
    public void Hear(Suspect speaker, string text)
    {
        if (!Match.Meeting.IsOn || !speaker.IsPlaying) return;
        mBallot.NoteLine(speaker);
        mDebate.Hear(speaker, text);
    }

    public void VoteBegins(double seconds) => mBallot.Begin(seconds);

    public void SawTyping(Suspect player) => mBallot.NoteTyping(player);

    /// <summary>
    /// Called with the result of a vote. If it reveals a role, the bots judge the others anew by whom they have blamed and, unless votes are anonymous,
    /// by how they have voted.
    /// </summary>
    public void VotesAreKnown(Suspect? ejected)
    {
        mGossip.RememberVotes();
        if (ejected is null || !ejected.IsUnmasked) return;
        foreach (Guest bot in Alive) bot.Memory.LearnOfRole(ejected);
        if (Match.Room.Settings.AnonymousVotes) return;
        foreach (Guest bot in Alive)
            foreach (Suspect voter in bot.Memory.Others.Where(other => other.IsPlaying)) bot.Memory[voter].Add(EvidenceOf(voter.Vote, ejected));
    }

    /// <summary>Weight of a vote as evidence against the voter, now that the role of the ejected player is known.</summary>
    double EvidenceOf(string vote, Suspect ejected)
    {
        if (vote == ejected.Id) return ejected.IsDevil ? -Rules.Hearsay.VotedRight : Rules.Hearsay.VotedAmiss;
        bool wasForAnother = vote.Length > 0 && vote != Meeting.kSkip;
        return wasForAnother && ejected.IsDevil ? Rules.Hearsay.VotedAmiss : 0;
    }

    public void MeetingEnds()
    {
        // The meeting has ended the sabotage. If SendToRepairs noticed that, it would clear mSent, but the bots in it still count as menders.
        mSabotage = null;
        foreach (Guest bot in Alive)
            foreach (Suspect devil in bot.Memory.Caught) bot.Memory[devil].IsOldNews = true;
        SetOut();
    }

    /// <summary>Makes a bot hold a repair spot, or none if the id is empty. Clients show it in the panel of the repair.</summary>
    public void Hold(Suspect who, string spot)
    {
        string held = who.Seat.CustomData?.GetText(PlayerCustomData.TOUCHDOWN_LOC) ?? "";
        if (held == spot) return;
        Match.Change(who, custom => custom.TouchDownLocation = spot);
    }

    /// <summary>Makes a bot let go of the repair spot that it holds, if any.</summary>
    public void LetGo(Suspect who) => Hold(who, spot: "");

    /// <summary>True while the repair can still wait for a player.</summary>
    bool IsPatient => IsWithinShare(Rules.Mend.LeavesToPeople);

    /// <summary>Whether less than this share of the time for repairs has passed since the sabotage began.</summary>
    bool IsWithinShare(double share)
    {
        if (mSabotage is null) return false;
        double timeLimit = Match.Rules.Sabotage.Kinds[mSabotage].WinIn;
        if (timeLimit <= 0) timeLimit = kRepairTime;
        return (Match.Now - mSabotageSince).TotalSeconds < timeLimit * share;
    }

    /// <summary>Whether bots leave a repair spot to a player who is near it. They do so only while there is time.</summary>
    public bool LeavesToPlayer(TaskRoomData spot) =>
        IsWithinShare(Rules.Mend.LeavesInHand) && Match.Living.Any(s => !s.IsBot && Match.Tasks.IsNear(s, spot, Match.Rules.Reach.Use));

    /// <summary>Sends the nearest free bot or pair to each spot of an open repair. If there are players, one spot is left to them for a while.</summary>
    void SendToRepairs()
    {
        if (Match.Sabotages.Active != mSabotage)
        {
            mSabotage = Match.Sabotages.Active;
            mSabotageSince = Match.Now;
            mSent.Clear();
        }
        if (mSabotage is null) return;
        bool leavesOneSpot = IsPatient && Match.Living.Any(s => !s.IsBot);
        List<TaskRoomData> spots = [.. Match.Sabotages.SpotsOf(mSabotage).Where(s => Match.Sabotages.OpenFixes.Any(f => f.Id == s.TaskId))];
        MakeRoomForPlayer(spots);
        foreach (TaskRoomData spot in spots)
        {
            bool isBotSent = mSent.TryGetValue(spot, out Sleuth? sent) && sent.Me.IsPlaying && sent.HasSetOutToMend;
            if (isBotSent) continue;
            mSent.Remove(spot);
            bool isLastSpot = mSent.Count >= spots.Count - 1;
            if (leavesOneSpot && isLastSpot) continue;
            var free = Alive.OfType<Sleuth>().Where(bot => !bot.HasSetOutToMend && !bot.HasSetOutToReport);
            var byDistance = free.OrderBy(bot => Vector2.DistanceSquared(bot.Me.Place, spot.Box.Middle));
            List<Sleuth> menders = [.. byDistance.Take(mGoesInPairs ? 2 : 1)];
            if (menders.Count == 0) return;
            // Of a pair, only the first one is noted.
            mSent[spot] = menders[0];
            double after = IsPatient ? Match.Chance.Between(Rules.Mend.After) : 0;
            foreach (Sleuth mender in menders) mender.Mend(spot, after);
        }
    }

    /// <summary>If a player has come to a repair spot, sends the bot from there to a spot that has neither a bot nor a player.</summary>
    void MakeRoomForPlayer(List<TaskRoomData> spots)
    {
        if (spots.Find(s => mSent.ContainsKey(s) && LeavesToPlayer(s)) is not { } taken) return;
        if (spots.Find(s => !mSent.ContainsKey(s) && !LeavesToPlayer(s)) is not { } free) return;
        mSent.Remove(taken, out Sleuth? helper);
        if (!helper!.Me.IsPlaying || !helper.HasSetOutToMend) return;
        LetGo(helper.Me);
        mSent[free] = helper;
        helper.Mend(free, after: 0);
    }
}
