using Client;

namespace Quorrels.AI;

/// <summary>Whether there is no wall between the character and the point.</summary>
public sealed class ConditionalCheckIfPointIsInAimLineOfSight : Conditional
{
    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> pointToAimTo = new();
    public Layers ObstacleLayerMask = BotSenses.Walls;

    protected override bool Holds =>
        sharedCharacter.Value.Node.WorldPosition is var from
            && (from == pointToAimTo.Value || Physics.Ray(from, pointToAimTo.Value - from, ObstacleLayerMask) is null);
}
