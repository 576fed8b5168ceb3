namespace Client;

/// <summary>The address of the server on which a match is played.</summary>
public sealed record GameServerInfo(string hostName, string zone);
