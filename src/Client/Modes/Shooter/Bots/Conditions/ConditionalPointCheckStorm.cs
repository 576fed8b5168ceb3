using Client;

namespace Quorrels.AI;

/// <summary>Whether the point is in the given area: the storm, its next circle, or the ground between the two.</summary>
public sealed class ConditionalPointCheckStorm : Conditional
{
    readonly AIDataStorm mStorm = new();

    public SharedVariable<Vector2> pointToCheckFor = new();
    public CheckForType checkFor;

    public enum CheckForType { InStorm, InSafeArea, InStormToSafeArea }

    protected override bool Holds => checkFor switch
    {
        CheckForType.InStorm => mStorm.IsPointInStorm(pointToCheckFor.Value),
        CheckForType.InSafeArea => mStorm.IsInSafeZone(pointToCheckFor.Value),
        _ => mStorm.IsNotInStormNotInSafezone(pointToCheckFor.Value),
    };
}
