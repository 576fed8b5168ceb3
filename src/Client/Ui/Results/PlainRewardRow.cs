namespace Client;

/// <summary>One line of a receipt that tells both: the experience and the gold that something has brought.</summary>
public sealed class PlainRewardRow : Component
{
    [Field] Label m_rowHdr = null!, m_iqValue = null!, m_coinValue = null!;
    [Field] Node m_iqHolder = null!, m_coinHolder = null!;

    /// <summary>What it has not brought leaves no trace.</summary>
    public void SetRowHdrAndValue(string hdrTxt, string iqValue, string coinValue)
    {
        m_rowHdr.Text = hdrTxt;
        (m_iqValue.Text, m_coinValue.Text) = (iqValue, coinValue);
        (m_iqHolder.Active, m_coinHolder.Active) = (iqValue.Length > 0, coinValue.Length > 0);
    }
}
