namespace Client;

/// <summary>Where a match is played.</summary>
public sealed record GameServerInfo(string hostName, string zone);
