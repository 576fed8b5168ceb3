/*
 * Builds the three slots of a player and connects them to their effects. A slot calls its handler
 * with true when a use begins and false when it ends: speed changes the pace through mControls,
 * health sets a healing component on the player, and grenades have no handler.
 * SavePowerUpSlotsData hands the speed and health counts to the GameManager, and the constructor
 * reads them back after a rejoin.
 */
using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>The pockets of a player in a royale: hearts, quick shoes and grenades.</summary>
public sealed class RoyalePockets
{
    /// <summary>
    /// Times are in milliseconds. 500 is less than one tick of PowerUpSlot, so a throw passes at
    /// once into its cooldown of two ticks.
    /// </summary>
    const int kMostGrenades = 2, kThrow = 500, kThrowsAgain = 2000;

    readonly PWInputController mControls;

    public RoyalePockets(PWInputController controls, bool rejoined)
    {
        mControls = controls;
        var settings = GameSettingsManager.ConfigDetails;
        Speed = new(Powerup.SPEED, settings.SpeedPowerUpMaxStackCount, settings.SpeedPowerUpActivateDuration, settings.SpeedPowerUpCoolDownDuration, ActivateSpeedPowerupSlot);
        Health = new(Powerup.HEALTH, settings.HealthPowerUpMaxStackCount, settings.HealthPowerUpActivateDuration, settings.HealthPowerUpCoolDownDuration, ActivateHealthPowerupSlot);
        Grenade = new(Powerup.GRENADE, kMostGrenades, kThrow, kThrowsAgain, null);
        if (!rejoined) return;
        GameManager game = GameManager.GetInstance();
        // SetSlotCount takes the saved number directly, without the limit check and the
        // OnAddedToSlot event of AddToSlot.
        foreach (var slot in new[] { Speed, Health }) slot.SetSlotCount(game.GetPowerUpSlotCount(slot.Id));
    }

    public PowerUpSlot Speed { get; }
    public PowerUpSlot Health { get; }
    public PowerUpSlot Grenade { get; }

    public PowerUpSlot? Of(string type) => type switch
    {
        Powerup.SPEED => Speed,
        Powerup.HEALTH => Health,
        Powerup.GRENADE => Grenade,
        _ => null,
    };

    public void SavePowerUpSlotsData()
    {
        GameManager game = GameManager.GetInstance();
        foreach (var slot in new[] { Speed, Health }) game.SavePowerUpSlotCount(slot.Id, slot.CurrentCount);
    }

    void ActivateSpeedPowerupSlot(bool on) => mControls.PowerUps.Hurry(on ? 1 + GameSettingsManager.ConfigDetails.SpeedPowerUpIncPer / 100 : 1);

    void ActivateHealthPowerupSlot(bool on)
    {
        if (mControls.Player is not { } player || player.GetPlayerStats() is { isKilled: true }) return;
        player.SetPlayerHealingComp(new PlayerHealing { isHealing = on }, player.IsBot());
        mControls.PowerUps.PlayHeal();
    }
}
