namespace Client;

/// <summary>The spawn points of the honeycomb round. Players without one get a random position between them.</summary>
public sealed class HCSpawnPositionScript : RoundSpots
{
    [Field] Node SpawnPos = null!, SpawnLeftBottomPoint = null!, SpawnTopRightPoint = null!;

    protected override void SetPlayerSpawnList()
    {
        var spots = SpawnPos.Children;
        Vector2 low = SpawnLeftBottomPoint.WorldPosition, high = SpawnTopRightPoint.WorldPosition;
        foreach (var (place, player) in SquidRound.Entered.Index())
            dicPos[player.Id] = place < spots.Length ? spots[place].WorldPosition
                : low + (high - low) * new Vector2(App.Random.NextSingle(), App.Random.NextSingle());
    }
}
