/*
 * Keeps the latest move and aim input, and shifts the node only when MoveBasedOnCachedInput is
 * called. ZombieInput can supply both inputs in each frame; the commands that need an agent throw
 * instead.
 */
namespace Quorrels.ZombieMode;

/// <summary>A toy for experiments. It moves only by direct input, and can't find paths.</summary>
public sealed class ZombiePrototype : ZombieBase
{
    [Field] float _movementSpeedMultiplier = 1;
    Vector2 _cachedMoveInput, _cachedAimInput;

    public float MovementSpeedMultiplier { get => _movementSpeedMultiplier; set => _movementSpeedMultiplier = value; }
    public Vector2 CachedMoveInput => _cachedMoveInput;
    public Vector2 CachedAimInput => _cachedAimInput;
    public Vector2 Position => Node.WorldPosition;

    static NotSupportedException NoPathfinding => new("A prototype moves only by direct input.");

    /// <summary>
    /// Zero input is stored too, so releasing the keys ends the movement.
    /// </summary>
    public override void OnMoveInput(Vector2 input) => _cachedMoveInput = input.AtMostOne();

    public override void OnAimInput(Vector2 input)
    {
        // Zero is skipped, so the last aim direction outlasts the input.
        if (input != Vector2.Zero) _cachedAimInput = input.AtMostOne();
    }

    /// <summary>
    /// Each call adds a full frame's step: input (1, 0), multiplier 2 and a delta of 0.02 move the
    /// node 0.04 to the right.
    /// </summary>
    public void MoveBasedOnCachedInput() => Node.WorldPosition = Position + CachedMoveInput * MovementSpeedMultiplier * Clock.Delta;

    /// <summary>
    /// NodeToyStroll calls this first, so that task fails at once with a prototype.
    /// </summary>
    public override void SetSpeed(float speed) => throw NoPathfinding;
    public override float GetRadius() => throw NoPathfinding;
    public override float GetRemainingDistance() => throw NoPathfinding;
    public override float GetStoppingDistance() => throw NoPathfinding;
    public override bool GetHasPath() => throw NoPathfinding;
    public override bool GetPathPending() => throw NoPathfinding;
    public override void SetAutoBreaking(bool value) => throw NoPathfinding;
    public override void ResumeMovement() => throw NoPathfinding;
    public override void StopMovement() => throw NoPathfinding;
    public override void OnTaskEnd() => throw NoPathfinding;
    public override void SetTargetDestination(Vector2 destination) => throw NoPathfinding;
    public override void LookInDirection(float targetRotation) => throw NoPathfinding;
}
