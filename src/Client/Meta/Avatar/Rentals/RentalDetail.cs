namespace Client;

/// <summary>A thing that the player has for a while.</summary>
/// <param name="id">That of the rental.</param>
/// <param name="appliedTo">The thing.</param>
/// <param name="expiry">Seconds by the server's clock.</param>
public readonly record struct RentalDetail(string id, string appliedTo, long expiry)
{
    public long ValidTillInSeconds => expiry - VLSDKManager.ServerTimestamp;
    public bool IsValid => ValidTillInSeconds > 0;
}
