namespace Client;

/// <summary>The heat of the super weapon in Zombie Mode. It rises while the player holds the weapon, and falls otherwise.</summary>
public sealed class ZombeModeSecondaryCooldownHandler : Component
{
    const float kMaxHeatToSwitch = 0.25f, kOverheated = 0.99f, kFullCharge = 100, kBarWidth = 300;

    [Field] float increaseDuration = 15;
    [Field] float decreaseDuration = 25;
    [Field] Node raycastMask = null!;
    [Field] Mask mask2d = null!;
    [Field] Node VFXObject = null!;

    float mShownCharge = -1;

    /// <summary>Heat of the weapon, from 0 to 1. The weapon begins hot, so the player can't use it at once.</summary>
    public float currentPercentage { get; private set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool isAvailableToSwitch { get; private set; }
    public bool IsBeingUsed { get; private set; }

    /// <summary>Sets <see cref="IsBeingUsed"/>, despite its name.</summary>
    public void IsSecondaryBeingUsed(bool isUsed) => IsBeingUsed = isUsed;

    /// <summary>Cools the weapon for one frame.</summary>
    public void IncreaseCooldown() => currentPercentage -= Clock.Delta / decreaseDuration;

    /// <summary>Heats the weapon for one frame.</summary>
    public void ReduceCooldown() => currentPercentage += Clock.Delta / increaseDuration;

    public void SetAvailability(bool isAvailable)
    {
        isAvailableToSwitch = isAvailable;
        raycastMask.Active = !isAvailable;
        VFXObject.Active = isAvailable && !IsBeingUsed;
    }

    /// <summary>Shows the heat as the length of a bar.</summary>
    public void SetScale() => mask2d.Padding = mask2d.Padding with { Left = kBarWidth * (1 - currentPercentage) };

    protected override void OnFrame()
    {
        if (ZombieModeManager.Instance is not { GunLoadout: { } guns } manager) return;
        IsSecondaryBeingUsed(isUsed: manager.CurrentWeaponSlot == (int)WeaponSlotType.SECONDARY);
        if (IsBeingUsed) ReduceCooldown();
        else IncreaseCooldown();
        SetAvailability(currentPercentage <= kMaxHeatToSwitch);
        SetScale();
        if (!IsBeingUsed) ShowAsCharge(guns);
        else if (currentPercentage >= kOverheated) manager.EnablePrimaryWeapon();
    }

    /// <summary>Sets the charge of the super weapon to how far it has cooled down. The button for the weapon shows the charge.</summary>
    void ShowAsCharge(FtueGunLoadout guns)
    {
        float cooledShare = (1 - currentPercentage) / (1 - kMaxHeatToSwitch);
        // The weapon counts as fully charged only when the player can switch to it.
        float charge = isAvailableToSwitch ? kFullCharge : MathF.Floor(cooledShare * (kFullCharge - 1));
        if (charge == mShownCharge) return;
        mShownCharge = charge;
        guns.SetSuperWeaponProgressTo(charge);
    }
}
