using Engine;

namespace Arena;

/// <summary>A lamp, which lights up a soft circle on a dark map.</summary>
public class Light : Component
{
    internal static List<Light> All { get; } = [];

    public float Radius { get; set; } = 6;

    protected override void OnEnabled() => All.Add(this);
    protected override void OnDisabled() => All.Remove(this);
}
