/*
 * Holds if the character is nearer to the point than the range; exactly at the range it fails, so
 * a range of 0 never holds.
 */
using Client;

namespace Quorrels.AI;

public sealed class ConditionalIsPointInRange : Conditional
{
    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> pointToCheckFor = new();
    public SharedVariable<float> rangeToCheckFor = new();

    protected override bool Holds => Vector2.Distance(sharedCharacter.Value.Node.WorldPosition, pointToCheckFor.Value) < rangeToCheckFor.Value;
}
