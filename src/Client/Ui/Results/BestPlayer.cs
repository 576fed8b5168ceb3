using Protocol.Rooms;

namespace Client;

/// <summary>Tells in a word why the room calls somebody its best: the number on his drum may be smaller than another one.</summary>
static class BestPlayer
{
    public static string WhyBest(Actor best)
    {
        var all = GameManager.GetInstance().GameData.State.Players().Select(player => player.GetPlayerStats()).OfType<PlayerStats>().ToArray();
        return ScriptLocalization.Get(Leads(stats => stats.totalKill) ? "MOST KILLS" : Leads(stats => stats.totalAssist) ? "MOST ASSISTS" : "BEST ALL-ROUNDER");

        bool Leads(Func<PlayerStats, int> count) =>
            best.GetPlayerStats() is { } his && count(his) > 0 && all.All(other => count(other) <= count(his));
    }
}
