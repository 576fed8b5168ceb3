using Client;

namespace Quorrels.AI;

/// <summary>Sets <see cref="point"/> to the position nearest to <see cref="near"/> that is inside the safe zone of a team match.</summary>
public sealed class NodeSetPointInClosingBox : TreeTask
{
    public SharedVariable<Vector2> near = new();
    public SharedVariable<Vector2> point = new();
    public float margin = 5;

    public override void OnStart() => point.Value = BotSenses.InsideClosingBox(near.Value, margin);
}
