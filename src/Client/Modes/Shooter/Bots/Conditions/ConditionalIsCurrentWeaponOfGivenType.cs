using Client;

namespace Quorrels.AI;

public sealed class ConditionalIsCurrentWeaponOfGivenType : ConditionalAboutPlayer
{
    public WeaponSlotType weaponSlotType;

    protected override bool HoldsFor(PWInputController who) => (who.PlayerController.loadout?.GetEquippedItemSlot() ?? 0) == (int)weaponSlotType;
}
