/*
 * Casts a ray from the character to the point and holds if it meets nothing on the obstacle
 * layers.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Whether there is no wall between the character and the point.</summary>
public sealed class ConditionalCheckIfPointIsInAimLineOfSight : Conditional
{
    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> pointToAimTo = new();
    public Layers ObstacleLayerMask = BotSenses.Walls;

    protected override bool Holds
    {
        get
        {
            var from = sharedCharacter.Value.Node.WorldPosition;
            var to = pointToAimTo.Value;
            // Equal positions give a ray no direction, so they hold without a cast.
            return from == to || Physics.Ray(from, to - from, ObstacleLayerMask) is null;
        }
    }
}
