using Client;

namespace Quorrels.UI.Screens;

/// <summary>The niche that shows a reward of the pass large: outfits are worn.</summary>
public sealed class BattlePassItemInfo : Component
{
    [Field] Image mPicture = null!;
    [Field] Skeleton mFigure = null!;
    [Field] Label mName = null!;
    [Field] Label mDescription = null!;

    public void SetBattleRewardInfo(BattlePassRewardDetails details)
    {
        var reward = details.LevelReward.ToReward();
        var element = GameElementManager.GetGameElementById(reward.ItemId);
        string? figure = OfferGoods.FigureOf(reward.ItemId);
        mFigure.Node.Active = figure != null;
        mPicture.Node.Active = figure == null;
        if (figure != null) mFigure.Wear(figure);
        else mPicture.Sprite = RewardLook.PictureOf(reward);
        mName.Text = RewardLook.NameOf(reward).ToUpperInvariant();
        mDescription.Text = element?.Type == StoreItemType.Skin || reward.Quantity == 1 ? ScriptLocalization.Get(element?.Description ?? "")
            : $"x{reward.Quantity}";
        var thing = figure != null ? mFigure.Node : mPicture.Node;
        thing.Scale = new(0.7f);
        thing.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
    }
}
