namespace Client;

/// <summary>Base class for grids of cards, of which one can be selected.</summary>
public abstract class CardGridConfig
{
    public PoolableGridView m_cardGridView = null!;
    public int numCellsPerRow = 2;
    public Node? m_loader;
    public ToggleGroup? m_toggleGroup;
    public int cellHeight = 500;

    CardViewRowData[]? data;

    public Data[]? GetData() => data;

    /// <summary>Height of a row. If there are only few rows, they are stretched to fill the list.</summary>
    public int GetCellViewSize()
    {
        var list = m_cardGridView.Node.Get<ScrollList>()!;
        int rows = Math.Max(1, m_cardGridView.GetNumberOfCells(list));
        int visibleHeight = (int)(list.ViewSize - list.Padding.Top);
        return Math.Max(cellHeight, visibleHeight / rows);
    }

    /// <summary>Fills the cell with its card. The grid ignores the result.</summary>
    public bool SetCellView(PoolableGridCellView cell)
    {
        if (data?.ElementAtOrDefault(cell.dataIndex) is not { } row) return false;
        row.CardData.isSelected = IsSelected(row.CardData);
        cell.Node.GetBelow<QZLobbyModeSelectorCard>()?.InitializeCard(row.CardData);
        return false;
    }

    protected abstract bool IsSelected(CardViewArgs card);

    protected void ShowLoader(bool value) => m_loader?.Active = value;

    protected void ShowCards(IEnumerable<CardViewArgs> cards, Action<string> onCardClick)
    {
        data = [.. cards.Select(ToRow)];
        m_cardGridView.Init(numCellsPerRow, GetData, GetCellViewSize, SetCellView);
        ShowLoader(false);

        CardViewRowData ToRow(CardViewArgs card) => new()
        {
            CardData = card with { onCardClick = onCardClick, toggleGroup = m_toggleGroup, shouldRemoveMask = true },
        };
    }
}
