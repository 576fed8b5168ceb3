using Client;

namespace Quorrels.AI;

/// <summary>Whether the point is inside the safe zone of a team match, with a margin to its edge. Always holds before there is a zone.</summary>
public sealed class ConditionalIsPointInClosingBox : Conditional
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float margin = 2;

    protected override bool Holds
    {
        get
        {
            var nearestPointInside = BotSenses.InsideClosingBox(pointToCheckFor.Value, margin);
            return nearestPointInside == pointToCheckFor.Value;
        }
    }
}
