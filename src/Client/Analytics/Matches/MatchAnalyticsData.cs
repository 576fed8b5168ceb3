using System.Globalization;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Data about a match, which is converted to the parameters of the events for its start, its rounds and its end.</summary>
public record struct MatchAnalyticsData
{
    public const string SPECTATOR_KEY = "isspectator";
    public const string kPingKey = "avgPingRate";

    /// <summary>Number of players who haven't been eliminated, and how many of them are bots.</summary>
    public int totalPlayerCount, botCount;
    /// <summary>Seconds that the player has waited in the lobby.</summary>
    public int waitTime;
    public GameMode mode;
    public string? matchId;
    public string? matchSessionId;
    public string? matchType;
    public string? matchResult;
    public string? matchPrivacy;
    public int friendCount;
    public int friendOnlineCount;
    public int voiceSetting;
    public string? ostraEventId;
    public string? ostraEventBucketId;
    public QZPlayerMatchLeaveReason disconnectedReason;
    public QZPlayerDeathReason deathReason;
    public string? uiName;
    /// <summary>Duration of the match, in seconds.</summary>
    public float matchDuration;
    public bool isSpectator;
    /// <summary>The player's league, the map and the average ping. Of these, <see cref="GetMatchEndDictionary"/> only uses the ping.</summary>
    public Dictionary<string, object?>? CustomData;

    /// <param name="customData">Further parameters of this event. <see cref="CustomData"/> replaces those with the same keys.</param>
    public readonly Dictionary<string, object?> GetMatchStartDictionary(Dictionary<string, object?>? customData)
    {
        var parameters = MatchParameters().AddAll(PlayerParameters());
        parameters["preMatchWaitTime"] = waitTime;
        parameters["matchMode"] = mode.ToString();
        return parameters.AddAll(customData).AddAll(CustomData);
    }

    public readonly Dictionary<string, object?> GetMatchRoundDictionary(Dictionary<string, object?>? customData, bool isSummaryEvent)
    {
        var parameters = MatchParameters();
        if (isSummaryEvent) parameters.AddAll(ResultParameters());
        return parameters.AddAll(customData);
    }

    /// <summary>Parameters for the end of the match. A duration in <paramref name="additionalData"/> replaces <see cref="matchDuration"/>.</summary>
    public readonly Dictionary<string, object?> GetMatchEndDictionary(Dictionary<string, object?> additionalData)
    {
        var parameters = MatchParameters().AddAll(PlayerParameters()).AddAll(ResultParameters()).AddText("uiName", uiName);
        parameters["disconnectedReason"] = QZGameAnalyticsDataHandler.GetMatchLeaveReson(disconnectedReason);
        parameters["matchDuration"] = matchDuration;
        parameters.AddAll(additionalData);
        if (CustomData?.GetValueOrDefault(kPingKey) is { } ping) parameters[kPingKey] = ping;
        return parameters;
    }

    readonly Dictionary<string, object?> MatchParameters()
    {
        var parameters = new Dictionary<string, object?>
        {
            ["allPlayers"] = totalPlayerCount,
            ["matchID"] = matchId,
            ["matchType"] = matchType,
        }.AddText("matchSessionId", matchSessionId);
        if (!string.IsNullOrEmpty(ostraEventId))
        {
            parameters["ostraEventId"] = ostraEventId;
            parameters["ostraEventBucketId"] = ostraEventBucketId;
        }
        return parameters;
    }

    readonly Dictionary<string, object?> PlayerParameters() => new()
    {
        ["botPlayers"] = botCount,
        ["matchPrivacy"] = matchPrivacy,
        ["friendCount"] = friendCount,
        ["friendOnlineCount"] = friendOnlineCount,
        ["voiceSetting"] = voiceSetting.ToString(CultureInfo.InvariantCulture),
    };

    readonly Dictionary<string, object?> ResultParameters() =>
        new Dictionary<string, object?> { ["matchResult"] = matchResult }.AddText("deathReason", QZGameAnalyticsDataHandler.GetDeathReason(deathReason));
}
