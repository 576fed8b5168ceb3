/*
 * Puts the Walking assigned to Part into a shared variable, the type through which movement tasks
 * steer.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacterMovement : NodeSetPart<Walking>
{
    public SharedCharacterMovement _characterMovement = new();

    protected override Walking Part { set => _characterMovement.Value = value; }
}
