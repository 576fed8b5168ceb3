/*
 * Fills a JSON report with a snapshot of the match, read afresh from the room and the scene on
 * each call. AddTo writes the state of the match into the "room" object that the caller has put
 * there, then describes the players through Describe. Describe takes most values from the room's
 * data on the player and, if a character exists on this client, lets AddFigure add what only the
 * scene knows.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Client;

/// <summary>Describes a shooter match for drive mode: the score, the storm, the local player and everybody else.</summary>
static class ShooterReport
{
    static GameManager Game => GameManager.GetInstance();

    internal static void AddTo(JsonObject report)
    {
        if (Game.GameData.State is not { } room) return;
        var round = room.Game().FindOne<Status>(Types.STATUS, Game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        // The match data is left out if the report has no "room" object yet, but the players are
        // still added.
        if (report["room"] is JsonObject roomReport)
        {
            roomReport["match"] = room.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS)?.CurrentStatus;
            // Whole seconds, rounded down from milliseconds: 1999 gives 1. Without a round or a
            // timer it is 0.
            roomReport["left"] = (room.Game().GetTimer(round?.TimerId ?? "")?.TimeLeft ?? 0) / 1000;
            roomReport["blue"] = room.FindOne(Types.SQUAD, Ids.SQUADB).ScoreSquad();
            roomReport["red"] = room.FindOne(Types.SQUAD, Ids.SQUADR).ScoreSquad();
            // Null until the storm has a current wave. The place and radius are those at which the
            // wave ends, not the present ones.
            roomReport["storm"] = StormHandler.Instance is { CurrentWave: not null } storm
                ? new JsonObject { ["place"] = $"{storm.EndingCenter().X:0.0} {storm.EndingCenter().Y:0.0}", ["radius"] = storm.GetEndingRadius() }
                : null;
        }
        if (room.MyPlayer() is { } me) report["me"] = Describe(me);
        report["players"] = new JsonArray([.. room.Players().Where(player => !player.IsMe()).Select(Describe)]);
    }

    static JsonObject Describe(Actor player)
    {
        var stats = player.GetPlayerStats();
        // Null if the player has no character here. Then "place" is null, "hidden" is false, and
        // the values of AddFigure are missing.
        var controller = Game.GetPWPlayerController(player.Id);
        var position = controller?.Node.WorldPosition;
        var report = new JsonObject
        {
            ["name"] = player.Avatar()?.DisplayName,
            ["squad"] = player.PlayerIds()?.SquadId,
            ["bot"] = player.IsBot(),
            ["watches"] = player.IsSpectator(),
            ["health"] = player.GetHealth()?.health,
            ["out"] = stats?.isKilled,
            ["down"] = player.IsDown(),
            ["hidden"] = controller is { InputController.IsInFog: true },
            ["weapon"] = player.GetCurrentWeapon()?.Slot,
            ["charge"] = player.FindOne<SuperWeaponProgress>(Types.SUPER_WEAPON_PROGRESS) is { RequiredPower: > 0 } power ? power.PowerFillPercent : null,
            ["holds"] = player.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO)?.powerUpType,
            ["kills"] = stats?.totalKill,
            ["deaths"] = stats?.totalDeath,
            ["place"] = position is { } at ? $"{at.X:0.0} {at.Y:0.0}" : null,
        };
        if (controller is not null) AddFigure(report, controller.InputController);
        return report;
    }

    static string DescribeStormAt(Quorrels.AI.AiDataStormChecker probe)
    {
        // The order matters: "soon" is for a character outside the safe zone that the storm has
        // not reached yet, and "in" is what remains.
        if (probe.isinSafeZone) return "safe";
        return probe.isNotInStormNotinSafeZone ? "soon" : "in";
    }

    /// <summary>Adds data of the character on this client, such as its speed and its gun.</summary>
    static void AddFigure(JsonObject report, PWInputController figure)
    {
        // Where the mouse must point to hit the character.
        if (Camera.Main?.ToScreen(figure.WeaponAttachment.WorldPosition) is { } chest) report["chest"] = $"{chest.X:0} {chest.Y:0}";
        report["speed"] = Math.Round(figure.Walking.Velocity.Length(), 2);
        if (Game.IsBRGameMode() && figure.Node.GetBelow<Quorrels.AI.AiDataStormChecker>() is { } probe)
            report["storm"] = DescribeStormAt(probe);
        // Only the local player's character gets a "gun" entry, and only while it holds a gun.
        if (!figure.mainPlayer || figure.Weapon.Gun is not { } gun) return;
        // A null "stock" means endless ammunition, not an empty one. "flying" counts the
        // projectiles in the scene that belong to the gun's owner.
        report["gun"] = new JsonObject
        {
            ["state"] = gun.State.ToString(),
            ["loaded"] = gun.AmmoLoaded,
            ["magazine"] = gun.MagazineSize,
            ["stock"] = gun.InfiniteAmmo ? null : gun.AmmoAvailable,
            ["range"] = Math.Round(figure.Weapon.Configurator?.BulletRange ?? 0, 1),
            ["flying"] = Scenes.FindAll<Projectile>().Count(bullet => bullet.OwnerId == gun.OwnerId),
        };
    }
}
