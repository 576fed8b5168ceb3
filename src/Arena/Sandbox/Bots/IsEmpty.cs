using Engine;

namespace Arena;

/// <summary>Succeeds while the bot can't shoot, because its weapon is empty or reloads.</summary>
public sealed class IsEmpty : BotTask
{
    public override TreeStatus OnUpdate()
    {
        if (Hand.CurrentWeapon is not { } weapon || !weapon.IsAlive()) return TreeStatus.Failure;
        bool isReloading = weapon.State is WeaponState.Reload or WeaponState.ReloadStart;
        bool isEmpty = weapon.State == WeaponState.OutOfAmmo || weapon.AmmoLoaded < weapon.AmmoPerShot;
        return isReloading || isEmpty ? TreeStatus.Success : TreeStatus.Failure;
    }
}
