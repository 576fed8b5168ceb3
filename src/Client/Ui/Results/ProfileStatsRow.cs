namespace Client;

/// <summary>A line of a receipt: what was rewarded, the amount, and the icon of the currency.</summary>
public sealed class ProfileStatsRow : UISkinner
{
    [Look("GameEndStatsScreenSkinnerData.InfoHdrText")] Label m_headerTxt = null!;
    [Look("GameEndStatsScreenSkinnerData.InfoRowText")] Label m_rowValue = null!;
    [Field] Image m_rowIcon = null!;
    [Field] FadeGroup mFade = null!;

    public void SetPlayerProfileStatsRow(string headerTxt, string rowTxt, Sprite? icon, float duration)
    {
        m_headerTxt.Text = headerTxt;
        m_rowValue.Text = rowTxt;
        m_rowIcon.Sprite = icon;
        mFade.FadeTo(1, duration);
    }
}
