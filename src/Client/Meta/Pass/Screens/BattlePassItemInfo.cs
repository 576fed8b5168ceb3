/*
 * Switches between an advert for the golden pass and the selected reward. For a reward,
 * SetRewardInfo asks the PumblePassScreen above it whether the reward unlocks a hero; the answer
 * affects the figure, name, quantity and description. If GoldInsteadOf finds that the player
 * already owns the item, the gold amount replaces the description. The advert's button opens the
 * pass popup, provided there is a connection.
 */
using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Large view of the selected reward of the pass. A figure shows skins and heroes. The view can also advertise the golden pass instead.</summary>
public sealed class BattlePassItemInfo : Component
{
    [Field] Image mPicture = null!;
    [Field] Skeleton mFigure = null!;
    [Field] Label m_itemName = null!;
    [Field] Label m_quantityTxt = null!;
    [Field] Label m_itemDiscription = null!;
    [Field] Node m_Platform = null!;
    [Field] Button m_BattlePassBtn = null!;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() =>
        m_BattlePassBtn.WhenPressed("golden_pass", ShowBattlePassOffer);

    /// <param name="showBattlePassFomo">Whether to advertise the golden pass instead of showing the reward.</param>
    public void SetBattleRewardInfo(BattlePassRewardDetails details, bool showBattlePassFomo)
    {
        m_BattlePassBtn.Node.Active = showBattlePassFomo;
        m_Platform.Active = !showBattlePassFomo;
        if (!showBattlePassFomo)
        {
            SetRewardInfo(details);
            return;
        }
        // Either one may still be visible from an earlier reward. SetRewardInfo turns the right
        // one on again.
        mFigure.Node.Active = mPicture.Node.Active = false;
        m_itemName.Text = ScriptLocalization.Get("GOLDEN PASS");
        m_itemDiscription.Text = ScriptLocalization.Get("Every golden reward of the season.");
        m_quantityTxt.Text = "";
    }

    void SetRewardInfo(BattlePassRewardDetails details)
    {
        var reward = details.LevelReward.ToReward();
        // Null also if no PumblePassScreen is above this view; hero cards then appear as a picture
        // with their quantity.
        var newHero = Node.GetAbove<PumblePassScreen>()?.HeroUnlockedBy(details);
        // Cards are shown as the hero's figure if no earlier level of the pass has a reward for this hero, otherwise as an image.
        bool isFigure = newHero != null || OfferGoods.SkinOf(reward.ItemId) != null;
        string? figure = isFigure ? OfferGoods.FigureOf(reward.ItemId) : null;
        // Exactly one of the two is active: if FigureOf returns null, even for a skin, the picture
        // takes over.
        mFigure.Node.Active = figure != null;
        mPicture.Node.Active = figure == null;
        if (figure != null) mFigure.Wear(figure);
        else mPicture.Sprite = RewardLook.PictureOf(reward);
        m_itemName.Text = (newHero?.HeroName ?? RewardLook.NameOf(reward)).ToUpperInvariant();
        // A new hero is presented by name, so the number of cards is left out. Otherwise 1 shows
        // nothing and 10 shows x10.
        bool hasQuantity = newHero == null && reward.Quantity > 1;
        m_quantityTxt.Text = hasQuantity ? string.Create(CultureInfo.InvariantCulture, $"x{reward.Quantity}") : "";
        if (GoldInsteadOf(details) is { } gold) m_itemDiscription.Text = ScriptLocalization.Format("OWNED_PAYS_GOLD", gold);
        else m_itemDiscription.Text = DescriptionOf(reward.ItemId, newHero);
        var shown = figure != null ? mFigure.Node : mPicture.Node;
        // Each selection restarts from 0.7, so the view pops up even when the same node stays
        // visible.
        shown.Scale = new(0.7f);
        shown.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
    }

    /// <summary>Gold that the server will pay in place of a skin, hat or emote that the player already owns; null for other or claimed rewards.</summary>
    static int? GoldInsteadOf(BattlePassRewardDetails details)
    {
        string itemId = details.LevelReward.ItemId;
        if (GameElementManager.GetGameElementById(itemId) is not { Type: StoreItemType.Skin or StoreItemType.Hat or StoreItemType.Emote } element) return null;
        // A rented item isn't treated as a duplicate, even if it counts as owned. Claimed rewards
        // are excluded because the claim itself may be why the player owns the item.
        if (!Game.IsItemOwned(itemId) || RentalManager.Instance.IsRented(itemId) || IsClaimed(details)) return null;
        return MatchRules.Of<AccountRules>().Duplicates[element.Rarity][GameElementCurrencyType.Gold];
    }

    static bool IsClaimed(BattlePassRewardDetails details)
    {
        // Without a current pass, or a matching level in it, the reward counts as unclaimed, so
        // the gold text can still appear.
        if (Game.BattlePassManager.Current is not { } pass) return false;
        var level = pass.GetBattlePassLevelInfoForLevel(details.Level);
        return level != null && Game.BattlePassManager.IsBattlePassLevelRewardClaimed(pass, details.TierType, level);
    }

    static string DescriptionOf(string itemId, IHeroConfig? newHero)
    {
        var element = GameElementManager.GetGameElementById(itemId);
        string rarity = ScriptLocalization.Get(element?.Rarity.ToUpperInvariant() ?? "");
        // Skins and cards of a known hero come before the switch because their texts name the
        // hero. The "cards" case below is left for cards for which HeroOf finds no hero, and names
        // only the rarity.
        if (OfferGoods.SkinOf(itemId) is { } skin)
        {
            string wearer = Game.HeroManager?.BuildHeroConfigWithBaseId(skin.BaseHeroId)?.HeroName ?? "";
            return ScriptLocalization.Format("Unlock {0} {1} skin", wearer.ToUpperInvariant(), rarity);
        }
        // The first cards of a hero unlock the hero.
        if (OfferGoods.HeroOf(itemId) is { } hero)
        {
            // Both conditions matter: the pass may introduce a hero whom the player has already
            // unlocked elsewhere, and then the text offers cards. If the inventory is missing, the
            // comparison with true fails and the hero counts as locked.
            bool isUnlock = newHero != null && Game.HeroManager?.CurrentHeroInventory?.IsHeroUnlocked(hero) != true;
            return ScriptLocalization.Format(isUnlock ? "Unlock {0} hero" : "Get {0} hero cards", hero.HeroName.ToUpperInvariant());
        }
        return element?.Type switch
        {
            "cards" => ScriptLocalization.Format("Get {0} hero cards", rarity),
            "crate" => ScriptLocalization.Get("Get hero Upgrades or Unlocks"),
            "key" => ScriptLocalization.Get("Instantly opens crates"),
            "booster" => ScriptLocalization.Get("2X Battle Points"),
            "discount" => ScriptLocalization.Get("20% Discount on Crates"),
            "immunity" => ScriptLocalization.Get("Protects from trophy loss"),
            GameElementCurrencyType.Gold => ScriptLocalization.Get("Common currency"),
            GameElementCurrencyType.Gem => ScriptLocalization.Get("Special currency"),
            _ => ScriptLocalization.Get(element?.Description ?? ""),
        };
    }

    static void ShowBattlePassOffer()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) PumblePassPopup.Open("BattlePass_Reward").Forget();
    }
}
