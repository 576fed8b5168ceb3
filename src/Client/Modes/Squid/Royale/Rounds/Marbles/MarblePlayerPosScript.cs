namespace Client;

/// <summary>The positions of a pair and their ring.</summary>
public sealed record MarblePlayerPosScript(Node trLeft, Node trRight, Node trRing);
