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
        int places = players.Count | 1; // Rounded up to an odd number.
        float spacing = (top.Y - bottom.Y) / (places + 1);
        // Places are counted from 1 at the bottom, so this is the one below the exact middle.
        int middle = places / 2;
        bool amIThere = players.Exists(player => player.IsMe);
        int slot = 0;
        foreach (var player in players)
        {
            if (player.IsMe)
            {
                dicPos[player.Id] = new(top.X, bottom.Y + spacing * middle);
                continue;
            }
            slot++;
            // The middle is kept free for the local player.
            if (slot == middle && amIThere) slot++;
            dicPos[player.Id] = new(top.X, bottom.Y + spacing * slot);
        }
    }
}
