/*
 * Gives tasks their node and tree and empty hooks to override; OnUpdate throws unless a derived
 * class replaces it.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public abstract class TreeTask
{
    public Node Node { get; private set; } = null!;
    public BehaviorTree Tree { get; private set; } = null!;
    public virtual TreeStatus OnUpdate() => throw new NotImplementedException();
    public virtual void OnStart() { }
    public virtual void OnEnd() { }
    public virtual void OnReset() { }
}
