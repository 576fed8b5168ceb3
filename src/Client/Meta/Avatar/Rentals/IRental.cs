namespace Client;

/// <summary>An item that can be rented.</summary>
public interface IRental
{
    string Id { get; }
    bool CanRent { get; }
    RentalOption[]? RentalOptions { get; }
    IEnumerable<RentalOption> GetRentalOptions(RentalType type);
    bool IsRentalAllowedForType(RentalType type);
}
