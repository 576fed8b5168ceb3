using Protocol.Rooms;

namespace Client;

/// <summary>Stores the players that the local player has met in the last matches.</summary>
public static class RecentPlayers
{
    const string kStorageKey = "met_players";
    const int kMaxPlayers = 30;

    /// <summary>Ids of the players, those of the last match first.</summary>
    public static string[] Ids => (LocalStorage.Instance.GetString(kStorageKey) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public static void Remember(IEnumerable<IPlayer>? players)
    {
        var met = (players ?? []).Select(player => player.Id).Where(id => id.Length > 0 && !VLSDKManager.IsMe(id));
        LocalStorage.Instance.SetString(kStorageKey, string.Join(' ', met.Concat(Ids).Distinct().Take(kMaxPlayers)));
    }
}
