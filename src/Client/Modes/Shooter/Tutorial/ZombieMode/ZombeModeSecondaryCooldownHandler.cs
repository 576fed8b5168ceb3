namespace Client;

/// <summary>The super weapon of zombie mode runs hot while it is used and cools while it rests.</summary>
public sealed class ZombeModeSecondaryCooldownHandler : Component
{
    const float kReady = 0.25f, kHot = 0.99f, kFull = 100, kWidth = 300;

    [Field] float increaseDuration = 15;
    [Field] float decreaseDuration = 25;
    [Field] Node raycastMask = null!;
    [Field] Mask mask2d = null!;
    [Field] Node VFXObject = null!;

    float mShownCharge = -1;

    public float currentPercentage { get; private set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool isAvailableToSwitch { get; private set; }
    public bool IsBeingUsed { get; private set; }

    public void IsSecondaryBeingUsed(bool isUsed) => IsBeingUsed = isUsed;

    /// <summary>One frame of cooling.</summary>
    public void IncreaseCooldown() => currentPercentage -= Clock.Delta / decreaseDuration;

    /// <summary>One frame of running hot.</summary>
    public void ReduceCooldown() => currentPercentage += Clock.Delta / increaseDuration;

    public void SetAvailability(bool isAvailable)
    {
        isAvailableToSwitch = isAvailable;
        raycastMask.Active = !isAvailable;
        VFXObject.Active = isAvailable && !IsBeingUsed;
    }

    public void SetScale() => mask2d.Padding = mask2d.Padding with { Left = kWidth * (1 - currentPercentage) };

    protected override void OnFrame()
    {
        if (ZombieModeManager.Instance is not { GunLoadout: { } guns } manager) return;
        IsSecondaryBeingUsed(manager.CurrentWeaponSlot == 1);
        if (IsBeingUsed) ReduceCooldown();
        else IncreaseCooldown();
        SetAvailability(currentPercentage <= kReady);
        SetScale();
        if (!IsBeingUsed) ShowAsCharge(guns);
        else if (currentPercentage >= kHot) manager.EnablePrimaryWeapon();
    }

    /// <summary>The round button and its key go by the charge that the loadout knows.</summary>
    void ShowAsCharge(FtueGunLoadout guns)
    {
        float charge = isAvailableToSwitch ? kFull : MathF.Floor((1 - currentPercentage) / (1 - kReady) * (kFull - 1));
        if (charge != mShownCharge) guns.SetSuperWeaponProgressTo(mShownCharge = charge);
    }
}
