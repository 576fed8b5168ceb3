using Client;

namespace Quorrels.AI;

/// <summary>Stores the position of the character for other tasks.</summary>
public sealed class NodeSetCharacterPosition : TreeTask
{
    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> characterPosition = new();

    public override void OnStart() => characterPosition.Value = sharedCharacter.Value.Node.WorldPosition;
}
