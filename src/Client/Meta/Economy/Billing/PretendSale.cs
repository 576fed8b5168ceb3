using Api;

namespace Client;

/// <summary>A purchase in the pretend store that the player has yet to confirm.</summary>
public sealed record PretendSale
{
    public string Name { get; init; } = "";
    public string Picture { get; init; } = "";

    /// <summary>Number of gems sold; 0 for other products.</summary>
    public int Amount { get; init; }

    /// <summary>Price in cents.</summary>
    public int Cents { get; init; }

    /// <summary>The player's pocket money before the purchase, in cents.</summary>
    public int Money { get; init; }

    /// <summary>Pocket money that is due at <see cref="RefillTime"/>, in cents.</summary>
    public int RefillCents { get; init; }

    /// <summary>Time at which the player receives more pocket money, in Unix seconds.</summary>
    public long RefillTime { get; init; }
    public Func<Task<PurchaseResponse>>? Pay { get; init; }
    public TaskCompletionSource<PurchaseResponse> Answer { get; } = new();

    public static PretendSale Of(StoreItem entry, string itemId, LookReply money, Func<Task<PurchaseResponse>> pay)
    {
        var offer = GameManager.GetInstance().GameOfferManager?.GetOfferPack(itemId) ?? default;
        return new PretendSale
        {
            Name = offer.Exists ? offer.Name : entry.Name,
            Picture = offer.PackCustomData?.BackgroundElement?.IconUrl is { Length: > 0 } icon ? icon : entry.Image,
            Amount = entry.ItemType == StoreItemType.Gem ? entry.PackContentQuantity : 0,
            Cents = (int)Math.Round(entry.DefaultPrice * 100),
            Money = money.Cents,
            RefillCents = money.RefillCents,
            RefillTime = money.RefillTime,
            Pay = pay,
        };
    }

    public void Cancel() => Answer.TrySetResult(PurchaseResponse.Failed(VLPurchaseFailureReason.UserCancelled));
}
