using System.Globalization;
using VelMora.Core;

namespace Client;

/// <summary>What the player can do about a pod: hatch it, reach its level, claim it as level reward, or buy it.</summary>
public enum PodOfferKind { Hatch, Level, LevelReward, Price }

/// <summary>A pod, and how the player can get it.</summary>
/// <param name="Owned">Number of these pods that the player has.</param>
/// <param name="Level">Level at which the player gets the pod, counted from 1. 0 if the pod can be hatched or is for sale.</param>
public readonly record struct PodOffer(PodData Pod, PodOfferKind Kind, int Owned = 0, int Level = 0)
{
    static LevelManager Levels => LevelManager.Instance;

    /// <summary>Determines the offer for a pod. Players who have such a pod must hatch it first.</summary>
    public static PodOffer Of(PodData pod)
    {
        int owned = VLSDKManager.CurrentPlayerGame?.GetWalletValue(pod.Id) ?? 0;
        if (owned > 0) return new(pod, PodOfferKind.Hatch, Owned: owned);
        int level = Levels.GetUnlockLevelFor(pod.Id) + 1;
        if (!Levels.IsItemUnlockedForPlayerLevel(pod.Id)) return new(pod, PodOfferKind.Level, Level: level);
        bool isUnclaimedReward = Levels.HasUnlockedFreeReward(pod.Id) && !Levels.IsRewardClaimedFor(pod.Id);
        return isUnclaimedReward ? new(pod, PodOfferKind.LevelReward, Level: level) : new(pod, PodOfferKind.Price);
    }

    public void Show(Button button)
    {
        string text = Kind switch
        {
            PodOfferKind.Hatch => QZ_UI_Screen_Strings.HATCH,
            PodOfferKind.Level => string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.UNLOCK_BY_LEVEL, Level),
            PodOfferKind.LevelReward => QZ_UI_Screen_Strings.CLAIM,
            _ => Pod.PodElement?.CurrentPriceStr ?? "",
        };
        string? currency = Kind == PodOfferKind.Price ? Pod.PodElement?.DefaultCurrencyType : null;
        button.ShowPrice(text, IconManager.Instance.GetIconSprite(currency));
        button.Style = Kind == PodOfferKind.Level ? "secondary" : "play";
    }

    /// <summary>Buys a pod that is for sale, unless the player has one already. The callback receives whether there is a pod to hatch.</summary>
    /// <remarks>Only for the kinds <see cref="PodOfferKind.Hatch"/> and <see cref="PodOfferKind.Price"/>.</remarks>
    public void Take(string via, Action<bool> callback)
    {
        if (Kind == PodOfferKind.Hatch)
        {
            callback(true);
            return;
        }
        if (Pod.PodElement is not { } item)
        {
            // The catalogue has changed since the pod was offered.
            callback(false);
            return;
        }
        string id = Pod.Id;
        QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
        {
            purchaseCallback = response => callback(response.IsSuccess),
            // Asked after a failure: the server may have sold the pod before the connection broke.
            hasIt = () => VLSDKManager.CurrentPlayerGame?.GetWalletValue(id) > 0,
            via = new(eventLocation: via),
        });
    }
}
