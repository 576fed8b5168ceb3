using Client;

namespace Quorrels.AI;

/// <summary>Whether the map has a path to the destination.</summary>
public sealed class ConditionalIsPathFeasible : Conditional
{
    readonly List<Vector2> mCorners = [];

    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> destinationPoint = new();

    protected override bool Holds =>
        BotSenses.Map.CalculatePath(sharedCharacter.Value.Node.WorldPosition, destinationPoint.Value, mCorners);
}
