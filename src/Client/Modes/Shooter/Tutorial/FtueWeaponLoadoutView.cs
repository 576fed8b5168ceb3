namespace Client;

/// <summary>The weapon bar in scenes without a room. It appears when the super weapon can be charged.</summary>
public sealed class FtueWeaponLoadoutView : WeaponLoadoutView
{
    Button[] buttonList = [];

    /// <summary>Has no effect: only the base class's <c>OnFrame</c> asks for this, and the one below replaces it.</summary>
    public override bool ShouldChangeSlotVisibility() => true;

    public override void Init()
    {
        isSlotVisible = false;
        ShowWeaponSlots(false);
    }

    protected override void OnCreated() => buttonList = Node.GetAllBelow<Button>(includeInactive: true);

    protected override void OnFrame()
    {
        if (MyPumbleWarsManager.Loadout is not FtueGunLoadout { IsLoadoutActive: true } guns) return;
        if (!isSlotVisible)
        {
            SetLoadout(guns);
            isSlotVisible = true;
            ShowWeaponSlots(true);
        }
        int held = guns.GetEquippedItemSlot();
        if (guns.HasModifiedChanges)
        {
            // This also marks the changes as read.
            SetWeaponSlots();
            bool holdsPrimary = held == (int)WeaponSlotType.PRIMARY;
            // Only the weapon that the player doesn't hold can be tapped.
            buttonList[(int)WeaponSlotType.PRIMARY].Interactable = !holdsPrimary;
            buttonList[(int)WeaponSlotType.SECONDARY].Interactable = holdsPrimary;
        }
        ZombieModeManager.Instance?.SetCurrentWeaponBeingUsed(held);
    }
}
