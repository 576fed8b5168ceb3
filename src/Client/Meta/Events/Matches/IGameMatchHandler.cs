using Api;

namespace Client;

/// <summary>The player's current match, as reported to the backend.</summary>
public interface IGameMatchHandler
{
    void SetMatchDetails(bool isTutorial, string matchId, Dictionary<string, object?>? context);
    Task<VLAPIResponse<StartMatchReply>> SendGameStart();
    Task<GameEndResponse> SendGameEndResults(Dictionary<string, object?>? matchEndStats, bool didQuit, bool isAlive);

    /// <summary>Called with the response if the end of a match had to be sent again because the session was invalid.</summary>
    Action<GameEndResponse>? ResentEndConfirmed { set; }
    int GetCurrentMode();

    /// <summary>The id that the current match has in its room; empty if there is none.</summary>
    string GetCurrentMatchId();

    /// <summary>True once the backend has been asked for the result of the current match.</summary>
    bool IsEndRequested { get; }
    void SetGameMode(int mode);
    void SetEventDetails(string eventId);
    void Reset();
    void AddRoundStat(Dictionary<string, object?> roundStats);
}
