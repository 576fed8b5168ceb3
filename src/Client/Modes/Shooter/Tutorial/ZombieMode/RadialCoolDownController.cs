namespace Client;

/// <summary>The cooldown on a button of Zombie Mode: a shadow that runs down like a clock, and blocks the button until the shadow is gone.</summary>
public sealed class RadialCoolDownController : Component
{
    [Field] Action? OnAvailableToExecute;
    [Field] ZombieModePowerups zombieModePowerupType;

    Image image = null!;
    float currentTime;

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
        float length = GetPowerupFillSpeed();
        if (currentTime < length)
        {
            image.Fill = 1 - currentTime / length;
            return;
        }
        Node.Active = false;
        OnAvailableToExecute?.Invoke();
    }
}
