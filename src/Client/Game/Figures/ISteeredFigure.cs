namespace Client;

/// <summary>A figure that a stick or keys lead, unless its round does.</summary>
public interface ISteeredFigure
{
    bool ignoreJoystickMovement { get; set; }
}
