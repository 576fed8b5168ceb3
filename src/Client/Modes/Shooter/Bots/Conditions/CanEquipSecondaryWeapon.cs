using Client;

namespace Quorrels.AI;

/// <summary>Is his super weapon charged, and not yet in hand?</summary>
public sealed class CanEquipSecondaryWeapon : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.PlayerController.loadout?.CanEquip((int)WeaponSlotType.SECONDARY) ?? false;
}
