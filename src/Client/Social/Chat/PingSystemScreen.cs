/*
 * Builds the ping buttons when the screen is pushed, sends the ping that is tapped, then shrinks
 * the menu and closes it. A tap and the back key both end in Hide, and mIsClosing lets only the
 * first of them through.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Menu with a button for each ping that the player can send to the squad.</summary>
public sealed class PingSystemScreen : PopUp
{
    const float kCloseTime = 0.3f, kClosedScale = 0.01f;

    [Field] Template pfb_ChatBubble = null!;
    [Field] Node m_Content = null!;

    /// <summary>Vertical position of the menu while the minimap is folded.</summary>
    [Field] float mFoldedPlace;

    bool mIsClosing;

    public static void Open(bool isMinimapUnfolded) =>
        UIManager.Instance.QueuePush(ScreenId.PingSystemScreenId, new() { ["open"] = isMinimapUnfolded });

    public override void OnPush(Data data)
    {
        PushFinished();
        // Moves the menu only if "open" was passed as false; without that value it keeps its place
        // from the layout.
        if (data.TryGet<bool>("open", out bool isMinimapUnfolded) && !isMinimapUnfolded)
            m_Content.Rect!.Position = m_Content.Rect.Position with { Y = mFoldedPlace };
        InitChatList();
        QZ_AndroidBackKeyManager.AddState(new(mButton: null, Node, mGoBack: Hide));
    }

    public override void OnPop() => PopFinished();

    void InitChatList()
    {
        foreach (var item in PingChatManager.GetInstance().Items)
        {
            var button = pfb_ChatBubble.Make(m_Content);
            button.Name = item.Id;
            button.Get<PingItemScript>()!.SetChat(item, SelectChat);
        }
    }

    void SelectChat(PingItemScript button, PingChatItem item)
    {
        // A tap during the closing animation would otherwise send a second ping.
        if (mIsClosing) return;
        // Goes out without a position, even if the ping's MarksLocation is true.
        GameManager.GetInstance().SFS.SendPingChat(item, PingMessage.NoPosition);
        button.SetColorOfBG();
        Hide();
    }

    void Hide()
    {
        if (mIsClosing) return;
        mIsClosing = true;
        UIManager.Instance.CloseAfter(this, m_Content.ScaleTo(kClosedScale, kClosedScale, kCloseTime));
    }
}
