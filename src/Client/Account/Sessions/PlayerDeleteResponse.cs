namespace Client;

/// <summary>Whether and when an account will be deleted.</summary>
/// <param name="isDeleted">True if the account is going to be deleted.</param>
/// <param name="expiryTime">Time of the deletion, in seconds since 1970; 0 if none is planned.</param>
public sealed record PlayerDeleteResponse(bool isDeleted, long expiryTime, string ticketId);
