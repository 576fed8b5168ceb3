using System.Numerics;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that seeks: also looks into places that it passes, or where somebody may have vanished.</summary>
sealed class Seeker(Seekers crowd, Suspect me) : Hunter(crowd.Match, me)
{
    const float kTrack = 7, kOnTheWay = 7;

    readonly HideMatch mMatch = crowd.Match;
    readonly Dictionary<HidingPlace, DateTimeOffset> mPassed = [];

    HidingPlaces Places => mMatch.Places;

    protected override bool Rests => mMatch.Rests(Me);
    protected override double GivesUpAfter => 20;
    protected override bool CanBeCaught(Suspect prey) => Places.Of(prey) is null && !crowd.Spares(prey);
    protected override bool Catch(Suspect prey) => Vector2.Distance(Me.Place, prey.Place) < mMatch.Rules.Reach.Kill && mMatch.Catch(Me, prey);

    /// <summary>Somebody was at work there: he goes and looks, unless he is after one already or has his head in a cupboard.</summary>
    public void Hear(Vector2 noise)
    {
        if (!Rests && Prey is null && !Places.All.Any(place => Places.HasFound(Me, place))) Do(Track(noise));
    }

    IEnumerable<bool> Track(Vector2 noise)
    {
        foreach (bool step in Walk(mMatch.Map.Walk.Nearest(noise, 4, Me.Place) ?? noise)) yield return step;
        if (LookRound(noise) is not { } look) yield break;
        foreach (bool step in look) yield return step;
    }

    protected override IEnumerable<bool>? OnTheWay()
    {
        if (!Places.MaySearch(Me)) return null;
        foreach (HidingPlace place in Places.All)
        {
            if (Vector2.Distance(place.Exit, Me.Place) > kOnTheWay || (mMatch.Now - mPassed.GetValueOrDefault(place)).TotalSeconds < 15) continue;
            mPassed[place] = mMatch.Now;
            if (Chance.NextDouble() < crowd.Rules.SeekerChecks && mMatch.Map.Obstacles.CanSee(Me.Place, place.Exit)) return LookInto(place);
        }
        return null;
    }

    /// <summary>He can't be far.</summary>
    protected override IEnumerable<bool>? LookRound(Vector2 last)
    {
        HidingPlace? near = Places.All.Where(place => Vector2.Distance(place.Exit, last) < kTrack).MinBy(place => Vector2.Distance(place.Exit, last));
        return near is not null && Chance.NextDouble() < crowd.Rules.SeekerTracks ? LookInto(near) : null;
    }

    IEnumerable<bool> LookInto(HidingPlace place)
    {
        if (place.Occupant is { } newcomer && crowd.Spares(newcomer)) yield break;
        foreach (bool step in Walk(mMatch.Map.Walk.Nearest(place.Exit, 2, Me.Place) ?? place.Exit)) yield return step;
        while (!Places.MaySearch(Me)) yield return true;
        if (!Places.Search(Me, place)) yield break;
        mPassed[place] = mMatch.Now;
        foreach (bool step in Wait(mMatch.Rules.Search.Look)) yield return step;
        if (place.Occupant is { } found && mMatch.Catch(Me, found)) yield break;
        foreach (bool step in Wait(1.5)) yield return step;
    }
}
