/*
 * Fills a card from a reward. Show looks the item up as a skin first and otherwise as a hero's
 * token, then takes rarity, picture and name from the hero, the skin or the plain game element.
 * SetQuantity stands apart, so the amount can change without another lookup.
 */
using Api;
using Client;

namespace Quorrels.UI;

/// <summary>A card out of a crate: a hero's tokens, an outfit, gold or gems.</summary>
public sealed class WonCard : Component
{
    [Field] Panel mFrame = null!;
    [Field] Panel mPlate = null!;
    [Field] Image mPicture = null!;
    [Field] Label mName = null!;
    [Field] Node mTag = null!;
    [Field] Label mAmount = null!;

    public string Rarity { get; private set; } = "free";
    public int Quantity { get; private set; }

    static IHeroService? Heroes => GameManager.GetInstance().HeroManager;

    public void Show(Reward reward)
    {
        var item = GameElementManager.GetGameElementById(reward.ItemId);
        var skin = GameManager.GetInstance().SkinManager?.Configuration.GetSkin(reward.ItemId);
        var hero = skin != null ? Heroes?.BuildHeroConfigWithBaseId(skin.BaseHeroId) : Heroes?.BuildHeroConfigForHeroToken(reward.ItemId);
        // A hero's rarity comes first, then the fixed ones for gold and gems. It is kept in lower
        // case because the style names are built from it.
        Rarity = hero != null ? hero.ItemRarity.ToString().ToLowerInvariant() : reward.ItemId switch { "gold" => "legendary", "gem" => "uncommon", _ => Valid(item?.Rarity) };
        (mFrame.Style, mPlate.Style) = ($"card-{Rarity}", $"plate-{Rarity}");
        // The ?? belongs to the last branch alone: a plain item whose Image yields no sprite is
        // tried again by its id.
        mPicture.Sprite = skin != null ? IconManager.Instance.GetIconSprite(skin.Image)
            : hero != null ? IconManager.Instance.GetHeroIconSprite(hero.HeroName, true)
            : IconManager.Instance.GetIconSprite(reward.ItemId switch { "gold" => "coins", _ => item?.Image }) ?? IconManager.Instance.GetIconSprite(reward.ItemId);
        mName.Text = Label.Escape((hero?.HeroName ?? item?.ItemName ?? reward.ItemId).ToUpperInvariant());
        SetQuantity(reward.Quantity);
    }

    public void SetQuantity(int quantity)
    {
        Quantity = quantity;
        mTag.Active = quantity > 1;
        mAmount.Text = $"x{quantity}";
    }

    /// <summary>
    /// Ignores case; null or an unknown name becomes "common", so the card still gets a style.
    /// </summary>
    static string Valid(string? rarity) => Enum.TryParse<ItemRarity>(rarity, true, out var known) ? known.ToString().ToLowerInvariant() : "common";
}
