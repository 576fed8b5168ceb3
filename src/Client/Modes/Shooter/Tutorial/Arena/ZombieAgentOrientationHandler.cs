/*
 * Compares the X positions of toy and main player each frame, and mirrors a node when the side
 * changes.
 */
namespace Client;

/// <summary>Turns a toy that walks towards my hero, wherever its feet lead.</summary>
public sealed class ZombieAgentOrientationHandler : Component
{
    const float SPEED_TOLERENCE = 0.5f;

    /// <summary>
    /// Flip overwrites the whole scale with these, so another size set on the node would be lost.
    /// </summary>
    static readonly Vector2 LEFT_SCALE = new(1, 1), RIGHT_SCALE = new(-1, 1);

    [Field] Node gameObjectToFlip = null!;
    [Field] Body mBody = null!;

    ZombieFacingDirection currentDirection;

    public void Flip(ZombieFacingDirection direction)
    {
        currentDirection = direction;
        gameObjectToFlip.Scale = direction == ZombieFacingDirection.Right ? RIGHT_SCALE : LEFT_SCALE;
    }

    protected override void OnFrame()
    {
        // Only sideways speed counts: at 0.5 or less, even when walking straight up, the toy keeps
        // its facing.
        if (MathF.Abs(mBody.Velocity.X) <= SPEED_TOLERENCE || PWTutorialGameManager.Instance?.mainPlayer is not { } me) return;
        var wanted = me.Node.WorldPosition.X > Node.WorldPosition.X ? ZombieFacingDirection.Right : ZombieFacingDirection.Left;
        if (wanted != currentDirection) Flip(wanted);
    }
}
