using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Helps a player who is short of gold: a clip pays some, a few times a day.</summary>
public static class GoldRequestHandler
{
    const string kGold = "gold";

    public static void ShowRewardedVideoAd() => AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(new WatchAdRequestArgs
    {
        placementId = AdPlacementIds.OutOfCoins,
        callback = OnAdCompletedCallback,
    });

    static void OnAdCompletedCallback(AdWatchResponse response)
    {
        int gold = response.rewards?.Where(reward => reward.ItemId == kGold).Sum(reward => reward.Quantity) ?? 0;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(
            response.adStatus == AdStatus.SUCCESS && gold > 0 ? QZ_UtilityClass.GetRewardEarnedMessage(kGold, gold) : AD_FAILED_MSG, onClickOfPosBtn: () => { }, posBtnText: OK);
    }
}
