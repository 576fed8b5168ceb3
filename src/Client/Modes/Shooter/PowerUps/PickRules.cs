using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Who may take a gift, and what he is told if not. The room has the last word.</summary>
public static class PickRules
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>None if it is nobody whom this client plays, or he is out.</summary>
    public static PWInputController? TakerOf(Node? toucher) =>
        toucher?.GetAbove<PWInputController>() is { Character.Condition: CharacterCondition.Normal } controls
        && Game.GameData.State.GetActorPlayer(controls.playerID) is { } player && player.IsPlayedHere() ? controls : null;

    public static bool IsPlayerPowerUpCoolDown(Actor? player) => player.GetTimer(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER).IsRunning();

    /// <summary>He neither waits after the last one nor holds one.</summary>
    public static bool HasFreeHand(PWInputController controls)
    {
        if (IsPlayerPowerUpCoolDown(controls.Player)) return Refuse(controls, "POWER UP SLOT IS IN COOLDOWN");
        return Game.IsBRGameMode() || !controls.Player.IsPowerUpEquipped() || Refuse(controls, controls.Player.GetPowerUp() switch
        {
            { powerUpType.Length: > 0 } => "POWER UP IS ALREADY EQUIPPED",
            { isActivated: true } => "POWER UP IS ALREADY ACTIVE",
            _ => "",
        });
    }

    /// <param name="waitsForSlot">A pocket that cools down counts as full.</param>
    public static bool ChecksForBR(PWInputController controls, string type, bool waitsForSlot = false)
    {
        if (!Game.IsBRGameMode()) return true;
        if (type == Powerup.AMMO && controls.IsPrimaryAmmoFull()) return Refuse(controls, "PRIMARY AMMO IS FULL");
        if (controls.SlotOf(type) is not { } slot || !(slot.IsSlotFull || (waitsForSlot && slot.IsInCoolDown))) return true;
        return Refuse(controls, type switch { Powerup.SPEED => "SPEED SLOT IS FULL", Powerup.HEALTH => "HEALTH SLOT IS FULL", _ => "GRENADE SLOT IS FULL" });
    }

    /// <summary>The gift stays until the room says that it is gone.</summary>
    public static void Ask(PWInputController controls, string spawnId)
    {
        bool isBot = controls.Player.IsBot();
        if (spawnId.Length == 0 || (isBot && controls.Node.Get<BotDifficultyConfigurator>()?.AIData is { CanUsePowerUp: false })) return;
        controls.Player.SendPowerUpEquippedV2(spawnId, isBot);
    }

    static bool IsRunning(this Protocol.Rooms.Acs.Timer? timer) => timer is { TimeLeft: >= 1 } && timer.TimeLeft < timer.TimeFull;

    static bool Refuse(PWInputController controls, string term)
    {
        if (controls.mainPlayer && term.Length > 0) PWConsoleMessageScript.Refuse(term);
        return false;
    }
}
