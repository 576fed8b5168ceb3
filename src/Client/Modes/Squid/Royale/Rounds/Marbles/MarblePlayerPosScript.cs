namespace Client;

/// <summary>Where the two players of a pair stand in the crowd, and the ring around them.</summary>
public sealed record MarblePlayerPosScript(Node trLeft, Node trRight, Node trRing);
