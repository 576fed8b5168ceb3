using System.Globalization;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>What is known about a match, and how its start, its rounds and its end tell it.</summary>
public record struct MatchAnalyticsData
{
    public const string SPECTATOR_KEY = "isspectator";
    public const string kPingKey = "avgPingRate";

    public int totalPlayerCount;
    public int botCount;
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
    public float matchDuration;
    public bool isSpectator;
    public Dictionary<string, object?>? CustomData;

    public readonly Dictionary<string, object?> GetMatchStartDictionary(Dictionary<string, object?>? customData) =>
        Match().WithAll(Company()).WithAll(new() { ["preMatchWaitTime"] = waitTime, ["matchMode"] = mode.ToString() }).WithAll(customData).WithAll(CustomData);

    public readonly Dictionary<string, object?> GetMatchRoundDictionary(Dictionary<string, object?>? customData, bool isSummaryEvent) =>
        Match().WithAll(isSummaryEvent ? Outcome() : null).WithAll(customData);

    /// <summary>A duration among the additional values wins over the record's.</summary>
    public readonly Dictionary<string, object?> GetMatchEndDictionary(Dictionary<string, object?>? additionalData)
    {
        var told = Match().WithAll(Company()).WithAll(Outcome()).WithText("uiName", uiName);
        told["disconnectedReason"] = QZGameAnalyticsDataHandler.GetMatchLeaveReson(disconnectedReason);
        if (additionalData != null) told["matchDuration"] = matchDuration;
        told.WithAll(additionalData);
        if (CustomData?.GetValueOrDefault(kPingKey) is { } ping) told[kPingKey] = ping;
        return told;
    }

    readonly Dictionary<string, object?> Match()
    {
        var told = new Dictionary<string, object?>
        {
            ["allPlayers"] = totalPlayerCount,
            ["matchID"] = matchId,
            ["matchType"] = matchType,
        }.WithText("matchSessionId", matchSessionId);
        return string.IsNullOrEmpty(ostraEventId) ? told : told.WithAll(new() { ["ostraEventId"] = ostraEventId, ["ostraEventBucketId"] = ostraEventBucketId });
    }

    readonly Dictionary<string, object?> Company() => new()
    {
        ["botPlayers"] = botCount,
        ["matchPrivacy"] = matchPrivacy,
        ["friendCount"] = friendCount,
        ["friendOnlineCount"] = friendOnlineCount,
        ["voiceSetting"] = voiceSetting.ToString(CultureInfo.InvariantCulture),
    };

    readonly Dictionary<string, object?> Outcome() =>
        new Dictionary<string, object?> { ["matchResult"] = matchResult }.WithText("deathReason", QZGameAnalyticsDataHandler.GetDeathReason(deathReason));
}
