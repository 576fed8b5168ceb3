using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot among the devils: pretends to work, kills where nobody looks, gets away, and lies at the table.</summary>
sealed class Villain(Crew crew, Suspect me) : Guest(crew, me)
{
    DateTimeOffset mNextMischief = crew.Match.Now;
    bool mIsBusy;

    /// <summary>Decided once: asked anew at every thought, he would soon strike after all.</summary>
    bool? mSparesPeople;

    /// <summary>How he votes while the table blames that one, or nobody: drawn once, or he would say one thing and do another.</summary>
    readonly Dictionary<Suspect, string> mPlans = [];

    double UntilKill => Me.Timers.Left(TimerType.KILL_COOLDOWN, Match.Now);

    protected override IEnumerable<bool> NextPlan()
    {
        mIsBusy = false;
        string[] places = [.. Me.Chores.Select(c => c.Id)];
        return places.Length == 0 || Chance.NextDouble() < 0.35 ? Stroll() : Pretend(places[Chance.Next(places.Length)]);
    }

    protected override void Notice()
    {
        base.Notice();
        if (mIsBusy || Me.IsInVent) return;
        if (Match.Now >= mNextMischief)
        {
            mNextMischief = Match.Now + TimeSpan.FromSeconds(10);
            string[] kinds = [.. Match.Sabotages.Kinds];
            if (Match.Maze.MayBegin && Chance.NextDouble() < Rules.Devil.Mazes) Match.Maze.Begin(Me);
            if (Match.Sabotages.MayBegin && Chance.NextDouble() < Rules.Devil.Sabotages) Match.Sabotages.Begin(Me, kinds[Chance.Next(kinds.Length)]);
        }
        if (UntilKill > 0 || Prey() is not { } prey || Chance.NextDouble() > Rules.Devil.KillWhenAlone) return;
        mIsBusy = true;
        Do(Hunt(prey));
    }

    /// <summary>Somebody with whom he is alone, as far as he can see.</summary>
    Suspect? Prey()
    {
        List<Suspect> seen = [.. Match.Pumbles.Where(p => Match.Eyes.Sees(Me, p)).OrderBy(p => Vector2.DistanceSquared(p.Place, Me.Place))];
        if (seen.Count == 0) return null;
        bool isRisky = seen.Count == 2 && Vector2.Distance(seen[0].Place, seen[1].Place) > Rules.Suspicion.Near && Chance.NextDouble() < Rules.Devil.Risks;
        if (seen.Count > 1 && !isRisky) return null;
        return Spares(seen[0]) ? null : seen[0];
    }

    /// <summary>Who came to play shall first have something to do and to say.</summary>
    bool Spares(Suspect prey)
    {
        if (prey.IsBot || Match.HasMet) return false;
        bool isNew = prey.Seat.Account.Played(GameMode.MURDER_MYSTERY) < Rules.Devil.SparesNewcomers;
        return isNew || (mSparesPeople ??= Chance.NextDouble() < Rules.Devil.SparesPeople);
    }

    IEnumerable<bool> Hunt(Suspect prey)
    {
        bool isRisky = Match.Pumbles.Any(p => p != prey && Match.Eyes.Sees(Me, p));
        for (int thoughts = 0; thoughts < 32; thoughts++)
        {
            if (!prey.IsPlaying || Match.Pumbles.Count(p => p != prey && Match.Eyes.Sees(Me, p)) > (isRisky ? 1 : 0)) yield break;
            if (!Match.Eyes.Sees(Me, prey) && !Memory.SawLately(prey, 2)) yield break;
            bool isClose = Vector2.Distance(Me.Place, prey.Place) < Match.Rules.Reach.Kill * 0.8f;
            if (isClose) CallPet();
            if (isClose && Match.Kill(Me, prey))
            {
                Legs.PutAt(Footing.PlaceOf(prey.Body!));
                foreach (bool step in GetAway(prey)) yield return step;
                yield break;
            }
            Legs.GoTo(Memory[prey].Where);
            yield return true;
        }
    }

    IEnumerable<bool> GetAway(Suspect dead)
    {
        foreach (bool step in Wait(Between([0.5, 1]))) yield return step;
        if (Chance.NextDouble() < Rules.Devil.ReportsOwn && Match.Meeting.Report(Me, dead)) yield break;
        MapVent? vent = Match.Map.Vents.MinBy(v => Vector2.DistanceSquared(v.At, Me.Place));
        if (vent is not null && Vector2.Distance(vent.At, Me.Place) < 9 && Chance.NextDouble() < Rules.Devil.Vents)
        {
            foreach (bool step in Travel(vent)) yield return step;
            yield break;
        }
        foreach (bool step in Stroll()) yield return step;
    }

    IEnumerable<bool> Travel(MapVent vent)
    {
        foreach (bool step in Walk(Match.Map.Walk.Nearest(vent.At, 2, Me.Place) ?? vent.At)) yield return step;
        if (IsWatched() || !Enter(vent)) yield break;
        foreach (bool step in Wait(Between([0.8, 2]))) yield return step;
        for (int moves = 0; moves < 12; moves++)
        {
            int exit = vent.To[Chance.Next(vent.To.Length)][0];
            MapVent next = Match.Map.Vents.First(v => v.Id == exit);
            if (Enter(next)) vent = next;
            foreach (bool step in Wait(Between([0.7, 2]))) yield return step;
            if (!IsWatched()) break;
        }
        Legs.PutAt(Match.Map.Walk.Nearest(vent.At, 2) ?? vent.At);
        Match.Vents.Moved(Me, Hidden(vent));
    }

    bool Enter(MapVent vent)
    {
        Position to = Hidden(vent);
        if (!Match.Vents.Lets(Me, to)) return false;
        Position before = Me.Seat.Position!;
        Me.Seat.MoveTo(to);
        Match.Vents.Moved(Me, before);
        return true;
    }

    static Position Hidden(MapVent vent) =>
        new(vent.At.X, vent.At.Y - 0.35f, vent.Id.ToString(System.Globalization.CultureInfo.InvariantCulture), null, Direction.LEFT, 4);

    bool IsWatched() => Match.Pumbles.Any(p => Vector2.Distance(p.Place, Me.Place) < Match.Eyes.RangeOf(Me) && Match.Map.Obstacles.CanSee(Me.Place, p.Place));

    IEnumerable<bool> Pretend(string task)
    {
        TaskRoomData[] places = [.. Match.Errands.PlacesOf(task)];
        if (places.Length == 0) yield break;
        foreach (bool step in Walk(Before(places[0]))) yield return step;
        Legs.Face(places[0].Box.Middle);
        foreach (bool step in Wait(Between(Rules.TaskSeconds))) yield return step;
    }

    public override Claim? Speak(Gossip gossip)
    {
        // Who knows that he was seen cries murder himself.
        if (gossip.AccuserOf(Me) is { IsPlaying: true } accuser && Chance.NextDouble() < 0.6) return new Claim(Me, ClaimKind.Did, accuser);
        if (gossip.IsBlamed(Me) && Chance.NextDouble() < 0.7) return Alibi(gossip);
        if (Chance.NextDouble() > Rules.Devil.Lies) return Chance.NextDouble() < Rules.Talk.TellsWhere ? Alibi(gossip) : new Claim(Me, ClaimKind.Nothing);
        Suspect? scapegoat = Scapegoat(gossip);
        if (scapegoat is null) return null;
        return gossip.Victim is { } victim && Chance.NextDouble() < 0.6 ? new Claim(Me, ClaimKind.Near, scapegoat, victim)
            : new Claim(Me, ClaimKind.Odd, scapegoat);
    }

    public override Claim Answer(Claim claim, Gossip gossip) =>
        (claim.TellsOtherRoom || claim.Kind == ClaimKind.AsksWhat ? null : Speak(gossip)) ?? base.Answer(claim, gossip);

    /// <summary>Not where somebody lies dead, unless he found him himself: there he has been at one of his tasks.</summary>
    protected override Vector2 AllegedPlace(Gossip gossip)
    {
        string? Room(Vector2 place) => gossip.Locate(Me, ClaimKind.Place, place)?.Room;
        string?[] deaths = [.. Match.Suspects.Where(s => s.Body is not null).Select(s => Room(Footing.PlaceOf(s.Body!)))];
        if (Match.Meeting.CalledBy == Me || !deaths.Contains(Room(Me.Place))) return Me.Place;
        Vector2[] works = [.. Me.Chores.SelectMany(chore => Match.Errands.PlacesOf(chore.Id)).Select(Before).Where(place => !deaths.Contains(Room(place)))];
        return works.Length == 0 ? Me.Place : works[Chance.Next(works.Length)];
    }

    public override void SitDown() => mPlans.Clear();

    public override string ChooseVote(Gossip gossip)
    {
        Suspect blamed = gossip.MostBlamed ?? Me;
        bool isPlanned = mPlans.TryGetValue(blamed, out string? vote) && (vote == Meeting.kSkip || Match.Find(vote) is { IsPlaying: true });
        return isPlanned ? vote! : mPlans[blamed] = Plan(gossip);
    }

    string Plan(Gossip gossip)
    {
        Suspect? most = gossip.MostBlamed;
        if (most is { IsDevil: false }) return Chance.NextDouble() < Rules.Devil.Joins ? most.Id : Meeting.kSkip;
        if (most is not null && most != Me && Chance.NextDouble() < 0.4) return most.Id;
        return Chance.NextDouble() < 0.5 && Scapegoat(gossip) is { } scapegoat ? scapegoat.Id : Meeting.kSkip;
    }

    /// <summary>Whoever is blamed already, else somebody whom he met.</summary>
    Suspect? Scapegoat(Gossip gossip)
    {
        if (gossip.MostBlamed is { IsPlaying: true, IsDevil: false } blamed) return blamed;
        return Memory.Others.Where(o => o.IsPlaying && !o.IsDevil).OrderByDescending(o => Memory[o].LastSeen).Take(3).OrderBy(_ => Chance.Next())
            .FirstOrDefault();
    }
}
