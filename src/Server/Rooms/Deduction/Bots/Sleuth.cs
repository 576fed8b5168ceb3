using System.Numerics;
using Maps;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot that plays a pumble in the murder mystery: does tasks, reports bodies and repairs sabotages.</summary>
sealed class Sleuth(MysteryBots crew, Suspect me) : Guest(crew, me)
{
    /// <summary>Number of attempts, four a second, after which the bot gives up reporting a body or ringing the bell.</summary>
    const int kMostReportTries = 40, kMostRingTries = 160;

    /// <summary>Difference between the highest and the lowest vote threshold that bots can have.</summary>
    const double kVoteThresholdSpread = 0.15;

    /// <summary>Least probability of being a devil at which the bot normally votes for a player. It differs a little from bot to bot.</summary>
    readonly double mVoteThreshold = crew.Rules.Votes.Sure + (crew.Match.Chance.NextDouble() - 0.5) * kVoteThresholdSpread;
    readonly HashSet<Suspect> mNoticedBodies = [];

    /// <summary>Devils because of whom the bot has already rung the bell. Players who didn't believe it then won't believe it the next time.</summary>
    readonly HashSet<Suspect> mRungAbout = [];

    // What the bot has set out to do since it last chose a plan by itself. It may have dropped that for something more urgent.
    bool mHasSetOutToRing;
    public bool HasSetOutToMend { get; private set; }
    public bool HasSetOutToReport { get; private set; }

    /// <summary>True if the bot has already found a reason to call a meeting. It then looks for no other.</summary>
    bool HasReasonForMeeting => HasSetOutToReport || mHasSetOutToRing;

    protected override IEnumerable<WaitFor> NextPlan()
    {
        mHasSetOutToRing = false;
        HasSetOutToMend = false;
        HasSetOutToReport = false;
        if (NextChore() is { } chore && Chance.NextDouble() >= Rules.Strolls) return Work(chore, Rules.TaskSeconds);
        return Stroll();
    }

    protected override void Notice()
    {
        base.Notice();
        if (Memory.Caught.Any(devil => Match.Eyes.Sees(Me, devil))) UsePetPower();
        if (HasReasonForMeeting) return;
        foreach (Suspect dead in Match.Suspects)
        {
            if (dead.Body is not { } body || mNoticedBodies.Contains(dead) || !NoticesBody(WalkCheck.PlaceOf(body))) continue;
            mNoticedBodies.Add(dead);
            if (Chance.NextDouble() > Rules.Reports) continue;
            HasSetOutToReport = true;
            Do(Report(dead, WalkCheck.PlaceOf(body)));
            return;
        }
        if (Memory.Caught.Except(mRungAbout).Any() && Match.Meeting.CanRing(Me))
        {
            mHasSetOutToRing = true;
            Do(Ring());
        }
    }

    /// <summary>Whether the bot notices a body. It overlooks those that are far away.</summary>
    bool NoticesBody(Vector2 body) => Vector2.Distance(Me.Place, body) < Rules.Finds && Match.Eyes.Sees(Me, body);

    /// <summary>Sends the bot to a repair after some seconds.</summary>
    public void Mend(TaskRoomData spot, double after)
    {
        HasSetOutToMend = true;
        Do(GoAndMend(spot, after));
    }

    public IEnumerable<WaitFor> Report(Suspect dead, Vector2 body)
    {
        Legs.Stop();
        foreach (WaitFor pause in Wait(Between([0.4, 1.3]))) yield return pause;
        Legs.GoTo(body);
        for (int tries = 0; tries < kMostReportTries; tries++)
        {
            if (Match.Meeting.Report(Me, dead)) yield break;
            yield return WaitFor.NextThought;
        }
    }

    IEnumerable<WaitFor> Ring()
    {
        Legs.GoTo(InFrontOf(Match.Map.Bell));
        for (int tries = 0; tries < kMostRingTries; tries++)
        {
            if (Match.Meeting.Ring(Me))
            {
                mRungAbout.UnionWith(Memory.Caught);
                yield break;
            }
            yield return WaitFor.NextThought;
        }
    }

    IEnumerable<WaitFor> GoAndMend(TaskRoomData spot, double after)
    {
        string? sabotage = Match.Sabotages.Active;
        foreach (WaitFor pause in Wait(after)) yield return pause;
        foreach (WaitFor pause in Walk(InFrontOf(spot))) yield return pause;
        Legs.Face(spot.Box.Middle);
        if (Match.Sabotages.NeedsTwo)
        {
            Bots.Hold(Me, spot.LocationId ?? "");
            while (Match.Sabotages.Active == sabotage) yield return WaitFor.NextThought;
            Bots.LetGo(Me);
            yield break;
        }
        Match.Sabotages.BeginMending(Me, spot.TaskId);
        foreach (WaitFor pause in Wait(Between(Rules.Mend.Seconds)))
        {
            if (Match.Sabotages.Active != sabotage) yield break;
            yield return pause;
        }
        while (Match.Sabotages.Active == sabotage && Bots.LeavesToPlayer(spot)) yield return WaitFor.NextThought;
        Match.Sabotages.Mend(Me, spot.TaskId);
    }

    protected override Stance TakeStance(Gossip gossip) => new Witness(this, gossip, Bots, mVoteThreshold);
}
