using Protocol.Rooms;

namespace Client;

/// <summary>One line of the score board.</summary>
public sealed class PlayerStatsScript : Component
{
    static readonly Color sMine = Util.GetColor("8BE04E");

    [Field] Panel mAvatarBg = null!;
    [Field] Image PlayerImage = null!;
    [Field] Label txtName = null!;
    [Field] Label txtScore = null!;
    [Field] Label txtLive = null!;
    [Field] Label txtKill = null!;
    [Field] Label txtDeath = null!;

    public void SetInfo(Actor player)
    {
        var stats = player.GetPlayerStats();
        mAvatarBg.Color = player.IsMe() ? sMine : TeamSides.LightColorOf(player);
        PlayerImage.Sprite = HeroFaces.Of(player);
        txtName.Text = HeroCast.NameOf(player);
        if (player.IsMe()) txtName.Color = sMine;
        txtScore.Text = $"{player.GetScore()}";
        txtLive.Text = GameManager.GetInstance().IsLive ? $"{player.GetNumberOfLives()}" : "∞";
        txtKill.Text = $"{stats?.totalKill ?? 0}";
        txtDeath.Text = $"{stats?.totalDeath ?? 0}";
    }
}
