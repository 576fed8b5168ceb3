using Client;

namespace Quorrels.UI;

/// <summary>One slot in a row of crates. If <see cref="Crate"/> is null, the slot is shown as empty.</summary>
public sealed class CrateRowData : RowData
{
    public IBattleCaseSlot? Crate;
    public int slotIndex;
}
