/*
 * Shares the Facing found below the bot's character, and fails if there is none.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacterOrientation2D : NodeSetPart<Facing>
{
    public SharedCharacterOrientation2D characterOrientation2D = new();

    protected override Facing Part { set => characterOrientation2D.Value = value; }
}
