namespace Client;

/// <summary>An item that can be rented.</summary>
public interface IRental
{
    string Id { get; }
    bool CanRent { get; }
    RentalOption[]? RentalOptions { get; }

    /// <summary>The options with that kind of payment, in the order in which they are tried.</summary>
    IEnumerable<RentalOption> GetRentalOptions(RentalType type);
    bool IsRentalAllowedForType(RentalType type);
}
