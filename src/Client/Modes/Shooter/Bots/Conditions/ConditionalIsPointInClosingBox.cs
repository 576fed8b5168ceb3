using Client;

namespace Quorrels.AI;

/// <summary>Is the point well inside what the clouds of a team match leave free? Before they come, every point is.</summary>
public sealed class ConditionalIsPointInClosingBox : Conditional
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float margin = 2;

    protected override bool Holds => BotSenses.InsideClosingBox(pointToCheckFor.Value, margin) == pointToCheckFor.Value;
}
