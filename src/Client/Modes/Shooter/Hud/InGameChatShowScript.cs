using Protocol.Rooms;

namespace Client;

/// <summary>A message that a member of the player's side has just sent.</summary>
public sealed class InGameChatShowScript : Component
{
    [Field] Label txtName = null!, txtMsg = null!;
    [Field] Image imgAvatar = null!;

    public void SetChatShow(Actor actor, string sMsg)
    {
        txtMsg.Text = Label.Escape(Texts.Find(sMsg) ?? sMsg);
        txtName.Text = Label.Escape(actor.Avatar()?.DisplayName ?? "");
        GameManager.GetInstance().ShowHeroOf(player: null, actor, imgAvatar);
    }
}
