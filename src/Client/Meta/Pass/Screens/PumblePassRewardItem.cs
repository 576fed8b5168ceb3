using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A reward of the pass, which may be locked, claimable or claimed. In place of a hero's first cards, it shows the hero.</summary>
public sealed class PumblePassRewardItem : Component
{
    static readonly Color sClaimedColor = Util.GetColor("#B4A6CC");

    [Field] Button m_rewardInfoBtn = null!;
    [Field] Image m_bg = null!;
    [Field] Node m_selected = null!;
    [Field] Panel mRarity = null!;
    [Field] Image m_itemSprite = null!;
    [Field] HeroCardManager m_heroCard = null!;
    [Field] Node m_skins = null!;
    [Field] Label m_quantityTxt = null!;
    [Field] Label m_itemTxt = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Node m_claimed = null!;
    [Field] Node m_locked = null!;

    PumblePassScreen mScreen = null!;
    BattlePassRewardDetails? rewardDetails;

    protected override void OnCreated()
    {
        m_rewardInfoBtn.Tapped += () => mScreen.OnClickShowInfo(rewardDetails!);
        m_claimBtn.WhenPressed(AudioClipHandler.ClickPositive, () => mScreen.ClaimReward(rewardDetails!, Node).Forget());
    }

    public void SetRewardInfo(PumblePassScreen screen, BattlePassLevelDetails level, BattlePassTierType tier)
    {
        mScreen = screen;
        rewardDetails = level.GetRewardDetails(tier);
        bool hasReward = rewardDetails != null;
        // Without a reward, these are hidden. The images are in the panel with the rarity.
        foreach (var part in new[] { mRarity.Node, m_quantityTxt.Node, m_itemTxt.Node }) part.Active = hasReward;
        bool canClaim = level.CanClaimReward(tier), isClaimed = level.IsRewardClaimed(tier);
        m_rewardInfoBtn.Interactable = hasReward;
        m_bg.Sprite = Content.Get<Sprite>(tier == BattlePassTierType.GOLDEN ? "ticket_gold" : "ticket_free");
        m_bg.Color = isClaimed ? sClaimedColor : Color.White;
        m_selected.Active = hasReward && rewardDetails == screen.SelectedReward;
        m_claimBtn.Node.Active = canClaim;
        m_claimed.Active = isClaimed;
        m_locked.Active = hasReward && !level.IsReached(tier);
        if (rewardDetails == null) return;
        var reward = rewardDetails.LevelReward.ToReward();
        var element = GameElementManager.GetGameElementById(reward.ItemId);
        bool isOutfit = element?.Type == StoreItemType.Skin;
        mRarity.ShowRarity(HeroLook.Key(Rarity.Parse(element?.Rarity)));
        ShowImage(reward, rewardDetails.Level);
        m_skins.Active = isOutfit;
        m_quantityTxt.Text = $"x{reward.Quantity}";
        m_quantityTxt.Node.Active = !isOutfit;
        m_itemTxt.Text = RewardLook.NameOf(reward).ToUpperInvariant();
        m_itemTxt.Node.Active = !canClaim && !isClaimed;
    }

    /// <summary>Shows the first cards of a hero as the hero's portrait, later ones as a hero card, and any other reward as its own image.</summary>
    void ShowImage(Api.Reward reward, int level)
    {
        var hero = OfferGoods.HeroOf(reward.ItemId);
        bool hasEarlierCards = hero != null && mScreen.DoesContainsHero(hero.BaseId, level);
        m_heroCard.Node.Active = hasEarlierCards;
        m_itemSprite.Node.Active = !hasEarlierCards;
        if (hero is null) m_itemSprite.Sprite = RewardLook.PictureOf(reward);
        else if (hasEarlierCards) m_heroCard.SetInfo(hero.BaseHeroData);
        else m_itemSprite.Sprite = IconManager.Instance.GetHeroIconSprite(hero.HeroName, isProfile: true);
    }
}
