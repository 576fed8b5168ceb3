namespace Client;

/// <summary>Opens and closes the loading screen of a lobby.</summary>
public sealed class AnimatedLoaderView : Component
{
    [Field] Label? m_loadingTxt;
    [Field] Image? m_bg;

    /// <param name="text">Not shown. Only <see cref="SetText"/> changes the text.</param>
    public void ShowLoading(bool value, string text)
    {
        Node.Active = value;
        if (value) UIManager.Instance.PushLoadingScreen(isScene: true);
        else UIManager.Instance.PopLoadingScreen();
    }

    public void SetBGAlpha(float alpha)
    {
        if (m_bg != null) m_bg.Alpha = alpha;
    }

    public void SetText(string text)
    {
        if (m_loadingTxt != null) m_loadingTxt.Text = text;
    }
}
