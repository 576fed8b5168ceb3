namespace Client;

/// <summary>A figure that is steered with joystick or keys, except while its round moves it.</summary>
public interface ISteeredFigure
{
    bool ignoreJoystickMovement { get; set; }
}
