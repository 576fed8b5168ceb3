using Api;
using Protocol;

namespace Server;

/// <summary>Checks the receipts of the local store: each is good once, for the product that it names.</summary>
public sealed class RealMoney(GameContent content)
{
    public const string kCostId = "1";

    readonly Dictionary<string, string> _products = content.Config("jsons/store").GetProperty("store").EnumerateArray()
        .Where(entry => entry.GetProperty("pid").GetString() != "")
        .ToDictionary(entry => entry.GetProperty("id").GetString()!, entry => entry.GetProperty("pid").GetString()!);

    /// <summary>The store's product behind an item; null when it is not sold for real money.</summary>
    public string? ProductOf(string item) => _products.GetValueOrDefault(item);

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
