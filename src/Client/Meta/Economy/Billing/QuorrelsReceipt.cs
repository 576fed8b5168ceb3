using Api;
using Protocol;

namespace Client;

/// <summary>Writes the receipt of a payment in the pretend store, which the server checks.</summary>
static class QuorrelsReceipt
{
    public static string Write(Payment payment) => Json.Write(new Dictionary<string, object?>
    {
        ["orderId"] = payment.OrderId,
        ["productId"] = payment.ProductId,
        ["purchaseToken"] = payment.PurchaseToken,
        ["purchaseTime"] = payment.PurchaseTime,
    });
}
