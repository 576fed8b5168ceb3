using System.Globalization;
using Api;

namespace Client;

/// <summary>Pays with gold, gems and what else a purse holds.</summary>
sealed class GameCurrencyPurchaseHandler(IPurchaseController controller)
{
    readonly HashSet<string> mUnderWay = [];

    public void Purchase(PurchaseRequestArgs args, IPurchaseItem item)
    {
        // a second tap must not pay twice
        if (!mUnderWay.Add(item.Id))
        {
            args.callback?.Invoke(new(PurchaseStatus.Started, VLPurchaseFailureReason.ExistingPurchasePending, item.Id));
            return;
        }
        double price = item.GetCurrentPrice(args.currencyTypeUsed);
        if (controller.GetWalletDetails(args.currencyTypeUsed) < price)
        {
            Answer(args, PurchaseResponse.Failed(VLPurchaseFailureReason.InsufficientFunds, item.Id));
            return;
        }
        bool wasOwned = controller.IsItemPurchased(item.Id);
        VLPurchaseRequestManager.Instance.MakePurchaseInGameCurrency(VLSDKManager.PlayerId, VLConstants.ClientGameId, item.Id, "", 1, args.currencyTypeUsed,
            price.ToString(CultureInfo.InvariantCulture), response => OnAnswered(args, item.Id, wasOwned, response), "", args.context, item.ItemType);
    }

    void OnAnswered(PurchaseRequestArgs args, string itemId, bool wasOwned, ClaimResponse response)
    {
        if (response.IsSuccess)
        {
            Answer(args, new(PurchaseStatus.Success, VLPurchaseFailureReason.None, itemId, response));
            return;
        }
        if (response.Status.Code is ErrorCode.PurchaseMakePurchaseInsufficientCurrency or ErrorCode.PurchaseMakePurchaseInsufficientCard)
        {
            Answer(args, PurchaseResponse.Failed(VLPurchaseFailureReason.InsufficientFunds, itemId, response));
            return;
        }
        // The line may have broken after the server had sold it: the record tells.
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => Answer(args, !wasOwned && controller.IsItemPurchased(itemId)
            ? new(PurchaseStatus.Success, VLPurchaseFailureReason.None, itemId, new ClaimResponse(ErrorCode.Success, "", itemId))
            : PurchaseResponse.Failed(VLPurchaseFailureReason.Unknown, itemId, response)));
    }

    void Answer(PurchaseRequestArgs args, PurchaseResponse response)
    {
        mUnderWay.Remove(response.ItemId);
        args.callback?.Invoke(response);
    }
}
