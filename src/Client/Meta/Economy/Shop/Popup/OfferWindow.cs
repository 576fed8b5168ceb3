/*
 * Fills the popup's picture either with a crate and a hero from its list, or with an offer's
 * background, figures and icon. ShowCrate and ShowOffer both begin with Clear, which stops the
 * rotation of heroes and hides what an earlier call showed, so each then activates only what it
 * needs. For a crate with several heroes, a scheduled ShowMultipleHero keeps advancing mHeroIndex
 * and changing the one figure.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>Shows what an <see cref="OfferPopup"/> sells, with heroes and outfits on animated figures.</summary>
public sealed class OfferWindow : Component
{
    const float kHeroInterval = 3.5f, kSmallScale = 0.8f, kGrowTime = 0.25f;

    [Field] Image m_offerbg = null!;
    [Field] List<Skeleton> mHeroes = [];

    /// <summary>Position and scale of a hero who is shown alone.</summary>
    [Field] Node mMiddle = null!;
    [Field] Image m_offerIcon = null!;

    /// <summary>Position and scale of the icon beside a hero.</summary>
    [Field] Node mBeside = null!;
    [Field] Image m_crateIcon = null!;
    [Field] Skeleton m_charIcon = null!;
    [Field] Node mRobber = null!;
    [Sprite] string mCrateBack = "offer_crate";

    Vector2 mFirstPosition, mFirstScale;
    string[] mHeroList = [];
    int mHeroIndex;

    protected override void OnCreated()
    {
        // ShowOffer moves and scales the first figure when it stands alone, so its own place must
        // be read before that.
        mFirstPosition = mHeroes[0].Node.Position;
        mFirstScale = mHeroes[0].Node.Scale;
    }

    public void ShowCrate(CrateData crate)
    {
        Clear();
        m_offerbg.Sprite = Content.Get<Sprite>(mCrateBack);
        m_crateIcon.Node.Active = true;
        m_crateIcon.Sprite = Content.Get<Sprite>(crate.Image);
        mHeroList = crate.HeroList;
        // An empty list must end here, because ShowMultipleHero divides by its length.
        if (mHeroList.Length == 0) return;
        m_charIcon.Node.Active = true;
        // The rotation starts at a random hero and wraps around: with three heroes and a start at
        // 2, it shows 2, 0, 1, 2.
        mHeroIndex = App.Random.Next(mHeroList.Length);
        ShowMultipleHero();
        if (mHeroList.Length > 1) Schedule(ShowMultipleHero, after: kHeroInterval, every: kHeroInterval);
    }

    public void ShowOffer(OfferPack pack, OfferPackCustomData look)
    {
        Clear();
        IconManager.Instance.DownloadAndSetIconSprite(look.BackgroundElement?.Url, m_offerbg);
        // OfType drops the nulls of rewards without a figure, and Take keeps the index below
        // within mHeroes.
        var figures = pack.Rewards.Select(reward => OfferGoods.FigureOf(reward.ItemId)).OfType<string>().Take(mHeroes.Count).ToList();
        for (int i = 0; i < figures.Count; i++)
        {
            mHeroes[i].Node.Active = true;
            mHeroes[i].Wear(figures[i]);
        }
        bool hasOneFigure = figures.Count == 1;
        mHeroes[0].Node.Position = hasOneFigure ? mMiddle.Position : mFirstPosition;
        mHeroes[0].Node.Scale = hasOneFigure ? mMiddle.Scale : mFirstScale;
        mRobber.Active = look.IsGemOffer;
        bool isIconAlone = figures.Count == 0;
        // This counts all rewards, not just figures: a hero plus an item without a figure gets the
        // icon beside it, a hero alone or two figures get none.
        bool isIconBesideFigure = hasOneFigure && pack.Rewards.Count > 1;
        if (isIconAlone || isIconBesideFigure)
        {
            m_offerIcon.Node.Active = true;
            IconManager.Instance.DownloadAndSetIconSprite(look.BackgroundElement?.IconUrl, m_offerIcon);
        }
        if (isIconBesideFigure)
        {
            m_offerIcon.Node.Position = mBeside.Position;
            m_offerIcon.Node.Scale = mBeside.Scale;
        }
    }

    /// <summary>Shows the next hero whose cards the crate can contain.</summary>
    void ShowMultipleHero()
    {
        string hero = mHeroList[mHeroIndex % mHeroList.Length];
        mHeroIndex++;
        m_charIcon.Wear($"{hero.ToLowerInvariant()}_primary");
        m_charIcon.Node.Scale = new(kSmallScale);
        m_charIcon.Node.ScaleTo(1, 1, kGrowTime).With(Ease.OutBack);
    }

    void Clear()
    {
        // Otherwise the timer of an earlier crate would go on changing the figure.
        Unschedule(ShowMultipleHero);
        foreach (var hero in mHeroes) hero.Node.Active = false;
        m_offerIcon.Node.Active = m_crateIcon.Node.Active = m_charIcon.Node.Active = mRobber.Active = false;
    }
}
