using System.Globalization;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>Shows the contents of an offer that consists of a single amount, such as gems.</summary>
public sealed class HeapContents : Component
{
    [Field] Label m_gemOfferDescription = null!;
    [Field] Image m_gemIcon = null!;
    [Field] Label mAmount = null!;
    [Field] Label mUnit = null!;

    public void SetGemOfferInfo(OfferPack pack)
    {
        var reward = pack.Rewards[0];
        m_gemOfferDescription.Text = ScriptLocalization.Get(pack.Description);
        m_gemIcon.Sprite = OfferGoods.IconOf(reward.ItemId);
        mAmount.Text = reward.Quantity.ToString("N0", CultureInfo.InvariantCulture);
        mUnit.Text = QZ_UtilityClass.GetRewardDescription(reward.ItemId, reward.Quantity);
    }
}
