using Engine;

namespace Arena;

/// <summary>Succeeds while the bot can't shoot, because its weapon is empty or reloads.</summary>
public sealed class IsEmpty : BotTask
{
    public override TreeStatus OnUpdate() =>
        Hand.CurrentWeapon.IsAlive() && (Hand.CurrentWeapon.State is WeaponState.Reload or WeaponState.ReloadStart or WeaponState.OutOfAmmo
            || Hand.CurrentWeapon.AmmoLoaded < Hand.CurrentWeapon.AmmoPerShot)
            ? TreeStatus.Success : TreeStatus.Failure;
}
