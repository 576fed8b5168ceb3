using System.Globalization;
using Api;

namespace Client;

/// <summary>The image, name and amount that are shown for a reward. A larger amount of gold or gems has the image of a larger heap.</summary>
public static class RewardLook
{
    static readonly int[] sGoldImageSteps = [100, 200, 250, 1000, 5000], sGemImageSteps = [15, 40, 100, 300, 1000];

    public static Sprite? PictureOf(Reward reward) => reward.ItemId switch
    {
        StoreItemType.Coins => CurrencyImage("gold", sGoldImageSteps, reward.Quantity),
        StoreItemType.Gem => CurrencyImage("gem", sGemImageSteps, reward.Quantity),
        _ => GameElementManager.GetGameElementById(reward.ItemId) is { Image.Length: > 0 } element ? Content.Get<Sprite>(element.Image) : null,
    };

    public static string NameOf(Reward reward) => ScriptLocalization.Get(GameElementManager.GetGameElementById(reward.ItemId)?.ItemName ?? "");

    public static string AmountOf(Reward reward)
    {
        char sign = reward.IsCurrencyType() ? '+' : 'x';
        return string.Create(CultureInfo.InvariantCulture, $"{sign}{reward.Quantity:N0}");
    }

    static Sprite? CurrencyImage(string currency, int[] steps, int quantity)
    {
        int number = 1 + steps.Count(step => quantity >= step);
        return Content.Get<Sprite>($"{currency}_{number}");
    }
}
