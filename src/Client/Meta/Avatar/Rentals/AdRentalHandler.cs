namespace Client;

/// <summary>Rents items for watching a video ad. The server holds the rental back until the ad has ended and the client claims it.</summary>
public sealed class AdRentalHandler : IRentalHandler
{
    const string kPurpose = "rent";

    public RentalType Type => RentalType.Ad;
    public bool CanUseForRenting => Ads.CanShowAd(AdFormatType.Video);

    static AdManager Ads => AdManager.GetInstance();

    public void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback)
    {
        if (!Ads.IsAdAvailable(AdFormatType.Video, AdPlacementIds.StoreRent)) callback(false);
        else Ads.ShowRewardedVideoAdAfterRegisterRequest(new()
        {
            placementId = AdPlacementIds.StoreRent,
            escrowPlacementId = $"{AdPlacementIds.StoreRent}#{itemId}",
            purpose = kPurpose,
            uiName = uiName,
            uiLocation = uiLocation,
            callback = watched => ClaimAdReward(watched, callback),
        });
    }

    /// <summary>Claims the rental, then fetches the player's data, which must contain the item before it can be equipped.</summary>
    /// <param name="callback">Receives true if the item was rented, false if that failed, and null if the player skipped the ad.</param>
    static void ClaimAdReward(AdWatchResponse response, Action<bool?> callback) => Ads.ClaimReward(response, claimed =>
    {
        if (claimed.adStatus == AdStatus.SKIPPED) callback(null);
        else if (claimed.adStatus != AdStatus.SUCCESS) callback(false);
        else GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => callback(true));
    });
}
