namespace Protocol.Rooms;

/// <summary>State of the maze race: its status, the players who take part, and the one who was ejected or released by the last race.</summary>
public sealed class MazeState
{
    public const string MAZE_INDEX = "mix";
    public const string PLAYER_ID = "pid";
    public const string FOR_PLAYERS = "fply";
    public const string STATUS = "sts";

    public int MazeIndex { get; set; }
    public string PlayerId { get; set; } = "";
    public List<string>? ForPlayers { get; set; }
    public MazeStatus MazeStatus { get; set; }

    /// <summary>Whether the player takes part in the race.</summary>
    public bool Has(string? playerId) => playerId != null && ForPlayers?.Contains(playerId) == true;

    public MazeState WithSFS(KeyValues sfsObj)
    {
        MazeIndex = sfsObj.GetInt(MAZE_INDEX);
        PlayerId = sfsObj.GetText(PLAYER_ID) ?? "";
        if (sfsObj.GetTexts(FOR_PLAYERS) is { } players) ForPlayers = [.. players];
        MazeStatus = (MazeStatus)sfsObj.GetByte(STATUS);
        return this;
    }
}
