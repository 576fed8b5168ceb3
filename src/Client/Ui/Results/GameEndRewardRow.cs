using System.Globalization;

namespace Client;

/// <summary>One line of the receipt.</summary>
public sealed class GameEndRewardRow : Component
{
    [Field] Label m_rowHdr = null!;
    [Field] Label mValue = null!;
    [Field] Image mIcon = null!;

    public void SetRowHdrAndValue(string hdrTxt, int value, Sprite? icon)
    {
        m_rowHdr.Text = Util.ToTitleCaseMultipleWords(hdrTxt);
        mValue.Text = value.ToString(CultureInfo.InvariantCulture);
        mIcon.Sprite = icon;
    }
}
