using QZ_MiniTasks;

namespace Client;

/// <summary>The hero on the home screen and on the hero's own screen: plays an intro, then an idle animation, and reacts to taps.</summary>
public sealed class HomeHero : Component
{
    const float kScale = 1.26f;
    const float kHopHeight = 36, kHopTime = 0.35f;

    // Height of the hero's chin, as a share of the node's height.
    const float kChinHeight = 0.45f;

    // Animations for reactions to a tap. Not every hero has all of them.
    static readonly string[] sReactions = ["victory", "store", "shoot"];

    [Field] Skeleton mFigure = null!;
    [Field] Panel? m_heroNamePanel;
    [Field] Label m_heroName = null!;
    [Field] Image? m_heroType;
    [Field] Label? mRarity;
    [Field] Panel? mRarityBadge;
    [Field] Image? mDrum;
    [Field] List<Image> mStars = [];
    [Field] Node effectRoot = null!;
    [Field] HeroEffectData? m_heroEffects;
    [Field] string m_introAnime = "store";
    [Field] string m_idleAnime = "store_idle";

    Node? mEffect;
    int mReaction;
    string? mBaseId;

    /// <summary>Area of the hero's body, from the feet to the chin.</summary>
    public Box Body
    {
        get
        {
            var stage = Rect.Box;
            return new(stage.X + stage.Width / 4, stage.Y, stage.Width / 2, stage.Height * kChinHeight);
        }
    }

    public void Show(IPlayerHero hero)
    {
        var config = hero.Configuration;
        mBaseId = config.BaseId;
        UpdateHeroInfo(hero);
        mFigure.Node.Scale = new(config.HeroScale * kScale);
        PlayOneTimeAnimation(m_introAnime);
        ShowEffect(config.BaseId);
    }

    /// <summary>Called on a tap: makes the hero hop and play the next reaction.</summary>
    public void React()
    {
        var known = sReactions.Where(clip => mFigure.Data?.Has(clip) == true).ToArray();
        if (known.Length == 0) return;
        // All heroes give the same happy shout, but in a high, middle or low voice: ShoutOf replaces "Middle" in the name of the clip.
        QZ_SoundManager.Instance.PlayAudioClip(m_heroEffects?.ShoutOf(mBaseId, "Voice_Middle_Happy_1"));
        PlayOneTimeAnimation(known[mReaction % known.Length]);
        mReaction++;
        Tween.StopAll(Node, finish: true);
        Node.JumpTo(Node.Position, kHopHeight, jumps: 1, kHopTime);
    }

    public void PlayOneTimeAnimation(string clip)
    {
        if (mFigure.Data?.Has(clip) != true)
        {
            IdleAnimation();
            return;
        }
        mFigure.Play(track: 0, clip, loop: false);
        mFigure.Queue(track: 0, Idle, loop: true);
    }

    public void IdleAnimation() => mFigure.Play(track: 0, Idle, loop: true);

    string Idle => mFigure.Data?.Has(m_idleAnime) == true ? m_idleAnime : "idle";

    void UpdateHeroInfo(IPlayerHero hero)
    {
        var config = hero.Configuration;
        m_heroName.Text = config.HeroName.ToUpperInvariant();
        if (m_heroType != null) m_heroType.Sprite = IconManager.Instance.GetHeroTypeIcon((int)config.HeroClass);
        ColourStage(catalogueRarity: HeroLook.Key(hero.Rarity));
        ShowRarityBadge(config);
        for (var i = 0; i < mStars.Count; i++)
        {
            string star = i < config.Stars ? "star" : "star_empty";
            mStars[i].Sprite = Content.Get<Sprite>(star);
        }
    }

    // The drum and the panel behind the name have the colour of the rarity in the catalogue, not of the one that the badge shows.
    void ColourStage(string catalogueRarity)
    {
        m_heroNamePanel?.ShowRarity(catalogueRarity);
        if (mDrum != null) mDrum.Sprite = Content.Get<Sprite>("podium_" + catalogueRarity);
    }

    void ShowRarityBadge(IHeroConfig config)
    {
        string shownRarity = HeroLook.Key(HeroLook.ShownRarity(config));
        mRarityBadge?.Tint(IconManager.Instance.GetRairtyHeaderColor(shownRarity));
        if (mRarity != null) mRarity.Text = HeroLook.RarityLabel(config);
    }

    void ShowEffect(string baseId)
    {
        mEffect?.Destroy();
        mEffect = m_heroEffects?.IntroOf(baseId)?.Make(effectRoot);
    }
}
