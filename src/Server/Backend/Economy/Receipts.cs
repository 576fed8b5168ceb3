using Api;
using Protocol;

namespace Server;

/// <summary>Checks the receipts of the local store: each is good once, for the product that it names.</summary>
public static class Receipts
{
    /// <summary>How a request says that it was paid with real money.</summary>
    public const string kCostId = "1";

    public static ErrorCode Accept(PlayerCall call, MakePurchaseRequest request, string product)
    {
        if (Json.ReadObject(request.Receipt) is not { } receipt ||
            receipt.GetValueOrDefault("productId") as string != product ||
            receipt.GetValueOrDefault("purchaseToken") is not string { Length: > 0 } token)
            return ErrorCode.PurchaseMakePurchaseInvalidReceipt;
        var isNew = call.Store.Execute("INSERT OR IGNORE INTO receipts (token, account) VALUES ($1, $2)", Secrets.Hash(token), call.Account.Id) > 0;
        return isNew ? ErrorCode.Success : ErrorCode.PurchaseMakePurchaseAlreadyConsumed;
    }
}
