namespace Client;

/// <summary>The grid of player cards after a match.</summary>
public sealed class GameEndStatsScrollView : Component
{
    const int kRowHeight = 140;

    [Field] PoolableGridView m_poolableGridView = null!;
    [Field] int numCellsPerRow = 2;
    /// <summary>If set, chooses the number of columns by the number of cards.</summary>
    [Field] TicketRack? mRack;

    public void InitializeGameEndStatsWithScrollView(Data[] data) =>
        m_poolableGridView.Init(mRack?.Fit(data.Length) ?? numCellsPerRow, () => data, () => kRowHeight, Fill);

    static bool Fill(PoolableGridCellView cell)
    {
        if (cell is not PlayerStatsCard card || cell.GetData() is not PlayerStatsDetails details) return false;
        card.InitializePlayerCard(details);
        return true;
    }
}
