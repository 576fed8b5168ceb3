using System.Text.Json;
using Protocol;

namespace Server;

/// <summary>What somebody must have done to enter an event before it begins: the very list that his game shows him, counted here.</summary>
public sealed class Checklists(GameContent content, Catalogue catalogue)
{
    const string kEarlyAccess = "_1";

    readonly JsonElement _popups = content.Config("jsons/gamesettings").GetProperty("gamesettings")[0].GetProperty("evt_popup");

    /// <summary>False also for an event without a list.</summary>
    public bool IsDone(PlayerCall call, GameRecord game, string eventId) =>
        _popups.TryGetProperty(eventId + kEarlyAccess, out var popup)
        && popup.GetProperty("eval").GetProperty("cnd").EnumerateArray().SelectMany(part => part.GetProperty("&&").EnumerateArray())
            .All(condition => condition.GetProperty("op").GetString() == ">="
                && Count(call, game, condition.GetProperty("k").GetString()) >= condition.GetProperty("v").GetInt32());

    long Count(PlayerCall call, GameRecord game, string? what) => what switch
    {
        "totalMatchPlayed" => game.Statistic(PlayerStatistics.MATCHES),
        "upropCurrentHeroCount" => game.Unlocked.Count(id => catalogue.Find(id) is { Kind: "hero" }),
        "uPropTotalFriendCount" => Friendships.Of(call.Store, call.Account.Id).Count,
        _ => 0,
    };
}
