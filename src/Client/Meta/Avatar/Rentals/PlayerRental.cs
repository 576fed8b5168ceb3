namespace Client;

/// <summary>The rentals in the player's record.</summary>
public sealed class PlayerRental(VLPlayerGame playerGame)
{
    /// <summary>Boosters and upgrades stand in the same list.</summary>
    const string kRentals = "rent_";

    VLPlayerGame playerGame = playerGame;

    public void SetPlayerGame(VLPlayerGame playerGame) => this.playerGame = playerGame;

    /// <summary>Also those whose time is up, until the server has taken them back.</summary>
    public IEnumerable<RentalDetail> GetCurrentRentals() => (playerGame.Mods ?? [])
        .Where(mod => mod.ItemId.StartsWith(kRentals, StringComparison.Ordinal))
        .Select(mod => new RentalDetail(mod.ItemId, mod.AppliedTo, mod.ExpiryTime));

    public IEnumerable<RentalDetail> GetRentalsForItem(string itemId) => GetCurrentRentals().Where(rental => rental.appliedTo == itemId);
}
