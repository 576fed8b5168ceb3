using Client;

namespace Quorrels.AI;

/// <summary>Whether the super weapon is charged and not yet in hand.</summary>
public sealed class CanEquipSecondaryWeapon : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.PlayerController.loadout?.CanEquip((int)WeaponSlotType.SECONDARY) ?? false;
}
