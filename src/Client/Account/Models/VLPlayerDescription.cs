/*
 * Turns a fact from the backend into typed details. The constructor parses the JSON once and fills
 * either the mutual friends or the match details, depending on the type; otherwise both stay null.
 * Setting Type or JsonData later doesn't parse again.
 */
using System.Globalization;
using Api;
using Protocol;

namespace Client;

/// <summary>One fact about another player: friends in common, or a game played together.</summary>
public struct VLPlayerDescription
{
    const int kMutualFriends = 100;
    const int kGamePlayed = 200;

    public VLPlayerDescription(PlayerDescription description)
    {
        Type = description.Type;
        JsonData = description.JsonData;
        // Text that isn't a JSON object counts as an empty one, so neither detail is filled.
        var data = Json.ReadObject(JsonData) ?? [];
        if (Type == kMutualFriends && data.GetValueOrDefault("mutual") is List<object?> friends)
            MutualFriendList = [.. friends.OfType<Dictionary<string, object?>>().Select(friend => new VLMutualFriendContext(kMutualFriends, friend))];
        if (Type == kGamePlayed && data.GetValueOrDefault("gid") is string { Length: > 0 } game)
        {
            // A missing time becomes 0.
            var playedAt = Convert.ToInt64(data.GetValueOrDefault("ts") ?? 0L, CultureInfo.InvariantCulture);
            MatchDetails = new VLGamePlayedContext(Type, game, playedAt);
        }
    }

    public int Type { get; set; }
    public string JsonData { get; set; }
    public VLGamePlayedContext? MatchDetails { get; set; }
    public List<VLMutualFriendContext>? MutualFriendList { get; set; }
}
