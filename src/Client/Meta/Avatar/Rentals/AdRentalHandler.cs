namespace Client;

/// <summary>A clip pays for the rental. What the server holds back for it is claimed when the clip has ended.</summary>
public sealed class AdRentalHandler : IRentalHandler
{
    const string kPurpose = "rent";

    public RentalType Type => RentalType.Ad;
    public bool CanUseForRenting => Clips.CanShowAd(AdFormatType.Video);

    static AdManager Clips => AdManager.GetInstance();

    public void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback)
    {
        if (!Clips.IsAdAvailable(AdFormatType.Video, AdPlacementIds.StoreRent)) callback(false);
        else Clips.ShowRewardedVideoAdAfterRegisterRequest(new()
        {
            placementId = AdPlacementIds.StoreRent,
            escrowPlacementId = $"{AdPlacementIds.StoreRent}#{itemId}",
            purpose = kPurpose,
            uiName = uiName,
            uiLocation = uiLocation,
            callback = watched => ClaimAdReward(watched, callback),
        });
    }

    /// <summary>The record that tells of the rental must be there before anybody puts the thing on.</summary>
    static void ClaimAdReward(AdWatchResponse response, Action<bool?> callback) => Clips.ClaimReward(response, claimed =>
    {
        if (claimed.adStatus != AdStatus.SUCCESS) callback(claimed.adStatus == AdStatus.SKIPPED ? null : false);
        else GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => callback(true));
    });
}
