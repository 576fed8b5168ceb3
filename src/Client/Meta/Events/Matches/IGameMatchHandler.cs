using Api;

namespace Client;

/// <summary>The match that the player is in, as it is reported to the backend.</summary>
public interface IGameMatchHandler
{
    void SetMatchDetails(bool isTutorial, string matchId, Dictionary<string, object?>? context);
    Task<VLAPIResponse<StartMatchReply>> SendGameStart();
    Task<GameEndResponse> SendGameEndResults(Dictionary<string, object?>? matchEndStats, bool didQuit, bool isAlive);

    /// <summary>An end that met an invalid session is sent once more; this hears how that went.</summary>
    Action<GameEndResponse>? EndedLater { set; }
    int GetCurrentMode();

    /// <summary>The room's name for it; empty between two matches.</summary>
    string GetCurrentMatchId();

    /// <summary>The accounts have been asked how this match ended.</summary>
    bool IsEndAsked { get; }
    void SetGameMode(int mode);
    void SetEventDetails(string eventId);
    void Reset();
    void AddRoundStat(Dictionary<string, object?> roundStats);
}
