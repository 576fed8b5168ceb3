using Client;

namespace Quorrels.AI;

/// <summary>Base class for tasks that find a component of the bot and store it for other tasks.</summary>
public abstract class NodeSetPart<T> : TreeTask where T : Component
{
    T? mFound;

    protected abstract T Part { set; }

    public override void OnStart()
    {
        mFound = Node.GetAbove<Character>()?.Node.GetBelow<T>(includeInactive: true);
        if (mFound is not null) Part = mFound;
    }

    public override TreeStatus OnUpdate() => mFound is null ? TreeStatus.Failure : TreeStatus.Success;
}
