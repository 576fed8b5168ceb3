namespace Client;

/// <summary>Look of the shooting joystick for one way of firing.</summary>
public sealed class JoystickConfig
{
    public Sprite? Knob;
    public Color KnobColor = Color.White;
    public Color KnobRingColor = Color.White;
    public Color RingColor = Color.White;
}
