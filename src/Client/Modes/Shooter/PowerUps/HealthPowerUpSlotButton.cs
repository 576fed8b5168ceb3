using Client;

namespace PowerUpSlotSystem;

/// <summary>The pocket for hearts: none is wasted on who is well.</summary>
public sealed class HealthPowerUpSlotButton : PowerUpSlotButton
{
    protected override bool IsTipShown { get => Kept.HealthEquipFtueShow; set => Kept.HealthEquipFtueShow = value; }

    protected override PowerUpSlot? SlotOf(PWInputController controls) => controls.healthPowerUpSlot;

    protected override bool CanActivate() => Mine is { IsHurt: true };

    protected override void ShowPromptForNotActivation() => PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.HEALTH_IS_FULL);
}
