using Protocol.Rooms;

namespace Client;

/// <summary>The scene in which developers try out heroes, controls and upgrades on a row of toys that respawn.</summary>
public sealed class PWDemoSceneController : Component
{
    const float kToyRespawnTime = 3;

    [Field] Button HomeBtn = null!;
    [Field] Button DemoBtn = null!;
    [Field] DropDown HeroSelction = null!;
    [Field] Toggle AutoAimToggle = null!;
    [Field] Toggle ContiniousPressToggle = null!;
    /// <summary>Toggle for a text above the hero with the state of the weapon and the hero's speed.</summary>
    [Field] Toggle mTellsState = null!;
    [Field] List<Toy> mToys = [];
    [Field] PWUpgradeConfig mUpgrades = null!;

    List<IPlayerHero> mHeroes = [];

    static GameManager Game => GameManager.GetInstance();
    static PWInputController? Mine => PWTutorialGameManager.Instance?.mainPlayer?.InputController;

    // The flags are set here and not in the first frame, since some other components of the scene read them as soon as they are created.
    protected override void OnCreated()
    {
        Game.IsPWTutorial = true;
        Game.IsTryHeroTutorial = true;
    }

    protected override void OnFirstFrame()
    {
        HomeBtn.Tapped += GoHome;
        DemoBtn.Tapped += () => QZUIManager.Instance.LoadSceneAndShowScreen(QZ_UI_Screen_Strings.kQuorrelsDemo, showLoadingAnim: true, forceLoadScene: true);
        mHeroes = Game.HeroManager?.CurrentHeroInventory?.GetSupportedHeros() ?? [];
        var upgraded = mUpgrades.PlayerUpgrades.Select(upgrade => $"{upgrade.upgradeId} {upgrade.HeroName}");
        HeroSelction.Options = [.. mHeroes.Select(hero => hero.Configuration.HeroName), .. upgraded];
        HeroSelction.Changed += Play;
        AutoAimToggle.SetSilently(true);
        AutoAimToggle.Changed += value => OnToggleAutoAim(toggleIndex: 0, value);
        ContiniousPressToggle.SetSilently(true);
        ContiniousPressToggle.Changed += value => OnContiniousShoot(toggleIndex: 0, value);
        // Hides the text. While the toggle is on, OnFrame shows it again.
        mTellsState.Changed += _ => Mine?.SetBotStateDebugInfo();
        foreach (var toy in mToys)
        {
            toy.Health.Died += () => ReturnLater(toy);
            toy.Appear();
        }
    }

    protected override void OnFrame()
    {
        if (mTellsState.IsOn && Mine is { } mine) mine.SetBotStateText($"{mine.PlayerWeapon.CurrentWeapon?.State}  {mine.Walking.Velocity.Length():0.0}");
    }

    /// <param name="toggleIndex">Has no effect.</param>
    public void OnToggleAutoAim(int toggleIndex, bool value)
    {
        Game.ProfileManager.isAutoAim = value;
        MyPumbleWarsManager.Instance?.ToggleAutoAim(value);
        MyPumbleWarsManager.Instance?.ToggleAutoAimVision(value);
    }

    /// <param name="toggleIndex">Has no effect.</param>
    public void OnContiniousShoot(int toggleIndex, bool value)
    {
        Game.ProfileManager.isSpamShooting = value;
        MyPumbleWarsManager.Instance?.SetJoystickSkin(value);
    }

    static void GoHome()
    {
        Game.EndOfflineScene();
        var destination = new ScreenNavigationArgs(showLoadingAnim: false, ScreenId.GameOptionScreenId)
        {
            leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE,
        };
        QZUIManager.Instance.GoHome(destination);
    }

    void ReturnLater(Toy toy) => Schedule(() => Return(toy), kToyRespawnTime);

    static void Return(Toy toy)
    {
        toy.Node.Active = true;
        toy.Appear();
    }

    /// <summary>Called when an entry of the list is chosen. The upgrades come after the heroes.</summary>
    void Play(int index)
    {
        if (index < mHeroes.Count) PlayAs(mHeroes.ElementAtOrDefault(index), upgrade: null);
        else if (mUpgrades.PlayerUpgrades.ElementAtOrDefault(index - mHeroes.Count) is { } upgrade) PlayAs(HeroOf(upgrade), upgrade);
    }

    IPlayerHero? HeroOf(UpgradeData upgrade) => mHeroes.Find(hero => hero.Configuration.HeroName == upgrade.HeroName);

    /// <summary>Gives the player's character the chosen hero. Does nothing if there is no such hero.</summary>
    /// <param name="upgrade">Changes the numbers of the hero; null to leave them as they are.</param>
    void PlayAs(IPlayerHero? chosen, UpgradeData? upgrade)
    {
        if (Mine is not { } mine || chosen is null) return;
        // Changes the player's character, despite its name.
        PWDemoCharachterSwitcher.SetBotCharachter(chosen, mine);
        if (upgrade is not null && mine.PlayerConfigurator.PlayerConfig is { } numbers)
        {
            upgrade.Apply(numbers);
            mine.PlayerConfigurator.ApplyConfig(slot: 0);
        }
        PWDemoCharachterSwitcher.SetCameraPosition(mine.PlayerConfigurator.PlayerConfig?.WeaponConfig);
    }
}
