namespace Client;

/// <summary>How the deletion of an account stands. The time is in seconds since 1970.</summary>
public sealed record PlayerDeleteResponse(bool isDeleted, long expiryTime, string ticketId);
