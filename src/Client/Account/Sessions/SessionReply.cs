namespace Client;

/// <summary>Result of opening a session: the profile of the player, the token and the custom data of the record.</summary>
public sealed record SessionReply(VLAPIResponse<VLPlayerProfile> Response, string Token = "", string DataAsJson = "");
