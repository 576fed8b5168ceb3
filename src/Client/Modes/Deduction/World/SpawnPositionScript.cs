using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points of hidden-role matches.</summary>
static class SpawnPositionScript
{
    const string listPlayerSpawn = nameof(listPlayerSpawn), listCopsSpawn = nameof(listCopsSpawn), listRobbersSpawn = nameof(listRobbersSpawn);

    public static Vector2 GetSpawnPos(Player player)
    {
        var data = GameManager.GetInstance().GameData;
        return data.Mode switch
        {
            GameMode.COPS_N_ROBBERS => Spot(player.IsDevil ? listCopsSpawn : listRobbersSpawn, player),
            GameMode.HIDE_N_SEEK when player.IsDevil => SeekerSpot(player, data.Game?.Players.FindAll(other => other.IsDevil) ?? []),
            _ => ResetPlayerPositions(player),
        };
    }

    /// <summary>The player's spawn point around the table.</summary>
    public static Vector2 ResetPlayerPositions(Player player) => Spot(listPlayerSpawn, player);

    /// <summary>The position of a captured robber. The cells are called "C1" to "C10".</summary>
    public static Vector2 GetCapturedSpawnPos(Player? player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault($"mCaptureRoom{(player?.CapturedCell is { Length: > 1 } cell ? cell[1..] : "1")}") is [var place, ..]
            ? place : default;

    static Vector2 Spot(string list, Player player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault(list) is { Length: > 0 } spots ? spots[player.SpawnIndex % spots.Length] : default;

    /// <summary>The position where a seeker counts, in the middle of the house.</summary>
    static Vector2 SeekerSpot(Player player, List<Player> seekers) =>
        MapThings.Layout?.SeekerSpot(seekers.Count(other => other.SpawnIndex < player.SpawnIndex), seekers.Count) ?? default;
}
