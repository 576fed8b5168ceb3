namespace Client;

/// <summary>The super weapon of zombie mode runs hot while it is used and cools while it rests.</summary>
public sealed class ZombeModeSecondaryCooldownHandler : Component
{
    const float kReady = 0.25f, kHot = 0.99f, kFull = 100;

    [Field] float increaseDuration = 15;
    [Field] float decreaseDuration = 25;

    float mShownCharge = -1;

    public float currentPercentage { get; private set; } = 1;
    public bool isAvailableToSwitch { get; private set; }
    public bool IsBeingUsed { get; private set; }

    protected override void OnFrame()
    {
        if (ZombieModeManager.Instance is not { GunLoadout: { } guns } manager) return;
        IsBeingUsed = manager.CurrentWeaponSlot == 1;
        float change = IsBeingUsed ? Clock.Delta / increaseDuration : -Clock.Delta / decreaseDuration;
        currentPercentage = Math.Clamp(currentPercentage + change, 0, 1);
        isAvailableToSwitch = currentPercentage <= kReady;
        // its button shows the charge that the loadout knows
        float charge = isAvailableToSwitch ? kFull : MathF.Floor((1 - currentPercentage) / (1 - kReady) * (kFull - 1));
        if (charge != mShownCharge && !IsBeingUsed) guns.SetSuperWeaponProgressTo(mShownCharge = charge);
        if (currentPercentage >= kHot && IsBeingUsed) manager.EnablePrimaryWeapon();
    }
}
