using System.Numerics;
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

    protected override bool Rests => mMatch.Of(Me).SafeUntil != default;
    protected override double GivesUpAfter => inmates.Rules.Chases;

    protected override bool CanBeCaught(Suspect prey) =>
        !mMatch.Of(prey).IsCaptured && mMatch.Of(prey).SafeUntil == default && !mMatch.Maze.Has(prey) && !mMatch.Pets.IsShielded(prey);

    protected override bool Catch(Suspect prey)
    {
        bool cannotGetNearer = Vector2.Distance(Me.Place, mReachedFrom) < kHardlyMoved;
        mReachedFrom = Me.Place;
        float reach = cannotGetNearer || IsInGap(prey) ? kLongArm : mMatch.Rules.Catch.Reach;
        return Vector2.Distance(Me.Place, prey.Place) < reach && mMatch.Capture(Me, prey, reach);
    }

    /// <summary>Behind a bench or a counter, where no place from which he could touch him is wide enough for a bot.</summary>
    bool IsInGap(Suspect prey) =>
        Legs.Map.Walk.Nearest(prey.Place, kLongArm, Me.Place) is { } nearest && Vector2.Distance(nearest, prey.Place) > mMatch.Rules.Catch.Reach;
}
