using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points of Floor is Lava: where each squad starts, and where its eliminated players wait.</summary>
public sealed class FLSpawnPositionScript : Component
{
    [Field] MapView mMap = null!;

    public Vector2 GetSpawnPos(Actor player) => PartyStage.SpotOf(mMap, "SpawnPosTeam", player);
    public Vector2 GetEliSpawnPos(Actor player) => PartyStage.SpotOf(mMap, "EliminatePosTeam", player);
}
