namespace Quorrels.ZombieMode;

/// <summary>Finds the leader of a nearby pack that has room for another toy; null if there is none.</summary>
public sealed class NodeSetPackLeader : TreeTask
{
    public SharedVariable<Node?> leader = new();
    public float within = 7;
    public int most = 5;

    public override void OnStart()
    {
        leader.Value = FormationGroup.Packs.FirstOrDefault(pack => pack.Size < most && IsNear(pack.Node))?.Node;

        bool IsNear(Node other) => Vector2.Distance(other.WorldPosition, Node.WorldPosition) < within;
    }
}
