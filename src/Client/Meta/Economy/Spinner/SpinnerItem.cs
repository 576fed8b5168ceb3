using Api;
using Client;

namespace QZ.Core;

/// <summary>A piece of a prize wheel.</summary>
/// <param name="IsActualReward">True for the piece at which the wheel stops.</param>
public sealed record SpinnerItem(Reward reward, bool IsActualReward, string Rarity)
{
    public string ItemId => reward.ItemId;
    public int Quantity => reward.Quantity;
    public bool IsCurrency => reward.IsCurrencyType();
    public Sprite? IconSprite => RewardLook.PictureOf(reward);
    public GameElement? GetGameElement => IsCurrency ? null : GameElementManager.GetGameElementById(ItemId);
    public IGameItemDetail? GetGameItemDetail => GameManager.GetInstance().configData?.GetGameItemDetail(ItemId);
}
