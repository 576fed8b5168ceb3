using Engine;

namespace Arena;

/// <summary>One effect of a <see cref="Feedbacks"/>: a node, particles, a sound or a camera shake.</summary>
public class Feedback
{
    /// <summary>Name by which code finds the effect.</summary>
    public string Label { get; set; } = "";
    public bool Active { get; set; } = true;
    /// <summary>Node that is visible while the effect lasts; see <see cref="Time"/>.</summary>
    public Node? Show { get; set; }
    public Particles? Particles { get; set; }
    public Sound? Sound { get; set; }
    /// <summary>How far the camera shakes, in units.</summary>
    public float Shake { get; set; }
    /// <summary>Seconds before the effect begins.</summary>
    public float Delay { get; set; }
    /// <summary>Seconds for which <see cref="Show"/> is visible and the camera shakes.</summary>
    public float Time { get; set; } = 0.3f;

    /// <summary>Routine that waits to hide <see cref="Show"/>.</summary>
    internal Routine? Hiding { get; set; }
}
