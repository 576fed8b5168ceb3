/*
 * Fills the sign of one upgrade row on a hero's path and animates it when the upgrade is new.
 * HeroProgressionElement calls SetRewardInfo, which stores the row, switches on one of the two
 * boards and lets MajorUpdate or MinorUpdate fill it from that stored row. For a new level,
 * SetProgression also compares the player's tokens with the cost and leaves the result in
 * HasTokens, which the element reads after the call to decide whether the sign pulses. SetIcon
 * then sets the look, and Unlock may change it from locked to coloured over time.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Sign of an upgrade beside a hero's path: a large board for a new level, a small one for other upgrades.</summary>
public sealed class HeroProgressionItem : Component
{
    const float kShakeTime = 0.75f, kShakeDistance = 8, kColourDelay = 0.5f, kFxTime = 1.2f;

    [Field] Node m_majorObj = null!;
    [Field] Image m_majorBG = null!;
    [Field] Image m_majorIcon = null!;
    [Field] Image m_majorCharIcon = null!;
    [Field] Label m_majorItemName = null!;
    [Field] Node m_majorLockedObj = null!;
    [Field] Node m_majorClaimedObj = null!;
    [Field] CustomButtonView m_majorBtn = null!;
    [Field] PlayerLevelWidget m_starLevels = null!;
    [Field] Slider m_progress = null!;
    [Field] Label m_progressTxt = null!;
    [Field] Image m_token = null!;
    [Field] Node m_majorGlowObj = null!;
    [Field] Node m_minorObj = null!;
    [Field] Image m_minorIcon = null!;
    [Field] Panel m_minorBG = null!;
    [Field] Label m_minorItemName = null!;
    [Field] Node m_minorLockedObj = null!;
    [Field] Node m_minorClaimedObj = null!;
    [Field] Node m_minorGlowObj = null!;
    [Field] CustomButtonView m_minorBtn = null!;
    [Field] Particles m_fx = null!;

    /// <summary>
    /// Null until the first SetRewardInfo, so the update methods must not run before it.
    /// </summary>
    UpgradeRow mRow = null!;

    /// <summary>True if the player has enough tokens for the new level. Unused for other upgrades.</summary>
    public bool HasTokens { get; private set; }

    public void SetRewardInfo(UpgradeRow row, bool doUnlockAnimation, Action onTap)
    {
        mRow = row;
        // An Unlock still running from an earlier call would later colour a sign that now shows a
        // locked row. Stopping it also skips its last step, so the particles are stopped
        // separately.
        StopRoutines();
        m_fx.Stop();
        bool isMajor = row.Node.IsMajor;
        m_majorObj.Active = isMajor;
        m_minorObj.Active = !isMajor;
        // A minor row doesn't refresh HasTokens, which then keeps its earlier value.
        if (isMajor) MajorUpdate(onTap);
        else MinorUpdate(onTap);
        // The animation starts from the locked look.
        SetIcon(isLocked: doUnlockAnimation || !row.IsUnlocked);
        if (doUnlockAnimation) Run(Unlock(isMajor ? m_majorObj : m_minorObj));
    }

    void MinorUpdate(Action onTap)
    {
        m_minorItemName.Text = mRow.Node.FirstMod?.Amount ?? "";
        m_minorIcon.Sprite = UpgradeSigns.GetItemSprite(mRow.Node, mRow.Hero);
        m_minorLockedObj.Active = !mRow.IsUnlocked;
        m_minorClaimedObj.Active = mRow.IsClaimed;
        m_minorGlowObj.Active = mRow.IsCurrent;
        // Locked upgrades can still be tapped: the popup then describes them without its purchase
        // button.
        m_minorBtn.SetIsInteractable(!mRow.IsClaimed);
        m_minorBtn.Init(text: "", AudioClipHandler.ClickPositive, onTap);
    }

    void MajorUpdate(Action onTap)
    {
        var node = mRow.Node;
        var hero = mRow.Hero;
        // The row of level 1 stands for the hero itself, so it shows the hero's portrait and name
        // and can't be tapped.
        bool isFirst = mRow.Level <= 1;
        bool isSkin = UpgradeSigns.SkinOf(node) is not null;
        m_majorBG.Sprite = Content.Get<Sprite>("path_board_" + HeroLook.Key(hero.Rarity));
        var sprite = isFirst
            ? IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: false, isFull: true)
            : UpgradeSigns.GetItemSprite(node, hero);
        bool showsCharacter = isFirst || isSkin;
        m_majorCharIcon.Node.Active = showsCharacter;
        m_majorIcon.Node.Active = !showsCharacter;
        m_majorCharIcon.Sprite = m_majorIcon.Sprite = sprite;
        m_majorItemName.Text = isFirst ? hero.Configuration.HeroName.ToUpperInvariant() : UpgradeSigns.GetHeader(node, hero);
        m_starLevels.SetStarInfo(mRow.Level);
        m_majorLockedObj.Active = !mRow.IsUnlocked;
        m_majorClaimedObj.Active = mRow.IsClaimed;
        m_progress.Node.Active = !mRow.IsClaimed;
        SetProgression(); // also updates HasTokens
        // Must come after SetProgression, or the glow would follow the tokens of the row shown
        // before.
        m_majorGlowObj.Active = mRow.IsCurrent && HasTokens;
        m_majorBtn.SetIsInteractable(!mRow.IsClaimed && !isFirst);
        m_majorBtn.Init(text: "", AudioClipHandler.ClickPositive, onTap);
    }

    void SetProgression()
    {
        var hero = mRow.Hero.Configuration;
        var inventory = GameManager.GetInstance().HeroManager!.CurrentHeroInventory!;
        int cost = (int)mRow.Node.GetCurrentPrice(hero.UnlockToken);
        // The tokens count towards the next level, and not towards those after it.
        bool isWithinReach = mRow.IsUnlocked || mRow.Level == hero.Level + 1;
        // For a hero at level 3, the row of level 4 shows the real count even while locked, but a
        // locked row of level 5 shows 0.
        int have = isWithinReach ? inventory.GetAvailableHeroTokens(hero.UnlockToken) : 0;
        HasTokens = have >= cost;
        HeroLook.ShowTokens(m_progress, m_progressTxt, have, cost, HasTokens);
        m_token.Sprite = HeroLook.Token(hero);
    }

    /// <summary>Shows the boards and their images in colour, or in the look of a locked upgrade.</summary>
    void SetIcon(bool isLocked)
    {
        var look = HeroLook.LockedIf(isLocked);
        m_majorBG.Material = m_majorIcon.Material = m_majorCharIcon.Material = m_minorIcon.Material = m_minorBG.Material = look;
    }

    /// <summary>Shakes the sign of a newly unlocked upgrade, then gives it its colours.</summary>
    IEnumerator Unlock(Node sign)
    {
        sign.Shake(kShakeDistance, kShakeTime, swings: 40);
        // The shake isn't waited for, so the colours appear after 0.5 seconds, while the sign
        // still moves.
        yield return Wait.Seconds(kColourDelay);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.UpgradeTier);
        m_fx.Play();
        SetIcon(isLocked: false);
        yield return Wait.Seconds(kFxTime);
        m_fx.Stop();
    }
}
