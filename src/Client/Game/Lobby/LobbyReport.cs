using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Game;

/// <summary>Sends the lobby's analytics.</summary>
public sealed class LobbyReport
{
    public const string kPlace = "Lobby Screen";

    int lobbyJoinTimeStamp = (int)Util.CurrentUTCTimestamp;

    /// <summary>Players who were invited from this lobby, by id; true for those who were added as a friend after the invitation.</summary>
    public Dictionary<string, bool>? friendRequestDict { get; set; }
    public GamePrivacyChange currPrivacyChange { get; set; }

    public static void LogTap(string button) =>
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(button, kPlace,
            QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());

    /// <summary>Logs a step on the way to the first match. Does nothing once the player has finished one.</summary>
    public static void LogStep(string step)
    {
        if (AnalyticsParameterTracking.TotalMatchesEnded == 0) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(step);
    }

    public void RoomEntered()
    {
        lobbyJoinTimeStamp = (int)Util.CurrentUTCTimestamp;
        QZGameAnalyticsDataHandler.Instance.LobbyJoinedTime = lobbyJoinTimeStamp;
        QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = false;
    }

    /// <summary>Not called at present, since actor-component rooms raise no <see cref="PlayerJoinedEvent"/>.</summary>
    public void OnPlayerJoined(string playerId)
    {
        if (friendRequestDict?.ContainsKey(playerId) == true) friendRequestDict[playerId] = true;
    }

    public void SendGameCreatedEvent()
    {
        var game = GameManager.GetInstance();
        QZGameAnalyticsDataHandler.Instance.SetPrivacyChange((int)currPrivacyChange);
        GameAnalyticsEventTracker.Instance.LogGameCreatedEvent(new()
        {
            ["allPlayers"] = game.GameData.GetAllGamePlayersInclGameEnd()?.Count ?? 0,
            ["preMatchWaitTime"] = Util.CurrentUTCTimestamp - lobbyJoinTimeStamp,
            ["matchID"] = game.GameData.GetMatchId(),
            ["matchPrivacy"] = game.IsPublic() ? "Public" : "Private",
            ["privacySwitch"] = currPrivacyChange.ToString(),
            ["lobbyLock"] = game.GameData.GetLockRoom() ? "Lock" : "Unlock",
            ["gameSentCount"] = friendRequestDict?.Count ?? 0,
            ["gameAcceptedCount"] = friendRequestDict?.Count(friend => friend.Value) ?? 0,
        });
    }
}
