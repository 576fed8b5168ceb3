using System.Collections;

namespace Client;

/// <summary>Applies the record of the hero in play to a character: health, speed, bars, weapons.</summary>
public sealed class PWPlayerConfigurator : Component
{
    [Field] List<Node> PlayerFeedbacks = [];
    /// <summary>What floats above the head; heroes are not equally tall.</summary>
    [Field] Node? mBars;

    readonly List<Vector2> PlayerFeedbacksScale = [];
    Vector2 mBarsPlace;
    Health? _health;
    Walking? _characterMovement;
    WeaponHandler? _characterHandlePrimaryWeapon;
    Routine? mLoading;
    Job<Template>? weaponOpHandle;

    public PWPlayerConfig? PlayerConfig { get; set; }
    public IHeroAvatar? Look { get; set; }
    public int CurrentWeaponIndex { get; private set; }

    public void Initialization()
    {
        _health = Node.GetBelow<Health>(inactive: true);
        _characterMovement = Node.GetBelow<Walking>(inactive: true);
        _characterHandlePrimaryWeapon = Node.GetBelow<WeaponHandler>(inactive: true);
    }

    public void ApplyConfig(int slot) => SetPlayerAttributes(slot);

    public void SetPlayerAttributes(int slot)
    {
        SetHealth();
        SetSpeed();
        SetProgressBarOffset();
        SetFeeedbacksScale();
        SetWeapon(slot);
    }

    public void SetHealth()
    {
        if (_health is null || PlayerConfig is null) return;
        _health.Maximum = _health.Initial = _health.Current = Math.Max(1, PlayerConfig.MaxHealth);
    }

    public void SetSpeed()
    {
        if (_characterMovement is not null && PlayerConfig is not null) _characterMovement.Speed = PlayerConfig.MaxSpeed;
    }

    public void SetProgressBarOffset()
    {
        if (mBars is not null && PlayerConfig is { ProgressBarHeight: > 0 } config) mBars.Position = new(mBarsPlace.X, config.ProgressBarHeight);
    }

    public void SetFeeedbacksScale()
    {
        for (int i = 0; i < PlayerFeedbacks.Count; i++) PlayerFeedbacks[i].Scale = PlayerFeedbacksScale[i] * (PlayerConfig?.EffectsScale ?? 1);
    }

    public void LoadPrimary() => SetWeapon(0);
    public void LoadSecondary() => SetWeapon(1);

    /// <summary>Takes the weapon of a slot in hand as soon as it is there.</summary>
    public void SetWeapon(int slot)
    {
        CurrentWeaponIndex = slot;
        if (PlayerConfig?.WeaponConfigs?.ElementAtOrDefault(slot) is { } config) LoadWeapon(config, slot);
    }

    public void LoadWeapon(MMProjectileWeaponConfig config, int slot)
    {
        Stop(mLoading);
        mLoading = Run(AttemptToLoadAndChangeWeaponFromAddressable(config));
    }

    /// <summary>A speed of 0 is the hero's own.</summary>
    public void SetSpeedPowerUp(float speed)
    {
        if (_characterMovement is not null && PlayerConfig is { MaxSpeed: > 0 } config) _characterMovement.ContextSpeed = speed != 0 ? speed / config.MaxSpeed : 1;
    }

    protected override void OnCreated()
    {
        foreach (var effect in PlayerFeedbacks) PlayerFeedbacksScale.Add(effect.Scale);
        if (mBars is not null) mBarsPlace = mBars.Position;
        Initialization();
    }

    protected override void OnDestroyed() => weaponOpHandle?.Release();

    IEnumerator AttemptToLoadAndChangeWeaponFromAddressable(MMProjectileWeaponConfig config)
    {
        var job = Content.Load<Template>(config.weaponAddress);
        yield return job;
        if (job.Value is not { } weapon) yield break;
        weaponOpHandle?.Release();
        weaponOpHandle = job;
        _characterHandlePrimaryWeapon?.ChangeWeapon(weapon, config.Id);
    }
}
