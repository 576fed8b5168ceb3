using System.Numerics;
using Maps;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that seeks: goes from room to room, runs after whom it sees, and looks into places where somebody may have vanished.</summary>
sealed class Seeker(Seekers crowd, Suspect me) : Bot(crowd.Match, me)
{
    const float kTrack = 7, kOnTheWay = 3.5f;

    readonly HideMatch mMatch = crowd.Match;
    readonly Dictionary<MapRoom, DateTimeOffset> mVisited = [];
    readonly Dictionary<HidingPlace, DateTimeOffset> mPassed = [];
    Suspect? mPrey;

    HidingPlaces Places => mMatch.Places;

    protected override IEnumerable<bool> NextPlan()
    {
        mPrey = null;
        return Patrol();
    }

    protected override void Notice()
    {
        if (mMatch.Rests(Me) || Seen() is not { } prey) return;
        // Whoever is nearer now.
        if (mPrey is not null && (prey == mPrey || Vector2.Distance(prey.Place, Me.Place) > 0.6f * Vector2.Distance(mPrey.Place, Me.Place))) return;
        mPrey = prey;
        Do(Chase(prey));
    }

    Suspect? Seen() => mMatch.Pumbles.Where(IsSeen).MinBy(hider => Vector2.DistanceSquared(hider.Place, Me.Place));

    bool IsSeen(Suspect hider) => hider.IsPlaying && Places.Of(hider) is null && mMatch.Eyes.Sees(Me, hider);

    IEnumerable<bool> Patrol()
    {
        while (mMatch.Rests(Me)) yield return true;
        MapRoom room = mMatch.Map.Rooms.OrderBy(r => mVisited.GetValueOrDefault(r)).Take(8)
            .MinBy(r => Vector2.Distance(r.Icons, Me.Place) * (0.5f + Chance.NextSingle()))!;
        mVisited[room] = mMatch.Now;
        if (mMatch.Map.Walk.Nearest(room.Icons, 4, Me.Place) is not { } there || !Legs.GoTo(there)) yield break;
        while (Legs.IsWalking)
        {
            if (OnTheWay() is { } place)
            {
                foreach (bool step in LookInto(place)) yield return step;
                Legs.GoTo(there);
            }
            yield return true;
        }
        foreach (bool step in Wait(Between([0.2, 0.8]))) yield return step;
    }

    /// <summary>A place that he comes by, now and then.</summary>
    HidingPlace? OnTheWay()
    {
        if (!Places.MaySearch(Me)) return null;
        foreach (HidingPlace place in Places.All)
        {
            if (Vector2.Distance(place.Exit, Me.Place) > kOnTheWay || (mMatch.Now - mPassed.GetValueOrDefault(place)).TotalSeconds < 15) continue;
            mPassed[place] = mMatch.Now;
            if (Chance.NextDouble() < crowd.Rules.SeekerChecks && mMatch.Map.Obstacles.CanSee(Me.Place, place.Exit)) return place;
        }
        return null;
    }

    IEnumerable<bool> Chase(Suspect prey)
    {
        Vector2 last = prey.Place;
        for (DateTimeOffset until = mMatch.Now + TimeSpan.FromSeconds(20); mMatch.Now < until;)
        {
            if (IsSeen(prey))
            {
                last = prey.Place;
                if (Vector2.Distance(Me.Place, last) < mMatch.Rules.Reach.Kill && mMatch.Catch(Me, prey)) yield break;
                Legs.GoTo(last);
            }
            else if (!Legs.IsWalking) break;
            yield return true;
        }
        mPrey = null;
        // He can't be far.
        if (Places.All.Where(place => Vector2.Distance(place.Exit, last) < kTrack).OrderBy(place => Vector2.Distance(place.Exit, last))
            .FirstOrDefault() is { } near
            && Chance.NextDouble() < crowd.Rules.SeekerTracks)
            foreach (bool step in LookInto(near)) yield return step;
    }

    IEnumerable<bool> LookInto(HidingPlace place)
    {
        foreach (bool step in Walk(mMatch.Map.Walk.Nearest(place.Exit, 2, Me.Place) ?? place.Exit)) yield return step;
        while (!Places.MaySearch(Me)) yield return true;
        if (!Places.Search(Me, place)) yield break;
        mPassed[place] = mMatch.Now;
        foreach (bool step in Wait(mMatch.Rules.Search.Look)) yield return step;
        if (place.Occupant is { } found && mMatch.Catch(Me, found)) yield break;
        foreach (bool step in Wait(1.5)) yield return step;
    }
}
