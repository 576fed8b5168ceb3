using System.Numerics;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A bot that plays a seeker: chases hiders, and searches hiding places that it passes or where somebody has disappeared.</summary>
sealed class Seeker(HideBots crowd, Suspect me) : Hunter(crowd.Match, me)
{
    /// <summary>
    /// Distances within which the bot searches a hiding place, in world units: from a noise or the point where a hider has disappeared, and from the bot
    /// when it passes by.
    /// </summary>
    const float kTrackDistance = 7, kPassingDistance = 7;

    readonly HideMatch mMatch = crowd.Match;
    readonly Dictionary<HidingPlace, DateTimeOffset> mLastPassed = [];

    HidingPlaces Places => mMatch.Places;

    protected override bool Rests => mMatch.Rests(Me);
    protected override double GivesUpAfter => 20;
    protected override bool CanBeCaught(Suspect prey) => Places.Of(prey) is null && !crowd.Spares(prey);
    protected override bool Catch(Suspect prey) => Vector2.Distance(Me.Place, prey.Place) < mMatch.Rules.Reach.Kill && mMatch.Catch(Me, prey);

    /// <summary>Goes to a noise, unless the bot is resting, chasing somebody or searching a hiding place.</summary>
    public void Hear(Vector2 noise)
    {
        if (!Rests && Prey is null && !Places.All.Any(place => Places.IsSearching(Me, place))) Do(Track(noise));
    }

    IEnumerable<WaitFor> Track(Vector2 noise)
    {
        Vector2 nearNoise = mMatch.Map.Walk.Nearest(noise, within: 4, reachableFrom: Me.Place) ?? noise;
        foreach (WaitFor pause in Walk(nearNoise)) yield return pause;
        if (LookRound(noise) is not { } look) yield break;
        foreach (WaitFor pause in look) yield return pause;
    }

    protected override IEnumerable<WaitFor>? OnTheWay()
    {
        if (!Places.MaySearch(Me)) return null;
        foreach (HidingPlace place in Places.All)
        {
            if (Vector2.Distance(place.Exit, Me.Place) > kPassingDistance) continue;
            bool wasJustPassed = (mMatch.Now - mLastPassed.GetValueOrDefault(place)).TotalSeconds < 15;
            if (wasJustPassed) continue;
            mLastPassed[place] = mMatch.Now;
            if (Chance.NextDouble() < crowd.Rules.SeekerChecks && mMatch.Map.Obstacles.CanSee(Me.Place, place.Exit)) return LookInto(place);
        }
        return null;
    }

    /// <summary>Sometimes searches the hiding place that is nearest to a noise, or to where a hider has disappeared. Null if the bot doesn't.</summary>
    protected override IEnumerable<WaitFor>? LookRound(Vector2 last)
    {
        HidingPlace? near = Places.All.Where(place => Vector2.Distance(place.Exit, last) < kTrackDistance).MinBy(place => Vector2.Distance(place.Exit, last));
        return near is not null && Chance.NextDouble() < crowd.Rules.SeekerTracks ? LookInto(near) : null;
    }

    /// <summary>Walks to a hiding place and searches it.</summary>
    IEnumerable<WaitFor> LookInto(HidingPlace place)
    {
        if (place.Occupant is { } newcomer && crowd.Spares(newcomer)) yield break;
        Vector2 besidePlace = mMatch.Map.Walk.Nearest(place.Exit, within: 2, reachableFrom: Me.Place) ?? place.Exit;
        foreach (WaitFor pause in Walk(besidePlace)) yield return pause;
        while (!Places.MaySearch(Me)) yield return WaitFor.NextThought;
        if (!Places.Search(Me, place)) yield break;
        mLastPassed[place] = mMatch.Now;
        foreach (WaitFor pause in Wait(mMatch.Rules.Search.Look)) yield return pause;
        bool hasCaught = place.Occupant is { } found && mMatch.Catch(Me, found);
        if (hasCaught) yield break;
        // The bot stays until the search is nearly over.
        foreach (WaitFor pause in Wait(1.5)) yield return pause;
    }
}
