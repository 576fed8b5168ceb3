namespace Client;

/// <summary>Where a pair stands round its ring.</summary>
public sealed record MarblePlayerPosScript(Node trLeft, Node trRight, Node trRing);
