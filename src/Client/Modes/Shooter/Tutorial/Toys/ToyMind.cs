using Quorrels.ZombieMode;

namespace Client;

/// <summary>Connects the behaviour tree of a toy with its movement.</summary>
public sealed class ToyMind : ZombieBase
{
    [Field] BehaviorTree mTree = null!;
    [Field] Agent mAgent = null!;
    [Field] Walking mLegs = null!;
    [Field] ZombieAgentOrientationHandler mTurn = null!;
    /// <summary>Distance from the target at which the toy stops.</summary>
    [Field] float mReach = 0.9f;

    /// <summary>Distance at which the toy notices a hero. Like <see cref="Pace"/>, a new value takes effect when the toy is next set in motion.</summary>
    [Field] public float Sight { get; set; } = 9;
    [Field] public float Pace { get; set; } = 2.6f;

    public override void SetSpeed(float speed) => mLegs.Speed = speed;
    public override float GetRadius() => mAgent.Radius;
    public override float GetRemainingDistance() => mAgent.Remaining;
    public override float GetStoppingDistance() => mReach;
    public override bool GetHasPath() => mAgent.HasPath;
    public override bool GetPathPending() => mAgent.PathPending;
    // A toy that doesn't brake runs on until it has practically reached its destination.
    public override void SetAutoBreaking(bool value) => mAgent.StopWithin = value ? mReach : mAgent.Radius / 2;
    public override void ResumeMovement() => mAgent.Stopped = false;
    public override void StopMovement() => mAgent.Stopped = true;
    public override void OnTaskEnd() => mAgent.Destination = null;
    public override void SetTargetDestination(Vector2 destination) => mAgent.Destination = destination;
    public override void LookInDirection(float targetRotation) => OnAimInput(new(MathF.Cos(float.DegreesToRadians(targetRotation)), 0));

    public override void OnMoveInput(Vector2 input)
    {
        mAgent.Destination = null;
        mLegs.Movement = input;
    }

    public override void OnAimInput(Vector2 input)
    {
        if (input.X != 0) mTurn.Flip(input.X > 0 ? ZombieFacingDirection.Right : ZombieFacingDirection.Left);
    }

    protected override void OnEnabled()
    {
        mTree.Set("home", Node.WorldPosition);
        mTree.Set("sight", Sight);
        mTree.Set("pace", Pace);
    }

    protected override void OnDisabled() => mAgent.Destination = null;
}
