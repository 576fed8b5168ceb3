/*
 * Fills two fixed sets of columns from the lists that QZPlayerProfileInfoManager supplies, one
 * statistic per column.
 */
namespace Client;

/// <summary>Shows the player's statistics as pumble and as devil.</summary>
public sealed class QZPlayerProfileStatsView : Component
{
    [Field] List<QZPlayerProfileStasInfoColumn> mPumbleStats = [], mDevilStats = [];

    public void InitializePlayerStatsInfos()
    {
        Show(mPumbleStats, QZPlayerProfileInfoManager.GetPlayerPumbleStatsInfo());
        Show(mDevilStats, QZPlayerProfileInfoManager.GetPlayerDevilStatsInfo());
    }

    static void Show(List<QZPlayerProfileStasInfoColumn> columns, List<PlayerProfileColumnData> stats)
    {
        // Zip pairs by position and stops at the shorter list: with four columns and three
        // statistics, the fourth column is left as it was.
        foreach (var (column, stat) in columns.Zip(stats)) column.SetData(stat);
    }
}
