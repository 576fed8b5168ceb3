namespace Engine;

/// <summary>Provides the rows of a <see cref="ScrollList"/>: their number, their sizes and their content.</summary>
public interface IListSource
{
    int GetNumberOfCells(ScrollList list);
    float GetCellViewSize(ScrollList list, int dataIndex);

    /// <summary>
    /// Returns the cell for an entry. Takes it from <see cref="ScrollList.GetCell"/> and sets all of its content, since the cell may have shown another entry.
    /// </summary>
    /// <param name="cellIndex">Always the same as <paramref name="dataIndex"/>.</param>
    Cell GetCellView(ScrollList list, int dataIndex, int cellIndex);
}
