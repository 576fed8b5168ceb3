using Client;

namespace Quorrels.AI;

/// <summary>A bot's character.</summary>
public sealed class SharedCharacter : SharedVariable<Character>;
