/*
 * Puts one chunk of tiles into the row's prepared slots, matched by index, and hides the slots
 * that a short chunk leaves over; tiles beyond the last slot are not shown.
 */
using VelMora.UI;

namespace Client;

/// <summary>One row of packs in the <see cref="StorePopup"/>.</summary>
public sealed class StoreHorizontalRow : BaseCellView
{
    [Field] List<StoreRowDetails> m_storeRowTemplate = [];

    public void SetRowData(StoreTileDetail[] items, string currency, Action<string> onRequireOfTabChangeTo)
    {
        for (int i = 0; i < m_storeRowTemplate.Count; i++)
        {
            m_storeRowTemplate[i].Node.Active = i < items.Length;
            if (i < items.Length) m_storeRowTemplate[i].InitailizeStoreRow(items[i], currency, onRequireOfTabChangeTo);
        }
    }
}
