using System.Globalization;
using VelMora.Core;

namespace Client;

/// <summary>How the player stands to a pod.</summary>
public enum PodWay { Hatch, Level, LevelReward, Price }

/// <summary>What the player has to do for a pod: the same answer on every screen.</summary>
/// <param name="Number">How many he has, or the level as players count it.</param>
public readonly record struct PodOffer(PodData Pod, PodWay Way, int Number = 0)
{
    static LevelManager Levels => LevelManager.Instance;

    /// <summary>Who has a pod hatches it before he gets another one.</summary>
    public static PodOffer Of(PodData pod) =>
        VLSDKManager.CurrentPlayerGame?.GetWalletValue(pod.Id) is > 0 and var owned ? new(pod, PodWay.Hatch, owned)
        : !Levels.IsItemUnlockedForPlayerLevel(pod.Id) ? new(pod, PodWay.Level, Levels.GetUnlockLevelFor(pod.Id) + 1)
        : Levels.HasUnlockedFreeReward(pod.Id) && !Levels.IsRewardClaimedFor(pod.Id) ? new(pod, PodWay.LevelReward, Levels.GetUnlockLevelFor(pod.Id) + 1)
        : new(pod, PodWay.Price);

    public void Show(Button button)
    {
        string words = Way switch
        {
            PodWay.Hatch => QZ_UI_Screen_Strings.HATCH,
            PodWay.Level => string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.UNLOCK_BY_LEVEL, Number),
            PodWay.LevelReward => QZ_UI_Screen_Strings.CLAIM,
            _ => Pod.PodElement?.CurrentPriceStr ?? "",
        };
        button.ShowPrice(words, Way == PodWay.Price && Pod.PodElement is { } item ? IconManager.Instance.GetIconSprite(item.DefaultCurrencyType) : null);
        button.Style = Way == PodWay.Level ? "secondary" : "play";
    }

    /// <summary>Buys it, unless the player has one; the callback hears whether it can hatch.</summary>
    public void Take(string via, Action<bool> callback)
    {
        if (Way == PodWay.Hatch)
        {
            callback(true);
            return;
        }
        if (Pod.PodElement is not { } item) return;
        string id = Pod.Id;
        QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
        {
            purchaseCallback = response => callback(response.IsSuccess),
            hasIt = () => VLSDKManager.CurrentPlayerGame?.GetWalletValue(id) > 0,
            via = new(eventLocation: via),
        });
    }
}
