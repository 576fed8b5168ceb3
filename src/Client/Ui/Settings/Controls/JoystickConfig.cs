namespace Client;

/// <summary>How the shooting stick looks for one way to fire.</summary>
public sealed class JoystickConfig
{
    public Sprite? Knob;
    public Color KnobColor = Color.White;
    public Color KnobRingColor = Color.White;
    public Color RingColor = Color.White;
}
