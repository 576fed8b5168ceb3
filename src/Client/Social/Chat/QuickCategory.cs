namespace Client;

/// <summary>The card of a topic.</summary>
public sealed class QuickCategory : Component
{
    [Field] Button mCategorybtn = null!;
    [Field] Image imgChatIcon = null!;
    [Field] Label txtMsg = null!;

    public void SetCategory(QuickChaItem item, Action<QuickChaItem> callBack)
    {
        mCategorybtn.Color = Util.GetColorByCode(item.Color);
        txtMsg.Text = QuickChatScreen.TitleOf(item);
        imgChatIcon.Sprite = IconManager.Instance.GetIconSprite(item.Image);
        mCategorybtn.Tapped += () => callBack(item);
    }
}
