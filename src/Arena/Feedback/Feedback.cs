using Engine;

namespace Arena;

/// <summary>One effect of a bundle: something shown, thrown about, heard or shaken.</summary>
public class Feedback
{
    /// <summary>Code finds it by this.</summary>
    public string Label { get; set; } = "";
    public bool Active { get; set; } = true;
    /// <summary>Shown for <see cref="Time"/>.</summary>
    public Node? Show { get; set; }
    public Particles? Particles { get; set; }
    public Sound? Sound { get; set; }
    /// <summary>How far the camera shakes, in units.</summary>
    public float Shake { get; set; }
    public float Delay { get; set; }
    public float Time { get; set; } = 0.3f;

    /// <summary>Waits to hide what is shown.</summary>
    internal Routine? Hiding { get; set; }
}
