using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot among the pumbles: works, reports what he finds, mends what is broken, and says at the table what he saw.</summary>
sealed class Sleuth(Crew crew, Suspect me) : Guest(crew, me)
{
    readonly double mSure = crew.Rules.Votes.Sure + (crew.Match.Chance.NextDouble() - 0.5) * 0.15;
    readonly HashSet<Suspect> mPassedBy = [];

    /// <summary>The devils over whom he has rung already: who did not believe him then won't the next time.</summary>
    readonly HashSet<Suspect> mRungOver = [];
    bool mIsOnErrand;

    public bool IsMending { get; private set; }

    /// <summary>He has found somebody dead and is about to say so.</summary>
    public bool IsReporting { get; private set; }

    protected override IEnumerable<bool> NextPlan()
    {
        mIsOnErrand = IsMending = IsReporting = false;
        return NextChore() is { } chore && Chance.NextDouble() >= Rules.Strolls ? Work(chore, Rules.TaskSeconds) : Stroll();
    }

    protected override void Notice()
    {
        base.Notice();
        if (Memory.Caught.Any(devil => Match.Eyes.Sees(Me, devil))) CallPet();
        if (mIsOnErrand) return;
        foreach (Suspect dead in Match.Suspects)
        {
            if (dead.Body is not { } body || mPassedBy.Contains(dead) || !Stumbles(Footing.PlaceOf(body))) continue;
            mPassedBy.Add(dead);
            if (Chance.NextDouble() > Rules.Reports) continue;
            mIsOnErrand = IsReporting = true;
            Do(Report(dead, Footing.PlaceOf(body)));
            return;
        }
        if (Memory.Caught.Except(mRungOver).Any() && Match.Meeting.CanRing(Me))
        {
            mIsOnErrand = true;
            Do(Ring());
        }
    }

    /// <summary>Somebody who lies on the floor is overlooked from afar.</summary>
    bool Stumbles(Vector2 body) => Vector2.Distance(Me.Place, body) < Rules.Finds && Match.Eyes.Sees(Me, body);

    /// <summary>The alarm has sent him to this place.</summary>
    public void Mend(TaskRoomData spot, double after)
    {
        IsMending = true;
        Do(GoAndMend(spot, after));
    }

    IEnumerable<bool> Report(Suspect dead, Vector2 body)
    {
        Legs.Stop();
        foreach (bool step in Wait(Between([0.4, 1.3]))) yield return step;
        Legs.GoTo(body);
        for (int tries = 0; tries < 40 && !Match.Meeting.Report(Me, dead); tries++) yield return true;
    }

    IEnumerable<bool> Ring()
    {
        TaskRoomData bell = Match.Map.Usables.First(u => u.Kind == "EMERGENCY_MEETING");
        Legs.GoTo(Before(bell));
        for (int tries = 0; tries < 160; tries++)
        {
            if (Match.Meeting.Ring(Me))
            {
                mRungOver.UnionWith(Memory.Caught);
                yield break;
            }
            yield return true;
        }
    }

    IEnumerable<bool> GoAndMend(TaskRoomData spot, double after)
    {
        string? sabotage = Match.Sabotages.Active;
        foreach (bool step in Wait(after)) yield return step;
        foreach (bool step in Walk(Before(spot))) yield return step;
        Legs.Face(spot.Box.Middle);
        if (Match.Sabotages.NeedsTwo)
        {
            Crew.Hold(Me, spot.LocationId ?? "");
            while (Match.Sabotages.Active == sabotage) yield return true;
            Crew.Hold(Me, "");
            yield break;
        }
        Match.Sabotages.BeginMending(Me, spot.TaskId);
        foreach (bool step in Wait(Between(Rules.Mend.Seconds)))
        {
            if (Match.Sabotages.Active != sabotage) yield break;
            yield return step;
        }
        while (Match.Sabotages.Active == sabotage && Crew.LeavesToPlayer(spot)) yield return true;
        Match.Sabotages.Mend(Me, spot.TaskId);
    }

    public override Claim? Speak(Gossip gossip)
    {
        if (Memory.Caught.FirstOrDefault() is { } devil) return new Claim(Me, ClaimKind.Did, devil, gossip.FoundBy(Me));
        List<Suspect> others = [.. Memory.Others.Where(o => o.IsPlaying)];
        if (others.Count == 0) return null;
        // Who found him had to go there.
        if (gossip.Victim is { } victim && others.Find(o => o != Match.Meeting.CalledBy && Memory.WasNear(o, victim)) is { } near)
            return new Claim(Me, ClaimKind.Near, near, victim);
        // A player who came running may have seen more.
        if (gossip.Victim is { } found && others.Find(o => !o.IsBot && gossip.IsAwaited(o) && Memory.CameTo(o, found)) is { } comer)
            return new Claim(Me, ClaimKind.AsksWhat, comer);
        if (gossip.IsBlamed(Me)) return Alibi(gossip);
        Suspect friend = others.MaxBy(o => Memory.ShareSeen(o, 20))!;
        if (Memory.ShareSeen(friend, 20) > 0.5 && Chance.NextDouble() < 0.6) return new Claim(Me, ClaimKind.Clean, friend);
        // What others have said he does not say again as his own.
        Suspect worst = others.MaxBy(o => Memory.Doubt(o, byOwnEyes: true))!;
        if (Memory.Doubt(worst, byOwnEyes: true) > mSure) return new Claim(Me, ClaimKind.Odd, worst);
        return Chance.NextDouble() < Rules.Talk.TellsWhere ? Alibi(gossip) : new Claim(Me, ClaimKind.Nothing);
    }

    /// <summary>What he says to a player's answer, by what he has seen himself.</summary>
    public Claim Judge(Claim answer) => new(Me, Memory.Believes(answer) switch
    {
        true => ClaimKind.Clean,
        false => ClaimKind.Odd,
        null => ClaimKind.Unsure,
    }, answer.By);

    public override string ChooseVote(Gossip gossip)
    {
        Suspect? worst = Memory.Others.Where(o => o.IsPlaying).MaxBy(o => Memory.Doubt(o));
        // One mistake more and all is lost: then a guess is better than nothing.
        double sure = Match.Living.Count() - 2 * Match.DevilsAsKnown <= 2 ? mSure * 0.75 : mSure;
        return worst is not null && Memory.Doubt(worst) >= sure ? worst.Id : Meeting.kSkip;
    }
}
