using Protocol.Rooms;

namespace Client;

/// <summary>Chooses the control settings for the current map, and applies them to the match.</summary>
public sealed class GameControlsConfigManager : MonoBehaviourSingletonPersistentOnAwake<GameControlsConfigManager>
{
    public enum ControlConfig { Default, Rumble }

    [Field] GameControlsConfig defaultControlsConfig = null!;
    [Field] GameControlsConfig rumbleControlConfig = null!;

    IGameControlsConfig? currentControlConfig;

    public event Action<IGameControlsConfig>? OnConfigChanged;

    static ProfileManager Saved => GameManager.GetInstance().ProfileManager;

    public IGameControlsConfig GetCurrentControlConfig() => currentControlConfig ?? defaultControlsConfig;

    public void SetGameControls()
    {
        var config = GameManager.GetInstance().Map == GameMap.RUMBLE_CITY ? ControlConfig.Rumble : ControlConfig.Default;
        SetCurrentControlConfig(config);
        Saved.CurrentControlConfig = (int)config;
    }

    public void SetCurrentControlConfig(ControlConfig config)
    {
        currentControlConfig = config == ControlConfig.Rumble ? rumbleControlConfig : defaultControlsConfig;
        ApplyControlConfig();
        OnConfigChanged?.Invoke(currentControlConfig);
    }

    /// <summary>Applies the current control settings to the running shooter match, if there is one.</summary>
    public void ApplyControlConfig()
    {
        if (MatchFamilies.Current?.Controls is not { } hud) return;
        var config = GetCurrentControlConfig();
        // This also runs for each new weapon, which mustn't bring auto aim back to players who have changed their controls.
        if (!Saved.isUserModifiedControls) Saved.isAutoAim = config.AutoAim || GameSettingsManager.ConfigDetails.IsAutoAimEnabled;
        // The saved setting is shared by all maps, so it may be on although the controls of this one have no auto aim.
        hud.ToggleAutoAim(config.AutoAim && Saved.isAutoAim);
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
