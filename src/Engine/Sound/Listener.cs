namespace Engine;

/// <summary>The ear of the world: sounds with a reach fade with their distance to it.</summary>
public class Listener : Component
{
    static readonly List<Listener> all = [];

    internal static Listener? Current => all.Count > 0 ? all[^1] : null;

    internal override void SwitchedOn() => all.Add(this);

    internal override void SwitchedOff() => all.Remove(this);
}
