namespace Client;

/// <summary>Result of opening a session: the player's profile, the session token, and custom data for the player's game record.</summary>
public sealed record SessionReply(VLAPIResponse<VLPlayerProfile> Response, string Token = "", string DataAsJson = "");
