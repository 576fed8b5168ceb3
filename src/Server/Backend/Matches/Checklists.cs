using System.Text.Json;
using Protocol;

namespace Server;

/// <summary>
/// Checks whether a player has done everything on an event's checklist, which lets them in before the event begins. The client shows the same list, but the
/// server counts for itself.
/// </summary>
public sealed class Checklists(GameContent content, Catalogue catalogue)
{
    /// <summary>Follows the event's id in the key of the popup with its checklist, as in "EVT-NIGHT_1".</summary>
    const string kPopupSuffix = "_1";

    readonly JsonElement _popups = content.Config("jsons/gamesettings").GetProperty("gamesettings")[0].GetProperty("evt_popup");

    /// <summary>Whether the player has done everything on the event's list; false if it has none.</summary>
    public bool IsDone(PlayerCall call, GameRecord game, string eventId)
    {
        if (!_popups.TryGetProperty(eventId + kPopupSuffix, out var popup))
            return false;
        var parts = popup.GetProperty("eval").GetProperty("cnd").EnumerateArray();
        return parts.SelectMany(part => part.GetProperty("&&").EnumerateArray()).All(condition => IsMet(call, game, condition));
    }

    bool IsMet(PlayerCall call, GameRecord game, JsonElement condition) =>
        condition.GetProperty("op").GetString() == ">="
        && Count(call, game, condition.GetProperty("k").GetString()) >= condition.GetProperty("v").GetInt32();

    long Count(PlayerCall call, GameRecord game, string? what) => what switch
    {
        "totalMatchPlayed" => game.Statistic(PlayerStatistics.MATCHES),
        "upropCurrentHeroCount" => game.Unlocked.Count(id => catalogue.Find(id) is { Kind: "hero" }),
        "uPropTotalFriendCount" => Friendships.Of(call.Store, call.Account.Id).Count,
        _ => 0,
    };
}
