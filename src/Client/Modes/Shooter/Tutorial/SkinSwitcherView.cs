using System.Collections;

namespace Client;

/// <summary>Lets the player look through all heroes and their weapons, on the character of a practice scene or on a skeleton of its own.</summary>
public sealed class SkinSwitcherView : Component
{
    const float kStartDelay = 5;

    [Field] int characterIndex;
    [Field] Skeleton? PlayerSkeleton;
    [Field] Label? weaponNameText;
    [Field] Label? heroNameText;
    [Field] Button? mNextHero;
    [Field] Button? mNextWeapon;

    int weaponIndex;
    PWInputController? mControls;

    static List<IPlayerHero> HeroConfigs => GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.GetSupportedHeros() ?? [];

    protected override void OnCreated()
    {
        if (mNextHero != null) mNextHero.Tapped += NextHero;
        if (mNextWeapon != null) mNextWeapon.Tapped += NextWeapon;
    }

    protected override void OnFirstFrame() => Init();

    public void Show(bool value) => Node.Active = value;

    public void Init() => Run(SetupPlayer());

    public void NextHero()
    {
        if (HeroConfigs.Count > 0) SetHero((characterIndex + 1) % HeroConfigs.Count);
    }

    public void NextWeapon()
    {
        if (HeroConfigs.ElementAtOrDefault(characterIndex) is not { } hero) return;
        if (hero.ToPlayerConfig().WeaponConfigs is { Count: > 0 } weapons) SetWeapon(hero, (weaponIndex + 1) % weapons.Count);
    }

    /// <summary>Starts with the hero that the character has in this scene.</summary>
    IEnumerator SetupPlayer()
    {
        if (PlayerSkeleton == null)
        {
            while (Cast.Players.Count == 0) yield return null;
            // The scene needs some more seconds to set up the character.
            yield return Wait.AppSeconds(kStartDelay);
        }
        int first = HeroConfigs.FindIndex(hero => hero.BaseId == PWTutorialGameManager.Instance?.GetInitialHeroBaseId());
        if (first >= 0) characterIndex = first;
        SetHero(characterIndex);
    }

    void SetHero(int index)
    {
        if (HeroConfigs.ElementAtOrDefault(index) is not { } hero) return;
        characterIndex = index;
        if (heroNameText != null) heroNameText.Text = hero.Configuration.HeroName;
        if (PlayerSkeleton == null)
        {
            SetPlayerComponents();
            // Changes the player's character, despite its name.
            if (mControls != null) PWDemoCharachterSwitcher.SetBotCharachter(hero, mControls);
        }
        SetWeapon(hero, index: 0);
    }

    void SetWeapon(IPlayerHero hero, int index)
    {
        weaponIndex = index;
        if (weaponNameText != null) weaponNameText.Text = hero.ToPlayerConfig().GetWeaponConfig(index)?.weaponName ?? "";
        if (PlayerSkeleton != null && hero.HeroAvatar is { } look)
        {
            PWDemoCharachterSwitcher.SetPlayerSkin(look.GetSkinName(isPrimary: index == 0), PlayerSkeleton, Content.Get<SkeletonData>(look.SkeletonId));
            return;
        }
        SetPlayerComponents();
        if (mControls == null) return;
        mControls.SetWeaponOffline(index);
        PWDemoCharachterSwitcher.SetCameraPosition(hero.ToPlayerConfig().GetWeaponConfig(index));
    }

    /// <summary>Looks for the character of the scene. If there is none, <see cref="mControls"/> is null afterwards.</summary>
    void SetPlayerComponents()
    {
        if (!mControls.IsAlive()) mControls = Cast.Players.FirstOrDefault()?.Node.Get<PWInputController>();
    }
}
