using Client;

namespace PowerUpSlotSystem;

public sealed class SpeedPowerUpSlotButton : PowerUpSlotButton
{
    protected override PowerUpSlot Find(RoyalePockets pockets) => pockets.Speed;

    protected override bool IsTipShown
    {
        get => GameManager.GetInstance().ProfileManager?.SpeedEquipFtueShow ?? true;
        set => GameManager.GetInstance().ProfileManager!.SpeedEquipFtueShow = value;
    }
}
