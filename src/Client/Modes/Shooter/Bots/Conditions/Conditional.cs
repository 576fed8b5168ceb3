using Client;

namespace Quorrels.AI;

/// <summary>Base class for tasks that check a condition: they succeed or fail at once.</summary>
public abstract class Conditional : TreeTask
{
    protected abstract bool Holds { get; }

    public sealed override TreeStatus OnUpdate() => Holds ? TreeStatus.Success : TreeStatus.Failure;
}
