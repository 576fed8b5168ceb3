using Protocol.Rooms;

namespace Client;

/// <summary>The places of the island: where everybody lands, and where things lie about.</summary>
static class SILSpawnPositionScript
{
    const string listPlayerSpawn = nameof(listPlayerSpawn);

    public static Vector2 GetSpawnPos(Player player) =>
        MapThings.Layout?.Spawns.GetValueOrDefault(listPlayerSpawn) is { Length: > 0 } spots ? spots[player.SpawnIndex % spots.Length] : default;

    public static Vector2 GetMapItemPosByLocationId(int iLocationId) =>
        MapThings.Layout?.Items.FirstOrDefault(place => place.LocationId == iLocationId)?.At ?? default;
}
