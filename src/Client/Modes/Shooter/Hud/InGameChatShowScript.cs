using Protocol.Rooms;

namespace Client;

/// <summary>What one of my side has just called.</summary>
public sealed class InGameChatShowScript : Component
{
    [Field] Label txtName = null!, txtMsg = null!;
    [Field] Image imgAvatar = null!;

    public void SetChatShow(Actor actor, string sMsg)
    {
        txtMsg.Text = Label.Escape(Texts.Find(sMsg) ?? sMsg);
        txtName.Text = Label.Escape(actor.Avatar()?.DisplayName ?? "");
        GameManager.GetInstance().ShowHeroOf(null, actor, imgAvatar);
    }
}
