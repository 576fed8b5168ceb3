using Client;

namespace Quorrels.AI;

/// <summary>A bot's character.</summary>
public sealed class SharedCharacter : SharedVariable<Character>
{
    public static implicit operator SharedCharacter(Character value) => new() { Value = value };
}
