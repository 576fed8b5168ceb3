using Protocol.Rooms;

namespace Client;

/// <summary>Says why the server chose a player as the best of the match. Others may have more kills, since other deeds, such as assists, count too.</summary>
static class BestPlayer
{
    public static string WhyBest(Actor best)
    {
        var all = GameManager.GetInstance().GameData.State.Players().Select(player => player.GetPlayerStats()).OfType<PlayerStats>().ToArray();
        if (Leads(stats => stats.totalKill)) return ScriptLocalization.Get("MOST KILLS");
        if (Leads(stats => stats.totalAssist)) return ScriptLocalization.Get("MOST ASSISTS");
        return ScriptLocalization.Get("BEST ALL-ROUNDER");

        bool Leads(Func<PlayerStats, int> count) =>
            best.GetPlayerStats() is { } bestStats && count(bestStats) > 0 && all.All(other => count(other) <= count(bestStats));
    }
}
