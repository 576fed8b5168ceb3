using System.Globalization;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>So much of one currency, written large.</summary>
public sealed class HeapContents : Component
{
    [Field] Label m_gemOfferDescription = null!;
    [Field] Image m_gemIcon = null!;
    [Field] Label mAmount = null!;
    [Field] Label mUnit = null!;

    public void SetGemOfferInfo(OfferPack pack)
    {
        var heap = pack.Rewards[0];
        m_gemOfferDescription.Text = ScriptLocalization.Get(pack.Description);
        m_gemIcon.Sprite = OfferGoods.IconOf(heap.ItemId);
        mAmount.Text = heap.Quantity.ToString("N0", CultureInfo.InvariantCulture);
        mUnit.Text = QZ_UtilityClass.GetRewardDescription(heap.ItemId, heap.Quantity);
    }
}
