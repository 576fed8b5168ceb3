using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Poolable : Component
{
    public float Lifetime { get; set; }
    public void GiveBack() => throw new NotImplementedException();
}
