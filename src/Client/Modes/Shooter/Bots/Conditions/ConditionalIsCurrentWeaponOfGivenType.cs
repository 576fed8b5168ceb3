/*
 * Compares the slot of the equipped weapon with the given one.
 */
using Client;

namespace Quorrels.AI;

public sealed class ConditionalIsCurrentWeaponOfGivenType : ConditionalAboutPlayer
{
    public WeaponSlotType weaponSlotType;

    protected override bool HoldsFor(PWInputController who)
    {
        // Without a loadout the primary slot counts as equipped, so only PRIMARY holds.
        int slot = who.PlayerController.loadout?.GetEquippedItemSlot() ?? (int)WeaponSlotType.PRIMARY;
        return slot == (int)weaponSlotType;
    }
}
