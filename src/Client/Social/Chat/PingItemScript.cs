namespace Client;

/// <summary>A button of the ping menu. Lights up when the ping is sent.</summary>
public sealed class PingItemScript : Component
{
    const float kHighlightTime = 0.3f;

    [Field] Button btn = null!;
    [Field] Image mSign = null!;
    [Field] Label mWords = null!;

    public void SetChat(PingChatItem quickChatItem, Action<PingItemScript, PingChatItem> action)
    {
        mSign.Sprite = IconManager.Instance.GetIconSprite(quickChatItem.ImageName);
        mWords.Term = quickChatItem.Description;
        btn.Tapped += () => action(this, quickChatItem);
    }

    /// <summary>Lights up the button for a moment.</summary>
    public void SetColorOfBG()
    {
        btn.Style = "primary";
        Schedule(() => btn.Style = "quiet", kHighlightTime);
    }
}
