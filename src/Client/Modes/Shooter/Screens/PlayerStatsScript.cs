/*
 * Fills one scoreboard row from an Actor. SetInfo is the entry point: it stores the player and
 * sets the colours, then runs the private helpers, which read that stored player. The row is a
 * snapshot, so later changes in score, lives or kills appear only after another SetInfo call.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A player's row on the scoreboard.</summary>
public sealed class PlayerStatsScript : Component
{
    const float kBandAlpha = 0.4f;

    [Field] Graphic mAvatarBg = null!;
    [Field] Graphic mFaceBack = null!;
    [Field] Graphic mBand = null!;
    [Field] Image PlayerImage = null!;
    [Field] Label txtName = null!;
    [Field] Label txtScore = null!;
    [Field] Label txtLive = null!;
    [Field] Label txtKill = null!;
    [Field] Label txtDeath = null!;

    Actor player = null!;

    public void SetInfo(Actor player)
    {
        // Must come first, since the helpers below take no argument and read this field.
        this.player = player;
        mAvatarBg.Color = PlayerPresentation.FrameColorOf(player);
        mFaceBack.Color = TeamSides.LightColorOf(player);
        // Replaces only the alpha, so the band keeps the team's hue but is translucent.
        mBand.Color = TeamSides.ColorOf(player) with { A = kBandAlpha };
        DrawAvatarByImage();
        UpdateScore();
        UpdateName();
        UpdateLives();
        UpdateKills();
        UpdateDeath();
    }

    void DrawAvatarByImage() => PlayerImage.Sprite = HeroFaces.Of(player);
    void UpdateScore() => txtScore.Text = $"{player.GetScore()}";
    void UpdateName() => PlayerPresentation.Name(txtName, player);

    void UpdateLives()
    {
        bool areLivesLimited = GameManager.GetInstance().IsLive;
        txtLive.Text = areLivesLimited ? $"{player.GetNumberOfLives()}" : "∞";
    }

    /// <summary>
    /// A player without stats yet shows 0 rather than an empty label.
    /// </summary>
    void UpdateKills() => txtKill.Text = $"{player.GetPlayerStats()?.totalKill ?? 0}";
    void UpdateDeath() => txtDeath.Text = $"{player.GetPlayerStats()?.totalDeath ?? 0}";
}
