namespace Quorrels.ZombieMode;

/// <summary>A toy for trying things out: it goes where it is pushed and knows no ways.</summary>
public sealed class ZombiePrototype : ZombieBase
{
    [Field] float _movementSpeedMultiplier = 1;
    Vector2 _cachedMoveInput, _cachedAimInput;

    public float MovementSpeedMultiplier { get => _movementSpeedMultiplier; set => _movementSpeedMultiplier = value; }
    public Vector2 CachedMoveInput => _cachedMoveInput;
    public Vector2 CachedAimInput => _cachedAimInput;
    public Vector2 Position => Node.WorldPosition;

    static NotSupportedException KnowsNoWays => new("A prototype moves only by direct input.");

    public override void OnMoveInput(Vector2 input) => _cachedMoveInput = input.AtMostOne();

    public override void OnAimInput(Vector2 input)
    {
        if (input != Vector2.Zero) _cachedAimInput = input.AtMostOne();
    }

    public void MoveBasedOnCachedInput() => Node.WorldPosition = Position + CachedMoveInput * MovementSpeedMultiplier * Clock.Delta;

    public override void SetSpeed(float speed) => throw KnowsNoWays;
    public override float GetRadius() => throw KnowsNoWays;
    public override float GetRemainingDistance() => throw KnowsNoWays;
    public override float GetStoppingDistance() => throw KnowsNoWays;
    public override bool GetHasPath() => throw KnowsNoWays;
    public override bool GetPathPending() => throw KnowsNoWays;
    public override void SetAutoBreaking(bool value) => throw KnowsNoWays;
    public override void ResumeMovement() => throw KnowsNoWays;
    public override void StopMovement() => throw KnowsNoWays;
    public override void OnTaskEnd() => throw KnowsNoWays;
    public override void SetTargetDestination(Vector2 destination) => throw KnowsNoWays;
    public override void LookInDirection(float targetRotation) => throw KnowsNoWays;
}
