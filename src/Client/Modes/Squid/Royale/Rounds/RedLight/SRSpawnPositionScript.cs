namespace Client;

/// <summary>The spawn points of the doll round: a column with the local player near the middle.</summary>
public sealed class SRSpawnPositionScript : RoundSpots
{
    [Field] Node SpawnTopPoint = null!, SpawnBottomPoint = null!;
    [Field] public Node StartLine = null!, EndLine = null!, EndPlayerPosX = null!;

    protected override Vector2 DefaultPosition => SpawnBottomPoint.WorldPosition;

    protected override void SetPlayerSpawnList()
    {
        var players = SquidRound.Entered;
        var top = SpawnTopPoint.WorldPosition;
        var bottom = SpawnBottomPoint.WorldPosition;
        // The number of places is odd, so that one of them is in the middle.
        bool isCountEven = players.Count % 2 == 0;
        int places = isCountEven ? players.Count + 1 : players.Count;
        float spacing = (top.Y - bottom.Y) / (places + 1);

        // Places are counted from 1 at the bottom. The local player gets the one just below the middle.
        int myPlace = places / 2;
        var me = players.Find(player => player.IsMe);
        if (me != null) dicPos[me.Id] = PositionOf(myPlace);

        var others = players.Where(player => !player.IsMe);
        var freePlaces = Enumerable.Range(1, places).Where(place => me == null || place != myPlace);
        foreach (var (player, place) in others.Zip(freePlaces)) dicPos[player.Id] = PositionOf(place);

        Vector2 PositionOf(int place) => new(top.X, bottom.Y + spacing * place);
    }
}
