/*
 * Turns by speed × elapsed time, whatever the frame rate; 350 plus 20 wraps to 10.
 */
namespace Client;

/// <summary>Spins its node.</summary>
public sealed class Rotate : Component
{
    [Field] float speed = 90;

    protected override void OnFrame() => Node.Angle = (Node.Angle + speed * Clock.Delta) % 360;
}
