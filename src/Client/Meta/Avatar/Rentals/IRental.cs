namespace Client;

/// <summary>A thing that can be had for a while.</summary>
public interface IRental
{
    string Id { get; }
    bool CanRent { get; }
    RentalOption[]? RentalOptions { get; }

    /// <summary>In the order in which they are tried.</summary>
    IEnumerable<RentalOption> GetRentalOptions(RentalType type);
    bool IsRentalAllowedForType(RentalType type);
}
