using System.Numerics;
using Maps;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>A bot among the cops: patrols the whole prison and runs after robbers.</summary>
sealed class Guard(Inmates inmates, Suspect me) : Hunter(inmates.Match, me)
{
    /// <summary>How far he reaches into a gap that is too narrow for him.</summary>
    const float kLongArm = 2;

    /// <summary>From one thought to the next he runs four times as far.</summary>
    const float kHardlyMoved = 0.6f;

    readonly CopsMatch mMatch = inmates.Match;
    Vector2 mReachedFrom;
    DateTimeOffset mContentUntil;

    protected override bool Rests => mMatch.Of(Me).SafeUntil != default;
    protected override double GivesUpAfter => inmates.Rules.Chases;

    /// <summary>Somebody is at work there.</summary>
    public void LookAt(Vector2 place)
    {
        if (Prey is null && !Rests && Legs.Map.Walk.Nearest(place, 3, Me.Place) is { } there) Do(Walk(there));
    }

    /// <summary>At first he has enough to do on his own side of the prison.</summary>
    protected override bool Tends(DisplayRoomNameScript room) =>
        inmates.SecondsPlayed >= inmates.Rules.Settles || From(room, "listCopsSpawn") < From(room, "listRobbersSpawn");

    float From(DisplayRoomNameScript room, string spawns) => Vector2.Distance(room.Icons, mMatch.Map.Spawns[spawns][0]);

    protected override bool CanBeCaught(Suspect prey) =>
        !mMatch.Of(prey).IsCaptured && mMatch.Of(prey).SafeUntil == default && !mMatch.Maze.Has(prey) && !mMatch.Pets.IsShielded(prey)
        && mMatch.Now >= mContentUntil && !inmates.Spares(prey);

    protected override bool Catch(Suspect prey)
    {
        bool cannotGetNearer = Vector2.Distance(Me.Place, mReachedFrom) < kHardlyMoved;
        mReachedFrom = Me.Place;
        float reach = cannotGetNearer || IsInGap(prey) ? kLongArm : mMatch.Rules.Catch.Reach;
        if (Vector2.Distance(Me.Place, prey.Place) >= reach || !mMatch.Capture(Me, prey, reach)) return false;
        mContentUntil = mMatch.Now + TimeSpan.FromSeconds(double.Lerp(inmates.Rules.Gloats[0], inmates.Rules.Gloats[1], inmates.Played));
        return true;
    }

    /// <summary>Behind a bench or a counter, where no place from which he could touch him is wide enough for a bot.</summary>
    bool IsInGap(Suspect prey) =>
        Legs.Map.Walk.Nearest(prey.Place, kLongArm, Me.Place) is { } nearest && Vector2.Distance(nearest, prey.Place) > mMatch.Rules.Catch.Reach;
}
