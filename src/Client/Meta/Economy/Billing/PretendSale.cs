using Api;

namespace Client;

/// <summary>What lies on the counter of the pretend store, and who waits for it.</summary>
public sealed class PretendSale(PurchaseRequestArgs args, StoreItem entry, LookReply money, Func<Task<PurchaseResponse>> pay)
{
    readonly OfferPack offer = GameManager.GetInstance().GameOfferManager?.GetOfferPack(args.itemId) ?? default;

    public TaskCompletionSource<PurchaseResponse> Answer { get; } = new();
    public string Name => offer.Exists ? offer.Name : entry.Name;
    public string Picture => offer.PackCustomData?.BackgroundElement?.IconUrl is { Length: > 0 } icon ? icon : entry.Image;

    /// <summary>Of gems; nothing for what is no heap of them.</summary>
    public int Amount => entry.ItemType == StoreItemType.Gem ? entry.PackContentQuantity : 0;
    public int Cents => (int)Math.Round(entry.DefaultPrice * 100);
    public int Money => money.Cents;
    public int RefillCents => money.RefillCents;
    public long RefillTime => money.RefillTime;

    public Task<PurchaseResponse> Pay() => pay();

    public void Cancel() => Answer.TrySetResult(
        PurchaseResponse.Failed(VLPurchaseFailureReason.UserCancelled, entry.Id, new ClaimResponse(ErrorCode.UnknownError, "", entry.ProductId)));
}
