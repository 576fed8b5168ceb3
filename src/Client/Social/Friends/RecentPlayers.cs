using Protocol.Rooms;

namespace Client;

/// <summary>Remembers with whom the player was in his last matches.</summary>
public static class RecentPlayers
{
    const string kMet = "met_players";
    const int kKept = 30;

    /// <summary>The last match first.</summary>
    public static string[] Ids => (LocalStorage.Instance.GetString(kMet) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public static void Remember(IEnumerable<IPlayer>? players)
    {
        var met = (players ?? []).Select(player => player.Id).Where(id => id.Length > 0 && !VLSDKManager.IsMe(id));
        LocalStorage.Instance.SetString(kMet, string.Join(' ', met.Concat(Ids).Distinct().Take(kKept)));
    }
}
