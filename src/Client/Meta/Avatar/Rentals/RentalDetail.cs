namespace Client;

/// <summary>An item that the player has rented.</summary>
/// <param name="id">Id of the rental.</param>
/// <param name="appliedTo">Id of the item.</param>
/// <param name="expiry">End of the rental, in seconds of the server's clock.</param>
public readonly record struct RentalDetail(string id, string appliedTo, long expiry)
{
    public long ValidTillInSeconds => expiry - VLSDKManager.ServerTimestamp;
    public bool IsValid => ValidTillInSeconds > 0;
}
