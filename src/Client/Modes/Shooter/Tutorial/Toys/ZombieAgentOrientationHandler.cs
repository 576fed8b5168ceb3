namespace Client;

/// <summary>Turns a toy towards the player's hero while the toy walks to the left or right.</summary>
public sealed class ZombieAgentOrientationHandler : Component
{
    const float SPEED_TOLERENCE = 0.5f;

    static readonly Vector2 LEFT_SCALE = new(1, 1), RIGHT_SCALE = new(-1, 1);

    [Field] Node gameObjectToFlip = null!;
    [Field] Agent agent = null!;

    ZombieFacingDirection currentDirection, updatedDirection;

    public void Flip(ZombieFacingDirection direction)
    {
        currentDirection = direction;
        gameObjectToFlip.Scale = direction == ZombieFacingDirection.Right ? RIGHT_SCALE : LEFT_SCALE;
    }

    /// <summary>Turns the toy to the other side. Unused.</summary>
    public void FlipTest() => Flip(currentDirection == ZombieFacingDirection.Left ? ZombieFacingDirection.Right : ZombieFacingDirection.Left);

    // FlipRight and FlipLeft only choose the side. OnFrame turns the toy.
    public void FlipRight() => updatedDirection = ZombieFacingDirection.Right;
    public void FlipLeft() => updatedDirection = ZombieFacingDirection.Left;

    protected override void OnFrame()
    {
        if (MathF.Abs(agent.Velocity.X) <= SPEED_TOLERENCE || PWTutorialGameManager.Instance?.mainPlayer is not { } me) return;
        if (me.Node.WorldPosition.X > Node.WorldPosition.X) FlipRight();
        else FlipLeft();
        if (updatedDirection != currentDirection) Flip(updatedDirection);
    }
}
