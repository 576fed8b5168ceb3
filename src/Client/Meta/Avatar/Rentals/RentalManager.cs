/*
 * Joins the config of rentable items with the rentals in the player's data. Init loads the config
 * and registers the ad handler, which RentItem needs to find a way to pay. SetUpPlayerDetails
 * supplies the player's data; until then no item counts as rented. Each valid rental gets a timer
 * that follows the player's data on every tick, and when it ends, the data is fetched again before
 * RentalEventCallbacks tells the listeners.
 */
using VelMora.Core;

namespace Client;

/// <summary>Rents items, and reports when a rental has ended.</summary>
public sealed class RentalManager(IConfigDataLoader dataLoader) : IRentalManager
{
    const string JSON_FILENAME = "jsons/zor_rent";

    static readonly PlayerOwned<RentalManager> instance = new(() => new(new ResourceConfigDataLoader(JSON_FILENAME)));

    readonly Dictionary<RentalType, IRentalHandler> rentalHandlers = [];
    RentalConfigData? rentalConfigData;
    PlayerRental? playerRental;

    public static RentalManager Instance => instance.Value;

    public void Init()
    {
        // Init can be called again without reading the config twice; RefreshData forces a new
        // read.
        if (rentalConfigData == null) RefreshData();
        SetupRentalHandlers([RentalType.Ad]);
    }

    public void RefreshData() => (rentalConfigData ??= new()).Load(dataLoader.dataAsJson);

    public void SetupRentalHandlers(List<RentalType> supportedTypes) => supportedTypes.ForEach(AddRentalHandler);

    public void AddRentalHandler(RentalType type)
    {
        IRentalHandler? handler = type switch
        {
            RentalType.Ad => new AdRentalHandler(),
            RentalType.Currency => new CurrencyRentalHandler(),
            _ => null,
        };
        // A type that has a handler already keeps it. To replace one, call RemoveRentalHandler
        // first.
        if (handler != null) rentalHandlers.TryAdd(type, handler);
    }

    public IRentalHandler? GetRentalHandler(RentalType type) => rentalHandlers.GetValueOrDefault(type);
    public void RemoveRentalHandler(RentalType type) => rentalHandlers.Remove(type);

    public RentalItem? GetRentalItem(string id) => rentalConfigData?.Items.GetValueOrDefault(id);
    public bool CanRent(string itemId) => GetRentalItem(itemId) is { CanRent: true } && !IsRented(itemId);
    public bool IsRented(string itemId) => GetCurrentRental(itemId) != null;

    public RentalDetail? GetCurrentRental(string itemId)
    {
        // The player's data can still list expired rentals, so the first valid one is taken, not
        // simply the first.
        foreach (var rental in playerRental?.GetRentalsForItem(itemId) ?? [])
            if (rental.IsValid) return rental;
        return null;
    }

    public IEnumerable<RentalDetail> GetActiveRentals() => playerRental?.GetCurrentRentals().Where(rental => rental.IsValid) ?? [];

    public void RentItem(string id, RentalType[] allowedRentalTypes, string uiName, string uiLocation, Action<bool?> callback)
    {
        if (GetRentalItem(id) is not { CanRent: true } item)
        {
            callback(false);
            return;
        }
        // Options are tried in the order of the allowed types, and within a type in the order of
        // the config. The first one with a usable handler is final: if renting with it fails, no
        // other is tried.
        foreach (var option in allowedRentalTypes.SelectMany(item.GetRentalOptions))
        {
            if (GetRentalHandler(option.Type) is not { CanUseForRenting: true } handler) continue;
            handler.Rent(id, option, uiName, uiLocation, isRented => OnRented(item, isRented, callback));
            return;
        }
        callback(false);
    }

    /// <param name="isRented">Null if the player cancelled.</param>
    void OnRented(RentalItem item, bool? isRented, Action<bool?> callback)
    {
        // Only a completed rental counts towards NumTimesRented, not a failed (false) or cancelled
        // (null) one.
        if (isRented == true) item.UpdateNumTimesRented();
        // Timers are started before the callback, because a RentalView that is set up again in
        // response looks up its timer by the rental's id.
        SetTimersForValidRentals();
        callback(isRented);
    }

    public void SetUpPlayerDetails(VLPlayerGame? playerGame)
    {
        // Without new data, the rentals known so far are kept.
        if (playerGame == null) return;
        SetPlayerGame(playerGame);
        SetTimersForValidRentals();
    }

    void SetPlayerGame(VLPlayerGame playerGame)
    {
        if (playerRental == null) playerRental = new(playerGame);
        else playerRental.SetPlayerGame(playerGame);
    }

    void SetTimersForValidRentals()
    {
        foreach (var rental in GetActiveRentals())
        {
            // This method runs after each rent attempt and each data update, so a rental that has
            // a timer is skipped. Its existing timer picks up a changed expiry in UpdateExpiry.
            if (GameTimerManager.Instance.GetTimerWithId(rental.id) != null) continue;
            var timer = GameTimerManager.Instance.AddTimer(new TimerArgs
            {
                startTimeStamp = VLSDKManager.ServerTimestamp,
                endTimeStamp = rental.expiry,
                type = TimerTypes.Single,
                destroyOnComplete = true,
                id = rental.id,
                appliedTo = rental.appliedTo,
            });
            timer.SubscribeToTimerTickEvent(() => UpdateExpiry(timer, rental.appliedTo));
            timer.SubscribeToTimerEndEvent(OnRentalTimerEnded);
        }
    }

    /// <summary>
    /// Sets the timer to the end of the item's rental, as it stands in the player's data. If the rental is missing there, because the player has rented another
    /// item or got this one for good, the timer ends at once.
    /// </summary>
    void UpdateExpiry(GameTimer timer, string itemId)
    {
        const long kEndsAtOnce = 0;
        // Expired rentals are included, and the last entry for the item decides: with expiries 100
        // and 200 in that order, the timer ends at 200. playerRental can't be null here, since
        // timers are only created from its rentals and it is never set back to null.
        long expiry = playerRental!.GetRentalsForItem(itemId).Select(rental => rental.expiry).LastOrDefault(kEndsAtOnce);
        timer.UpdateTime(VLSDKManager.ServerTimestamp, expiry);
    }

    /// <summary>Fetches the player's data, then reports the end of the rental.</summary>
    static void OnRentalTimerEnded(GameTimer timer) => VLSDKManager.Instance.GetPlayerGame(
        VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => RentalEventCallbacks.Raise(timer.Id, timer.AppliedTo ?? ""));
}
