/*
 * Holds while two shared points lie strictly closer together than the shared radius, so a radius
 * of 0 never holds.
 */
using Client;

namespace Quorrels.AI;

public sealed class ConditionalIsVector2InRadius : Conditional
{
    public SharedVariable<Vector2> center = new();
    public SharedVariable<Vector2> point = new();
    public SharedVariable<float> radius = new();

    protected override bool Holds => Vector2.Distance(center.Value, point.Value) < radius.Value;
}
