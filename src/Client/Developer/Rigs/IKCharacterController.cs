namespace Client;

/// <summary>Moves the bones of a skeleton along a path with a joystick, and turns the skeleton to the left or right.</summary>
public sealed class IKCharacterController : Component
{
    [Field] Skeleton skeletonAnimation = null!;
    [Field] string constrainPathName = "";
    [Field] float speed = 1;
    [Field] Stick aimJoyStick = null!;

    PathConstraint? pathConstraint;

    public float horizontalDirection { get; private set; }
    public float verticalDirection { get; private set; }

    protected override void OnFirstFrame()
    {
        pathConstraint = skeletonAnimation.Path(constrainPathName);
        skeletonAnimation.Speed = speed;
    }

    protected override void OnFrame()
    {
        horizontalDirection = aimJoyStick.Value.X;
        verticalDirection = -aimJoyStick.Value.Y;
        // The joystick's range from -1 to 1 covers the whole path, from 0 to 1.
        pathConstraint?.Position = (1 + verticalDirection) * 0.5f;
        // Skeletons look to the left unless they are mirrored.
        if (horizontalDirection != 0) skeletonAnimation.ScaleX = horizontalDirection > 0 ? -1 : 1;
    }
}
