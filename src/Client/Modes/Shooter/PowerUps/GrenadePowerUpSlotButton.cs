using Client;

namespace PowerUpSlotSystem;

public sealed class GrenadePowerUpSlotButton : PowerUpSlotButton
{
    protected override PowerUpSlot Find(RoyalePockets pockets) => pockets.Grenade;

    public override void Activate()
    {
        if (powerUpSlot is { IsActive: false, IsInCoolDown: false, IsSlotEmpty: false } && Mine is { Character.Condition: not CharacterCondition.Dead } me) me.Thrower?.ThrowAtPointer();
        base.Activate();
    }
}
