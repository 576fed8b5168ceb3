using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Decides who may ask for a power-up, and tells the player why not. The room has the last word.</summary>
public static class PickRules
{
    const int kSuperSlot = (int)WeaponSlotType.SECONDARY;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Distance in units at which a player touches a power-up.</summary>
    public static float Reach => (float)MatchRules.Of<ShooterRules>().Places.PickDistance;

    /// <summary>The character to which a node belongs; null if this client doesn't control it, or if it can't pick up anything now.</summary>
    public static PWInputController? TakerOf(Node? toucher)
    {
        if (toucher?.GetAbove<PWInputController>() is not { Character.Condition: CharacterCondition.Normal } controls) return null;
        Actor? player = Game.GameData.State.GetActorPlayer(controls.playerID);
        return player is not null && player.IsPlayedHere() ? controls : null;
    }

    /// <summary>True during the cooldown after the last power-up.</summary>
    public static bool MustWait(Actor? player) => player.GetTimer(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER) is { IsRunning: true };

    /// <summary>
    /// True if the player already holds a power-up, and so can't take another. Always false in battle royale, where power-ups go into slots. An active shield
    /// counts as held there, but the slots can still be filled.
    /// </summary>
    public static bool IsHandFull(Actor? player) => !Game.IsBRGameMode() && player.IsPowerUpEquipped();

    public static bool HasRoomFor(PWInputController controls, string type)
    {
        if (type == Powerup.SUPERWEAPON) return CanCharge(controls.PlayerController.loadout);
        // Outside battle royale, players hold one power-up at a time, which IsHandFull checks.
        if (!Game.IsBRGameMode()) return true;
        if (type == Powerup.AMMO) return !controls.IsPrimaryAmmoFull();
        return controls.SlotOf(type) is not { IsSlotFull: true };
    }

    /// <summary>Asks the room for a power-up. It stays visible until the room reports that it is gone.</summary>
    public static void RequestPowerUp(PWInputController controls, string spawnId)
    {
        // An object that isn't set up yet has no id.
        if (spawnId.Length == 0) return;
        bool isBot = controls.Player.IsBot();
        if (isBot && controls.Node.GetBelow<BotDifficultyConfigurator>(includeInactive: true)?.AIData is { CanUsePowerUp: false }) return;
        controls.Player.SendPowerUpEquippedV2(spawnId, isBot);
    }

    public static void TellToWait(Actor? player) => Tell(player, QZ_UI_Screen_Strings.POWER_UP_SLOT_IS_IN_COOLDOWN);

    public static void TellHandIsFull(Actor? player)
    {
        // An active power-up still counts as held.
        if (player.GetPowerUp() is { isActivated: true }) Tell(player, QZ_UI_Screen_Strings.POWER_UP_IS_ALREADY_ACTIVE);
        else if (player.GetPowerUp() is { powerUpType.Length: > 0 }) Tell(player, QZ_UI_Screen_Strings.POWER_UP_IS_ALREADY_EQUIPPED);
    }

    public static void TellFull(PWInputController controls, string type)
    {
        bool isLocked = type == Powerup.SUPERWEAPON && controls.PlayerController.loadout?.GetHeroWeapon(kSuperSlot) is null;
        if (!isLocked) Tell(controls.Player, FullnessOf(type));
        else if (controls.Player.IsMe()) SuperWeaponProgressHandler.TellWhyLocked();
    }

    static string FullnessOf(string type) => type switch
    {
        Powerup.AMMO => QZ_UI_Screen_Strings.PRIMARY_AMMO_IS_FULL,
        Powerup.SPEED => QZ_UI_Screen_Strings.SPEED_SLOT_FULL,
        Powerup.HEALTH => QZ_UI_Screen_Strings.HEALTH_SLOT_FULL,
        Powerup.SUPERWEAPON => QZ_UI_Screen_Strings.SECONDARY_WEAPON_IS_READY,
        _ => QZ_UI_Screen_Strings.GRENADE_SLOT_FULL,
    };

    static bool CanCharge(IGunLoadout? guns)
    {
        if (guns?.GetHeroWeapon(kSuperSlot) is null || guns.IsEquipped(kSuperSlot)) return false;
        // Despite its name, PowerFillPercent is a share.
        bool isCharged = guns.GetWeaponPowerProgress(kSuperSlot) is { PowerFillPercent: >= 1 };
        return !isCharged;
    }

    static void Tell(Actor? player, string text)
    {
        // The player only stands on the power-up, so the message isn't repeated all the time.
        if (player.IsMe()) PWConsoleMessageScript.Refuse(text, isAsked: false);
    }
}
