/*
 * Keeps the rows and callbacks that Init receives, then has the subclass display them through
 * LoadUI. Subclasses use WidthOf and Fill for their cells, and a tap on a cell comes back through
 * OnCrateTap to the callback given to Init.
 */
namespace Quorrels.UI;

/// <summary>Base class for rows of crate slots. Reports taps on a slot.</summary>
public abstract class CrateListView : Component
{
    [Field] bool m_isSlotInteractable = true;
    [Field] float m_widthForCanClaimState = 200;
    [Field] float m_widthForNormalState = 180;
    [Field] protected Template m_rowCellViewTemplate = null!;

    protected List<CrateRowData> data = [];
    Action<CrateRowItem>? onSlotTap;
    Action? onTimerEnd;
    bool hideInfo;

    /// <param name="hideInfo">True to show only the images and to ignore taps.</param>
    public virtual void Init(List<CrateRowData> rowData, Action? onTimerEnd, Action<CrateRowItem>? onSlotTap, bool hideInfo)
    {
        data = rowData;
        this.onTimerEnd = onTimerEnd;
        this.onSlotTap = onSlotTap;
        this.hideInfo = hideInfo;
        // Comes last, because WidthOf and Fill read the fields set above.
        LoadUI();
    }

    public virtual Node? GetSlotItem(int index) => null;

    protected abstract void LoadUI();

    /// <summary>
    /// An empty slot has no crate to claim, so it gets the normal width.
    /// </summary>
    protected float WidthOf(CrateRowData row) => row.Crate is { CanClaim: true } ? m_widthForCanClaimState : m_widthForNormalState;

    protected void Fill(CrateRowItem cell, CrateRowData row) => cell.Initialize(row, onTimerEnd, OnCrateTap, hideInfo);

    void OnCrateTap(CrateRowItem rowItem)
    {
        // Checked at each tap, since cells get this method instead of the callback itself.
        if (m_isSlotInteractable) onSlotTap?.Invoke(rowItem);
    }
}
