using System.Numerics;
using Maps;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>A bot that plays a cop: patrols the prison and chases robbers.</summary>
sealed class Guard(PrisonBots bots, Suspect me) : Hunter(bots.Match, me)
{
    /// <summary>Distance at which a bot can capture a robber in a gap that is too narrow for it, in world units.</summary>
    const float kGapReach = 2;

    /// <summary>A cop who has moved less than this since its last thought counts as stuck, in world units.</summary>
    const float kStuckDistance = 0.6f;

    readonly CopsMatch mMatch = bots.Match;
    Vector2 mLastPlace;
    DateTimeOffset mIgnoresUntil;

    /// <summary>True for a while after the cop has captured a robber.</summary>
    protected override bool Rests => mMatch.Of(Me).IsInvincible;
    protected override double GivesUpAfter => bots.Rules.Chases;

    /// <summary>Walks to a place where somebody is committing a crime, unless the cop is resting or chasing a robber.</summary>
    public void Investigate(Vector2 place)
    {
        if (Prey is null && !Rests && Legs.Map.Walk.Nearest(place, within: 3, reachableFrom: Me.Place) is { } there) Do(Walk(there));
    }

    /// <summary>Whether the cop patrols this room. At first, it stays on its own side of the prison.</summary>
    protected override bool Tends(DisplayRoomNameScript room) =>
        bots.SecondsPlayed >= bots.Rules.Settles || DistanceFrom(room, "listCopsSpawn") < DistanceFrom(room, "listRobbersSpawn");

    /// <summary>
    /// Distance between a room and the first spawn point of a list. The room's position is the one at which map screens show the icons of players.
    /// </summary>
    /// <param name="spawns">Name of the list of spawn points in the map.</param>
    float DistanceFrom(DisplayRoomNameScript room, string spawns) => Vector2.Distance(room.Icons, mMatch.Map.Spawns[spawns][0]);

    protected override bool CanBeCaught(Suspect prey)
    {
        if (mMatch.Now < mIgnoresUntil) return false;
        PrisonState inmate = mMatch.Of(prey);
        if (inmate.IsCaptured || inmate.IsInvincible || mMatch.Maze.Has(prey)) return false;
        return !mMatch.Pets.IsShielded(prey) && !bots.Spares(prey);
    }

    protected override bool Catch(Suspect prey)
    {
        bool cannotGetNearer = Vector2.Distance(Me.Place, mLastPlace) < kStuckDistance;
        mLastPlace = Me.Place;
        float reach = cannotGetNearer || IsInGap(prey) ? kGapReach : mMatch.Rules.Catch.Reach;
        if (Vector2.Distance(Me.Place, prey.Place) >= reach) return false;
        bool isCaptured = mMatch.Capture(Me, prey, reach);
        if (!isCaptured) return false;
        // The two values are for the start and the end of the match.
        double pause = double.Lerp(bots.Rules.Gloats[0], bots.Rules.Gloats[1], amount: bots.Played);
        mIgnoresUntil = mMatch.Now + TimeSpan.FromSeconds(pause);
        return true;
    }

    /// <summary>Whether the robber stands where no bot can get close enough, for example behind a bench or a counter.</summary>
    bool IsInGap(Suspect prey) =>
        Legs.Map.Walk.Nearest(prey.Place, kGapReach, reachableFrom: Me.Place) is { } nearest
        && Vector2.Distance(nearest, prey.Place) > mMatch.Rules.Catch.Reach;
}
