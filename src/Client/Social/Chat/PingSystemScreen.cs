namespace Client;

/// <summary>The calls that I can send to my squad, one button each.</summary>
public sealed class PingSystemScreen : PopUp
{
    const float kFold = 0.3f, kGone = 0.01f;

    [Field] Template pfb_ChatBubble = null!;
    [Field] Node m_Content = null!;

    /// <summary>How high the calls stand while the small map is folded.</summary>
    [Field] float mFoldedPlace;

    bool mIsLeaving;

    /// <param name="open">The small map stands above the button.</param>
    public static void Open(bool open) => UIManager.Instance.QueuePush(ScreenId.PingSystemScreenId, new() { ["open"] = open });

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet<bool>("open", out bool open) && !open) m_Content.Rect!.Position = m_Content.Rect.Position with { Y = mFoldedPlace };
        InitChatList();
        QZ_AndroidBackKeyManager.AddState(new(null, Node, mGoBack: Hide));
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
        if (mIsLeaving) return;
        GameManager.GetInstance().SFS.SendPingChat(item, Vector2.Zero);
        button.SetColorOfBG();
        Hide();
    }

    void Hide()
    {
        if (mIsLeaving) return;
        mIsLeaving = true;
        UIManager.Instance.CloseAfter(this, m_Content.ScaleTo(kGone, kGone, kFold));
    }
}
