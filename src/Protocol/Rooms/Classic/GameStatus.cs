/*
 * Numbers the phases of a classic room from 0 in order of declaration, so inserting one in the
 * middle renumbers those after it.
 */
namespace Protocol.Rooms;

/// <summary>Status of a classic room.</summary>
public enum GameStatus : byte
{
    NONE,
    LOBBY,
    STARTING_MATCH,
    MATCH_INIT,
    IN_PROGRESS,
    MEETING_DISCUSSION,
    MEETING_VOTING,
    MEETING_VOTING_RESULTS,
    MEETING_EJECTION,
    GAME_END,
    REPLAY_LOBBY,
    READY_TO_GO,
    IN_PROGRESS_RESULT,
    IN_PROGRESS_CUTSCENE,
    IN_ISLAND,
    IN_ISLAND_INT,
}
