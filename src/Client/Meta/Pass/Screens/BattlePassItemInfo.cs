using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>The niche that shows a reward of the pass large: outfits are worn. At first it may hold the golden ticket itself.</summary>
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

    /// <param name="showBattlePassFomo">The golden ticket in place of the reward.</param>
    public void SetBattleRewardInfo(BattlePassRewardDetails details, bool showBattlePassFomo)
    {
        m_BattlePassBtn.Node.Active = showBattlePassFomo;
        m_Platform.Active = !showBattlePassFomo;
        if (!showBattlePassFomo)
        {
            SetRewardInfo(details);
            return;
        }
        mFigure.Node.Active = mPicture.Node.Active = false;
        m_itemName.Text = ScriptLocalization.Get("GOLDEN PASS");
        m_itemDiscription.Text = ScriptLocalization.Get("Every golden reward of the season.");
        m_quantityTxt.Text = "";
    }

    void SetRewardInfo(BattlePassRewardDetails details)
    {
        var reward = details.LevelReward.ToReward();
        var newcomer = Node.GetAbove<PumblePassScreen>()?.Presents(details);
        bool isFigure = newcomer != null || OfferGoods.SkinOf(reward.ItemId) != null;
        string? figure = isFigure ? OfferGoods.FigureOf(reward.ItemId) : null;
        mFigure.Node.Active = figure != null;
        mPicture.Node.Active = figure == null;
        if (figure != null) mFigure.Wear(figure);
        else mPicture.Sprite = RewardLook.PictureOf(reward);
        m_itemName.Text = (newcomer?.HeroName ?? RewardLook.NameOf(reward)).ToUpperInvariant();
        m_quantityTxt.Text = newcomer == null && reward.Quantity > 1 ? string.Create(CultureInfo.InvariantCulture, $"x{reward.Quantity}") : "";
        m_itemDiscription.Text = GoldInsteadOf(details) is { } gold ? ScriptLocalization.Format("OWNED_PAYS_GOLD", gold)
            : DescriptionOf(reward.ItemId, newcomer);
        var thing = figure != null ? mFigure.Node : mPicture.Node;
        thing.Scale = new(0.7f);
        thing.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
    }

    /// <summary>What the server pays for something to wear that he has from elsewhere; null for all else.</summary>
    static int? GoldInsteadOf(BattlePassRewardDetails details)
    {
        string itemId = details.LevelReward.ItemId;
        if (GameElementManager.GetGameElementById(itemId) is not { Type: StoreItemType.Skin or StoreItemType.Hat or StoreItemType.Emote } element
            || !Game.IsItemOwned(itemId) || RentalManager.Instance.IsRented(itemId) || IsClaimed(details)) return null;
        return MatchRules.Of<AccountRules>().Duplicates[element.Rarity][GameElementCurrencyType.Gold];
    }

    static bool IsClaimed(BattlePassRewardDetails details) => Game.BattlePassManager is { Current: { } pass } passes
        && pass.GetBattlePassLevelInfoForLevel(details.Level) is { } level && passes.IsBattlePassLevelRewardClaimed(pass, details.TierType, level);

    static string DescriptionOf(string itemId, IHeroConfig? newcomer)
    {
        var element = GameElementManager.GetGameElementById(itemId);
        string rarity = ScriptLocalization.Get(element?.Rarity.ToUpperInvariant() ?? "");
        if (OfferGoods.SkinOf(itemId) is { } skin)
        {
            string wearer = Game.HeroManager?.BuildHeroConfigWithBaseId(skin.BaseHeroId)?.HeroName ?? "";
            return ScriptLocalization.Format("Unlock {0} {1} skin", wearer.ToUpperInvariant(), rarity);
        }
        // the first cards of a hero bring him along, if he isn't there yet
        if (OfferGoods.HeroOf(itemId) is { } hero)
            return ScriptLocalization.Format(newcomer == null || Game.HeroManager?.CurrentHeroInventory?.IsHeroUnlocked(hero) == true
                ? "Get {0} hero cards" : "Unlock {0} hero", hero.HeroName.ToUpperInvariant());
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
