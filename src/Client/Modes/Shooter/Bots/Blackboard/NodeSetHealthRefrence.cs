/*
 * Shares the character's Health, and fails if the base class finds none.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetHealthRefrence : NodeSetPart<Health>
{
    public SharedCharacterHealth characterHealth = new();

    protected override Health Part { set => characterHealth.Value = value; }
}
