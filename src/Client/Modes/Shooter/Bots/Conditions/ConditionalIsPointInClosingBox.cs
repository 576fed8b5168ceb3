using Client;

namespace Quorrels.AI;

/// <summary>Whether the point is at least a margin inside the safe zone of a team match. Before there is a zone, every point is.</summary>
public sealed class ConditionalIsPointInClosingBox : Conditional
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float margin = 2;

    protected override bool Holds => BotSenses.InsideClosingBox(pointToCheckFor.Value, margin) == pointToCheckFor.Value;
}
