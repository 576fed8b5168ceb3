using System.Text.Json;
using System.Text.Json.Serialization;
using VelMora.Core;

namespace Client;

/// <summary>Lends things for a clip and notices when their time is up.</summary>
public sealed class RentalManager
{
    const string kFile = "jsons/zor_rent", kPurpose = "rent", kRentals = "rent_";

    Dictionary<string, Terms>? mTerms;

    public static RentalManager Instance { get; } = new();

    static AdManager Clips => AdManager.GetInstance();
    static GameManager Game => GameManager.GetInstance();

    public void RefreshData() => mTerms = null;

    /// <summary>An item that is rented counts as owned for that time.</summary>
    public bool CanRent(string itemId) =>
        (mTerms ??= ConfigFile.Read<RentalFile>(kFile).Items).GetValueOrDefault(itemId) is { Options.Count: > 0 } && !Game.IsItemOwned(itemId);

    public bool IsRented(string itemId) => GetCurrentRental(itemId) != null;
    public RentalDetail? GetCurrentRental(string itemId) =>
        GetActiveRentals().Where(rental => rental.appliedTo == itemId).Cast<RentalDetail?>().FirstOrDefault();

    public IEnumerable<RentalDetail> GetActiveRentals() => (VLSDKManager.CurrentPlayerGame?.Mods ?? [])
        .Where(mod => mod.ItemId.StartsWith(kRentals, StringComparison.Ordinal))
        .Select(mod => new RentalDetail(mod.ItemId, mod.AppliedTo, mod.ExpiryTime)).Where(rental => rental.IsValid);

    /// <summary>Shows the clip that pays for it. The callback is answered once; skipping the clip rents nothing.</summary>
    public void RentItem(string itemId, string uiName, string uiLocation, Action<AdStatus> callback)
    {
        if (!CanRent(itemId)) callback(AdStatus.FAILED);
        else Clips.ShowRewardedVideoAdAfterRegisterRequest(new()
        {
            placementId = AdPlacementIds.StoreRent,
            escrowPlacementId = $"{AdPlacementIds.StoreRent}#{itemId}",
            purpose = kPurpose,
            uiName = uiName,
            uiLocation = uiLocation,
            callback = watched => Clips.ClaimReward(watched, claimed =>
            {
                // The record that tells of the rental must be there before anybody puts the thing on.
                if (claimed.adStatus != AdStatus.SUCCESS) callback(claimed.adStatus);
                else Game.GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => callback(AdStatus.SUCCESS));
            }),
        });
    }

    /// <summary>Every new record: its rentals are watched until they end, by the server's clock.</summary>
    public void SetUpPlayerDetails()
    {
        foreach (var rental in GetActiveRentals().ToList())
        {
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
            timer.SubscribeToTimerTickEvent(() => timer.UpdateTime(VLSDKManager.ServerTimestamp, rental.expiry));
            timer.SubscribeToTimerEndEvent(OnRentalEnded);
        }
    }

    /// <summary>The backend takes back what is over; its new record says what the player wears instead.</summary>
    public void GiveBack(RentalDetail rental) => Game.GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ =>
    {
        Game.OnRentalExpired(rental.id, rental.appliedTo);
        Safely.Call(RentalEventCallbacks.OnRentalExpired, rental.id, rental.appliedTo);
    });

    void OnRentalEnded(GameTimer timer) => GiveBack(new(timer.Id, timer.AppliedTo ?? "", 0));

    sealed record Terms([property: JsonPropertyName("opn")] List<JsonElement>? Options);

    sealed class RentalFile
    {
        [JsonPropertyName("zor_rent")] public Dictionary<string, Terms> Items { get; set; } = [];
    }
}
