namespace Client;

/// <summary>The bar of my weapons where there is no room: it shows from the moment the super weapon can be charged.</summary>
public sealed class FtueWeaponLoadoutView : WeaponLoadoutView
{
    public override bool ShouldChangeSlotVisibility() => true;

    public override void Init() => ShowWeaponSlots(isSlotVisible = false);

    protected override void OnFrame()
    {
        if (MyPumbleWarsManager.Loadout is not FtueGunLoadout { IsLoadoutActive: true } guns) return;
        if (!isSlotVisible)
        {
            SetLoadout(guns);
            ShowWeaponSlots(isSlotVisible = true);
        }
        if (guns.HasModifiedChanges) SetWeaponSlots();
        ZombieModeManager.Instance?.SetCurrentWeaponBeingUsed(guns.GetEquippedItemSlot());
    }
}
