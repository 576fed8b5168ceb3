namespace Client;

/// <summary>Everybody has a doily of his own; whoever finds none stands between them.</summary>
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
