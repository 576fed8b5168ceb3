namespace Engine;

/// <summary>The place from which the world is heard. Sounds with a <see cref="SoundSource.Reach"/> fade with their distance from it.</summary>
public class Listener : Component
{
    static readonly List<Listener> all = [];

    internal static Listener? Current => all.Count > 0 ? all[^1] : null;

    internal override void SwitchedOn() => all.Add(this);

    internal override void SwitchedOff() => all.Remove(this);
}
