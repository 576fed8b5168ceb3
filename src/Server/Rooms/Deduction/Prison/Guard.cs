using System.Numerics;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>A bot among the cops: patrols the whole prison and runs after robbers.</summary>
sealed class Guard(Inmates inmates, Suspect me) : Hunter(inmates.Match, me)
{
    readonly CopsMatch mMatch = inmates.Match;

    protected override bool Rests => mMatch.Of(Me).SafeUntil != default;
    protected override double GivesUpAfter => inmates.Rules.Chases;

    protected override bool CanBeCaught(Suspect prey) =>
        !mMatch.Of(prey).IsCaptured && mMatch.Of(prey).SafeUntil == default && !mMatch.Maze.Has(prey) && !mMatch.Pets.IsShielded(prey);

    protected override bool Catch(Suspect prey) => Vector2.Distance(Me.Place, prey.Place) < mMatch.Rules.Catch.Reach && mMatch.Capture(Me, prey);
}
