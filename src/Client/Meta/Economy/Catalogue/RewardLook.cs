using System.Globalization;
using Api;

namespace Client;

/// <summary>How a reward is shown wherever there is something to win: more gold is a bigger heap.</summary>
public static class RewardLook
{
    static readonly int[] sGoldHeaps = [100, 200, 250, 1000, 5000], sGemHeaps = [15, 40, 100, 300, 1000];

    public static Sprite? PictureOf(Reward reward) => reward.ItemId switch
    {
        StoreItemType.Coins => Heap("gold", sGoldHeaps, reward.Quantity),
        StoreItemType.Gem => Heap("gem", sGemHeaps, reward.Quantity),
        _ => GameElementManager.GetGameElementById(reward.ItemId) is { Image.Length: > 0 } element ? Content.Get<Sprite>(element.Image) : null,
    };

    public static string NameOf(Reward reward) => ScriptLocalization.Get(GameElementManager.GetGameElementById(reward.ItemId)?.ItemName ?? "");

    public static string AmountOf(Reward reward) => string.Create(CultureInfo.InvariantCulture, $"{(reward.IsCurrencyType() ? '+' : 'x')}{reward.Quantity:N0}");

    static Sprite? Heap(string currency, int[] sizes, int quantity) => Content.Get<Sprite>($"{currency}_{1 + sizes.Count(size => quantity >= size)}");
}
