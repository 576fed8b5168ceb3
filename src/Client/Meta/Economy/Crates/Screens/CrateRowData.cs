using Client;

namespace Quorrels.UI;

/// <summary>One place of the row; without a crate it is drawn free.</summary>
public sealed class CrateRowData : RowData
{
    public IBattleCaseSlot? Crate;
    public int slotIndex;
}
