using Protocol.Rooms;

namespace Client;

/// <summary>One player on the curtain before a team match.</summary>
public sealed class PumbleWarRoleRevealAvatarScript : Component
{
    [Field] Panel m_rarityBG1 = null!;
    [Field] Image mCrest = null!;
    [Field] Node mMeBgForNewUI = null!;
    [Field] Image mFigure = null!;
    [Field] Label playerName = null!;
    [Field] Label txtHeroName = null!;
    [Field] Image mClass = null!;
    [Field] PlayerLevelWidget mLevel = null!;
    [Field] PlayerLifeWidget mMyLivesBg = null!;

    public void SetAvatar(Actor actor)
    {
        HeroCast.Name(playerName, actor);
        mMeBgForNewUI.Active = HeroCast.IsMine(actor);
        if (mMeBgForNewUI.Active) Node.Scale *= HeroCast.kMyCard;
        mFigure.Sprite = HeroFaces.WholeOf(actor);
        mLevel.SetStarInfo(HeroCast.LevelOf(actor));
        mMyLivesBg.SetLife(actor);
        if (HeroCast.ConfigOf(actor) is not { } heroConfig) return;
        string rarity = heroConfig.Rarity.ToLowerInvariant();
        txtHeroName.Text = heroConfig.HeroName.ToUpperInvariant();
        mClass.Sprite = IconManager.Instance.GetHeroTypeFlatIcon((int)heroConfig.HeroClass);
        m_rarityBG1.Style = $"card-{rarity}";
        mCrest.Sprite = Content.Get<Sprite>($"card_crest_{rarity}");
    }

    public void LookLeft(bool left) => mFigure.Node.Scale = new(left ? -1 : 1, 1);
}
