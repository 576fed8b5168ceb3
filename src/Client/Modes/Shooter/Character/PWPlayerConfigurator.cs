/*
 * Turns the values in PlayerConfig into settings on the components found on and below its node. A
 * caller sets PlayerConfig and then calls ApplyConfig with a weapon slot, which runs the setters
 * one after another; a setter whose component is missing does nothing. Weapons take two paths, a
 * preload of all slots and a change to the chosen one. Both go through LoadWeaponFromAddressable
 * and share the jobs in weaponOpHandle, which Cleanup releases, at the latest when the component
 * is destroyed.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Applies a hero's config to its character: health, speed, bars, view and weapons.</summary>
public sealed class PWPlayerConfigurator : Component
{
    [Field] List<Node> PlayerFeedbacks = [];
    /// <summary>The bars above the head. Their height depends on the hero.</summary>
    [Field] Node? mBars;
    /// <summary>
    /// Holds the scale that each entry of PlayerFeedbacks had on creation. Both lists must keep the
    /// same length and order, since SetFeeedbacksScale reads them with one index.
    /// </summary>
    readonly List<Vector2> PlayerFeedbacksScale = [];
    /// <summary>
    /// Keeps one load job per weapon address, running or finished, so that the preload and a weapon
    /// change share it.
    /// </summary>
    readonly Dictionary<string, Job<Template>> weaponOpHandle = [];
    Health? _health;
    Walking? _characterMovement;
    WeaponHandler? _characterHandlePrimaryWeapon;
    Character? _character;
    PWInputController? _inputController;
    ConeOfVision? _coneOfVision;
    Routine? mLoading;
    bool _initialized;

    /// <summary>
    /// While this is null, health, speed, respawn time, bars and weapons are left as they are, and
    /// the effects get their original scale.
    /// </summary>
    public PWPlayerConfig? PlayerConfig { get; set; }
    /// <summary>The hero from which <see cref="PlayerConfig"/> was made.</summary>
    public IPlayerHero? Hero { get; set; }
    public int CurrentWeaponIndex { get; private set; }

    public void Initialization()
    {
        _health = Node.GetBelow<Health>(includeInactive: true);
        _characterMovement = Node.GetBelow<Walking>(includeInactive: true);
        _characterHandlePrimaryWeapon = Node.GetBelow<WeaponHandler>(includeInactive: true);
        _character = Node.Get<Character>();
        _inputController = Node.Get<PWInputController>();
        _coneOfVision = Node.GetBelow<ConeOfVision>(includeInactive: true);
        _initialized = true;
    }

    public void ApplyConfig(int slot) => SetPlayerAttributes(slot);

    /// <summary>
    /// SetDebugSliderValues reads the speed that SetSpeed writes, so it must come later. The two
    /// weapon calls only start routines, so the weapon may still be loading when this returns.
    /// </summary>
    public void SetPlayerAttributes(int slot)
    {
        if (!_initialized) Initialization();
        SetHealth();
        SetSpeed();
        SetRespawnTimer();
        SetProgressBarOffset();
        SlotWeaponsSetup();
        SetWeapon(slot);
        SetFeeedbacksScale();
        SetConeOfVisionConfig(GameSettingsManager.ConfigDetails.AimVisionRadius);
        SetReviveAbilityConfig();
        SetDebugSliderValues();
    }

    /// <summary>Sets the health to the hero's maximum, except in Zombie Mode, which sets the health itself.</summary>
    public void SetHealth()
    {
        if (_health is null || PlayerConfig is null || ZombieModeManager.Instance is { Controller: not null }) return;
        // A maximum below 1 is raised to 1, so a config with 0 gives 1. Current is set as well, so
        // applying the config again refills a wounded character.
        _health.Maximum = Math.Max(1, PlayerConfig.MaxHealth);
        _health.Initial = _health.Current = _health.Maximum;
    }

    public void SetSpeed()
    {
        if (_characterMovement is not null && PlayerConfig is not null) _characterMovement.Speed = PlayerConfig.MaxSpeed;
    }

    public void SetRespawnTimer()
    {
        // A config value of 2500 becomes 2.5; the float divisor keeps the fraction.
        if (_inputController is not null && PlayerConfig is not null) _inputController.RespawnTime = PlayerConfig.RespawnTimer / 1000f;
    }

    public void SetProgressBarOffset()
    {
        // A height of 0 or less counts as not set and leaves the bars where they are.
        if (mBars is not null && PlayerConfig is { ProgressBarHeight: > 0 } config) mBars.Position = mBars.Position with { Y = config.ProgressBarHeight };
    }

    public void SetFeeedbacksScale()
    {
        // Starts from the recorded scale and not from the current one, so repeated calls don't add
        // up: with an EffectsScale of 1.5, a second call still gives 1.5 times the original and
        // not 2.25 times.
        for (int i = 0; i < PlayerFeedbacks.Count; i++) PlayerFeedbacks[i].Scale = PlayerFeedbacksScale[i] * (PlayerConfig?.EffectsScale ?? 1);
    }

    public void SetConeOfVisionConfig(float radius)
    {
        if (_coneOfVision is not null) _coneOfVision.Radius = radius;
    }

    public void SetReviveAbilityConfig()
    {
        if (_character?.FindAbility<CharacterRevivableAbility>() is { } revivable) revivable.DownSpeed = GameSettingsManager.ConfigDetails.CharacterDownSpeed;
    }

    public void SetDebugSliderValues()
    {
        if (_inputController is not { mainPlayer: true } || _characterMovement is not { } walking) return;
        MMDebugMenuSliderEvent.Set(DebugSliders.MOVEMENT_SPEED, walking.Speed);
        MMDebugMenuSliderEvent.Set(DebugSliders.MOV_SPEED_MUL_SHOOT, walking.ShootingSpeed);
        MMDebugMenuSliderEvent.Set(DebugSliders.MOVEMENT_ACCELERATION, walking.Acceleration);
        MMDebugMenuSliderEvent.Set(DebugSliders.MOVEMENT_DECELERATION, walking.Deceleration);
    }

    public void LoadPrimary() => SetWeapon(0);
    public void LoadSecondary() => SetWeapon(1);
    public void SlotWeaponsSetup() => Run(AttemptToSetupWeapons());

    /// <summary>Loads the weapon of a slot, and then changes the weapon in hand to it.</summary>
    public void SetWeapon(int slot)
    {
        // A slot outside the list gives null and changes nothing, so LoadSecondary has no effect
        // for a hero with one weapon.
        if (PlayerConfig?.WeaponConfigs?.ElementAtOrDefault(slot) is not { } config) return;
        // Set before the load ends, so it names the slot last asked for, while the weapon in hand
        // follows later.
        CurrentWeaponIndex = slot;
        LoadWeapon(config, slot);
    }

    public void LoadWeapon(MMProjectileWeaponConfig config, int slot)
    {
        // Without this, an earlier but slower load could finish last and replace the newer choice.
        // The stopped routine's job stays in weaponOpHandle and can be used again.
        Stop(mLoading);
        mLoading = Run(AttemptToLoadAndChangeWeaponFromAddressable(config, slot));
    }

    public IEnumerator LoadWeaponFromAddressable(MMProjectileWeaponConfig weaponConfig,
        int slot, Action<MMProjectileWeaponConfig, int, Job<Template>> onCompleteAction)
    {
        // A new job is stored before it is awaited, so a second caller that comes during the load
        // waits for the same one.
        if (!weaponOpHandle.TryGetValue(weaponConfig.weaponAddress, out var job))
        {
            job = Content.Load<Template>(weaponConfig.weaponAddress);
            weaponOpHandle[weaponConfig.weaponAddress] = job;
        }
        yield return job;
        // The callback gets failed jobs too, and has to check the result itself.
        onCompleteAction(weaponConfig, slot, job);
    }

    /// <summary>Sets the speed in units per second. With 0 the hero's own speed is restored.</summary>
    public void SetSpeedPowerUp(float speed)
    {
        // ContextSpeed is a factor: a speed of 6 with a MaxSpeed of 4 gives 1.5. Requiring a
        // positive MaxSpeed rules out a division by zero.
        if (_characterMovement is not null && PlayerConfig is { MaxSpeed: > 0 } config)
            _characterMovement.ContextSpeed = speed != 0 ? speed / config.MaxSpeed : 1;
    }

    /// <summary>Slows the character down if its player has a slow connection. Not in use.</summary>
    public void SetSpeedBasedOnLatency(int latency)
    {
        if (_characterMovement is null || PlayerConfig is null) return;
        var room = GameManager.GetInstance().GameData;
        if (latency < room.GetLatencyThresholdForSpeedCompensation())
        {
            _characterMovement.ContextSpeed = 1;
            return;
        }
        // The share falls as the latency grows, down to the minimum: a factor of 150 and a latency
        // of 300 give 0.5, which a minimum of 0.7 would raise to 0.7.
        float speedShare = (float)room.GetLatencySpeedFactor() / latency;
        _characterMovement.ContextSpeed = MathF.Max(room.GetMinLatencySpeedMultiplier(), speedShare);
    }

    public void Cleanup()
    {
        foreach (var job in weaponOpHandle.Values) job.Release();
        // Without this, a later load of the same address would get a job that has been released.
        weaponOpHandle.Clear();
        PlayerConfig = null;
        Hero = null;
    }

    protected override void OnCreated()
    {
        // Must run before SetFeeedbacksScale first changes a scale, or the changed size would be
        // taken for the original.
        foreach (var effect in PlayerFeedbacks) PlayerFeedbacksScale.Add(effect.Scale);
        Initialization();
    }

    protected override void OnEnabled() => Bus<MMDebugMenuSliderEvent>.Raised += OnMMDebugMenuSliderEvent;
    protected override void OnDisabled() => Bus<MMDebugMenuSliderEvent>.Raised -= OnMMDebugMenuSliderEvent;
    protected override void OnDestroyed() => Cleanup();

    void OnMMDebugMenuSliderEvent(MMDebugMenuSliderEvent slider)
    {
        // Values that don't come from a slider are ignored. A speed set here lasts until SetSpeed
        // writes the config's speed again.
        if (_characterMovement is not { } walking || slider.Mode != MMDebugMenuSliderEvent.EventModes.FromSlider) return;
        switch (slider.SliderName)
        {
            case DebugSliders.MOVEMENT_SPEED: walking.Speed = slider.Value; break;
            case DebugSliders.MOVEMENT_ACCELERATION: walking.Acceleration = slider.Value; break;
            case DebugSliders.MOVEMENT_DECELERATION: walking.Deceleration = slider.Value; break;
        }
    }

    /// <summary>Loads all weapons of the hero ahead of time, without changing the one in hand.</summary>
    IEnumerator AttemptToSetupWeapons()
    {
        foreach (var (slot, config) in (PlayerConfig?.WeaponConfigs ?? []).Index())
        {
            yield return null;
            // Waits for each weapon before the next one is requested, so the preload has one load
            // under way at a time.
            yield return LoadWeaponFromAddressable(config, slot, OnWeaponSlotCompleted);
        }
    }

    IEnumerator AttemptToLoadAndChangeWeaponFromAddressable(MMProjectileWeaponConfig config, int slot) =>
        LoadWeaponFromAddressable(config, slot, OnWeaponOpCompleted);

    void OnWeaponOpCompleted(MMProjectileWeaponConfig config, int slot, Job<Template> job)
    {
        // If the load failed, Value is null and the character keeps the weapon it has.
        if (job.Value is { } weapon) _characterHandlePrimaryWeapon?.ChangeWeapon(weapon, config.Id);
    }

    static void OnWeaponSlotCompleted(MMProjectileWeaponConfig config, int slot, Job<Template> job)
    {
        // The template is loaded by now. This also compiles its classes, so that the first copy is made faster.
        if (job.Succeeded) Content.ReadAhead(config.weaponAddress);
        else Log.Once($"The weapon {config.weaponAddress} of slot {slot} can't be loaded");
    }
}
