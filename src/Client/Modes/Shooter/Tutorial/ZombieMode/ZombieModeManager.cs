namespace Client;

/// <summary>Turns the arena into a run for a score with one life: two weapons, waves of toys, and an end.</summary>
public sealed class ZombieModeManager : Component
{
    const string kBest = "zombieBest";

    const float kLies = 1.6f;

    [Field] Label scoreRef = null!;
    /// <summary>What he has to beat stands below his score.</summary>
    [Field] Label mBest = null!;
    [Field] Node WeaponSlotHolderGameObject = null!;
    [Field] FtueWeaponLoadoutView LoadoutHandlerComponent = null!;
    /// <summary>It would hand out a super weapon that never runs hot.</summary>
    [Field] Node mOnlyOnTrial = null!;
    [Field] Action? OnPlayerSpawnEvent;
    [Field] Action? OnGameEndTrigger;

    IReadOnlyList<WeaponSlotView> weaponSlots = [];
    bool isFirstTime = true;

    public static ZombieModeManager? Instance { get; private set; }

    public PWInputController? Controller { get; private set; }
    public FtueGunLoadout? GunLoadout { get; private set; }
    public int score { get; private set; }
    public int CurrentWeaponSlot { get; private set; }

    /// <summary>The most that he had in a run before this one.</summary>
    public int ToBeat { get; private set; }

    public bool IsBest => score > ToBeat;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Also after he fell: one life is all he has.</summary>
    public void OnPlayerSpawn()
    {
        if (!isFirstTime)
        {
            TriggerGameEnd();
            return;
        }
        isFirstTime = false;
        score = 0;
        ToBeat = LocalStorage.Instance.GetInt(kBest);
        UpdateScoreBy(0);
        if (PWTutorialGameManager.Instance?.mainPlayer is not { InputController: { } controls } player) return;
        Controller = controls;
        var hero = Game.pWPlayerConfig ?? Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero();
        if (hero is not null) player.SetPlayerComponents(hero);
        GunLoadout = player.Loadout as FtueGunLoadout;
        GunLoadout?.Activate();
        WeaponSlotHolderGameObject.Active = LoadoutHandlerComponent.Node.Active = true;
        weaponSlots = LoadoutHandlerComponent.GetSlotsView();
        int health = Math.Max(1, (int)(hero?.CharacterStats.GetStat(StatId.HEALTH).Value ?? 1000));
        PWTutorialGameManager.Instance.InitHealthBy(health, health, true);
        // a second in a bush heals him as in a match
        Game.iHealth = Math.Max(1, (int)MathF.Round(hero?.CharacterStats.GetStat(StatId.HEALTHREGEN).Value ?? 0));
        OnPlayerSpawnEvent?.Invoke();
    }

    /// <summary>The end is made ready while he falls.</summary>
    /// <returns>How long he is seen to lie there: nobody waits for a life that doesn't come.</returns>
    public static float Fall()
    {
        UIManager.ReadPictures(ScreenId.ZombieModeEndScreen);
        return kLies;
    }

    public void TriggerGameEnd()
    {
        if (Controller.IsAlive()) Controller.PlayerHealth.Enabled = false;
        MyPumbleWarsManager.Instance?.EnableJoysitcks(false);
        WeaponSlotHolderGameObject.Active = LoadoutHandlerComponent.Node.Active = false;
        OnGameEndTrigger?.Invoke();
        UIManager.Instance.QueuePush(ScreenId.ZombieModeEndScreen);
    }

    public void SetCurrentWeaponBeingUsed(int slot) => CurrentWeaponSlot = slot;

    public void UpdateScoreBy(int value)
    {
        score += value;
        scoreRef.Text = $"{score}";
        mBest.Text = ToBeat > 0 ? BestText : "";
        // whoever leaves in the middle keeps it too
        if (IsBest) LocalStorage.Instance.SetInt(kBest, score);
    }

    /// <summary>How the run stands against the best one before it; who plays the first time has nothing to beat.</summary>
    public string BestText => IsBest ? ScriptLocalization.Get("NEW_BEST") : ToBeat > 0 ? ScriptLocalization.Format("BEST_SCORE", ToBeat) : "";

    public void ExecuteHealPowerUp()
    {
        if (!Controller.IsAlive()) return;
        Controller.ZombieModeHeal();
        Controller.PlayerHealth.Current = Controller.PlayerHealth.Maximum;
    }

    /// <summary>The super weapon has run hot.</summary>
    public void EnablePrimaryWeapon() =>
        weaponSlots.FirstOrDefault(slot => slot.Node.Name.Contains("primary", StringComparison.OrdinalIgnoreCase))?.OnButtonTap();

    protected override void OnCreated()
    {
        // a hero on trial plays the same scene without waves and without an end
        if (!Game.IsZombieMode || Instance.IsAlive())
        {
            Node.Active = false;
            Node.Destroy();
            return;
        }
        (Instance, mOnlyOnTrial.Active) = (this, false);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
