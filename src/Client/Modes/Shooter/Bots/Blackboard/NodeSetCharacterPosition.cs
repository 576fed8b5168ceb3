using Client;

namespace Quorrels.AI;

/// <summary>Writes down where he stands.</summary>
public sealed class NodeSetCharacterPosition : TreeTask
{
    public SharedCharacter sharedCharacter = new();
    public SharedVariable<Vector2> characterPosition = new();

    public override void OnStart() => characterPosition.Value = sharedCharacter.Value.Node.WorldPosition;
}
