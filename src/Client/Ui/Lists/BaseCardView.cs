/*
 * Fills a card in one call: the SetData with three parameters clears the cell, stores the data
 * and, if that is a BaseCardData, passes its texts and image address to the setters. The labels
 * and the picture are optional, and a setter whose target isn't assigned does nothing.
 */
namespace Client;

/// <summary>A cell with two lines of text and an image.</summary>
public class BaseCardView : BaseCellView
{
    [Field] protected DownloablePicView? m_downloadableIcon;
    [Field] protected Label? m_headingTxt;
    [Field] protected Label? m_subheadingTxt;

    public int maxDataCount { get; private set; }

    public virtual void SetData(Data data, int dataIndex, int maxCount)
    {
        maxDataCount = maxCount;
        // Has to come before the data is stored, since resetting also sets the stored data to
        // null.
        ResetCell();
        SetData(data);
        if (data is not BaseCardData card) return;
        SetHeading(card.RowText);
        SetSubHeading(card.SubText);
        SetThumbnail(card.Icon, $"img_{card.Icon}");
    }

    public void ResetCell()
    {
        SetData(null);
        m_downloadableIcon?.Reset();
    }

    public void SetHeading(string text)
    {
        if (m_headingTxt != null) m_headingTxt.Text = text;
    }

    public void SetSubHeading(string text)
    {
        if (m_subheadingTxt != null) m_subheadingTxt.Text = text;
    }

    public void SetThumbnail(string thumbnailUrl, string fileName)
    {
        // An empty address starts no download, so during SetData the picture stays as ResetCell
        // left it.
        if (thumbnailUrl != "") m_downloadableIcon?.Init(thumbnailUrl, fileName);
    }

    public void ShowThumbnalIcon(bool show)
    {
        if (m_downloadableIcon != null) m_downloadableIcon.Node.Active = show;
    }
}
