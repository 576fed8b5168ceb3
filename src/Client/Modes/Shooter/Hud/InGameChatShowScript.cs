using Protocol.Rooms;

namespace Client;

/// <summary>What one of my side has just called.</summary>
public sealed class InGameChatShowScript : Component
{
    [Field] Label txtName = null!, txtMsg = null!;
    [Field] Image imgAvatar = null!;

    public void SetChatShow(Actor actor, string sMsg)
    {
        var game = GameManager.GetInstance();
        txtMsg.Text = Label.Escape(Texts.Find(sMsg) ?? sMsg);
        txtName.Text = Label.Escape(actor.Avatar()?.DisplayName ?? "");
        if (game.HeroManager?.BuildHeroConfigWithHeroId(game.GetHeroAndSkinIds(null, actor).HeroId ?? "") is { } hero)
            IconManager.Instance.SetHeroIcon(imgAvatar, hero.HeroName, true);
    }
}
