using Protocol.Rooms;

namespace Client;

/// <summary>Picks the set of controls for the map that is played, and hands it to the match.</summary>
public sealed class GameControlsConfigManager : MonoBehaviourSingletonPersistentOnAwake<GameControlsConfigManager>
{
    public enum ControlConfig { Default, Rumble }

    [Field] GameControlsConfig defaultControlsConfig = null!;
    [Field] GameControlsConfig rumbleControlConfig = null!;

    IGameControlsConfig? currentControlConfig;

    public event Action<IGameControlsConfig>? OnConfigChanged;

    static ProfileManager Kept => GameManager.GetInstance().ProfileManager;

    public IGameControlsConfig GetCurrentControlConfig() => currentControlConfig ?? defaultControlsConfig;

    public void SetGameControls()
    {
        var config = GameManager.GetInstance().Map == GameMap.RUMBLE_CITY ? ControlConfig.Rumble : ControlConfig.Default;
        SetCurrentControlConfig(config);
        Kept.CurrentControlConfig = (int)config;
    }

    public void SetCurrentControlConfig(ControlConfig config)
    {
        currentControlConfig = config == ControlConfig.Rumble ? rumbleControlConfig : defaultControlsConfig;
        ApplyControlConfig();
        OnConfigChanged?.Invoke(currentControlConfig);
    }

    /// <summary>Outside a match there is nothing to change.</summary>
    public void ApplyControlConfig()
    {
        if (MatchFamilies.Current?.Controls is not { } hud) return;
        var config = GetCurrentControlConfig();
        // who has switched auto aim off himself does not get it back with every new weapon
        if (!Kept.isUserModifiedControls) Kept.isAutoAim = config.AutoAim || GameSettingsManager.ConfigDetails.IsAutoAimEnabled;
        hud.ToggleAutoAim(config.AutoAim && Kept.isAutoAim);
        hud.ToggleAimJoystickFixed(config.FixedShootingJoystick);
        hud.EnableShootButton(config.ShootButton);
        if (hud.Figure?.FindAbility<WeaponHandler>() is { } hand) ApplyToWeapon(config, hand);
    }

    static void ApplyToWeapon(IGameControlsConfig config, WeaponHandler hand)
    {
        hand.AimAssist = config.AimAssist;
        if (hand.CurrentWeapon?.Node.GetBelow<WeaponAim>() is { } aim) aim.RotationMode = config.MovementJoystickRotationMode;
        if (hand.Character.FindAbility<Walking>() is { } walking) walking.ShootingSpeed = config.ModifyMovementWhileAttacking ? config.MovementMultiplier : 1;
    }
}
