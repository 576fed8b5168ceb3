namespace Client;

/// <summary>Where the two players of a pair stand while they don't play their duel of marbles, and the ring around them.</summary>
public sealed record MarblePlayerPosScript(Node trLeft, Node trRight, Node trRing);
