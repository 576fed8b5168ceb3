using Protocol.Rooms;

namespace Client;

/// <summary>The column on which everybody waits for the doll; I stand in its middle.</summary>
public sealed class SRSpawnPositionScript : Component
{
    [Field] Node SpawnTopPoint = null!, SpawnBottomPoint = null!;
    [Field] public Node StartLine = null!, EndLine = null!, EndPlayerPosX = null!;

    Dictionary<string, Vector2> dicPos = [];

    public Vector2 GetSpawnPos(Player player, List<Player> players)
    {
        if (dicPos.Count == 0) dicPos = MakeTable(players);
        return dicPos.GetValueOrDefault(player.Id, SpawnBottomPoint.WorldPosition);
    }

    Dictionary<string, Vector2> MakeTable(List<Player> players)
    {
        var table = new Dictionary<string, Vector2>();
        Vector2 top = SpawnTopPoint.WorldPosition, bottom = SpawnBottomPoint.WorldPosition;
        int places = players.Count | 1;
        float spacing = (top.Y - bottom.Y) / (places + 1);
        int middle = places / 2;
        bool amIThere = players.Exists(player => player.IsMe);
        int slot = 0;
        foreach (var player in players)
        {
            if (!player.IsMe && ++slot == middle && amIThere) slot++;
            table[player.Id] = new(top.X, bottom.Y + spacing * (player.IsMe ? middle : slot));
        }
        return table;
    }
}
