namespace Protocol.Rooms;

/// <summary>The votes in a meeting to eject a certain player, or to eject nobody.</summary>
public sealed class PlayerVotingResult
{
    public const string TO_PLAYER_ID = "tpid";
    public const string BY_PLAYERS = "bplys";
    public const string COUNT = "cnt";

    public string ToPlayerId { get; set; } = "";
    public List<string> ByPlayers { get; set; } = [];
    public int Count { get; set; }

    public PlayerVotingResult WithSFS(KeyValues sfsObj)
    {
        ToPlayerId = sfsObj.GetText(TO_PLAYER_ID) ?? "";
        ByPlayers = [.. sfsObj.GetTexts(BY_PLAYERS) ?? []];
        Count = sfsObj.GetInt(COUNT);
        return this;
    }
}
