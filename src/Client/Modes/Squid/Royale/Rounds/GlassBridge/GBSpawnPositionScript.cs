using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points before the glass bridge, and its two ends.</summary>
public sealed class GBSpawnPositionScript : RoundSpots
{
    static readonly Vector2 sRingOffset = new(0.04f, 0.05f);

    [Field] Node SpawnPos = null!, SpawnPosGaurd = null!, SpawnPosPumble = null!, mMyGreenRing = null!, EndPlatForm_Collision = null!;
    [Field] public Node mSpawnStratPoint = null!, mSpawnEndPoint = null!;

    protected override Vector2 DefaultPosition => mSpawnStratPoint.WorldPosition;

    /// <summary>Shows a ring at the local player's spawn point. Spectators have none.</summary>
    public override void MarkSpawnPoint(Player me)
    {
        AssignSpawnPoints();
        if (dicPos.TryGetValue(me.Id, out var place)) ShowMyRing(place);
    }

    protected override void SetPlayerSpawnList()
    {
        var spots = SpawnPos.Children;
        foreach (var (place, player) in SquidRound.Entered.Index()) dicPos[player.Id] = spots[place % spots.Length].WorldPosition;
    }

    /// <summary>A spawn point for the player's squad. Unused.</summary>
    public Vector2 GetPosAfterDeathInSIL(Player player)
    {
        var spots = (player.IsDevil ? SpawnPosGaurd : SpawnPosPumble).Children;
        int place = Math.Max(0, SquidRound.Entered.FindAll(other => other.IsDevil == player.IsDevil).FindIndex(other => other.Id == player.Id));
        return spots[place % spots.Length].WorldPosition;
    }

    void ShowMyRing(Vector2 place)
    {
        mMyGreenRing.WorldPosition = place + sRingOffset;
        mMyGreenRing.Active = true;
    }

    public void HideMyRing() => mMyGreenRing.Active = false;

    /// <summary>Stops players who have reached the end from walking back onto the bridge.</summary>
    public void EnableEndPlatFormCollision() => EndPlatForm_Collision.Active = true;
}
