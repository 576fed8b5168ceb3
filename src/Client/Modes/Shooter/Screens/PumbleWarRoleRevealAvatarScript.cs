using Protocol.Rooms;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>A player's card on the screen that introduces the teams.</summary>
public sealed class PumbleWarRoleRevealAvatarScript : HeroCarditem
{
    static readonly float[] sIconicStops = [0, 0.33f, 0.66f, 1];

    [Field] HeartSkin heartSkin = null!;
    [Field] Node mMeBgForNewUI = null!;
    [Field] GradientEffect m_rarityBG1 = null!;
    [Field] Image mCrest = null!;
    [Field] Node mMyLivesBg = null!;
    [Field] Label txtMyLives = null!;
    [Field] Image imgOtherLivesBgInner = null!;
    [Field] Image imgOtherLivesBgOutter = null!;
    [Field] Label playerName = null!;

    public void SetAvatar(Actor actor)
    {
        PlayerPresentation.Name(playerName, actor);
        mMeBgForNewUI.Active = PlayerPresentation.IsMine(actor);
        if (mMeBgForNewUI.Active) Node.Scale *= PlayerPresentation.kMyCardScale;
        mMyLivesBg.Active = GameManager.GetInstance().IsLive;
        txtMyLives.Text = $"{actor.GetNumberOfLives()}";
        heartSkin.Paint(imgOtherLivesBgInner, imgOtherLivesBgOutter, actor);
        if (PlayerPresentation.ConfigOf(actor) is not { } heroConfig) return;
        // The card finds the image of the whole hero by its name.
        string heroImage = HeroFaces.WholeOf(actor)?.Name ?? "";
        SetItemInfo(heroConfig, heroImage);
        string rarity = heroConfig.Rarity.ToLowerInvariant();
        m_rarityBG1.Gradient = new Gradient { Colors = ColorsOf(heroConfig.BaseHeroData.ItemRarity, rarity) };
        mCrest.Sprite = Content.Get<Sprite>($"card_crest_{rarity}");
    }

    /// <summary>Makes the hero look to the left or right. Despite its name, <c>m_starIcon</c> is the image of the hero.</summary>
    public void LookLeft(bool left) => m_starIcon.Node.Scale = new(left ? -1 : 1, 1);

    static (float, Color)[] ColorsOf(ItemRarity itemRarity, string rarity)
    {
        var icons = IconManager.Instance;
        return itemRarity == ItemRarity.Iconic
            ? [.. sIconicStops.Zip(icons.IconicColors)]
            : [(0, icons.GetHeroCardBottomGredientColorsRoleReveal(rarity)), (1, icons.GetHeroCardTopGredientColorsRoleReveal(rarity))];
    }
}
