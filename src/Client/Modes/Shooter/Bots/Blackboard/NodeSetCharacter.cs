/*
 * Stores the Character assigned to Part in a shared variable for other tasks.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacter : NodeSetPart<Character>
{
    public SharedCharacter _character = new();

    protected override Character Part { set => _character.Value = value; }
}
