namespace Client;

/// <summary>The rentals in the player's data.</summary>
public sealed class PlayerRental(VLPlayerGame playerGame)
{
    /// <summary>Prefix of rental ids. <see cref="VLPlayerGame.Mods"/> also contains boosters and upgrades.</summary>
    const string kRentalPrefix = "rent_";

    VLPlayerGame playerGame = playerGame;

    public void SetPlayerGame(VLPlayerGame playerGame) => this.playerGame = playerGame;

    /// <summary>All rentals, including expired ones that the server hasn't removed yet.</summary>
    public IEnumerable<RentalDetail> GetCurrentRentals() => (playerGame.Mods ?? [])
        .Where(mod => mod.ItemId.StartsWith(kRentalPrefix, StringComparison.Ordinal))
        .Select(mod => new RentalDetail(mod.ItemId, mod.AppliedTo, mod.ExpiryTime));

    public IEnumerable<RentalDetail> GetRentalsForItem(string itemId) => GetCurrentRentals().Where(rental => rental.appliedTo == itemId);
}
