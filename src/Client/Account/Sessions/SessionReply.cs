namespace Client;

/// <summary>An opened session: who plays, the token, and the record's custom data.</summary>
public sealed record SessionReply(VLAPIResponse<VLPlayerProfile> Response, string Token = "", string DataAsJson = "");
