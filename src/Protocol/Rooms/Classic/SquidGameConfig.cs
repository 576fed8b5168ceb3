/*
 * Describes one game of a match as a full snapshot: WithSFS assigns each property whether or not
 * its key came, so nothing from an earlier message is kept.
 */
namespace Protocol.Rooms;

/// <summary>A game of a match in the Playground or on the island. The server doesn't send the times.</summary>
public sealed class SquidGameConfig
{
    public const string TYPE = "tp";
    public const string TOTAL_WINNERS = "tw";
    public const string REVEAL_TIME = "rt";
    public const string GAME_TIME = "gt";
    public const string END_TIME = "et";
    public const string SQUAD_WINS = "sqw";

    public SquidGameType Type { get; set; }
    public int TotalWinners { get; set; }
    public long RevealTimeInMS { get; set; }
    public long GameTimeInMS { get; set; }
    public long EndTimeInMS { get; set; }
    public int SquadWinsNeeded { get; set; }

    public SquidGameConfig WithSFS(KeyValues sfsObj)
    {
        Type = (SquidGameType)sfsObj.GetByte(TYPE);
        TotalWinners = sfsObj.GetInt(TOTAL_WINNERS);
        // The three times are overwritten even if their keys are missing, so values filled in
        // locally must be set after this call.
        RevealTimeInMS = sfsObj.GetLong(REVEAL_TIME);
        GameTimeInMS = sfsObj.GetLong(GAME_TIME);
        EndTimeInMS = sfsObj.GetLong(END_TIME);
        SquadWinsNeeded = sfsObj.GetInt(SQUAD_WINS);
        return this;
    }
}
