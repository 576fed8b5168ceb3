namespace Client;

/// <summary>The calls that I can send to my squad, one button each.</summary>
public sealed class PingSystemScreen : PopUp
{
    [Field] Template pfb_ChatBubble = null!;
    [Field] Node m_Content = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        foreach (var item in PingChatManager.GetInstance().Items)
        {
            var button = pfb_ChatBubble.Make(m_Content);
            button.Name = item.Id;
            button.Find("Sign")!.Get<Image>()!.Sprite = IconManager.Instance.GetIconSprite(item.ImageName);
            button.GetBelow<Label>()!.Term = item.Description;
            button.Get<Button>()!.Tapped += () => SelectChat(item);
        }
    }

    public override void OnPop() => PopFinished();

    void SelectChat(PingChatItem item)
    {
        GameManager.GetInstance().SFS.SendPingChat(item, Vector2.Zero);
        UIManager.Instance.CloseScreen(id, false);
    }
}
