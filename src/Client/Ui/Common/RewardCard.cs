namespace Client;

/// <summary>A card that shows a reward, in the colour of its rarity.</summary>
public sealed class RewardCard : Component
{
    [Field] Panel mFrame = null!;
    [Field] Image mPicture = null!;
    [Field] Label mName = null!;
    [Field] Label? mAmount;

    /// <param name="amount">Text at the lower edge of the image, such as "x 40"; may be empty.</param>
    public void Show(ItemRarity rarity, Sprite? picture, string name, string amount = "")
    {
        HeroLook.SetTextureColor(mFrame, rarity);
        mPicture.Sprite = picture;
        mPicture.Node.Active = picture != null;
        mName.Text = name;
        if (mAmount != null) mAmount.Text = amount;
    }

    /// <summary>Shows a hero as a reward. Heroes that everybody has are shown as common, and common heroes as uncommon.</summary>
    public void ShowHero(IHeroConfig hero, string amount)
    {
        var picture = IconManager.Instance.GetHeroIconSprite(hero.HeroName, isProfile: true);
        Show(HeroLook.ShownRarity(hero), picture, hero.HeroName.ToUpperInvariant(), amount);
    }
}
