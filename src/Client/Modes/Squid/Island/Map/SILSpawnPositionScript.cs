using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points of the players and the positions of the items on the island.</summary>
static class SILSpawnPositionScript
{
    const string listPlayerSpawn = nameof(listPlayerSpawn);

    public static Vector2 GetSpawnPos(Player player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault(listPlayerSpawn) is { Length: > 0 } spots ? spots[player.SpawnIndex % spots.Length] : default;

    public static Vector2 GetMapItemPosByLocationId(int iLocationId) =>
        MapThings.Layout?.Items.FirstOrDefault(place => place.LocationId == iLocationId)?.At ?? default;
}
