using Client;

namespace Quorrels.UI;

/// <summary>One slot in a row of crates. Without a crate it is shown as free.</summary>
public sealed class CrateRowData : RowData
{
    public IBattleCaseSlot? Crate;
    public int slotIndex;
}
