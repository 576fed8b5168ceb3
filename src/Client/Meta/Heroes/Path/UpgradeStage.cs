using System.Collections;

namespace Client;

/// <summary>Shows what a step is about: a floating weapon, the hero himself, or by turns how he is and how he will be.</summary>
public sealed class UpgradeStage : Component
{
    const float weaponHoverValue = 15, kHoverTime = 0.75f, kToggleTime = 4, kSlide = 0.1f, kScale = 0.95f, kPop = 0.25f;
    /// <summary>Its widths before and after the purchase, and where the hero then stands to shoot.</summary>
    const float kNarrow = 420, kWide = 600, kAside = -160;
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

    HeroAvatar mNow = null!, heroAvatar = null!;
    bool isWeaponUnlocked, isOfWeapon, toggleValue;
    Routine? mToggle;

    public async Task Show(UpgradeTreeNodeData node, IPlayerHero hero, HeroSkinData? skin, Sprite? picture)
    {
        string type = UpgradeWords.TypeOf(node);
        var data = hero.Configuration.BaseHeroData;
        var worn = GameManager.GetInstance().SkinManager?.Inventory.GetEquippedSkin(hero.BaseId);
        mNow = new HeroAvatar(data, worn);
        heroAvatar = new HeroAvatar(data, skin ?? worn);
        isWeaponUnlocked = type == UpgradeSigns.Weapon;
        isOfWeapon = UpgradeWords.IsOfWeapon(type);
        int weapon = UpgradeWords.WeaponOf(node);
        mRange.Load(hero, isWeaponUnlocked ? 1 : weapon);
        Rect.Size = Rect.Size with { X = kNarrow };
        bool isFigure = type is "IGS-HLTH" or "IGS-REGEN" or UpgradeSigns.Skin || isWeaponUnlocked;
        itemIcon.Sprite = isOfWeapon ? IconManager.Instance.GetIconSprite(hero.GetWeaponEquipment(weapon).Image) : picture;
        itemIcon.Node.Active = !isFigure;
        spineIcon.Node.Active = isFigure;
        m_upgradeFx.Node.Active = false;
        WeaponHover();
        ToggleObject.Active = skin is not null || isWeaponUnlocked;
        Toggle1.Init("", () => ToggleIcons(false));
        Toggle2.Init("", () => ToggleIcons(true));
        Stop(mToggle);
        if (!isFigure && !isOfWeapon) return;
        var skeleton = await AvatarManager.Instance.GetSkeletonAssetByKey(heroAvatar.SkeletonId).For(this);
        if (skeleton is null) return;
        float scale = data.HeroScale * kScale;
        spineIcon.Node.Scale = new(scale);
        bool isPrimary = !isWeaponUnlocked && weapon == 0;
        new HeroSkeletonGraphic(spineIcon, new(heroAvatar, skeleton), new(isPrimary)).SetSkin(heroAvatar.GetSkinName(isPrimary), idleAnimation);
        toggleValue = true;
        ShowDots();
        if (ToggleObject.Active) mToggle = Run(AutoToggle());
    }

    /// <summary>It is his now: a new weapon, or what makes one stronger, he tries at once.</summary>
    public IEnumerator Try()
    {
        Stop(mToggle);
        ToggleObject.Active = false;
        Rect.SizeTo(kWide, null, kPop).With(Ease.OutBack);
        if (!isOfWeapon && !isWeaponUnlocked) yield break;
        itemIcon.Node.Active = false;
        spineIcon.Node.Active = true;
        if (isWeaponUnlocked) DressAnew();
        spineIcon.Node.MoveTo(kAside, null, kPop);
        yield return mRange.Fire();
    }

    /// <summary>He cheers, or the thing jumps.</summary>
    public void PlayUpgradeSpineAnimation()
    {
        var sparks = m_upgradeFx.Node.Rect!;
        sparks.Position = sparks.Position with { X = spineIcon.Node.Active ? spineIcon.Rect.Position.X : 0 };
        if (spineIcon.Node.Active)
        {
            if (!isOfWeapon) DressAnew();
            spineIcon.Play(0, upgradeAnimation, false);
            spineIcon.Queue(0, idleAnimation, true);
        }
        else
        {
            itemIcon.Node.Punch(new(0.35f), kPop * 2, 4);
        }
        m_upgradeFx.Node.Active = true;
    }

    /// <summary>He may just be turning round to show how he was.</summary>
    void DressAnew()
    {
        toggleValue = true;
        Dress(true);
    }

    void WeaponHover()
    {
        Tween.StopAll(itemIcon.Node);
        itemIcon.Rect.Position = itemIcon.Rect.Position with { Y = 0 };
        itemIcon.Rect.SlideTo(null, weaponHoverValue, kHoverTime).With(Ease.InOutSine).Loop(-1, LoopKind.Back);
    }

    IEnumerator AutoToggle()
    {
        while (true)
        {
            yield return Wait.Seconds(kToggleTime);
            ToggleIcons(!toggleValue);
        }
    }

    void ToggleIcons(bool value)
    {
        if (value == toggleValue) return;
        toggleValue = value;
        ShowDots();
        float scale = spineIcon.Node.Scale.Y;
        spineIcon.Node.ScaleTo(0, scale, kSlide).OnEnd(() =>
        {
            Dress(toggleValue);
            spineIcon.Node.ScaleTo(scale, scale, kSlide);
        });
    }

    void Dress(bool isNew) => spineIcon.Wear((isNew ? heroAvatar : mNow).GetSkinName(!isWeaponUnlocked || !isNew));

    void ShowDots()
    {
        mDot1.Sprite = Content.Get<Sprite>(toggleValue ? "page_dot_off" : "page_dot_on");
        mDot2.Sprite = Content.Get<Sprite>(toggleValue ? "page_dot_on" : "page_dot_off");
    }
}
