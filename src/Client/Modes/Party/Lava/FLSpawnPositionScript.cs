using Protocol.Rooms;

namespace Client;

/// <summary>The places round the devil: where each squad starts, and the floe of those whom the lightning has hit.</summary>
public sealed class FLSpawnPositionScript : Component
{
    [Field] MapView mMap = null!;

    public Vector2 GetSpawnPos(Actor player) => PartyStage.SpotOf(mMap, "SpawnPosTeam", player);
    public Vector2 GetEliSpawnPos(Actor player) => PartyStage.SpotOf(mMap, "EliminatePosTeam", player);
}
