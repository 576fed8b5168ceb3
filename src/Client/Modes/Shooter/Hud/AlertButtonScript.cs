namespace Client;

/// <summary>Covers the button of a weapon that the player can't take yet. A tap explains why, unless the hero has no weapon in this slot.</summary>
public sealed class AlertButtonScript : Component
{
    [Field] Button AlertButton = null!;
    [Field] int Slot;

    protected override void OnFirstFrame()
    {
        Node.Active = !GameManager.GetInstance().IsPWTutorial;
        AlertButton.Tapped += AlertButtonOnTap;
    }

    protected override void OnLateFrame() => CheckButtonStatus();

    /// <summary>Covers the button while the weapon can't be taken. If the weapon is in hand, the button stays uncovered, since a tap puts it away.</summary>
    void CheckButtonStatus()
    {
        if (MyPumbleWarsManager.Loadout is { } loadout) AlertButton.Touchable = !loadout.CanEquip(Slot) && loadout.GetEquippedItemSlot() != Slot;
    }

    void AlertButtonOnTap()
    {
        if (MyPumbleWarsManager.Loadout?.GetHeroWeapon(Slot) is not null)
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("Deal more damage to unlock"), showDelay: 0, hideDelay: 1);
    }
}
