using System.Collections;
using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>A character's power-ups: fills the slots of battle royale, and uses what the character holds.</summary>
public static class PlayerPowerUps
{
    const int kThrowMilliseconds = 500;
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY;
    const float kBotHealTime = 0.5f, kBotSpeedTime = 3;

    static GameManager Game => GameManager.GetInstance();
    static RoyaleRules Royale => MatchRules.Of<RoyaleRules>();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    extension(PWInputController controls)
    {
        public PowerUpSlot? SlotOf(string type) => type switch
        {
            Powerup.SPEED => controls.speedPowerUpSlot,
            Powerup.HEALTH => controls.healthPowerUpSlot,
            Powerup.GRENADE => controls.grenadePowerupSlot,
            _ => null,
        };

        /// <summary>Sets up the slot for speed power-ups, which last longer for heroes with a high ability time.</summary>
        public void InitSpeedPowerUpSlot(bool rejoined)
        {
            // Despite its name, the hero's powerUpCooldownTimer is the time for which a power-up lasts.
            int heroDuration = controls.Player.GetHeroData()?.powerUpCooldownTimer ?? 0;
            int duration = Math.Max(Settings.SpeedPowerUpActivateDuration, heroDuration);
            var slot = new PowerUpSlot(Powerup.SPEED, Settings.SpeedPowerUpMaxStackCount, duration,
                Settings.SpeedPowerUpCoolDownDuration, controls.ActivateSpeedPowerupSlot);
            if (rejoined) RestoreCount(slot);
            controls.SaveChangesOf(slot);
            controls.speedPowerUpSlot = slot;
        }

        public void InitHealthPowerUpSlot(bool rejoined)
        {
            var slot = new PowerUpSlot(Powerup.HEALTH, Settings.HealthPowerUpMaxStackCount, Settings.HealthPowerUpActivateDuration,
                Settings.HealthPowerUpCoolDownDuration, controls.ActivateHealthPowerupSlot);
            if (rejoined) RestoreCount(slot);
            controls.SaveChangesOf(slot);
            controls.healthPowerUpSlot = slot;
        }

        public void InitGrenadePowerUpSlot(bool rejoined)
        {
            int maxCount = Royale.Slots.GetValueOrDefault(Powerup.GRENADE);
            int coolDown = (int)(Royale.GrenadeEvery * 1000);
            var slot = new PowerUpSlot(Powerup.GRENADE, maxCount, kThrowMilliseconds, coolDown, onActivated: null);
            if (rejoined) RestoreCount(slot);
            controls.SaveChangesOf(slot);
            controls.grenadePowerupSlot = slot;
        }

        /// <summary>Saves ammo and slots for a rejoin.</summary>
        public void SavePowerUpSlotsData()
        {
            if (!controls.mainPlayer || controls.IsOffline) return;
            if (controls.PlayerController.loadout?.GetAmmoData(kPrimarySlot) is { } ammo) Game.SavePowerUpSlotCount(Powerup.AMMO, ammo.CurrentAmmo);
            PowerUpSlot?[] slots = [controls.speedPowerUpSlot, controls.grenadePowerupSlot, controls.healthPowerUpSlot];
            foreach (var slot in slots)
                if (slot is not null) Game.SavePowerUpSlotCount(slot.Id, slot.CurrentCount);
        }

        public void ActivateSpeedPowerupSlot(bool on)
        {
            if (!controls.IsAlive()) return;
            if (on) controls.SpeedPowerUpFeedback.Play();
            else controls.SpeedPowerUpFeedback.Stop();
            float higherSpeed = controls.Walking.Speed * (1 + Settings.SpeedPowerUpIncPer / 100);
            controls.InitSpeedPowerUp(on ? higherSpeed : 0);
        }

        public void TestSpeed() => controls.ActivateSpeedPowerupSlot(true);

        /// <summary>Called when a health power-up begins to heal, and when it ends. The effect is played both times.</summary>
        public void ActivateHealthPowerupSlot(bool on)
        {
            if (!controls.IsAlive() || controls.Player is not { } player || player.GetCTFPlayer() is not { isKilled: false }) return;
            player.SetPlayerHealingComp(new PlayerHealing { isHealing = on }, player.IsBot());
            controls.HealPowerUpFeedback.Play();
        }

        /// <param name="speed">Units per second; 0 for the hero's own speed.</param>
        public void InitSpeedPowerUp(float speed) => controls.PlayerConfigurator.SetSpeedPowerUp(speed);

        /// <summary>Lets a bot use a health power-up that it has collected.</summary>
        public void BotBRHealthHeal() => controls.UseAsBot(controls.healthPowerUpSlot, controls.ActivateHealthPowerupSlot, kBotHealTime);

        public void BotBRSpeedPowerup() => controls.UseAsBot(controls.speedPowerUpSlot, controls.ActivateSpeedPowerupSlot, kBotSpeedTime);

        public IEnumerator DelayedCall(float seconds, Action action)
        {
            yield return Wait.Seconds(seconds);
            action();
        }

        public void ZombieModeHeal() => controls.HealPowerUpFeedback.Play();

        /// <summary>
        /// Whether the character holds an unused power-up that works now. Ammo only works with the primary weapon in hand; if it isn't, tells the
        /// player to switch.
        /// </summary>
        public bool CanActivatePowerUp()
        {
            if (controls.Unused is not { } held) return false;
            bool needsSwitch = held.powerUpType == Powerup.AMMO && controls.PlayerController.loadout?.IsEquipped(kPrimarySlot) == false;
            if (needsSwitch && controls.mainPlayer) controls.ShowSwitchToPrimaryToActivateMessage();
            return !needsSwitch;
        }

        public void ShowSwitchToPrimaryToActivateMessage() => PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.SWITCH_TO_PRIMARY);

        public void SendPowerUpActivatedData()
        {
            if (controls.Unused is not { } held) return;
            if (controls.mainPlayer) MyPumbleWarsManager.Instance?.SetPowerGlow(isShow: false, type: "");
            // Despite its name, the message is also sent when the power-up is used.
            controls.Player.SendPowerPickedUp(new EquippedPowerUpV2
            {
                powerUpSpawnId = held.powerUpSpawnId,
                powerUpType = held.powerUpType,
                isActivationNeeded = held.isActivationNeeded,
                isActivated = true,
            }, controls.Player.IsBot());
        }

        /// <summary>The power-up that the character holds and hasn't used yet; null if there is none, or if another client controls the character.</summary>
        EquippedPowerUpV2? Unused
        {
            get
            {
                if (!controls.IsInitialised || !controls.Player.IsPlayedHere()) return null;
                return controls.Player.GetPowerUp() is { isActivated: false, powerUpType.Length: > 0 } held ? held : null;
            }
        }

        void UseAsBot(PowerUpSlot? slot, Action<bool> activate, float seconds)
        {
            if (slot is not { IsReady: true }) return;
            slot.RemoveFromSlot();
            activate(true);
            controls.Run(controls.DelayedCall(seconds, () => activate(false)));
        }

        /// <summary>Saves each change of the local player's slot at once, since a game that is killed couldn't do it later.</summary>
        void SaveChangesOf(PowerUpSlot slot)
        {
            if (controls.mainPlayer) slot.OnCurrentCountUpdated += count => Game.SavePowerUpSlotCount(slot.Id, count);
        }
    }

    /// <summary>Gives the slot the number of power-ups that was saved before the rejoin.</summary>
    static void RestoreCount(PowerUpSlot slot) => slot.SetSlotCount(Game.GetPowerUpSlotCount(slot.Id));
}
