namespace Client;

/// <summary>A figure that can be made to ignore joystick and keys, for example while the player may not walk.</summary>
public interface ISteeredFigure
{
    bool ignoreJoystickMovement { get; set; }
}
