namespace Client;

/// <summary>State of an account's deletion. The account is deleted at <paramref name="expiryTime"/>, in seconds since 1970.</summary>
public sealed record PlayerDeleteResponse(bool isDeleted, long expiryTime, string ticketId);
