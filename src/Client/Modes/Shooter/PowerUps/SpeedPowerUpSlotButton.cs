using Client;

namespace PowerUpSlotSystem;

/// <summary>The button of the slot for speed power-ups.</summary>
public sealed class SpeedPowerUpSlotButton : PowerUpSlotButton
{
    protected override bool IsTipShown { get => Profile.SpeedEquipFtueShow; set => Profile.SpeedEquipFtueShow = value; }

    protected override PowerUpSlot? SlotOf(PWInputController controls) => controls.speedPowerUpSlot;
}
