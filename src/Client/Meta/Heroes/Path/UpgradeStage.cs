using System.Collections;

namespace Client;

/// <summary>Previews an upgrade: its icon, a weapon, or the hero. For a new skin or weapon, the hero is shown with and without it in turn.</summary>
public sealed class UpgradeStage : Component
{
    const float weaponHoverValue = 15, kHoverTime = 0.75f, kToggleTime = 4, kTurnTime = 0.1f, kFigureScale = 0.95f, kPopTime = 0.25f;
    /// <summary>Width of the preview before and after the purchase, and the hero's position while shooting, in units.</summary>
    const float kWidthBefore = 420, kWidthAfter = 600, kShootingPosition = -160;
    const string upgradeAnimation = "human_victory", idleAnimation = "aim_primary";

    [Field] Image itemIcon = null!;
    [Field] Skeleton spineIcon = null!;
    [Field] Node ToggleObject = null!;
    [Field] CustomButtonView Toggle1 = null!;
    [Field] CustomButtonView Toggle2 = null!;
    [Field] Image mDot1 = null!;
    [Field] Image mDot2 = null!;
    [Field] Particles m_upgradeFx = null!;
    [Field] UpgradeRange mRange = null!;

    HeroAvatar mLookBefore = null!, mLookAfter = null!;
    /// <summary>Whether the upgrade unlocks the super weapon, and whether it improves one of the weapons.</summary>
    bool isWeaponUnlocked, isOfWeapon;
    /// <summary>True while the hero is shown with the new skin or weapon.</summary>
    bool mShowsUpgrade;
    Routine? mToggle;

    public async Task Show(UpgradeTreeNodeData node, IPlayerHero hero, HeroSkinData? skin, Sprite? icon)
    {
        string type = UpgradeTexts.TypeOf(node);
        var data = hero.Configuration.BaseHeroData;
        var worn = GameManager.GetInstance().SkinManager?.Inventory.GetEquippedSkin(hero.BaseId);
        mLookBefore = new HeroAvatar(data, worn);
        mLookAfter = new HeroAvatar(data, skin ?? worn);
        isWeaponUnlocked = type == UpgradeSigns.Weapon;
        isOfWeapon = UpgradeTexts.IsOfWeapon(type);
        int weapon = isWeaponUnlocked ? Gun.SuperSlot : UpgradeTexts.WeaponOf(node);
        mRange.Load(hero, weapon);
        Rect.Size = Rect.Size with { X = kWidthBefore };
        // Upgrades of health and regeneration, skins and new weapons are shown on the hero, all others by an icon.
        bool isFigure = type is "IGS-HLTH" or "IGS-REGEN" or UpgradeSigns.Skin || isWeaponUnlocked;
        itemIcon.Sprite = isOfWeapon ? IconManager.Instance.GetIconSprite(hero.GetWeaponEquipment(weapon).Image) : icon;
        itemIcon.Node.Active = !isFigure;
        spineIcon.Node.Active = isFigure;
        m_upgradeFx.Node.Active = false;
        WeaponHover();
        ToggleObject.Active = skin is not null || isWeaponUnlocked;
        Toggle1.Init(text: "", () => ToggleIcons(showsUpgrade: false));
        Toggle2.Init(text: "", () => ToggleIcons(showsUpgrade: true));
        Stop(mToggle);
        // An upgrade of a weapon needs the hero as well, who tries it out after the purchase.
        if (isFigure || isOfWeapon) await ShowFigure(data.HeroScale * kFigureScale, isPrimary: weapon == Gun.PrimarySlot);
    }

    /// <summary>Loads the hero and shows them with the upgrade. For a new skin or weapon, also starts to show the hero with and without it in turn.</summary>
    async Task ShowFigure(float scale, bool isPrimary)
    {
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(mLookAfter.SkeletonId).For(this);
        if (skeleton is null) return;
        spineIcon.Node.Scale = new(scale);
        var animator = new HeroSkeletonGraphic(spineIcon, configuration: new(mLookAfter, skeleton), state: new(isPrimary));
        animator.SetSkin(mLookAfter.GetSkinName(isPrimary), idleAnimation);
        mShowsUpgrade = true;
        ShowDots();
        if (ToggleObject.Active) mToggle = Run(AutoToggle());
    }

    /// <summary>Called after the purchase. Widens the preview, and lets the hero try out a new or upgraded weapon.</summary>
    public IEnumerator TryOut()
    {
        Stop(mToggle);
        ToggleObject.Active = false;
        Rect.SizeTo(kWidthAfter, y: null, kPopTime).With(Ease.OutBack);
        if (!isOfWeapon && !isWeaponUnlocked) yield break;
        itemIcon.Node.Active = false;
        spineIcon.Node.Active = true;
        if (isWeaponUnlocked) ShowUpgradedLook();
        spineIcon.Node.MoveTo(kShootingPosition, y: null, kPopTime);
        yield return mRange.Fire();
    }

    /// <summary>Celebrates the upgrade: the hero cheers, or the icon bounces.</summary>
    public void PlayUpgradeSpineAnimation()
    {
        var sparks = m_upgradeFx.Node.Rect!;
        sparks.Position = sparks.Position with { X = spineIcon.Node.Active ? spineIcon.Rect.Position.X : 0 };
        if (spineIcon.Node.Active)
        {
            // After trying out an upgraded weapon, the hero keeps it in hand.
            if (!isOfWeapon) ShowUpgradedLook();
            spineIcon.Play(track: 0, upgradeAnimation, loop: false);
            spineIcon.Queue(track: 0, idleAnimation, loop: true);
        }
        else
        {
            itemIcon.Node.Punch(new(0.35f), time: kPopTime * 2, swings: 4);
        }
        m_upgradeFx.Node.Active = true;
    }

    /// <summary>Shows the hero with the upgrade, since the preview may just have shown the look without it.</summary>
    void ShowUpgradedLook()
    {
        mShowsUpgrade = true;
        Dress(withUpgrade: true);
    }

    void WeaponHover()
    {
        Tween.StopAll(itemIcon.Node);
        itemIcon.Rect.Position = itemIcon.Rect.Position with { Y = 0 };
        itemIcon.Rect.SlideTo(x: null, weaponHoverValue, kHoverTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
    }

    IEnumerator AutoToggle()
    {
        while (true)
        {
            yield return Wait.Seconds(kToggleTime);
            ToggleIcons(showsUpgrade: !mShowsUpgrade);
        }
    }

    void ToggleIcons(bool showsUpgrade)
    {
        if (showsUpgrade == mShowsUpgrade) return;
        mShowsUpgrade = showsUpgrade;
        ShowDots();
        // The hero seems to turn round: the width shrinks to 0 and grows back. An earlier turn may still be running, so only the height shows the full scale.
        float scale = spineIcon.Node.Scale.Y;
        spineIcon.Node.ScaleTo(0, scale, kTurnTime).OnEnd(() =>
        {
            Dress(mShowsUpgrade);
            spineIcon.Node.ScaleTo(scale, scale, kTurnTime);
        });
    }

    void Dress(bool withUpgrade)
    {
        var look = withUpgrade ? mLookAfter : mLookBefore;
        bool holdsNewWeapon = withUpgrade && isWeaponUnlocked;
        spineIcon.Wear(look.GetSkinName(isPrimary: !holdsNewWeapon));
    }

    void ShowDots()
    {
        mDot1.Sprite = Content.Get<Sprite>(mShowsUpgrade ? "page_dot_off" : "page_dot_on");
        mDot2.Sprite = Content.Get<Sprite>(mShowsUpgrade ? "page_dot_on" : "page_dot_off");
    }
}
