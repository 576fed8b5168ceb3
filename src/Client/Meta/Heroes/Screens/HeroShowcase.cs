/*
 * Dresses the stage for a hero and plays the hero's animations and the upgrade effect.
 * SetPlayerSkin changes the light, pattern and iconic background at once, then waits for the
 * skeleton before it touches the figure. Celebrate combines a sound, the cheer and a routine that
 * shows rays and sparks for a fixed time, then calls back.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The hero on the stage, lit in the colours of the hero's rarity.</summary>
public sealed class HeroShowcase : Component
{
    const float kUpgradeFxTime = 2.5f, kPopTime = 0.3f, kTurnSpeed = 24, kTrembleDistance = 3, kTrembleTime = 0.06f;

    [Field] Skeleton m_PlayerSpine = null!;
    [Field] HomeHero mStage = null!;
    [Field] GradientEffect mLight = null!;
    [Field] Image mPattern = null!;
    [Field] Node m_iconicBG = null!;
    [Field] Node m_upgradeFxRay = null!;
    [Field] Particles m_upgradeFx = null!;
    [Field] Node mDummy = null!;
    [Field] string m_selectedAnime = "victory";

    /// <summary>Makes the practice target tremble.</summary>
    protected override void OnFirstFrame() => mDummy.MoveTo(mDummy.Position.X + kTrembleDistance, y: null, kTrembleTime).Loop(times: -1, LoopKind.Back);

    public async Task SetPlayerSkin(IPlayerHero hero, IHeroAvatar look, bool isPrimary, bool isLocked)
    {
        mLight.Gradient = HeroLook.Backdrop(hero.Rarity);
        mPattern.Sprite = IconManager.Instance.GetHeroTypeFlatPatters((int)hero.Configuration.HeroClass);
        m_iconicBG.Active = hero.Rarity == ItemRarity.Iconic;
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId).For(this);
        // Without a skeleton the figure is hidden and mStage isn't given the hero, though the
        // backdrop has already changed. A later call that gets one shows the figure again.
        m_PlayerSpine.Node.Active = skeleton is not null;
        if (skeleton is null) return;
        m_PlayerSpine.Skin = look.GetSkinName(isPrimary);
        m_PlayerSpine.Data = skeleton;
        m_PlayerSpine.Material = HeroLook.LockedIf(isLocked);
        mStage.Show(hero);
        // With the super weapon, the hero skips the intro.
        if (!isPrimary) mStage.IdleAnimation();
    }

    public void React() => mStage.React();

    public void Cheer() => mStage.PlayOneTimeAnimation(m_selectedAnime);

    /// <summary>Celebrates an upgrade: the hero cheers among rays and sparks.</summary>
    public void Celebrate(Action onEnd)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.HeroUpgrade);
        Cheer();
        Run(PlayUpgradeFx(onEnd));
    }

    IEnumerator PlayUpgradeFx(Action onEnd)
    {
        m_upgradeFxRay.Active = true;
        // Starting from zero lets the rays pop up on each run. Their angle isn't reset, so they
        // turn on from where they stopped.
        m_upgradeFxRay.Scale = Vector2.Zero;
        m_upgradeFxRay.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
        m_upgradeFx.Node.Active = true;
        double end = Clock.Now + kUpgradeFxTime;
        while (Clock.Now < end)
        {
            // Scaled by frame time, the turn adds up to about 24 * 2.5 = 60 per run at any frame
            // rate.
            m_upgradeFxRay.Angle += kTurnSpeed * Clock.Delta;
            yield return null;
        }
        m_upgradeFxRay.Active = m_upgradeFx.Node.Active = false;
        onEnd();
    }
}
