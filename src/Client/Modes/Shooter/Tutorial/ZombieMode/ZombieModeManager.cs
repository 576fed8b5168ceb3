namespace Client;

/// <summary>Runs Zombie Mode in the arena: the player has one life, and collects points against waves of toys.</summary>
public sealed class ZombieModeManager : Component
{
    /// <summary>Seconds from the moment when the player is knocked out to the end of the run.</summary>
    public const float kKnockoutTime = 1.6f;

    const string kBestScoreKey = "zombieBest";
    const int kHealthWithoutHero = 1000;

    [Field] Label scoreRef = null!;
    /// <summary>Shows the best score of earlier runs, or that this run is already better.</summary>
    [Field] Label mBest = null!;
    [Field] Node WeaponSlotHolderGameObject = null!;
    [Field] FtueWeaponLoadoutView LoadoutHandlerComponent = null!;
    /// <summary>The item that gives the super weapon to players who only try a hero. Hidden in Zombie Mode, since that weapon would never overheat.</summary>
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

    /// <summary>The player's best score before this run.</summary>
    public int PreviousBest { get; private set; }

    public bool IsBest => score > PreviousBest;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Starts the run when the player appears, and ends it when they would respawn, since they have only one life.</summary>
    public void OnPlayerSpawn()
    {
        if (!isFirstTime)
        {
            TriggerGameEnd();
            return;
        }
        isFirstTime = false;
        score = 0;
        PreviousBest = LocalStorage.Instance.GetInt(kBestScoreKey);
        UpdateScoreBy(0); // Only shows the scores.
        if (PWTutorialGameManager.Instance?.mainPlayer is not { InputController: { } controls } player) return;
        Controller = controls;
        var hero = Game.pWPlayerConfig ?? Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero();
        if (hero is not null) player.SetPlayerComponents(hero);
        GunLoadout = player.Loadout as FtueGunLoadout;
        GunLoadout?.Activate();
        WeaponSlotHolderGameObject.Active = LoadoutHandlerComponent.Node.Active = true;
        weaponSlots = LoadoutHandlerComponent.GetSlotsView();
        int health = Math.Max(1, (int)(hero?.CharacterStats.GetStat(StatId.HEALTH).Value ?? kHealthWithoutHero));
        PWTutorialGameManager.Instance.InitHealthBy(curr: health, max: health, showHealthBar: true);
        // Health that a bush gives per second, as in a match.
        Game.iHealth = Math.Max(1, (int)MathF.Round(hero?.CharacterStats.GetStat(StatId.HEALTHREGEN).Value ?? 0));
        OnPlayerSpawnEvent?.Invoke();
    }

    /// <summary>Loads the images of the end screen. Called when the player is knocked out, so that they are there when the run ends.</summary>
    public static void PreloadEndScreen() => UIManager.PreloadImages(ScreenId.ZombieModeEndScreen);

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
        // In the first run, every point would be a new best score.
        mBest.Text = PreviousBest > 0 ? BestText : "";
        // Saved at once, so that it also counts if the player leaves during the run.
        if (IsBest) LocalStorage.Instance.SetInt(kBestScoreKey, score);
    }

    /// <summary>Says that this run is the best so far, or else what the best score is. Empty if there is no score yet.</summary>
    public string BestText
    {
        get
        {
            if (IsBest) return ScriptLocalization.Get("NEW_BEST");
            return PreviousBest > 0 ? ScriptLocalization.Format("BEST_SCORE", PreviousBest) : "";
        }
    }

    public void ExecuteHealPowerUp()
    {
        if (!Controller.IsAlive()) return;
        Controller.ZombieModeHeal(); // Only plays the effect.
        Controller.PlayerHealth.Current = Controller.PlayerHealth.Maximum;
    }

    /// <summary>Called when the super weapon has overheated. Switches to the primary weapon.</summary>
    public void EnablePrimaryWeapon() =>
        weaponSlots.FirstOrDefault(slot => slot.Node.Name.Contains("primary", StringComparison.OrdinalIgnoreCase))?.OnButtonTap();

    protected override void OnCreated()
    {
        // Players who only try a hero use the same scene, but without Zombie Mode.
        if (!Game.IsZombieMode || Instance.IsAlive())
        {
            Node.Active = false;
            Node.Destroy();
            return;
        }
        Instance = this;
        mOnlyOnTrial.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
