using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Shows effects that go on even if the object that caused them is gone, such as the burst of a projectile.</summary>
public static class Effects
{
    static readonly Dictionary<string, Pool> sPools = [];

    /// <summary>Shows a copy of the template at a place in the world. The template needs a <see cref="Poolable"/> that ends the effect.</summary>
    public static void Show(Template effect, Vector2 at)
    {
        if (!sPools.TryGetValue(effect.Name, out var pool) || !pool.IsAlive())
        {
            pool = new Node($"{effect.Name} Effects").Add<Pool>();
            pool.Patterns = [effect];
            pool.Size = 2;
            pool.Grows = true;
            sPools[effect.Name] = pool;
        }
        if (pool.Take() is not { } node) return;
        node.WorldPosition = at;
        node.Active = true;
    }
}
