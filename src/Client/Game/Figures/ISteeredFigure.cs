namespace Client;

/// <summary>A figure that can be made to ignore joystick and keys.</summary>
public interface ISteeredFigure
{
    bool ignoreJoystickMovement { get; set; }
}
