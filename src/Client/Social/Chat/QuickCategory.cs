/*
 * Fills a topic's card and hands the topic to the callback when the card is tapped.
 */
namespace Client;

/// <summary>Card for a topic of the quick chat.</summary>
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
        // Adds a handler without removing earlier ones, so call this once per card.
        mCategorybtn.Tapped += () => callBack(item);
    }
}
