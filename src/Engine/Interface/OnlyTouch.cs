namespace Engine;

/// <summary>Marks a node that is hidden while the player uses keyboard and mouse. The node stays active, so that a joystick still reacts to its keys.</summary>
public class OnlyTouch : Component;
