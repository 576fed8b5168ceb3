using Protocol.Rooms;

namespace Client;

/// <summary>One player on the curtain before the match.</summary>
public sealed class PumbleWarRoleRevealAvatarScript : Component
{
    static readonly Color sMine = Color.Parse("#5AFF00")!.Value;

    [Field] Panel m_rarityBG1 = null!;
    [Field] Node mMeBgForNewUI = null!;
    [Field] Image mFigure = null!;
    [Field] Label txtPlayerName = null!;
    [Field] Label txtHeroName = null!;
    [Field] Label txtLevel = null!;
    [Field] Node mMyLivesBg = null!;
    [Field] Label txtMyLives = null!;

    public void SetAvatar(Actor actor)
    {
        GameManager game = GameManager.GetInstance();
        var hero = game.HeroManager?.BuildHeroConfigWithHeroId(actor.GetHeroId());
        bool mine = actor.IsMe() && !actor.IsSpectator();
        txtPlayerName.Text = HeroCast.NameOf(actor);
        if (mine) txtPlayerName.Color = sMine;
        mMeBgForNewUI.Active = mine;
        if (mine) Node.Scale = new(1.05f, 1.05f);
        txtHeroName.Text = hero?.HeroName.ToUpperInvariant() ?? "";
        txtLevel.Text = $"{hero?.Level ?? 1}";
        m_rarityBG1.Style = $"card-{hero?.Rarity.ToLowerInvariant() ?? "free"}";
        mMyLivesBg.Active = game.IsLive;
        txtMyLives.Text = $"{actor.GetNumberOfLives()}";
        mFigure.Sprite = HeroFaces.WholeOf(actor);
    }
}
