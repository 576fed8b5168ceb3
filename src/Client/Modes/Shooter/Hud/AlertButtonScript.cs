namespace Client;

/// <summary>Lies over a weapon that I can't take yet, and says why.</summary>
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

    /// <summary>The weapon in hand is tapped to put it away.</summary>
    void CheckButtonStatus()
    {
        if (MyPumbleWarsManager.Loadout is { } loadout) AlertButton.Touchable = !loadout.CanEquip(Slot) && loadout.GetEquippedItemSlot() != Slot;
    }

    void AlertButtonOnTap()
    {
        if (MyPumbleWarsManager.Loadout?.GetHeroWeapon(Slot) is not null)
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("Deal more damage to unlock"), 0, 1);
    }
}
