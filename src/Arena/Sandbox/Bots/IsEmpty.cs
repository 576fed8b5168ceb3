using Engine;

namespace Arena;

/// <summary>Is there nothing to shoot with right now?</summary>
public sealed class IsEmpty : BotTask
{
    public override TreeStatus OnUpdate() =>
        Hand.CurrentWeapon.IsAlive() && (Hand.CurrentWeapon.State is WeaponState.Reload or WeaponState.ReloadStart or WeaponState.OutOfAmmo
            || Hand.CurrentWeapon.AmmoLoaded < Hand.CurrentWeapon.AmmoPerShot)
            ? TreeStatus.Success : TreeStatus.Failure;
}
