/*
 * Fills one player's card in a single SetAvatar call: name and frame first, then the squad's
 * gradient, and the hero and level only for players who take part.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A player's card on the screen before a squad battle royale.</summary>
public sealed class SquadBattleRoyaleRevealAvatar : Component
{
    /// <summary>Image of the player's hero, despite its name.</summary>
    [Field] Image m_starIcon = null!;

    [Field] PlayerLevelWidget mPlayerLevelInfo = null!;
    [Field] GradientEffect mColors = null!;
    [Field] Graphic imgGradientOverlay = null!;
    [Field] Graphic imgMeBgForNewUI = null!;
    [Field] Graphic imgPlayerNameBg = null!;
    [Field] Label playerName = null!;

    public void SetAvatar(Actor actor, SquadBattleRoyalInfo squadColorInfo)
    {
        bool isSpectator = actor.IsSpectator();
        PlayerPresentation.Name(playerName, actor);
        imgMeBgForNewUI.Color = imgPlayerNameBg.Color = PlayerPresentation.FrameColorOf(actor);
        imgGradientOverlay.Node.Active = isSpectator;
        mPlayerLevelInfo.Node.Active = !isSpectator;
        // Without a squad, the colours are white.
        string animal = isSpectator ? "" : SquadBattleRoyalInfo.AnimalOf(actor);
        var colors = SquadBattleRoyalInfo.Find(squadColorInfo.SquadRevealColor, animal);
        // Position 0 takes the squad's bottom colour and position 1 its top colour.
        mColors.Gradient = new Gradient { Colors = [(0, colors.BottomGradientColor), (1, colors.TopGradientColor)] };
        // A spectator's card ends here: its level widget is hidden above, and its icon and scale
        // stay as they were.
        if (isSpectator) return;
        // This multiplies the present scale, so a second call on the same card would enlarge it
        // again.
        if (actor.IsMe()) Node.Scale *= PlayerPresentation.kMyCardScale;
        m_starIcon.Sprite = HeroFaces.WholeOf(actor);
        mPlayerLevelInfo.SetStarInfo(PlayerPresentation.LevelOf(actor));
    }
}
