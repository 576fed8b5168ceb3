using Protocol.Rooms;

namespace Client;

/// <summary>Where everybody stands when a round begins.</summary>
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

    /// <summary>His spot round the table.</summary>
    public static Vector2 ResetPlayerPositions(Player player) => Spot(listPlayerSpawn, player);

    /// <summary>"C1" to "C10" are the cells.</summary>
    public static Vector2 GetCapturedSpawnPos(Player? player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault($"mCaptureRoom{(player?.CapturedCell is { Length: > 1 } cell ? cell[1..] : "1")}") is [var place, ..]
            ? place : default;

    static Vector2 Spot(string list, Player player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault(list) is { Length: > 0 } spots ? spots[player.SpawnIndex % spots.Length] : default;

    /// <summary>Seekers count in the middle of the house.</summary>
    static Vector2 SeekerSpot(Player player, List<Player> seekers) =>
        MapThings.Layout?.SeekerSpot(seekers.Count(other => other.SpawnIndex < player.SpawnIndex), seekers.Count) ?? default;
}
