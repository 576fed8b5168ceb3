using System.Globalization;
using Api;

namespace Client;

/// <summary>An offer from the server. Its task, if any, says when the offer can be claimed again. The default value stands for no offer.</summary>
public record struct OfferPack : IPurchaseItem
{
    const string kOffer = StoreItemType.Offer, kUnknownPrice = "$0.99";

    readonly OfferDetail? packDetail;

    public OfferPack(OfferDetail detail)
    {
        packDetail = detail;
        PackCustomData = ConfigFile.Parse<OfferPackCustomData>(detail.Attribute?.DataAsJson);
    }

    public OfferPackCustomData? PackCustomData { get; set; }
    public PlayerTask? playerTask { get; private set; }

    public readonly bool Exists => packDetail != null;
    public readonly string Id => packDetail?.OfferId ?? "";
    public readonly string Type => packDetail?.Attribute?.Type ?? "";
    public readonly string Title => packDetail?.Attribute?.Title ?? "";
    public readonly string Name => Title;
    public readonly string Description => packDetail?.Attribute?.Description ?? "";
    public readonly int Priority => packDetail?.Attribute?.Priority ?? 0;
    public readonly bool IsConsumable => packDetail?.Attribute?.IsConsumable ?? false;
    public readonly bool CanReceiveAllRewards => packDetail?.Attribute?.SelectionMode == "all";
    public readonly long StartTime => packDetail?.StartTime ?? 0;

    /// <summary>Unix time in seconds at which the offer ends or, if it has a task, can be claimed again.</summary>
    public readonly long EndTime => playerTask is { ExpiryTime: > 0 } task ? task.ExpiryTime : OfferEndTime;

    /// <summary>Seconds from the offer's start to its end; the largest possible number if there is no offer.</summary>
    public readonly long Duration => packDetail is null ? long.MaxValue : packDetail.EndTime - packDetail.StartTime;

    /// <summary>Seconds until the offer itself ends, whatever its task says; 0 if there is no offer.</summary>
    public readonly long RemainingTime => packDetail is null ? 0 : packDetail.EndTime - VLSDKManager.ServerTimestamp;

    /// <summary>True if less than a second is left, or if there is no offer.</summary>
    public readonly bool IsExpired => RemainingTime < 1;
    public readonly IReadOnlyList<OfferPackage> Packages => packDetail?.Packages ?? [];
    public readonly IReadOnlyList<OfferContent> Contents => packDetail?.Contents ?? [];
    public readonly string DefaultCurrencyType => Packages is [var first, ..] ? first.Currency : "";
    public readonly bool IsInAppPurchase => GameElementCurrencyType.IsRealMoney(DefaultCurrencyType.ToUpperInvariant());
    public readonly double CurrentPrice => Packages is [var first, ..] ? CostOf(first) : 0;
    public readonly int Quantity => Packages is [var first, ..] ? first.Quantity : 0;
    public readonly int PackContentQuantity => Contents is [var first, ..] ? first.Quantity : 0;
    public readonly string ProductId => Packages is [var first, ..] ? first.ProductId : "";

    /// <summary>"c" if the offer can be bought several times (consumable), "o" if only once.</summary>
    public readonly string PurchaseItemType => IsConsumable ? "c" : "o";
    public readonly string ItemType => kOffer;
    public readonly string Rarity => Client.Rarity.Common;
    public readonly string Image => "";
    public readonly bool CanClaim => playerTask is null or { Reward.IsClaimed: false };
    public readonly bool RequiresTaskFetch => PackCustomData is { HasTask: true };

    /// <summary>True if the offer can be shown: it hasn't expired, and is either a plain offer or has a known task.</summary>
    public readonly bool CanDisplayInStore
    {
        get
        {
            bool isPlainOffer = PackCustomData is null or { ItemType: "" or kOffer };
            bool hasFetchedTask = PackCustomData is { HasTask: true } && playerTask != null;
            return !IsExpired && (isPlainOffer || hasFetchedTask);
        }
    }

    /// <summary>The items that the player receives.</summary>
    public readonly IReadOnlyList<Reward> Rewards => Contents is [var first, ..] ? first.Rewards : [];

    public readonly OfferDetail? GetPackDetail() => packDetail;
    public void SetPlayerTask(PlayerTask? task) => playerTask = task;
    public readonly double GetCurrentPrice(string currencyType) => FindPackage(currencyType) is { } package ? CostOf(package) : CurrentPrice;

    /// <param name="checkAllCurrencies">Has no effect here. Only <see cref="StoreItem"/> uses it.</param>
    public readonly string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false)
    {
        var package = FindPackage(currencyType) ?? Packages.FirstOrDefault();
        if (package is null) return kUnknownPrice;
        if (!IsInAppPurchase || Store.GetStoreItemByProductId(package.ProductId) is not { } item) return package.Cost;
        // A price in real money is shown only if the pretend store has the product.
        return item.IapProduct is null ? ScriptLocalization.Get("BUY") : item.GetCurrentPriceAsString(currencyType);
    }

    /// <summary>Whether the offer costs real money and the pretend store has its product.</summary>
    public readonly bool HasOfferIAPProduct(string currencyType) =>
        IsInAppPurchase && FindPackage(currencyType) is { } package && Store.GetStoreItemByProductId(package.ProductId)?.IapProduct != null;

    readonly long OfferEndTime => packDetail?.EndTime ?? 0;
    readonly OfferPackage? FindPackage(string currencyType) => Packages.FirstOrDefault(package => package.Currency == currencyType);
    static double CostOf(OfferPackage package) => double.TryParse(package.Cost, CultureInfo.InvariantCulture, out double cost) ? cost : 0;
}
