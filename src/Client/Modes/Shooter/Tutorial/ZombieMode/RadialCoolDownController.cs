namespace Client;

/// <summary>The cooldown on a button of Zombie Mode: a shadow that shrinks until the button can be used again.</summary>
public sealed class RadialCoolDownController : Component
{
    [Field] Action? OnAvailableToExecute;
    [Field] ZombieModePowerups zombieModePowerupType;

    Image image = null!;
    float currentTime;

    /// <summary>Length of the cooldown in seconds.</summary>
    public float GetPowerupFillSpeed() => zombieModePowerupType == ZombieModePowerups.Grenade
        ? GameSettingsManager.ConfigDetails.ZombieGrenadeCooldown
        : GameSettingsManager.ConfigDetails.ZombieHealthCooldown;

    protected override void OnEnabled()
    {
        image = Node.Get<Image>()!;
        currentTime = 0;
        image.Fill = 1;
    }

    protected override void OnFrame()
    {
        currentTime += Clock.Delta;
        float cooldown = GetPowerupFillSpeed();
        if (currentTime < cooldown)
        {
            image.Fill = 1 - currentTime / cooldown;
            return;
        }
        Node.Active = false;
        OnAvailableToExecute?.Invoke();
    }
}
