namespace Client;

/// <summary>The page of a tab.</summary>
public sealed class TabScreenView : Component
{
    [Field] Label? m_ScreenHeadingTxt;

    public void SetHeading(string text)
    {
        if (m_ScreenHeadingTxt != null) m_ScreenHeadingTxt.Text = text;
    }
}
