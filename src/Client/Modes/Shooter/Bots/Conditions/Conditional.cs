using Client;

namespace Quorrels.AI;

/// <summary>A question that a bot asks himself; it is answered at once.</summary>
public abstract class Conditional : TreeTask
{
    protected abstract bool Holds { get; }

    public sealed override TreeStatus OnUpdate() => Holds ? TreeStatus.Success : TreeStatus.Failure;
}
