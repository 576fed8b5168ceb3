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

    /// <summary>Returns the player's spawn point around the table. Despite the method's name, nobody is moved.</summary>
    public static Vector2 ResetPlayerPositions(Player player) => Spot(listPlayerSpawn, player);

    /// <summary>The position of a captured robber, in the cell that the room has chosen.</summary>
    public static Vector2 GetCapturedSpawnPos(Player? player)
    {
        // The cells are called "C1" to "C10".
        string number = player?.CapturedCell is { Length: > 1 } cell ? cell[1..] : "1";
        var spots = MapThings.Layout?.Spawns.GetValueOrDefault($"mCaptureRoom{number}");
        return spots is [var spot, ..] ? spot : default;
    }

    static Vector2 Spot(string list, Player player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault(list) is { Length: > 0 } spots ? spots[player.SpawnIndex % spots.Length] : default;

    /// <summary>The position where a seeker counts.</summary>
    static Vector2 SeekerSpot(Player player, List<Player> seekers)
    {
        int seekersBefore = seekers.Count(other => other.SpawnIndex < player.SpawnIndex);
        return MapThings.Layout?.SeekerSpot(seekersBefore, seekers.Count) ?? default;
    }
}
