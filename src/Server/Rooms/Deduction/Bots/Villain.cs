using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot that plays a devil in the murder mystery: pretends to do tasks, kills when nobody is watching, and gets away.</summary>
sealed class Villain(MysteryBots crew, Suspect me) : Guest(crew, me)
{
    /// <summary>Distance within which a devil escapes through a vent, in world units.</summary>
    const float kNearVent = 9;

    /// <summary>Distance from the middle of a vent down to a figure that is in it, as on the clients.</summary>
    const float kMouthDepth = 0.35f;

    /// <summary>Chance that the devil walks about, instead of pretending to do a task.</summary>
    const double kStrollChance = 0.35;

    /// <summary>Seconds between two moments at which the devil may begin a maze or a sabotage.</summary>
    const double kMischiefInterval = 10;

    /// <summary>Number of thoughts, four a second, after which the devil gives up a hunt.</summary>
    const int kMaxHuntThoughts = 32;

    /// <summary>Share of the reach for a kill at which the devil strikes.</summary>
    const float kSafeReach = 0.8f;

    /// <summary>Number of moves between vents after which the devil comes out, even if it is being watched.</summary>
    const int kMaxVentMoves = 12;

    /// <summary>Shortest and longest pauses in seconds: beside the victim, after climbing into a vent, and after each move to another vent.</summary>
    static readonly double[] sPauseAfterKill = [0.5, 1], sFirstPauseInVent = [0.8, 2], sPauseInVent = [0.7, 2];

    DateTimeOffset mNextMischief = crew.Match.Now;
    bool mIsHunting;

    /// <summary>
    /// Whether the devil spares players before the first meeting, even if they aren't new to the mode; null until the devil first has the chance to kill one.
    /// Drawn only once: with a new draw at each thought, the value would soon be false.
    /// </summary>
    bool? mSparesPeople;

    double SecondsUntilKill => Me.Timers.Left(TimerType.KILL_COOLDOWN, Match.Now);

    protected override IEnumerable<WaitFor> NextPlan()
    {
        mIsHunting = false;
        string[] tasks = [.. Me.Chores.Select(c => c.Id)];
        if (tasks.Length == 0 || Chance.NextDouble() < kStrollChance) return Stroll();
        return Pretend(tasks[Chance.Next(tasks.Length)]);
    }

    protected override void Notice()
    {
        base.Notice();
        if (mIsHunting || Me.IsInVent) return;
        if (Match.Now >= mNextMischief)
        {
            mNextMischief = Match.Now + TimeSpan.FromSeconds(kMischiefInterval);
            MakeMischief();
        }
        if (SecondsUntilKill > 0 || Prey() is not { } prey) return;
        if (Chance.NextDouble() > Rules.Devil.KillWhenAlone) return;
        mIsHunting = true;
        Do(Hunt(prey));
    }

    /// <summary>Sometimes begins a maze or a random sabotage.</summary>
    void MakeMischief()
    {
        if (Match.Maze.MayBegin && Chance.NextDouble() < Rules.Devil.Mazes) Match.Maze.Begin(Me);
        if (!Match.Sabotages.MayBegin || Chance.NextDouble() >= Rules.Devil.Sabotages) return;
        string[] kinds = [.. Match.Sabotages.Kinds];
        Match.Sabotages.Begin(Me, kinds[Chance.Next(kinds.Length)]);
    }

    /// <summary>
    /// A victim with whom the devil is alone, as far as it can see. If it sees two players who are far apart, sometimes the nearer one. Null if there is
    /// none, or if the devil spares the player.
    /// </summary>
    Suspect? Prey()
    {
        List<Suspect> seen = [.. Match.Pumbles.Where(p => Match.Eyes.Sees(Me, p)).OrderBy(p => Vector2.DistanceSquared(p.Place, Me.Place))];
        if (seen.Count == 0) return null;
        bool isOtherFarAway = seen.Count == 2 && Vector2.Distance(seen[0].Place, seen[1].Place) > Rules.Suspicion.Near;
        bool takesRisk = isOtherFarAway && Chance.NextDouble() < Rules.Devil.Risks;
        if (seen.Count > 1 && !takesRisk) return null;
        return Spares(seen[0]) ? null : seen[0];
    }

    /// <summary>Whether the devil lets a player live for now, so that they aren't out of the game before the first meeting.</summary>
    bool Spares(Suspect prey)
    {
        if (prey.IsBot || Match.HasMet) return false;
        bool isNew = prey.Seat.Account.Played(GameMode.MURDER_MYSTERY) < Rules.Devil.SparesNewcomers;
        if (isNew) return true;
        mSparesPeople ??= Chance.NextDouble() < Rules.Devil.SparesPeople;
        return mSparesPeople.Value;
    }

    IEnumerable<WaitFor> Hunt(Suspect prey)
    {
        // If another player was in sight from the beginning, the devil takes the risk, but not with a second one.
        int mostWitnesses = Match.Pumbles.Any(p => p != prey && Match.Eyes.Sees(Me, p)) ? 1 : 0;
        for (int thoughts = 0; thoughts < kMaxHuntThoughts; thoughts++)
        {
            if (!prey.IsPlaying) yield break;
            int witnesses = Match.Pumbles.Count(p => p != prey && Match.Eyes.Sees(Me, p));
            if (witnesses > mostWitnesses) yield break;
            if (!Match.Eyes.Sees(Me, prey) && !Memory.SawLately(prey, seconds: 2)) yield break;
            bool isClose = Vector2.Distance(Me.Place, prey.Place) < Match.Rules.Reach.Kill * kSafeReach;
            // Some pets let a devil kill without a pause.
            if (isClose) UsePetPower();
            if (isClose && Match.Kill(Me, prey))
            {
                // The devil has jumped onto the victim.
                Legs.PutAt(WalkCheck.PlaceOf(prey.Body!));
                foreach (WaitFor pause in GetAway(prey)) yield return pause;
                yield break;
            }
            Legs.GoTo(Memory[prey].Where);
            yield return WaitFor.NextThought;
        }
    }

    IEnumerable<WaitFor> GetAway(Suspect dead)
    {
        foreach (WaitFor pause in Wait(Between(sPauseAfterKill))) yield return pause;
        if (Chance.NextDouble() < Rules.Devil.ReportsOwn)
        {
            bool isReported = Match.Meeting.Report(Me, dead);
            if (isReported) yield break;
        }
        MapVent? vent = Match.Map.Vents.MinBy(v => Vector2.DistanceSquared(v.At, Me.Place));
        if (vent is not null && Vector2.Distance(vent.At, Me.Place) < kNearVent && Chance.NextDouble() < Rules.Devil.Vents)
        {
            foreach (WaitFor pause in Travel(vent)) yield return pause;
            yield break;
        }
        foreach (WaitFor pause in Stroll()) yield return pause;
    }

    IEnumerable<WaitFor> Travel(MapVent vent)
    {
        Vector2 besideVent = Match.Map.Walk.Nearest(vent.At, within: 2, reachableFrom: Me.Place) ?? vent.At;
        foreach (WaitFor pause in Walk(besideVent)) yield return pause;
        if (IsWatched()) yield break;
        bool isInVent = Enter(vent);
        if (!isInVent) yield break;
        foreach (WaitFor pause in Wait(Between(sFirstPauseInVent))) yield return pause;
        for (int moves = 0; moves < kMaxVentMoves; moves++)
        {
            // A pair: the id of the vent, and the direction of the arrow to it.
            int[] way = vent.To[Chance.Next(vent.To.Length)];
            int nextId = way[0];
            MapVent next = Match.Map.Vents.First(v => v.Id == nextId);
            if (Enter(next)) vent = next;
            foreach (WaitFor pause in Wait(Between(sPauseInVent))) yield return pause;
            if (!IsWatched()) break;
        }
        // The devil climbs out beside the vent.
        Legs.PutAt(Match.Map.Walk.Nearest(vent.At, within: 2) ?? vent.At);
        Match.Vents.Moved(Me, before: Hidden(vent));
    }

    /// <summary>Moves the devil into a vent. Returns false if the game doesn't let it.</summary>
    bool Enter(MapVent vent) => Match.Vents.TryMove(Me, Hidden(vent));

    /// <summary>Position of a player who is in the vent.</summary>
    static Position Hidden(MapVent vent)
    {
        string id = vent.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        return new Position(vent.At.X, vent.At.Y - kMouthDepth, id, hiddenAtId: null, Direction.LEFT, (int)PlayerState.VentIn);
    }

    /// <summary>Whether the devil sees a pumble, who would probably see it climb in or out, too.</summary>
    bool IsWatched() => Match.Pumbles.Any(p => Match.Eyes.Sees(Me, p));

    IEnumerable<WaitFor> Pretend(string task)
    {
        TaskRoomData[] places = [.. Match.Tasks.PlacesOf(task)];
        if (places.Length == 0) yield break;
        foreach (WaitFor pause in Walk(InFrontOf(places[0]))) yield return pause;
        Legs.Face(places[0].Box.Middle);
        foreach (WaitFor pause in Wait(Between(Rules.TaskSeconds))) yield return pause;
    }

    protected override Stance TakeStance(Gossip gossip) => new Pretender(this, gossip, Bots);
}
