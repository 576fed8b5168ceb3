namespace Client;

/// <summary>A line of a receipt with the experience and the gold that were earned for the same thing.</summary>
public sealed class PlainRewardRow : Component
{
    [Field] Label m_rowHdr = null!, m_iqValue = null!, m_coinValue = null!;
    [Field] Node m_iqHolder = null!, m_coinHolder = null!;

    /// <summary>Fills the line. Empty values are hidden together with their icons.</summary>
    public void SetRowHdrAndValue(string hdrTxt, string iqValue, string coinValue)
    {
        m_rowHdr.Text = hdrTxt;
        m_iqValue.Text = iqValue;
        m_coinValue.Text = coinValue;
        m_iqHolder.Active = iqValue.Length > 0;
        m_coinHolder.Active = coinValue.Length > 0;
    }
}
