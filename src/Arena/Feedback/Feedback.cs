using Engine;

namespace Arena;

/// <summary>One entry of a <see cref="Feedbacks"/>. It can show a node and particles, play a sound and shake the camera.</summary>
public class Feedback
{
    /// <summary>Name by which code finds the effect.</summary>
    public string Label { get; set; } = "";
    public bool Active { get; set; } = true;
    /// <summary>Node that is made visible for <see cref="Time"/>.</summary>
    public Node? Show { get; set; }
    public Particles? Particles { get; set; }
    public Sound? Sound { get; set; }
    /// <summary>How far the camera shakes, in units.</summary>
    public float Shake { get; set; }
    /// <summary>Seconds before the effect begins.</summary>
    public float Delay { get; set; }
    /// <summary>Seconds for which <see cref="Show"/> is visible and the camera shakes. With 0, the node stays visible until the effects are stopped.</summary>
    public float Time { get; set; } = 0.3f;

    /// <summary>Routine that waits to hide <see cref="Show"/>.</summary>
    internal Routine? Hiding { get; set; }
}
