using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Pool : Component
{
    public List<Template> Patterns { get; set; } = [];
    public int Size { get; set; }
    public bool Grows { get; set; }
    public Node? Take() => throw new NotImplementedException();
}
