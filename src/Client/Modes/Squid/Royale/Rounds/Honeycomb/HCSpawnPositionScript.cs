namespace Client;

/// <summary>The spawn points of the honeycomb round. If there are too few, the remaining players get random positions.</summary>
public sealed class HCSpawnPositionScript : RoundSpots
{
    [Field] Node SpawnPos = null!, SpawnLeftBottomPoint = null!, SpawnTopRightPoint = null!;

    protected override void SetPlayerSpawnList()
    {
        var spots = SpawnPos.Children;
        foreach (var (place, player) in SquidRound.Entered.Index())
            dicPos[player.Id] = place < spots.Length ? spots[place].WorldPosition : RandomPosition();
    }

    Vector2 RandomPosition()
    {
        var low = SpawnLeftBottomPoint.WorldPosition;
        var high = SpawnTopRightPoint.WorldPosition;
        return low + (high - low) * new Vector2(App.Random.NextSingle(), App.Random.NextSingle());
    }
}
