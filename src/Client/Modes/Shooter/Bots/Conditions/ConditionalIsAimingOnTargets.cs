/*
 * Compares the directions of aim and target by the cosine of the angle between them.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Whether the weapon points towards the target, less than 80 degrees off.</summary>
public sealed class ConditionalIsAimingOnTargets : Conditional
{
    const float TOLERENCE = 80;

    public SharedPwInputController currController = new();
    public SharedVariable<Vector2> targetPosition = new();

    protected override bool Holds => IsNear(currController.Value!.GetCurrentAim(), targetPosition.Value - currController.Value.Node.WorldPosition);

    public static bool IsNear(Vector2 aim, Vector2 toTarget)
    {
        // Normalizing a zero vector gives NaN, which would fail the comparison below, so a missing
        // direction counts as on target.
        if (aim == Vector2.Zero || toTarget == Vector2.Zero) return true;
        float cosine = Vector2.Dot(Vector2.Normalize(aim), Vector2.Normalize(toTarget));
        // The cosine falls as the angle grows: the limit is about 0.17, so 60 degrees off (0.5)
        // passes and 90 (0) fails.
        return cosine > MathF.Cos(float.DegreesToRadians(TOLERENCE));
    }
}
