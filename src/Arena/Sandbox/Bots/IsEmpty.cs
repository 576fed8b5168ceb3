using Engine;

namespace Arena;

/// <summary>Succeeds while the bot can't shoot, because its weapon is empty or reloads.</summary>
public sealed class IsEmpty : BotTask
{
    public override TreeStatus OnUpdate()
    {
        if (Hand.CurrentWeapon is not { } weapon || !weapon.IsAlive()) return TreeStatus.Failure;
        bool reloads = weapon.State is WeaponState.Reload or WeaponState.ReloadStart or WeaponState.OutOfAmmo;
        return reloads || weapon.AmmoLoaded < weapon.AmmoPerShot ? TreeStatus.Success : TreeStatus.Failure;
    }
}
