using Api;
using Protocol;

namespace Client;

/// <summary>What the pretend store writes about a payment.</summary>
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
